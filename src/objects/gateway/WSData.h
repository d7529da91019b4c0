#pragma once

#include "objects/GatewayClock.h"
#include "objects/LabelledDevice.h"
#include "toolkit/Clock.h"

/// Shows whether a gateway is on line and asks it for what its console tells: addresses, model,
/// versions, date and time.
class WSData : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(bool Attivo MEMBER Attivo NOTIFY edited)
    Q_PROPERTY(bool HomePagepresent MEMBER HomePagepresent NOTIFY edited)
    Q_PROPERTY(int TimeRefresh MEMBER TimeRefresh NOTIFY edited)
    Q_PROPERTY(bool VediIP MEMBER VediIP NOTIFY edited)
    Q_PROPERTY(bool VediMAC MEMBER VediMAC NOTIFY edited)
    Q_PROPERTY(bool VediMASK MEMBER VediMASK NOTIFY edited)
    Q_PROPERTY(bool DisableRic MEMBER DisableRic NOTIFY edited)
    Q_PROPERTY(bool Disabled READ Disabled WRITE setDisabled)
    Q_PROPERTY(QString IPmeas MEMBER(facts.IP))
    Q_PROPERTY(QString MASKmeas MEMBER(facts.MASK))
    Q_PROPERTY(QString MACmeas MEMBER(facts.MAC))
    Q_PROPERTY(QString IDCODEmeas MEMBER(facts.IDCODE))
    Q_PROPERTY(QString TIPOmeas MEMBER(facts.TIPO))
    Q_PROPERTY(QString VERFRWmeas MEMBER(facts.VERFRW))
    Q_PROPERTY(QString UPTIMEmeas MEMBER(facts.UPTIME))
    Q_PROPERTY(QString Ora READ Ora)
    Q_PROPERTY(QString Data READ Data)

public:
    explicit WSData(QObject *parent = nullptr);

    /// The operator has switched the gateway off.
    bool Disabled() const { return m_disabled; }
    void setDisabled(bool disabled);

    bool hasHomePage() const { return HomePagepresent && (AddressMode != 1 || UPNPResolved()); }
    /// Opens the gateway's own page in the browser.
    void NavigatortoHomePage();

    void joinGateway(ServerEntry &gateway) override;
    void gatewaySilenced() override { DisableRic = true; }
    void gatewayIdentified(const QList<int> &) override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void gatewayOnline() override;
    void forgetState(Loss reason) override;

private:
    /// What the gateway tells, as the console shows it.
    struct Facts
    {
        Facts();

        QString IP;
        QString MASK;
        QString MAC;
        QString IDCODE;
        QString TIPO;
        QString VERFRW;
        QString UPTIME;
        GatewayClock clock;
    };

    QString Ora() const;
    QString Data() const;

    void askWhenDue();

    bool Attivo = false;
    bool HomePagepresent = false;
    int TimeRefresh = 1; ///< 0 never, up to 8 every hour.
    bool VediIP = true;
    bool VediMAC = true;
    bool VediMASK = true;
    bool DisableRic = false; ///< It asks nothing.

    Facts facts;
    QDateTime LastRun; ///< Of the last questions; without it all are due.
    bool m_disabled = false;
    Timer m_timer;
};
