#include "connection/DriverHost.h"

#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/WebServer.h"
#include "protocol/OutgoingFrame.h"
#include "protocol/VelkDriver.h"
#include "toolkit/Clock.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

class DriverHost::Driver : public VelkDriver
{
public:
    using VelkDriver::VelkDriver;

    int Index = -1;
    bool isOnLine = false;   ///< As last reported.
    bool isDisabled = false; ///< Gets no commands.

    /// Ends the sessions now, but the object only later: it may be the one that is speaking.
    void end()
    {
        CleanUpVELK();
        deleteLater();
    }
};

namespace {

/// What frames of a session are marked with, by its type.
QString GetStatusAbbrev(int serviceType)
{
    switch (serviceType) {
    case 0:
        return u"ACT"_s;
    case OutgoingFrame::ScenarioService:
        return u"SS"_s;
    case 11:
        return u"NTY"_s;
    default:
        return u"UKN"_s;
    }
}

/// What the log calls a gateway.
QString nameOf(const WebServer &gateway)
{
    if (gateway.AddressMode == 0)
        return gateway.IP;
    return gateway.IP + u" SysAddress:"_s + QString::number(gateway.SystemAddress);
}

QString logLine(const QDateTime &date, const QString &text)
{
    return LogTime(date) + u'\t' + Program::AppVersionText + u'\t' + text;
}

} // namespace

DriverHost::DriverHost(ClassQBL &connection) : m_connection(connection) { }

DriverHost::~DriverHost() = default;

int DriverHost::Attiva(bool Action)
{
    if (m_isSwitching)
        return 0;
    const QScopedValueRollback guard(m_isSwitching, true);
    if (!Action) {
        CloseAll();
        m_isActive = false;
        logService(u"Disattivazione servizio"_s);
        return 0;
    }
    logService(u"Attivazione servizio"_s);
    for (const std::shared_ptr<WebServer> &gateway : m_connection.WebServers()) {
        if (gateway->IP.isEmpty()) {
            reportNotFound(*gateway);
            continue;
        }
        Driver *driver = find(gateway->IP, gateway->PwdVelk);
        start(driver ? driver : addDriver(), *gateway);
    }
    m_isActive = true;
    return 0;
}

void DriverHost::AttivaSingle(WebServer &gateway)
{
    logService(u"Attivazione GestVelk su:"_s + nameOf(gateway));
    if (gateway.IP.isEmpty()) {
        reportNotFound(gateway);
        return;
    }
    endDriver(gateway);
    start(addDriver(), gateway);
}

void DriverHost::DisattivaSingle(WebServer &gateway)
{
    logService(u"Disattivazione GestVelk su:"_s + nameOf(gateway));
    gateway.Disattivo = true;
    endDriver(gateway);
}

void DriverHost::forgetAddress(WebServer &gateway)
{
    if (gateway.AddressMode == 0 || gateway.IP.isEmpty())
        return;
    endDriver(gateway);
    gateway.IP.clear();
    emit addressForgotten(gateway);
}

void DriverHost::CloseAll()
{
    const auto gateways = m_connection.WebServers();
    for (const std::shared_ptr<WebServer> &gateway : gateways)
        gateway->Id_VelkDriver = -1;
    for (Driver *driver : std::exchange(m_drivers, {}))
        driver->end();
    for (const std::shared_ptr<WebServer> &gateway : gateways)
        forgetAddress(*gateway);
}

int DriverHost::SendVelkGeneralCmdTAG(const VelkCommand &command, QString *MsgOut)
{
    if (!m_isActive && MsgOut)
        *MsgOut = GetLangString(222);
    return route(command.ServerIp, command.PwdVelk, [&command](Driver &driver) {
        if (driver.isDisabled)
            return 0;
        if (command.ServiceType != -1)
            driver.ACTServiceType = command.ServiceType;
        driver.SendACTExtTAG(command.Frame, std::max(command.NumQueue, 1), command.TAG);
        return 0;
    });
}

int DriverHost::DisableACT(const QString &RemoteHost, const QString &PwdVelk, int Action)
{
    return route(RemoteHost, PwdVelk, [Action](Driver &driver) {
        driver.isDisabled = Action == 1;
        return 0;
    });
}

int DriverHost::ChangeACTServiceType(
    const QString &RemoteHost, const QString &PwdVelk, int ServiceType)
{
    return route(RemoteHost, PwdVelk, [ServiceType](Driver &driver) {
        driver.ACTServiceType = ServiceType;
        return 0;
    });
}

int DriverHost::GetACTServiceType(const QString &RemoteHost, const QString &PwdVelk)
{
    return route(RemoteHost, PwdVelk, [](Driver &driver) { return driver.ACTServiceType; });
}

int DriverHost::CloseACTHost(const QString &RemoteHost, const QString &PwdVelk)
{
    return route(RemoteHost, PwdVelk, [](Driver &driver) {
        driver.CloseACT(); // Also without a session: requests may be waiting for one.
        return 0;
    });
}

bool DriverHost::isPasswordRefused(const WebServer &gateway) const
{
    const Driver *driver = m_drivers.value(gateway.Id_VelkDriver);
    return driver && driver->isPasswordRefused();
}

void DriverHost::InsLog(const QString &line)
{
    if (m_connection.Logging)
        m_log.add(line);
}

