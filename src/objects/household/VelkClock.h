#pragma once

#include "objects/DeviceObject.h"
#include "objects/GatewayClock.h"
#include "toolkit/Clock.h"

#include <QFont>

#include <optional>

/// Date and time on a sheet: the computer's, or those of a gateway, which it can set.
class VelkClock : public DeviceObject
{
    Q_OBJECT
    Q_PROPERTY(int WhichData MEMBER WhichData NOTIFY edited)
    Q_PROPERTY(bool Attivo MEMBER Attivo NOTIFY edited)
    Q_PROPERTY(QString PortIp READ PortIp WRITE setPortIp NOTIFY edited)
    Q_PROPERTY(int FormatDate MEMBER FormatDate NOTIFY edited)
    Q_PROPERTY(int FormatTime MEMBER FormatTime NOTIFY edited)
    Q_PROPERTY(QFont Font MEMBER Font NOTIFY edited)
    Q_PROPERTY(int FontCharset MEMBER FontCharset NOTIFY edited)
    Q_PROPERTY(int ForeColor MEMBER ForeColor NOTIFY edited)
    Q_PROPERTY(int BackColor MEMBER BackColor NOTIFY edited)
    Q_PROPERTY(int BackStyle MEMBER BackStyle NOTIFY edited)
    Q_PROPERTY(int BorderStyle MEMBER BorderStyle NOTIFY edited)

public:
    explicit VelkClock(QObject *parent = nullptr);

    enum Source { Computer, Gateway };
    int WhichData = Computer;
    bool Attivo = false; ///< It asks its gateway; the run decides.

    enum Format { Short, Long };
    int FormatDate = Short;
    int FormatTime = Short;

    QFont Font = QFont(QStringLiteral("Arial"), 10);
    int FontCharset = 0;
    int ForeColor = 0;
    int BackColor = 0xFFFFFF;
    int BackStyle = 1;   ///< 0 transparent, 1 opaque.
    int BorderStyle = 0; ///< 0 none, 1 a single line.

    // What it shows now; invalid while it isn't known.
    QDate GetDate() const;
    QTime GetTime() const;
    int GetGMT() const; ///< Hours from UTC.
    QString dateText() const;
    QString timeText() const;
    QString shownText() const override { return timeText() + u' ' + dateText(); }

    /// Sets the gateway's clock. What it shows follows when the gateway reports it.
    void SetDateTime(const QDateTime &NewDate, int GMT);

    /// The computer's time needs no gateway.
    QList<ServerEntry> gateways() const override;
    void joinGateway(ServerEntry &) override { gatewaySilenced(); }
    void gatewaySilenced() override { Attivo = false; }
    void gatewayIdentified(const QList<int> &acceptedKO) override;

    /// A clock has no look in skins.
    void LoadSkin() override { }
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void connectionOpened() override;
    void gatewayOnline() override { m_askedAt = {}; }
    void forgetState(Loss reason) override;

private:
    void tick();
    bool isRequestDue() const;
    void takeTime(const VelkFrame &frame);
    void takeDate(const VelkFrame &frame, int firstValue);

    GatewayClock m_gateway;
    std::optional<qint64> m_askedAt;
    Timer m_timer;
};
