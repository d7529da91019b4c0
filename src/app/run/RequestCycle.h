#pragma once

#include "project/RunDevices.h"
#include "toolkit/Clock.h"

#include <functional>

class ClassQBL;
class ImpiantoQBL20;

/// Learns the state of the installation when a run begins and whenever a gateway comes back. At
/// each tick every gateway goes one step on: it is identified, its systems are counted, then they
/// are asked one by one, the next only when the last question to the one before has been answered.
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
    bool ForceUPDActive() const { return m_isAsking; }

    /// Has the devices of a gateway forget what they received from it.
    void ResetObject4Server(const WebServer &gateway) const;

signals:
    /// Two gateways have the same address, so the project has one of them twice.
    void gatewayIsDouble();

private:
    static constexpr int First = 50;
    static constexpr int Next = 4000;

    void restartAll();
    void tick();
    bool hasDouble() const;
    void advance(WebServer &gateway);
    void identify(WebServer &gateway);
    void askNextSystem(WebServer &gateway);
    void lookUp(WebServer &gateway);
    void SetIP4SysAddress(int SystemAddress, const QString &IP);
    void restart(const QString &IP, const QString &PwdVelk);

    ImpiantoQBL20 &m_installation;
    const AddressLookup m_lookup;
    Connector m_connection;
    RunDevices m_devices;
    Timer tmrRequest;
    bool m_isRunning = false;
    bool m_isAsking = false;
};
