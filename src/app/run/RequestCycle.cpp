#include "app/run/RequestCycle.h"

#include "app/run/StatusRequests.h"
#include "connection/DriverHost.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "objects/scenarios/ModScenari.h"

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
    connect(&installation, &ImpiantoQBL20::GatewayCameOnline, this, &RequestCycle::askAnew);
    connect(&installation, &ImpiantoQBL20::GatewayAnswered, this, &RequestCycle::advance);
}

void RequestCycle::start(const RunDevices &devices)
{
    m_devices = devices;
    m_isRunning = true;
    for (DeviceObject *device : m_devices.all()) {
        // Somebody else has programmed the module, so the devices behind it may have changed.
        if (auto *module = qobject_cast<ModScenari *>(device)) {
            connect(module, &ModScenari::ModuleStatusChanged, this, [this, module](int status) {
                if (status == ModScenari::ProgrammingEnds)
                    askAnew(module->ServerIp(), module->PwdVelk);
            });
        }
    }
    for (const Gateway &gateway : m_connection->WebServers())
        restart(*gateway);
    tmrRequest.start(First);
}

void RequestCycle::stop()
{
    for (DeviceObject *device : m_devices.all())
        device->disconnect(this);
    m_isRunning = false;
    tmrRequest.stop();
}

void RequestCycle::updateAll()
{
    if (!m_isRunning)
        return;
    for (const Gateway &gateway : m_connection->WebServers()) {
        // First, so that the requests that are given up now don't count as answers.
        restart(*gateway);
        m_connection->host().CloseACTHost(gateway->IP, gateway->PwdVelk);
        ResetObject4Server(*gateway);
    }
    tmrRequest.start(First);
}

bool RequestCycle::ForceUPDActive() const
{
    return m_isRunning && std::ranges::any_of(m_connection->WebServers(), [](const auto &gateway) {
        return gateway->IsOnLine && gateway->FORCE_UPD;
    });
}

void RequestCycle::restart(WebServer &gateway)
{
    gateway.RestartCycle();
    for (DeviceObject *device : m_devices.at(gateway))
        device->gatewaySilenced();
}

void RequestCycle::askAnew(const QString &IP, const QString &PwdVelk)
{
    const Gateway gateway = m_connection->findWebServer(IP, PwdVelk);
    if (!gateway || !m_isRunning)
        return;
    restart(*gateway);
    tmrRequest.start(First);
}

void RequestCycle::tick()
{
    for (const Gateway &gateway : m_connection->WebServers()) {
        if (!gateway->IsOnLine)
            lookUp(*gateway);
        else if (gateway->FORCE_UPD && gateway->Tipo == -1)
            identify(gateway);
    }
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

void RequestCycle::identify(const Gateway &gateway)
{
    gateway->ResetCounterUPD();
    m_installation.ChangeACTServiceType(gateway->IP, gateway->PwdVelk,
        gateway->Tipo >= LastSystemAttempt ? SystemSession : CommandSession);
    for (const int code : gateway->GetRequestKO())
        m_installation.RequestKOManaged(gateway->IP, gateway->PwdVelk, code);
    m_installation.VerifyTipoWSSingle(gateway->IP, gateway->PwdVelk);
    const int attempt = --gateway->Tipo;
    Timer::singleShot(Next, this, [this, gateway, attempt] { identifyAgain(gateway, attempt); });
}

void RequestCycle::identifyAgain(const Gateway &gateway, int attempt)
{
    // It has told meanwhile, or was lost.
    if (gateway->Tipo != attempt || !gateway->IsOnLine || !m_isRunning)
        return;
    if (attempt >= LastAttempt) {
        identify(gateway);
    } else {
        gateway->Tipo = 0;
        advance(*gateway);
    }
}

void RequestCycle::advance(WebServer &gateway)
{
    if (!m_isRunning || !gateway.FORCE_UPD || gateway.Tipo < 0)
        return;
    if (gateway.TotalSys2UPD < 0) {
        const QList<DeviceObject *> devices = m_devices.at(gateway);
        for (DeviceObject *device : devices)
            device->gatewayIdentified(gateway.GetKOManaged());
        gateway.cSys = GetNumSYS(devices);
        gateway.TotalSys2UPD = int(gateway.cSys.size());
    }
    while (gateway.FrameStepUPD == gateway.CounterStepUPD) {
        if (gateway.SysStepUPD == gateway.TotalSys2UPD) {
            finish(gateway);
            return;
        }
        askNextSystem(gateway);
    }
}

void RequestCycle::askNextSystem(WebServer &gateway)
{
    const auto system = BusSystem(gateway.cSys[gateway.SysStepUPD]);
    gateway.FrameStepUPD = 0;
    ++gateway.SysStepUPD;
    UpdStatoQBL_LAN(gateway, m_devices.at(gateway), system, m_installation);
}

void RequestCycle::finish(WebServer &gateway)
{
    // No system has set the session back.
    if (gateway.TotalSys2UPD == 0)
        m_installation.ChangeACTServiceType(gateway.IP, gateway.PwdVelk, CommandSession);
    gateway.ResetCounterUPD();
    gateway.TotalSys2UPD = 0;
    gateway.StepUPDInprocess = Finished;
    gateway.FORCE_UPD = false;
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
    for (DeviceObject *device : m_devices.at(gateway))
        device->startAfresh();
}

void RequestCycle::switchOff(WebServer &gateway)
{
    gateway.ResetCounterUPD();
    m_connection->host().DisattivaSingle(gateway);
    gateway.Disattivo = true; // Also one that has no driver, since it was never found.
    gateway.FORCE_UPD = false;
    ResetObject4Server(gateway);
    for (DeviceObject *device : m_devices.at(gateway)) {
        device->gatewaySilenced();
        device->gatewaySwitchedOff();
    }
    emit gatewaySwitched(gateway);
}

void RequestCycle::switchOn(WebServer &gateway)
{
    restart(gateway);
    m_connection->host().AttivaSingle(gateway);
    gateway.Disattivo = false; // Else it would never be looked for.
    emit gatewaySwitched(gateway);
}
