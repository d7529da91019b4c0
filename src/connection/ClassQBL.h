#pragma once

#include "common/VelkFrame.h"

#include <QHash>
#include <QObject>

#include <functional>

class WebServer;

/// One thing that a gateway said: a single frame, cut once for all who read it.
struct Delivery
{
    QString Tipo; ///< "MON" for an event, else the service type that an answer belongs to.
    QString RemoteHost;
    QString RemotePort;
    QString PwdVelk;
    VelkFrame frame;
    QString TAG; ///< The tag of the command that this answers.
};

/// Hears the frames of one gateway address, see ClassQBL::listen().
class FrameListener
{
public:
    virtual void frameDelivered(const Delivery &delivery) = 0;

protected:
    ~FrameListener() = default;
};

/// A command on its way to a gateway.
struct VelkCommand
{
    QString ServerIp;
    QString PortIp;
    QString PwdVelk;
    QString Frame; ///< One frame, or several back to back.
    int NumQueue = 1; ///< 1 commands and writes, 2 dimmer steps, 3 requests.
    QString TAG;
    int ServiceType = -1; ///< -1 keeps the session's.
};

/// The one connection to the installation, which every device object shares through Connector.
class ClassQBL : public QObject
{
    Q_OBJECT

public:
    ClassQBL();
    ~ClassQBL() override;

    /// 0: handed over, or nobody there to take it; -100: the connection is closed.
    int SendVelkCmdTAG(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
        const QString &VelkCMD, int NumQueue, const QString &TAG, int ServiceType = -1);
    int SendVelkCmd(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
        const QString &VelkCMD, int NumQueue, int ServiceType = -1);
    // A bool would silently become service type 1.
    int SendVelkCmdTAG(const QString &, const QString &, const QString &, const QString &, int,
        const QString &, bool) = delete;
    int SendVelkCmd(const QString &, const QString &, const QString &, const QString &, int, bool)
        = delete;

    /// 2: network gateways; with any other medium nothing is requested or sent.
    int TipoMedia = 1;
    static QString Version();

    void GOOnLine(bool Status);
    void RX_VelkCmd(const QString &Tipo, const QString &RemoteHost, const QString &RemotePort,
        const QString &PwdVelk, const QString &BufferIN, const QString &TAG);
    void Upd_WSStato(int SystemAddress, const QString &RemoteHost, const QString &PwdVelk,
        int StatusOnLine);
    void MyErrorVelk(int CodeErr, const QString &ParamError, const QString &ServerIp,
        const QString &PwdVelk);

    /// From now on the listener hears the frames of this address alone; an empty one ends that.
    void listen(FrameListener *listener, const QString &address);

    /// Takes every command in place of the gateways, for tests and trials.
    std::function<int(const VelkCommand &)> sender;

signals:
    void Online(bool Status);
    void UpdWSStato(int SystemAddress, const QString &RemoteHost, const QString &PwdVelk,
        int StatusOnLine);
    /// Every frame of every gateway, after the listeners of its address have had it.
    void RXVelkCmd(const Delivery &delivery);
    void ErrorVelk(int CodeErr, const QString &ParamError, const QString &ServerIp,
        const QString &PwdVelk);

private:
    QHash<QString, QList<FrameListener *>> m_listeners;
    QHash<FrameListener *, QString> m_addresses;
};
