#include "app/run/RequestCycle.h"

#include "app/run/StatusRequests.h"
#include "connection/DriverHost.h"
#include "connection/RequestTag.h"
#include "connection/WebServer.h"
#include "objects/DeviceObject.h"
#include "protocol/OutgoingFrame.h"

#include <QHostAddress>

using namespace Qt::StringLiterals;

namespace {

constexpr int FirstTick = 50;
constexpr int NextTick = 4000;
/// A gateway that lets no session of the wanted type open leaves the question waiting for ever.
constexpr int LongestIdentification = 8'000;
/// Before a question that brought no state is asked again; each time twice as long.
constexpr int FirstPause = 10'000;
constexpr int LongestPause = 600'000;

/// The ordinary type of session; the other one is ScenarioService.
constexpr int CommandService = 0;

} // namespace

RequestCycle::RequestCycle(ImpiantoQBL20 &installation, AddressLookup lookup)
    : m_installation(installation), m_lookup(std::move(lookup))
{
    tmrRequest.setSingleShot(true);
    connect(&tmrRequest, &Timer::timeout, this, &RequestCycle::tick);
    connect(&installation, &ImpiantoQBL20::GatewayCameOnline, this, &RequestCycle::askAnew);
    connect(&installation, &ImpiantoQBL20::RequestEnded, this, &RequestCycle::requestEnded);
    connect(&m_connection->host(), &DriverHost::addressForgotten, this,
        [this](const WebServer &gateway) {
            SetIP4SysAddress(gateway.SystemAddress, {});
            if (m_isRunning)
                tmrRequest.start(FirstTick);
        });
}

void RequestCycle::start(const RunDevices &devices)
{
    m_devices = devices;
    m_isRunning = true;
    for (DeviceObject *device : m_devices.all()) {
        connect(device, &DeviceObject::gatewayProgrammed, this,
            [this, device] { askAnew(device->ServerIp(), device->PwdVelk); });
    }
    for (const Gateway &gateway : m_connection->WebServers()) {
        restart(*gateway);
        lookUp(*gateway); // The first tick may know more.
    }
    tmrRequest.start(FirstTick);
}

void RequestCycle::stop()
{
    for (DeviceObject *device : m_devices.all())
        device->disconnect(this);
    m_isRunning = false;
    m_inquiries.clear();
    tmrRequest.stop();
}

void RequestCycle::updateAll()
{
    if (!m_isRunning)
        return;
    for (const Gateway &gateway : m_connection->WebServers()) {
        // First, so that the requests that are given up now don't count as answers.
        restart(*gateway);
        dropQuestions(*gateway);
        ResetObject4Server(*gateway);
    }
    tmrRequest.start(FirstTick);
}

bool RequestCycle::ForceUPDActive() const
{
    return m_isRunning && std::ranges::any_of(m_connection->WebServers(), [this](const auto &each) {
        return each->IsOnLine && progress(*each).phase != UpdateProgress::Updated;
    });
}

UpdateProgress RequestCycle::progress(const WebServer &gateway) const
{
    const auto found = m_inquiries.find(gateway.Key);
    if (found == m_inquiries.end())
        return {};
    const Inquiry &inquiry = found->second;
    if (inquiry.phase != UpdateProgress::Asking || inquiry.open.isEmpty())
        return {inquiry.phase};

    const int system = std::ranges::min(inquiry.open, {}, &Question::system).system;
    QSet<int> open;
    for (const Question &question : inquiry.open) {
        if (question.system == system)
            open.insert(question.object);
    }
    const int objects = inquiry.objects[system];
    return {inquiry.phase, system + 1, int(inquiry.systems.size()),
        NameOfSystem(BusSystem(inquiry.systems[system])), objects - int(open.size()), objects};
}

void RequestCycle::restart(WebServer &gateway)
{
    m_inquiries[gateway.Key] = {};
    gateway.forgetModel();
    for (DeviceObject *device : m_devices.at(gateway))
        device->gatewaySilenced();
}

void RequestCycle::askAnew(const QString &IP, const QString &PwdVelk)
{
    const Gateway gateway = m_connection->findWebServer(IP, PwdVelk);
    if (!gateway || !m_isRunning)
        return;
    restart(*gateway);
    tmrRequest.start(FirstTick);
}

