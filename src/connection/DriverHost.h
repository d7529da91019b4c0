#pragma once

#include "connection/GatewayLog.h"

#include <QMap>

#include <functional>
#include <memory>

class ClassQBL;
class WebServer;
struct VelkCommand;

/// Holds a driver for every gateway in use. Commands go out through it to the gateway they name,
/// and what the gateways say comes in through it to ClassQBL.
class DriverHost : public QObject
{
    Q_OBJECT

public:
    static constexpr int NotActive = -100;

    explicit DriverHost(ClassQBL &connection);
    ~DriverHost() override;

    /// Starts a driver for every gateway, or ends them all.
    int Attiva(bool Action);
    void AttivaSingle(WebServer &gateway);
    void DisattivaSingle(WebServer &gateway);
    /// Whoever answers at the address of a gateway that is known by its system address may be
    /// another one by now: nothing goes there any more, and the gateway is to be looked up again.
    void forgetAddress(WebServer &gateway);
    void CloseAll();
    bool isActive() const { return m_isActive; }

    // A gateway is chosen by its address and password, never by its port. These answer 0, also when
    // there is no such gateway, and NotActive between the runs.
    int SendVelkGeneralCmdTAG(const VelkCommand &command, QString *MsgOut = nullptr);
    /// 1 keeps every command from the gateway, any other action lets them pass again.
    int DisableACT(const QString &RemoteHost, const QString &PwdVelk, int Action);
    int ChangeACTServiceType(const QString &RemoteHost, const QString &PwdVelk, int ServiceType);
    int GetACTServiceType(const QString &RemoteHost, const QString &PwdVelk);
    int CloseACTHost(const QString &RemoteHost, const QString &PwdVelk);

    /// The gateway isn't on line since it refuses the password.
    bool isPasswordRefused(const WebServer &gateway) const;

    GatewayLog &log() { return m_log; }
    /// Writes a complete line, unless ClassQBL::Logging is off.
    void InsLog(const QString &line);
    void InsLogWithLevel(const QString &line, int level);
    /// Writes what the program itself has to say, with date and time before it.
    void logService(const QString &text, int level = 0);

signals:
    void addressForgotten(const WebServer &gateway);

private:
    class Driver;

    Driver *find(const QString &RemoteHost, const QString &PwdVelk) const;
    int route(const QString &RemoteHost, const QString &PwdVelk,
        const std::function<int(Driver &)> &action);
    void endDriver(WebServer &gateway);
    Driver *addDriver();
    void listenTo(Driver *driver);
    void setOnLine(Driver &driver, bool isOnLine);
    void start(Driver *driver, WebServer &gateway);
    void reportNotFound(const WebServer &gateway);

    ClassQBL &m_connection;
    GatewayLog m_log;
    QMap<int, Driver *> m_drivers; ///< By the number that the gateway's record holds.
    bool m_isActive = false;
    bool m_isSwitching = false;
};
