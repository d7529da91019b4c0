#pragma once

#include "project/RunDevices.h"
#include "toolkit/Clock.h"

#include <functional>
#include <memory>

class ImpiantoQBL20;

/// Learns the state of the installation when a run begins and whenever a gateway comes back. Each
/// gateway is identified, then its systems are asked one by one, the next as soon as the last
/// question to the one before is answered or given up.
class RequestCycle : public QObject
{
    Q_OBJECT

public:
    /// Finds the IP of a system address; an empty text while there is none.
    using AddressLookup = std::function<QString(int SystemAddress)>;

    RequestCycle(ImpiantoQBL20 &installation, AddressLookup lookup);

    /// Begins with every gateway anew.
    void start(const RunDevices &devices);
    void stop();
    /// Has all devices forget their state and asks the whole installation again.
    void updateAll();

    /// A gateway is being asked.
    bool ForceUPDActive() const;

    /// Has the devices of a gateway forget what they received from it.
    void ResetObject4Server(const WebServer &gateway) const;
    // The operator leaves a gateway out for a while.
    void switchOff(WebServer &gateway);
    void switchOn(WebServer &gateway);

signals:
    /// Two gateways have the same address, so the project has one of them twice.
    void gatewayIsDouble();
    /// The operator has switched a gateway on or off.
    void gatewaySwitched(const WebServer &gateway);

private:
    static constexpr int First = 50;
    static constexpr int Next = 4000;

    using Gateway = std::shared_ptr<WebServer>;

    void restart(WebServer &gateway);
    /// Has a gateway identified and asked from the start.
    void askAnew(const QString &IP, const QString &PwdVelk);
    void tick();
    bool hasDouble() const;
    void identify(const Gateway &gateway);
    void identifyAgain(const Gateway &gateway, int attempt);
    /// Asks the systems that can be asked by now.
    void advance(WebServer &gateway);
    void askNextSystem(WebServer &gateway);
    void finish(WebServer &gateway);
    void lookUp(WebServer &gateway);
    void SetIP4SysAddress(int SystemAddress, const QString &IP);

    ImpiantoQBL20 &m_installation;
    const AddressLookup m_lookup;
    Connector m_connection;
    RunDevices m_devices;
    Timer tmrRequest;
    bool m_isRunning = false;
};
