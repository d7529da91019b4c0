#pragma once

#include "app/run/UpdateProgress.h"
#include "connection/Connector.h"
#include "connection/ImpiantoQBL20.h"
#include "objects/StatusInquiry.h"
#include "project/RunDevices.h"
#include "toolkit/Clock.h"

#include <functional>
#include <map>
#include <memory>

/// Learns the state of the installation when a run begins and whenever a gateway comes back. Each
/// gateway is identified and then asked for all its systems. It is updated when no question is left
/// open; a refusal is an answer too. What stayed without a state is asked again now and then.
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
    UpdateProgress progress(const WebServer &gateway) const;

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
    using Gateway = std::shared_ptr<WebServer>;

    /// A question on its way to a gateway.
    struct Question
    {
        QString key;
        QString frame;
        bool isAboutGateway = false; ///< And not about a device.
        int serviceType = 0;
        int system = 0; ///< Its place among those that the gateway is asked for.
        int object = 0;
        int pause = 0; ///< Before it is asked again.
        qint64 dueAt = 0;
    };
    /// What a gateway was asked since it was on line.
    struct Inquiry
    {
        UpdateProgress::Phase phase = UpdateProgress::Waiting;
        int serviceType = 0; ///< Of the session in which its model was last asked for.
        qint64 since = 0;    ///< When that was.
        bool hasSystemSession = false;
        bool isBusy = true; ///< It has answered nothing yet.
        QList<int> systems;
        QList<int> objects;        ///< How many were asked for, system by system.
        QHash<int, Question> open; ///< By the number in the tag.
        QList<Question> lost;      ///< Brought no state.
    };

    void restart(WebServer &gateway);
    /// Has a gateway identified and asked from the start.
    void askAnew(const QString &IP, const QString &PwdVelk);
    void tick();
    bool hasDouble() const;
    /// A scenario module learns what is operated in the gateway's session, so this stays as it is.
    bool isLesson(const WebServer &gateway) const;
    void dropQuestions(const WebServer &gateway);
    void identify(const WebServer &gateway, int serviceType);
    void tellIdentified(const WebServer &gateway) const;
    /// Asks for every system but the single points: that depends on what the others bring.
    void askSystems(const WebServer &gateway);
    void askSystem(
        const WebServer &gateway, const QList<DeviceObject *> &devices, BusSystem system);
    /// Has something asked and keeps in mind what that is.
    void ask(const WebServer &gateway, int serviceType, const std::function<void()> &questions);
    void requestEnded(
        const WebServer &gateway, const RequestTag &tag, ImpiantoQBL20::RequestEnd end);
    /// Nothing is open any more.
    void advance(const WebServer &gateway);
    void askLost(const WebServer &gateway);
    void lookUp(WebServer &gateway);
    void SetIP4SysAddress(int SystemAddress, const QString &IP);

    ImpiantoQBL20 &m_installation;
    const AddressLookup m_lookup;
    Connector m_connection;
    RunDevices m_devices;
    std::map<QString, Inquiry> m_inquiries; ///< By the key of the gateway's record.
    int m_lastQuestion = 0; ///< Never used again, so that late answers are known as such.
    Timer tmrRequest;
    bool m_isRunning = false;
};
