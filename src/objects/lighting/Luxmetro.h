#pragma once

#include "objects/PointDevice.h"
#include "toolkit/Clock.h"

#include <QFont>

/// A probe that measures light, sees whether somebody is there, or both.
class Luxmetro : public PointDevice
{
    Q_OBJECT
    Q_PROPERTY(QString Etichetta MEMBER Etichetta NOTIFY edited)
    Q_PROPERTY(int Configuratore_G1 MEMBER Configuratore_G1 NOTIFY edited)
    Q_PROPERTY(int Configuratore_G2 MEMBER Configuratore_G2 NOTIFY edited)
    Q_PROPERTY(int Configuratore_G3 MEMBER Configuratore_G3 NOTIFY edited)
    Q_PROPERTY(QString Gruppi MEMBER(address.Gruppi) NOTIFY edited)
    Q_PROPERTY(int SensorMode MEMBER SensorMode NOTIFY edited)
    Q_PROPERTY(bool ShowLux READ ShowLux WRITE setShowLux NOTIFY edited)
    Q_PROPERTY(bool ShowPresence READ ShowPresence WRITE setShowPresence NOTIFY edited)
    Q_PROPERTY(QFont Font MEMBER Font NOTIFY edited)
    Q_PROPERTY(int FontCharset MEMBER FontCharset NOTIFY edited)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)
    Q_PROPERTY(QString PictureOn MEMBER PictureOn NOTIFY edited)
    Q_PROPERTY(QString PictureOff MEMBER PictureOff NOTIFY edited)
    Q_PROPERTY(QString PictureUnknow MEMBER PictureUnknow NOTIFY edited)
    Q_PROPERTY(QString PictureGuasto MEMBER PictureGuasto NOTIFY edited)
    Q_PROPERTY(int Status READ Status)

public:
    explicit Luxmetro(QObject *parent = nullptr);

    /// Values of the property Status.
    enum State { Off, On, Unknown };

    // What the probe does decides what it looks like.
    bool ShowLux() const { return m_showLux; }
    void setShowLux(bool show);
    bool ShowPresence() const { return m_showPresence; }
    void setShowPresence(bool show);

    int Status() const { return m_status; }
    /// 2: the light is asked for and reported as lighting management does; else as lights do.
    int LuxModeStatus = 0;

    bool isSomebodyThere() const { return m_isSomebodyThere; }
    /// The measured light, or a question mark, above its unit.
    QString lightText() const;

    QFont Font = QFont(QStringLiteral("Arial"), 7, QFont::Bold); ///< Of the measured light.
    int ForeColor = 0;
    /// The middle of that text, in twips.
    QPointF lightPlace() const;
    /// Where the mark for presence lies, in twips.
    QRectF presenceMark() const;

    void VerStato(bool send, int &step, int object) override;
    std::optional<QString> configuration() const override;
    void joinGateway(ServerEntry &gateway) override;
    void gatewayIdentified(const QList<int> &acceptedKO) override;

    ShownPicture shownPicture() const override;
    QString shownText() const override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    bool SetProp(const SkinValue &value) override;

protected:
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    QString skinKey() const override;

private:
    /// Who tells that nobody is there any more.
    enum class PresenceEnd {
        HoldTime, ///< Nobody: it is over some time after the last report.
        Probe,
        LightingManagement,
    };

    QString lightRequest() const;
    void followPresence(QStringView what, PresenceEnd reportedBy);
    void followValue(const VelkFrame &frame);
    void endPresence();
    void endPresenceWhenDue();
    void showLight(const QString &value);
    void forgetReadings(State state);
    void log(const QString &record, const QString &value, const QString &unit,
        const QString &state) const;

    QString Etichetta = QStringLiteral("Lux");
    // Old projects have their first three groups here as well.
    int Configuratore_G1 = 0;
    int Configuratore_G2 = 0;
    int Configuratore_G3 = 0;
    int SensorMode = 1;
    bool m_showLux = true;
    bool m_showPresence = true;
    int FontCharset = 0;
    QString PictureOn;
    QString PictureOff;
    QString PictureUnknow;
    QString PictureGuasto;
    QPoint m_lightPercent; ///< Middle of the text in percent of the object, from the skin.

    State m_status = Off;
    QString m_light; ///< Empty while unknown.
    bool m_isSomebodyThere = false;
    PresenceEnd m_presenceEnd = PresenceEnd::HoldTime;
    int m_holdTime = 5;        ///< In seconds.
    qint64 m_lastPresence = 0; ///< Of Clock::monotonic().
    Timer m_presenceTimer;
};
