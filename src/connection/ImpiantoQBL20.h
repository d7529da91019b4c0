#pragma once

#include "connection/Connector.h"

#include <QDateTime>
#include <QObject>

class WebServer;
struct Delivery;
struct RequestTag;

/// The installation as the project knows it: opens and closes the connection, keeps the gateways'
/// records and follows in them what the gateways report.
class ImpiantoQBL20 : public QObject
{
    Q_OBJECT
    Q_PROPERTY(int TipoMedia READ TipoMedia WRITE setTipoMedia NOTIFY edited)
    Q_PROPERTY(bool Logging READ Logging WRITE setLogging NOTIFY edited)

public:
    explicit ImpiantoQBL20(QObject *parent = nullptr);

    /// 2 network gateways, 1 serial interface.
    int TipoMedia() const;
    void setTipoMedia(int medium);
    bool Logging() const;
    void setLogging(bool on);

    bool StartQBL();
    bool StopQBL();

    /// Empties the list of gateways. Between the runs only.
    bool DeleteServer();
    /// Adds a gateway, or brings the record up to date that it already has.
    bool PutServerPWD(const QString &IP, const QString &Port, const QString &PwdVelk,
        const QString &Etichetta, const QStringList &PresAmb_CHI_1,
        const QStringList &PresAmb_CHI_2, int AddressMode, int SystemAddress,
        const QList<int> &RequestKO);
    void ActivateSingleWS(WebServer &gateway);

    void ChangeACTServiceType(const QString &IP, const QString &PwdVelk, int ServiceType);
    // Each of these counts its questions on from CounterStep, and RequestEnded() tells of each.

    /// Asks whether the gateway handles a kind of object.
    void RequestKOManaged(const QString &IP, const QString &PwdVelk, int code, int &CounterStep);
    /// Asks for the gateway's model.
    void VerifyTipoWSSingle(const QString &IP, const QString &PwdVelk, int &CounterStep);
    /// Asks for the state of everything in one system: 1 lights and shutters, 3 loads, 5 burglar
    /// alarm, 16 sound. Counts on what it asks for: the rooms or else one object.
    void VerStatoSystemSingle(int whichsystem, const QString &ServerIp, const QString &PwdVelk,
        int &CounterStep, int &CounterOBJ);
    /// Sets the clocks of all gateways; the offset is that of the time zone in hours.
    void SetDateTimaAllWS(const QDateTime &time, int offset);

    static QString dateFrame(const QDateTime &time);
    static QString timeFrame(const QDateTime &time, int offset);

    enum RequestEnd {
        Answered,
        Refused,
        GivenUp, ///< No answer came.
    };

signals:
    void edited();
    void GatewayCameOnline(const QString &IP, const QString &PwdVelk, bool Online);
    /// The gateway is done with a tagged request; what it told is known by now.
    void RequestEnded(const WebServer &gateway, const RequestTag &tag, RequestEnd end);

private:
    bool isNetwork() const;
    void request(
        const QString &IP, const QString &PwdVelk, const QString &frame, const RequestTag &tag);
    void statusReported(
        int SystemAddress, const QString &RemoteHost, const QString &PwdVelk, bool isOnLine);
    void frameReceived(const Delivery &delivery);
    void requestGivenUp(const QString &IP, const QString &PwdVelk, const QString &text);

    Connector m_connection;
};
