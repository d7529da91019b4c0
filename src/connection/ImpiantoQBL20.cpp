#include "connection/ImpiantoQBL20.h"

#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/DriverHost.h"
#include "connection/RequestTag.h"
#include "connection/WebServer.h"
#include "protocol/OutgoingFrame.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int KeepServiceType = -1;
constexpr int CommandQueue = 1;

const QString KO = u"KO"_s;

using Gateway = std::shared_ptr<WebServer>;

QString twoDigits(int number)
{
    return u"%1"_s.arg(number, 2, 10, QChar(u'0'));
}

/// A room as requests name it: "0" alone would be the whole house, "10" a point.
QString roomAddress(const QString &room)
{
    const qsizetype end = room.indexOf(u'#');
    const QString number = room.left(end);
    const QString rest = end < 0 ? QString() : room.mid(end);
    if (number == u"0")
        return u"00"_s + rest;
    if (number == u"10")
        return u"100"_s + rest;
    return room;
}

/// What a system is asked, and the key that its answers are counted under.
struct SystemRequest
{
    QString key;
    QStringList frames;
};

SystemRequest requestOf(int system, const WebServer *gateway)
{
    switch (system) {
    case 1: {
        SystemRequest request{u"ILL"_s, {}};
        if (!gateway)
            return request;
        const auto ask = [&request](const QString &who, const QStringList &rooms) {
            for (const QString &room : rooms) {
                if (!room.isEmpty())
                    request.frames.append(u"*#"_s + who + u'*' + roomAddress(room) + u"##"_s);
            }
        };
        ask(u"1"_s, gateway->GetPresAmb_CHI_1());
        ask(u"2"_s, gateway->GetPresAmb_CHI_2());
        return request;
    }
    case 3:
        return {u"LOAD"_s, {u"*#3##"_s}};
    case 5:
        return {u"AI"_s, {u"*#5##"_s}};
    case 16:
        return {u"DIFF"_s, {u"*#16*0*5##"_s, u"*#16*0*1##"_s, u"*#16*100*5##"_s}};
    default:
        return {};
    }
}

void readGatewayFact(WebServer &gateway, const VelkFrame &frame)
{
    if (frame.dimension() == u"15") {
        bool isNumber = false;
        const int model = frame.value(0).toInt(&isNumber);
        if (isNumber && model >= 0)
            gateway.Tipo = model;
    } else if (frame.dimension() == u"16" && frame.count() >= 7) {
        gateway.VERS_FRW = u"%1.%2.%3"_s.arg(frame.value(0), frame.value(1), frame.value(2));
    }
}

} // namespace

ImpiantoQBL20::ImpiantoQBL20(QObject *parent) : QObject(parent)
{
    m_connection->Logging = Program::LogEnabled;
    connect(m_connection.get(), &ClassQBL::UpdWSStato, this, &ImpiantoQBL20::statusReported);
    connect(m_connection.get(), &ClassQBL::RXVelkCmd, this, &ImpiantoQBL20::frameReceived);
    connect(m_connection.get(), &ClassQBL::ErrorVelkTAG, this,
        [this](int, const QString &, const QString &IP, const QString &PwdVelk,
            const QString &tag) { requestGivenUp(IP, PwdVelk, tag); });
}

int ImpiantoQBL20::TipoMedia() const
{
    return m_connection->TipoMedia;
}

void ImpiantoQBL20::setTipoMedia(int medium)
{
    m_connection->TipoMedia = medium;
    emit edited();
}

bool ImpiantoQBL20::Logging() const
{
    return m_connection->Logging;
}

void ImpiantoQBL20::setLogging(bool on)
{
    m_connection->Logging = on;
    emit edited();
}

bool ImpiantoQBL20::StartQBL()
{
    const bool isOpen = m_connection->OpenQBL() == 0 && m_connection->isOpen();
    if (!isOpen)
        m_connection->CloseQBL();
    m_connection->GOOnLine(isOpen);
    return isOpen;
}

bool ImpiantoQBL20::StopQBL()
{
    const bool isClosed = m_connection->CloseQBL() == 0;
    m_connection->GOOnLine(false);
    return isClosed;
}

bool ImpiantoQBL20::DeleteServer()
{
    const auto gateways = m_connection->WebServers();
    if (gateways.isEmpty() || m_connection->host().isActive())
        return false;
    for (const Gateway &gateway : gateways)
        m_connection->removeWebServer(gateway);
    return true;
}

bool ImpiantoQBL20::PutServerPWD(const QString &IP, const QString &Port, const QString &PwdVelk,
    const QString &Etichetta, const QStringList &PresAmb_CHI_1, const QStringList &PresAmb_CHI_2,
    int AddressMode, int SystemAddress, const QList<int> &RequestKO)
{
    const bool byIp = AddressMode == 0;
    const bool hasAddress = byIp ? !IP.isEmpty() : IP.isEmpty() && SystemAddress >= 0;
    const auto gateways = m_connection->WebServers();
    if (gateways.size() >= Program::MAXSERVER || Port.isEmpty() || !hasAddress)
        return false;

    const GatewayId id{IP, PwdVelk, byIp ? 0 : 1, byIp ? 0 : SystemAddress};
    const auto known = std::find_if(gateways.cbegin(), gateways.cend(),
        [&](const Gateway &gateway) { return gateway->identity() == id.identity(); });
    Gateway gateway;
    if (known != gateways.cend()) {
        gateway = *known;
    } else {
        gateway = std::make_shared<WebServer>();
        static_cast<GatewayId &>(*gateway) = id;
        m_connection->addWebServer(gateway);
    }
    gateway->Port = QString::number(Port.toInt());
    gateway->Etichetta = !Etichetta.isEmpty() ? Etichetta
        : byIp                                ? IP
                                              : QString::number(SystemAddress);
    gateway->Id_VelkDriver = -1;
    gateway->Disattivo = false;
    for (const int code : RequestKO)
        gateway->AddRequestKO(code);
    gateway->SetPresAmb_CHI_1(PresAmb_CHI_1);
    gateway->SetPresAmb_CHI_2(PresAmb_CHI_2);
    return true;
}