void RequestCycle::tick()
{
    for (const Gateway &gateway : m_connection->WebServers()) {
        Inquiry &inquiry = m_inquiries[gateway->Key];
        // One question at each tick finds out when the gateway isn't busy any more.
        if (inquiry.isBusy && !inquiry.lost.isEmpty())
            inquiry.lost.first().dueAt = 0;
        if (!gateway->IsOnLine)
            lookUp(*gateway);
        else if (inquiry.phase == UpdateProgress::Waiting)
            identify(*gateway, OutgoingFrame::ScenarioService);
        else if (inquiry.phase == UpdateProgress::Updated)
            askLost(*gateway);
        else if (inquiry.phase == UpdateProgress::Identifying
            && Clock::monotonic() - inquiry.since >= LongestIdentification)
            dropQuestions(*gateway);
    }
    if (hasDouble())
        emit gatewayIsDouble();
    if (m_isRunning)
        tmrRequest.start(NextTick);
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

bool RequestCycle::isLesson(const WebServer &gateway) const
{
    return m_connection->GetACTServiceType(gateway.IP, {}, gateway.PwdVelk) > CommandService;
}

void RequestCycle::dropQuestions(const WebServer &gateway)
{
    if (!isLesson(gateway))
        m_connection->host().CloseACTHost(gateway.IP, gateway.PwdVelk);
}

void RequestCycle::ask(
    const WebServer &gateway, int serviceType, const std::function<void()> &questions)
{
    Inquiry &inquiry = m_inquiries[gateway.Key];
    const int system = int(inquiry.objects.size());
    // The questions pass here on their way.
    const auto listening =
        connect(m_connection.get(), &ClassQBL::Sending, this, [&](const VelkCommand &command) {
            if (const auto tag = RequestTag::read(command.TAG)) {
                inquiry.open.insert(tag->number,
                    {tag->key, command.Frame, inquiry.phase == UpdateProgress::Identifying,
                        serviceType, system, tag->object, FirstPause});
            }
        });
    // Each frame keeps the type that holds while it is queued.
    const bool isLesson = this->isLesson(gateway);
    m_installation.ChangeACTServiceType(
        gateway.IP, gateway.PwdVelk, isLesson ? OutgoingFrame::ScenarioService : serviceType);
    questions();
    m_installation.ChangeACTServiceType(
        gateway.IP, gateway.PwdVelk, isLesson ? OutgoingFrame::ScenarioService : CommandService);
    disconnect(listening);
}

void RequestCycle::identify(const WebServer &gateway, int serviceType)
{
    Inquiry &inquiry = m_inquiries[gateway.Key];
    inquiry.phase = UpdateProgress::Identifying;
    inquiry.serviceType = serviceType;
    inquiry.since = Clock::monotonic();
    inquiry.lost.clear(); // All is asked again.
    ask(gateway, serviceType, [&] {
        for (const int code : gateway.GetRequestKO())
            m_installation.RequestKOManaged(gateway.IP, gateway.PwdVelk, code, m_lastQuestion);
        m_installation.VerifyTipoWSSingle(gateway.IP, gateway.PwdVelk, m_lastQuestion);
    });
}

void RequestCycle::tellIdentified(const WebServer &gateway) const
{
    for (DeviceObject *device : m_devices.at(gateway))
        device->gatewayIdentified(gateway.GetKOManaged());
}

void RequestCycle::askSystems(const WebServer &gateway)
{
    tellIdentified(gateway);
    const QList<DeviceObject *> devices = m_devices.at(gateway);
    Inquiry &inquiry = m_inquiries[gateway.Key];
    inquiry.phase = UpdateProgress::Asking;
    inquiry.systems = GetNumSYS(devices);
    for (const int system : std::as_const(inquiry.systems)) {
        if (BusSystem(system) != BusSystem::PP)
            askSystem(gateway, devices, BusSystem(system));
    }
}

void RequestCycle::askSystem(
    const WebServer &gateway, const QList<DeviceObject *> &devices, BusSystem system)
{
    Inquiry &inquiry = m_inquiries[gateway.Key];
    const bool isModules = system == BusSystem::SS && inquiry.hasSystemSession;
    int objects = 0;
    ask(gateway, isModules ? OutgoingFrame::ScenarioService : CommandService, [&] {
        objects = UpdStatoQBL_LAN(gateway, devices, system, m_installation, m_lastQuestion);
    });
    inquiry.objects.append(objects);
}

void RequestCycle::requestEnded(
    const WebServer &gateway, const RequestTag &tag, ImpiantoQBL20::RequestEnd end)
{
    Inquiry &inquiry = m_inquiries[gateway.Key];
    if (!m_isRunning || !inquiry.open.contains(tag.number))
        return;
    Question question = inquiry.open.take(tag.number);
    if (end != ImpiantoQBL20::GivenUp && question.serviceType == OutgoingFrame::ScenarioService)
        inquiry.hasSystemSession = true;
    // By now only what brought no state before is asked.
    const bool wasLost = inquiry.phase == UpdateProgress::Updated;
    if (end == ImpiantoQBL20::Answered) {
        inquiry.isBusy = false;
        if (wasLost) {
            if (question.isAboutGateway)
                tellIdentified(gateway); // A busy one tells only now what it is.
            for (Question &other : inquiry.lost)
                other.dueAt = 0;
        }
    } else if (question.isAboutGateway || VelkFrame(question.frame).isRequest()) {
        // Not a command, which may be sent only once.
        question.dueAt = Clock::monotonic() + question.pause;
        question.pause = std::min(2 * question.pause, LongestPause);
        inquiry.lost.append(question);
    }
    if (inquiry.open.isEmpty())
        advance(gateway);
}

void RequestCycle::advance(const WebServer &gateway)
{
    Inquiry &inquiry = m_inquiries[gateway.Key];
    if (inquiry.phase == UpdateProgress::Identifying) {
        if (gateway.Tipo < 0 && inquiry.serviceType == OutgoingFrame::ScenarioService) {
            identify(gateway, CommandService);
            return;
        }
        askSystems(gateway);
    }
    if (inquiry.phase == UpdateProgress::Asking && inquiry.open.isEmpty()) {
        if (inquiry.objects.size() < inquiry.systems.size())
            askSystem(gateway, m_devices.at(gateway), BusSystem::PP);
        if (inquiry.open.isEmpty())
            inquiry.phase = UpdateProgress::Updated;
    }
    if (inquiry.phase == UpdateProgress::Updated)
        askLost(gateway);
}

void RequestCycle::askLost(const WebServer &gateway)
{
    // One by one: a device that never answers holds up whatever else is asked.
    Inquiry &inquiry = m_inquiries[gateway.Key];
    const auto due = std::ranges::find_if(inquiry.lost,
        [](const Question &question) { return question.dueAt <= Clock::monotonic(); });
    if (!inquiry.open.isEmpty() || due == inquiry.lost.end() || isLesson(gateway))
        return;
    const Question question = *due;
    inquiry.lost.erase(due);
    const RequestTag tag{question.key, ++m_lastQuestion, question.object};
    inquiry.open.insert(tag.number, question);
    m_connection->SendVelkCmdTAG(gateway.IP, gateway.Port, gateway.PwdVelk, question.frame,
        OutgoingFrame::RequestQueue, tag.text(), question.serviceType);
    m_installation.ChangeACTServiceType(gateway.IP, gateway.PwdVelk, CommandService);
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
    if (IP == gateway.IP)
        return;
    // One that lost its power seems to be there for a while, though its address went to another.
    for (const Gateway &other : m_connection->WebServers()) {
        if (other->IP == IP && m_lookup(other->SystemAddress) != IP)
            host.forgetAddress(*other);
    }
    host.forgetAddress(gateway);
    // The text comes from the network: nothing but an address may be connected to.
    const QHostAddress address(IP);
    if (address.protocol() != QHostAddress::IPv4Protocol
        || address == QHostAddress(QHostAddress::AnyIPv4))
        return;
    gateway.IP = IP;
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
    m_inquiries.erase(gateway.Key);
    m_connection->host().DisattivaSingle(gateway);
    ResetObject4Server(gateway);
    for (DeviceObject *device : m_devices.at(gateway)) {
        device->gatewaySilenced();
        device->gatewaySwitchedOff();
    }
    m_connection->host().forgetAddress(gateway);
    emit gatewaySwitched(gateway);
}

void RequestCycle::switchOn(WebServer &gateway)
{
    restart(gateway);
    m_connection->host().AttivaSingle(gateway);
    gateway.Disattivo = false; // Else it would never be looked for.
    lookUp(gateway);
    tmrRequest.start(FirstTick);
    emit gatewaySwitched(gateway);
}
