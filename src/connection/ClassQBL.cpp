#include "connection/ClassQBL.h"

#include "connection/DriverHost.h"
#include "connection/WebServer.h"
#include "connection/frmServer.h"

using namespace Qt::StringLiterals;

ClassQBL::ClassQBL() : m_host(std::make_unique<DriverHost>(*this)) { }

ClassQBL::~ClassQBL()
{
    m_host->Attiva(false);
    delete m_window;
}

std::shared_ptr<WebServer> ClassQBL::findWebServer(const QString &IP, const QString &PwdVelk) const
{
    for (const std::shared_ptr<WebServer> &gateway : m_webServers) {
        if (gateway->IP == IP && gateway->PwdVelk == PwdVelk)
            return gateway;
    }
    return nullptr;
}

QString ClassQBL::nameOf(const WebServer &gateway) const
{
    const QString &label = gateway.Etichetta;
    const auto namesakes = std::ranges::count_if(
        m_webServers, [&label](const auto &each) { return each->Etichetta == label; });
    // A narrow column shows both in two lines.
    return namesakes > 1 ? label + u' ' + gateway.place() : label;
}

int ClassQBL::SendVelkCmdTAG(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
    const QString &VelkCMD, int NumQueue, const QString &TAG, int ServiceType)
{
    const VelkCommand command{ServerIp, PortIp, PwdVelk, VelkCMD, NumQueue, TAG, ServiceType};
    if (!TAG.isEmpty())
        emit Sending(command);
    return sender ? sender(command) : m_host->SendVelkGeneralCmdTAG(command);
}

int ClassQBL::SendVelkCmd(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
    const QString &VelkCMD, int NumQueue, int ServiceType)
{
    return SendVelkCmdTAG(ServerIp, PortIp, PwdVelk, VelkCMD, NumQueue, {}, ServiceType);
}

QString ClassQBL::Version()
{
    return QStringLiteral(QUORVANE_VERSION);
}

frmServer &ClassQBL::window()
{
    if (!m_window)
        m_window = new frmServer(m_host->log());
    return *m_window;
}

int ClassQBL::OpenQBL()
{
    return isNetwork() ? m_host->Attiva(true) : -1;
}

int ClassQBL::CloseQBL()
{
    return m_host->Attiva(false);
}

bool ClassQBL::isOpen() const
{
    return m_host->isActive();
}

void ClassQBL::ActivateSingleWS(WebServer &gateway)
{
    if (isNetwork())
        m_host->AttivaSingle(gateway);
}

int ClassQBL::ChangeACTServiceType(
    const QString &ServerIp, const QString &, const QString &PwdVelk, int ServiceType)
{
    return m_host->ChangeACTServiceType(ServerIp, PwdVelk, ServiceType);
}

int ClassQBL::GetACTServiceType(const QString &ServerIp, const QString &, const QString &PwdVelk)
{
    return m_host->GetACTServiceType(ServerIp, PwdVelk);
}

int ClassQBL::DisableACT(
    const QString &ServerIp, const QString &, const QString &PwdVelk, int Action)
{
    return m_host->DisableACT(ServerIp, PwdVelk, Action);
}

void ClassQBL::GOOnLine(bool Status)
{
    emit Online(Status);
}

void ClassQBL::RX_VelkCmd(const QString &Tipo, const QString &RemoteHost, const QString &RemotePort,
    const QString &PwdVelk, const QString &BufferIN, const QString &TAG)
{
    for (const VelkFrame &frame : VelkFrame::split(BufferIN)) {
        const Delivery delivery{Tipo, RemoteHost, RemotePort, PwdVelk, frame, TAG};
        // A listener may go, and take others with it, while the frame is handed round. One that
        // comes meanwhile can lie where another was; its number tells that it is too new for the
        // frame.
        const QList<FrameListener *> listeners = m_listeners.value(RemoteHost);
        const qint64 last = m_lastNumber;
        for (FrameListener *listener : listeners) {
            const auto place = m_places.constFind(listener);
            if (place != m_places.cend() && place->address == RemoteHost && place->number <= last)
                listener->frameDelivered(delivery);
        }
        emit RXVelkCmd(delivery);
    }
}

void ClassQBL::Upd_WSStato(int SystemAddress, QString RemoteHost, QString PwdVelk, int StatusOnLine)
{
    emit UpdWSStato(SystemAddress, RemoteHost, PwdVelk, StatusOnLine);
}

void ClassQBL::MyErrorVelk(
    int CodeErr, const QString &ParamError, const QString &ServerIp, const QString &PwdVelk)
{
    emit ErrorVelk(CodeErr, ParamError, ServerIp, PwdVelk);
}

void ClassQBL::listen(FrameListener *listener, const QString &address)
{
    const auto known = m_places.constFind(listener);
    if (known != m_places.cend()) {
        if (known->address == address)
            return;
        forget(listener);
    }
    if (!address.isEmpty()) {
        QList<FrameListener *> &listeners = m_listeners[address];
        m_places.insert(listener, {address, listeners.size(), ++m_lastNumber});
        listeners.append(listener);
    }
}

void ClassQBL::forget(FrameListener *listener)
{
    const Place place = m_places.take(listener);
    const auto listeners = m_listeners.find(place.address);
    // The last one takes the free place: thousands may go at once when a project closes.
    FrameListener *last = listeners->takeLast();
    if (last != listener) {
        (*listeners)[place.position] = last;
        m_places[last].position = place.position;
    }
    if (listeners->isEmpty())
        m_listeners.erase(listeners);
}