void ImpiantoQBL20::ActivateSingleWS(WebServer &gateway)
{
    m_connection->ActivateSingleWS(gateway);
}

void ImpiantoQBL20::ChangeACTServiceType(const QString &IP, const QString &PwdVelk, int ServiceType)
{
    if (isNetwork())
        m_connection->ChangeACTServiceType(IP, {}, PwdVelk, ServiceType);
}

void ImpiantoQBL20::RequestKOManaged(
    const QString &IP, const QString &PwdVelk, int code, int &CounterStep)
{
    if (!isNetwork())
        return;
    const QString number = QString::number(code);
    m_connection->host().logService(u"Richiesta gestione KO:"_s + number);
    request(IP, PwdVelk, u"*1013*13#1#"_s + number + u"*0##"_s, {KO, ++CounterStep, code});
}

void ImpiantoQBL20::VerifyTipoWSSingle(const QString &IP, const QString &PwdVelk, int &CounterStep)
{
    if (!isNetwork())
        return;
    m_connection->host().logService(u"Richiesta identificazione oggetto"_s);
    request(IP, PwdVelk, u"*#13**15##"_s, {u"MODEL"_s, ++CounterStep});
}

void ImpiantoQBL20::VerStatoSystemSingle(int whichsystem, const QString &ServerIp,
    const QString &PwdVelk, int &CounterStep, int &CounterOBJ)
{
    if (!isNetwork())
        return;
    const SystemRequest system =
        requestOf(whichsystem, m_connection->findWebServer(ServerIp, PwdVelk).get());
    const bool isByRoom = whichsystem == 1;
    CounterOBJ += !isByRoom;
    for (const QString &frame : system.frames) {
        CounterOBJ += isByRoom;
        request(ServerIp, PwdVelk, frame, {system.key, ++CounterStep, CounterOBJ});
    }
}

void ImpiantoQBL20::SetDateTimaAllWS(const QDateTime &time, int offset)
{
    if (!isNetwork())
        return;
    for (const Gateway &gateway : m_connection->WebServers()) {
        for (const QString &frame : {dateFrame(time), timeFrame(time, offset)}) {
            m_connection->SendVelkCmd(
                gateway->IP, gateway->Port, gateway->PwdVelk, frame, CommandQueue, KeepServiceType);
        }
    }
}

QString ImpiantoQBL20::dateFrame(const QDateTime &time)
{
    const QDate date = time.date();
    return u"*#13**#1*%1*%2##"_s.arg(
        twoDigits(date.dayOfWeek() % 7), date.toString(u"dd*MM*yyyy"_s));
}

QString ImpiantoQBL20::timeFrame(const QDateTime &time, int offset)
{
    const int zone = offset < 0 ? 100 - offset : offset;
    return u"*#13**#0*%1*%2##"_s.arg(time.toString(u"hh*mm*ss"_s)).arg(zone, 3, 10, QChar(u'0'));
}

bool ImpiantoQBL20::isNetwork() const
{
    return m_connection->isNetwork();
}

void ImpiantoQBL20::request(
    const QString &IP, const QString &PwdVelk, const QString &frame, const RequestTag &tag)
{
    m_connection->SendVelkCmdTAG(
        IP, {}, PwdVelk, frame, OutgoingFrame::RequestQueue, tag.text(), KeepServiceType);
}

void ImpiantoQBL20::statusReported(
    int SystemAddress, const QString &RemoteHost, const QString &PwdVelk, bool isOnLine)
{
    const auto gateways = m_connection->WebServers();
    const auto found =
        std::find_if(gateways.cbegin(), gateways.cend(), [&](const Gateway &gateway) {
            const bool isMeant = SystemAddress > 0
                ? gateway->AddressMode != 0 && gateway->SystemAddress == SystemAddress
                : !RemoteHost.isEmpty() && gateway->IP == RemoteHost;
            return isMeant && gateway->PwdVelk == PwdVelk;
        });
    if (found == gateways.cend() || (*found)->IsOnLine == isOnLine)
        return;
    WebServer &gateway = **found;
    gateway.IsOnLine = isOnLine;
    if (isOnLine)
        emit GatewayCameOnline(gateway.IP, gateway.PwdVelk, true);
}

void ImpiantoQBL20::frameReceived(const Delivery &delivery)
{
    const Gateway gateway = m_connection->findWebServer(delivery.RemoteHost, delivery.PwdVelk);
    if (!gateway)
        return;
    const VelkFrame &frame = delivery.frame;
    if (frame.who() == u"#13") {
        readGatewayFact(*gateway, frame);
    } else if (frame.endsAnswer()) {
        const std::optional<RequestTag> tag = RequestTag::read(delivery.TAG);
        if (!tag)
            return;
        if (tag->key == KO && frame.isAccepted())
            gateway->AddKOManaged(tag->object);
        emit RequestEnded(*gateway, *tag, frame.isAccepted() ? Answered : Refused);
    }
}

void ImpiantoQBL20::requestGivenUp(const QString &IP, const QString &PwdVelk, const QString &text)
{
    const Gateway gateway = m_connection->findWebServer(IP, PwdVelk);
    const std::optional<RequestTag> tag = RequestTag::read(text);
    if (gateway && tag)
        emit RequestEnded(*gateway, *tag, GivenUp);
}