void DriverHost::InsLogWithLevel(const QString &line, int level)
{
    if (level <= Program::GatewayLogLevel)
        InsLog(line);
}

void DriverHost::logService(const QString &text, int level)
{
    InsLogWithLevel(logLine(Clock::now(), u"SYS\t\t"_s + text), level);
}

DriverHost::Driver *DriverHost::find(const QString &RemoteHost, const QString &PwdVelk) const
{
    for (Driver *driver : m_drivers) {
        if (driver->RemoteHost == RemoteHost && driver->PwdVelk == PwdVelk)
            return driver;
    }
    return nullptr;
}

int DriverHost::route(
    const QString &RemoteHost, const QString &PwdVelk, const std::function<int(Driver &)> &action)
{
    if (!m_isActive)
        return NotActive;
    Driver *driver = find(RemoteHost, PwdVelk);
    return driver ? action(*driver) : 0;
}

void DriverHost::endDriver(WebServer &gateway)
{
    // The number goes first, so that this end isn't taken for a loss.
    if (Driver *driver = m_drivers.take(std::exchange(gateway.Id_VelkDriver, -1)))
        driver->end();
}

DriverHost::Driver *DriverHost::addDriver()
{
    auto *driver = new Driver(this);
    driver->Index = 0;
    while (m_drivers.contains(driver->Index))
        ++driver->Index;
    m_drivers.insert(driver->Index, driver);
    listenTo(driver);
    return driver;
}

void DriverHost::listenTo(Driver *driver)
{
    connect(driver, &VelkDriver::ErrorVelk, &m_connection, &ClassQBL::MyErrorVelk);
    connect(driver, &VelkDriver::ErrorVelkTAG, &m_connection, &ClassQBL::ErrorVelkTAG);
    connect(driver, &VelkDriver::LoggingMessage, this,
        [this](const QDateTime &date, const QString &text) { InsLog(logLine(date, text)); });
    connect(driver, &VelkDriver::ChangeStatus, this,
        [this, driver](int, int MonStatus, int) { setOnLine(*driver, MonStatus != 0); });

    const auto answerReceived = [this, driver](const QString &FrameSent, const QString &FrameRx,
                                    const QString &ServerIp, const QString &RemotePort,
                                    const QString &PwdVelk, const QString &TAG) {
        // Whether the gateway has accepted a command interests only who tagged it.
        if (FrameSent.startsWith(u"*#") || !TAG.isEmpty() || !VelkFrame(FrameRx).endsAnswer()) {
            m_connection.RX_VelkCmd(GetStatusAbbrev(driver->ACTServiceType), ServerIp, RemotePort,
                PwdVelk, FrameRx, TAG);
        }
    };
    connect(driver, &VelkDriver::RxFrameACT, this,
        [answerReceived](const QString &FrameSent, const QString &FrameRx, const QString &ServerIp,
            const QString &RemotePort, const QString &PwdVelk) {
            answerReceived(FrameSent, FrameRx, ServerIp, RemotePort, PwdVelk, {});
        });
    connect(driver, &VelkDriver::RxFrameACTTAG, this,
        [answerReceived](bool, const QString &FrameSent, const QString &FrameRx,
            const QString &ServerIp, const QString &RemotePort, const QString &PwdVelk,
            const QString &TAG) {
            answerReceived(FrameSent, FrameRx, ServerIp, RemotePort, PwdVelk, TAG);
        });
    connect(driver, &VelkDriver::RxFrameMON, this,
        [this](const QString &Frame, const QString &ServerIp, const QString &RemotePort,
            const QString &PwdVelk) {
            m_connection.RX_VelkCmd(u"MON"_s, ServerIp, RemotePort, PwdVelk, Frame, {});
        });
}

void DriverHost::setOnLine(Driver &driver, bool isOnLine)
{
    // The command session comes and goes all day; that is no news of the gateway.
    if (driver.isOnLine == isOnLine)
        return;
    driver.isOnLine = isOnLine;
    m_connection.Upd_WSStato(0, driver.RemoteHost, driver.PwdVelk, isOnLine);
    if (isOnLine)
        return;
    driver.ACTServiceType = 0; // Whoever wanted another one has lost his session.
    // Only now, since everybody knows the gateway by its address.
    for (const std::shared_ptr<WebServer> &gateway : m_connection.WebServers()) {
        if (gateway->Id_VelkDriver == driver.Index)
            forgetAddress(*gateway);
    }
}

void DriverHost::start(Driver *driver, WebServer &gateway)
{
    driver->RemoteHost = gateway.IP;
    driver->RemotePort = gateway.Port;
    driver->PwdVelk = gateway.PwdVelk;
    driver->mayMove = gateway.AddressMode != 0;
    driver->Logging = Program::LogEnabled;
    driver->PathLog = LogFolder();
    gateway.Id_VelkDriver = driver->Index;
    gateway.Disattivo = false;

    driver->isOnLine = false;
    m_connection.Upd_WSStato(0, driver->RemoteHost, driver->PwdVelk, 0);
    // Whoever heard that may have ended the driver.
    if (m_drivers.value(gateway.Id_VelkDriver) == driver)
        driver->InitVELK();
}

void DriverHost::reportNotFound(const WebServer &gateway)
{
    if (gateway.AddressMode != 0)
        m_connection.Upd_WSStato(gateway.SystemAddress, gateway.IP, gateway.PwdVelk, 0);
}
