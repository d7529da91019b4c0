#pragma once

#include "common/VelkFrame.h"

#include <QHash>
#include <QObject>
#include <QPointer>

#include <functional>
#include <memory>

class DriverHost;
class WebServer;
class frmServer;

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
    QString Frame;    ///< One frame, or several back to back.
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

    /// The gateways of the project in the order in which they were added. It is a copy, so a walk
    /// may add and remove gateways.
    const QList<std::shared_ptr<WebServer>> WebServers() const { return m_webServers; }
    /// The gateway with this address and exactly this password, or none.
    std::shared_ptr<WebServer> findWebServer(const QString &IP, const QString &PwdVelk) const;
    /// Its label, with its place where another gateway has the same one.
    QString nameOf(const WebServer &gateway) const;
    void addWebServer(const std::shared_ptr<WebServer> &gateway) { m_webServers.append(gateway); }
    void removeWebServer(const std::shared_ptr<WebServer> &gateway)
    {
        m_webServers.removeOne(gateway);
    }

    /// 0: handed over, or nobody there to take it; -100: the connection is closed.
    int SendVelkCmdTAG(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
        const QString &VelkCMD, int NumQueue, const QString &TAG, int ServiceType = -1);
    int SendVelkCmd(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk,
        const QString &VelkCMD, int NumQueue, int ServiceType = -1);
    // A bool would silently become service type 1.
    int SendVelkCmdTAG(const QString &, const QString &, const QString &, const QString &, int,
        const QString &, bool) = delete;
    int SendVelkCmd(
        const QString &, const QString &, const QString &, const QString &, int, bool) = delete;

    /// 2: network gateways; with any other medium nothing is requested or sent.
    int TipoMedia = 1;
    static constexpr int NetworkMedium = 2;
    bool isNetwork() const { return TipoMedia == NetworkMedium; }
    static QString Version();
    /// Whether the activity log of the gateways is written.
    bool Logging = false;

    /// Opens the sessions of every gateway; 0 when that was possible.
    int OpenQBL();
    int CloseQBL();
    bool isOpen() const;
    void ActivateSingleWS(WebServer &gateway);
    /// What a gateway's driver can be told, see DriverHost.
    int ChangeACTServiceType(
        const QString &ServerIp, const QString &PortIp, const QString &PwdVelk, int ServiceType);
    int GetACTServiceType(const QString &ServerIp, const QString &PortIp, const QString &PwdVelk);
    int DisableACT(
        const QString &ServerIp, const QString &PortIp, const QString &PwdVelk, int Action);

    DriverHost &host() { return *m_host; }
    /// The window of the log; it is made when first asked for.
    frmServer &window();

    void GOOnLine(bool Status);
    void RX_VelkCmd(const QString &Tipo, const QString &RemoteHost, const QString &RemotePort,
        const QString &PwdVelk, const QString &BufferIN, const QString &TAG);
    /// The texts are copies, since a listener may change the gateway that they belong to.
    void Upd_WSStato(int SystemAddress, QString RemoteHost, QString PwdVelk, int StatusOnLine);
    void MyErrorVelk(
        int CodeErr, const QString &ParamError, const QString &ServerIp, const QString &PwdVelk);

    /// From now on the listener hears the frames of this address alone; an empty one ends that.
    void listen(FrameListener *listener, const QString &address);

    /// Takes every command in place of the gateways, for tests and trials.
    std::function<int(const VelkCommand &)> sender;

signals:
    /// A command with a tag is about to leave.
    void Sending(const VelkCommand &command);
    void Online(bool Status);
    void UpdWSStato(
        int SystemAddress, const QString &RemoteHost, const QString &PwdVelk, int StatusOnLine);
    /// Every frame of every gateway, after the listeners of its address have had it.
    void RXVelkCmd(const Delivery &delivery);
    void ErrorVelk(
        int CodeErr, const QString &ParamError, const QString &ServerIp, const QString &PwdVelk);
    /// A command with a tag was given up.
    void ErrorVelkTAG(int CodeErr, const QString &ParamError, const QString &ServerIp,
        const QString &PwdVelk, const QString &TAG);

private:
    /// Where a listener stands in the list of its address.
    struct Place
    {
        QString address;
        qsizetype position;
        qint64 number; ///< Grows with each listener that begins to hear an address.
    };
    void forget(FrameListener *listener);

    QHash<QString, QList<FrameListener *>> m_listeners;
    QHash<FrameListener *, Place> m_places;
    qint64 m_lastNumber = 0;

    QList<std::shared_ptr<WebServer>> m_webServers;
    std::unique_ptr<DriverHost> m_host;
    QPointer<frmServer> m_window; ///< The main window may take it over.
};
