#include "connection/ClassQBL.h"

using namespace Qt::StringLiterals;

ClassQBL::ClassQBL() = default;
ClassQBL::~ClassQBL() = default;

int ClassQBL::SendVelkCmdTAG(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
    const QString &VelkCMD, int NumQueue, const QString &TAG, int ServiceType)
{
    if (sender)
        return sender({ServerIp, PortIp, PwdVelk, VelkCMD, NumQueue, TAG, ServiceType});
    return -100;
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

void ClassQBL::GOOnLine(bool Status)
{
    emit Online(Status);
}

void ClassQBL::RX_VelkCmd(const QString &Tipo, const QString &RemoteHost, const QString &RemotePort,
    const QString &PwdVelk, const QString &BufferIN, const QString &TAG)
{
    for (const VelkFrame &frame : VelkFrame::split(BufferIN)) {
        const Delivery delivery {Tipo, RemoteHost, RemotePort, PwdVelk, frame, TAG};
        // A listener may go, and take others with it, while the frame is handed round.
        const QList<FrameListener *> listeners = m_listeners.value(RemoteHost);
        for (FrameListener *listener : listeners) {
            if (m_addresses.value(listener) == RemoteHost)
                listener->frameDelivered(delivery);
        }
        emit RXVelkCmd(delivery);
    }
}

void ClassQBL::Upd_WSStato(
    int SystemAddress, const QString &RemoteHost, const QString &PwdVelk, int StatusOnLine)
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
    const auto known = m_addresses.constFind(listener);
    if (known != m_addresses.cend()) {
        if (*known == address)
            return;
        m_listeners[*known].removeOne(listener);
        m_addresses.erase(known);
    }
    if (!address.isEmpty()) {
        m_listeners[address].append(listener);
        m_addresses.insert(listener, address);
    }
}
