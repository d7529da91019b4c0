#include "app/run/RequestCycle.h"

#include "app/run/StatusRequests.h"
#include "connection/DriverHost.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"

#include <QHostAddress>

using namespace Qt::StringLiterals;

namespace {

constexpr int Finished = 4; // Value of StepUPDInprocess.

// While a gateway's model is unknown, `Tipo` counts the questions for it down from -1.
constexpr int LastSystemAttempt = -3;
constexpr int LastAttempt = -9;
constexpr int SystemSession = 9;
constexpr int CommandSession = 0;

} // namespace

RequestCycle::RequestCycle(ImpiantoQBL20 &installation, AddressLookup lookup)
    : m_installation(installation), m_lookup(std::move(lookup))
{
    tmrRequest.setSingleShot(true);
    connect(&tmrRequest, &Timer::timeout, this, &RequestCycle::tick);
    connect(&installation, &ImpiantoQBL20::GatewayCameOnline, this, &RequestCycle::restart);
}

void RequestCycle::start(const RunDevices &devices)
{
    m_devices = devices;
    m_isRunning = true;
    restartAll();
}

void RequestCycle::restartAll()
{
    for (const auto &gateway : m_connection->WebServers())
        gateway->RestartCycle();
    tmrRequest.start(First);
}

void RequestCycle::updateAll()
{
    if (!m_isRunning)
        return;
    for (const auto &gateway : m_connection->WebServers()) {
        m_connection->host().CloseACTHost(gateway->IP, gateway->PwdVelk);
        ResetObject4Server(*gateway);
    }
    restartAll();
}

void RequestCycle::stop()
{
    m_isRunning = false;
    m_isAsking = false;
    tmrRequest.stop();
}

void RequestCycle::restart(const QString &IP, const QString &PwdVelk)
{
    if (const auto gateway = m_connection->findWebServer(IP, PwdVelk); gateway && m_isRunning)
        gateway->RestartCycle();
}

void RequestCycle::tick()
{
    bool isAsking = false;
    for (const auto &gateway : m_connection->WebServers()) {
        if (!gateway->IsOnLine) {
            lookUp(*gateway);
        } else if (gateway->FORCE_UPD) {
            isAsking = true;
            advance(*gateway);
        }
    }
    m_isAsking = isAsking;
    if (hasDouble())
        emit gatewayIsDouble();
    if (m_isRunning)
        tmrRequest.start(Next);
}

bool RequestCycle::hasDouble() const
{
    const auto gateways = m_connection->WebServers();
    QHash<QString, int> count;
    for (const auto &gateway : gateways)
        ++count[gateway->IP];
    return std::ranges::any_of(
        gateways, [&](const auto &gateway) { return gateway->IsOnLine && count[gateway->IP] > 1; });
}

void RequestCycle::advance(WebServer &gateway)
{
    if (gateway.Tipo < LastAttempt) {
        gateway.Tipo = 0;
    } else if (gateway.Tipo < 0) {
        identify(gateway);
    } else if (gateway.StepUPDInprocess == Finished) {
        gateway.CounterStepUPD = 0;
        gateway.SysStepUPD = 0;
        gateway.FrameStepUPD = 0;
        gateway.TotalSys2UPD = 0;
        gateway.FORCE_UPD = false;
    } else if (gateway.TotalSys2UPD < 0) {
        gateway.cSys = GetNumSYS(m_devices.at(gateway));
        gateway.TotalSys2UPD = int(gateway.cSys.size());
    } else if (gateway.TotalSys2UPD == 0) {
        m_installation.ChangeACTServiceType(gateway.IP, gateway.PwdVelk, CommandSession);
        gateway.StepUPDInprocess = Finished;
    } else if (gateway.FrameStepUPD == gateway.CounterStepUPD) {
        askNextSystem(gateway);
    }
}

void RequestCycle::identify(WebServer &gateway)
{
    gateway.ResetCounterUPD();
    m_installation.ChangeACTServiceType(gateway.IP, gateway.PwdVelk,
        gateway.Tipo >= LastSystemAttempt ? SystemSession : CommandSession);
    for (const int code : gateway.GetRequestKO())
        m_installation.RequestKOManaged(gateway.IP, gateway.PwdVelk, code);
    m_installation.VerifyTipoWSSingle(gateway.IP, gateway.PwdVelk);
    --gateway.Tipo;
}

void RequestCycle::askNextSystem(WebServer &gateway)
{
    if (gateway.SysStepUPD == gateway.TotalSys2UPD) {
        gateway.StepUPDInprocess = Finished;
        return;
    }
    const auto system = BusSystem(gateway.cSys[gateway.SysStepUPD]);
    gateway.FrameStepUPD = 0;
    ++gateway.SysStepUPD;
    UpdStatoQBL_LAN(gateway, m_devices.at(gateway), system, m_installation);
}

void RequestCycle::lookUp(WebServer &gateway)
{
    if (gateway.Disattivo || gateway.AddressMode != 1 || !m_isRunning || !m_lookup)
        return;
    DriverHost &host = m_connection->host();
    host.logService(u"Inizio chiamata GetIPFromSysAddress Libreria UPNP"_s, 2);
    const QString IP = m_lookup(gateway.SystemAddress);
    host.logService(u"Termine chiamata GetIPFromSysAddress Libreria UPNP"_s, 2);
    host.logService(u"Ricevuto IP:%1 per SysAddress:%2"_s.arg(IP).arg(gateway.SystemAddress));
    // The text comes from the network: nothing but an address may be connected to.
    const QHostAddress address(IP);
    if (IP == gateway.IP || address.protocol() != QHostAddress::IPv4Protocol
        || address == QHostAddress(QHostAddress::AnyIPv4))
        return;
    gateway.IP = IP;
    gateway.Connected = false;
    SetIP4SysAddress(gateway.SystemAddress, IP);
    m_installation.ActivateSingleWS(gateway);
}

void RequestCycle::SetIP4SysAddress(int SystemAddress, const QString &IP)
{
    for (DeviceObject *device : m_devices.all())
        device->gatewayFound(SystemAddress, IP);
}

void RequestCycle::ResetObject4Server(const WebServer &gateway) const
{
    for (DeviceObject *device : m_devices.at(gateway)) {
        int step = 0;
        device->CleanUPData();
        device->VerStato(false, step, 0);
    }
}
