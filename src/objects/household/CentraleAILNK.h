#pragma once

#include "objects/LabelledDevice.h"
#include "objects/SkinArea.h"
#include "objects/household/AlarmIcon.h"

#include <array>
#include <optional>

/// The burglar alarm of a house, as its gateway reports it. It takes no commands.
///
/// What it hasn't reported yet is not known: neither a new run nor a lost gateway may make an armed
/// house look disarmed.
class CentraleAILNK : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int ADDTelecamera READ ADDTelecamera WRITE setADDTelecamera NOTIFY edited)
    Q_PROPERTY(bool Disabled MEMBER Disabled)
    Q_PROPERTY(AlarmIcon Shape1 MEMBER Shape1)
    // The records of open alarms among the events, kept by who records them; the lists go by the
    // marker of the alarm.
    Q_PROPERTY(QString ID_EVENTO_BATTERIA MEMBER(events.BATTERIA))
    Q_PROPERTY(QString ID_EVENTO_RETE MEMBER(events.RETE))
    Q_PROPERTY(QStringList ID_EVENTO_ALLARME_INT MEMBER(events.ALLARME_INT))
    Q_PROPERTY(QStringList ID_EVENTO_ALLARME_24H MEMBER(events.ALLARME_24H))
    Q_PROPERTY(QStringList ID_EVENTO_ANTIPANIC MEMBER(events.ANTIPANIC))
    Q_PROPERTY(QStringList ID_EVENTO_AUX MEMBER(events.AUX))

public:
    explicit CentraleAILNK(QObject *parent = nullptr);

    int ADDTelecamera() const { return m_camera; }
    /// 0 to 99; other numbers change nothing.
    void setADDTelecamera(int address);

    bool Disabled = false; ///< It follows the unit but tells of no event.

    enum State { Disarmed, Armed, Unknown = 3 };
    int Status() const override;

    // Nothing while the unit hasn't told.
    std::optional<bool> isActive() const { return m_state.isActive; } ///< Not in maintenance.
    std::optional<bool> isArmed() const { return m_state.isArmed; }
    std::optional<bool> isBatteryBad() const { return m_state.isBatteryBad; }

    // What has gone off since it was armed.
    bool lcAntipanico() const { return m_state.alarms.auxiliaryZone; }
    bool lcZonaIns() const { return m_state.alarms.connectors; }
    bool lcZonaCentrale() const { return m_state.alarms.unit; }

    /// By the numbers of zones and channels, from 1; element 0 isn't used.
    using Zones = std::array<bool, 9>;
    using Channels = std::array<bool, 10>;
    Zones GetParz() const { return m_state.activeZones; }
    Zones GetZoneAll() const { return m_state.alarms.zones; }
    Channels GetAux() const { return m_state.channels; }

    void VerStato(bool send, int &step, int object) override;
    /// A burglary in progress is told only once.
    void startAfresh() override { }

    /// The alarm icon.
    bool Flash(bool visible) override;
    bool isIconShown() const { return m_isIconShown && IsAllarmed(); }
    /// Where it lies, in twips.
    QRectF icon() const;
    AlarmIcon Shape1;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    bool SetProp(const QString &name, int type, const QString &value, const QString &parent,
        const QString &grandparent, const QString &greatGrandparent) override;

protected:
    void frameReceived(const Delivery &delivery) override;
    void connectionOpened() override { showState(); }
    void gatewayOnline() override;
    void forgetState(Loss reason) override;
    QString skinState(Look look) const override;

private:
    /// What has gone off since the unit was armed.
    struct Alarms
    {
        bool intrusion = false;
        bool tampering = false;
        bool auxiliaryZone = false;
        bool connectors = false;
        bool unit = false;
        Zones zones{};
    };
    struct UnitState
    {
        std::optional<bool> isActive;
        std::optional<bool> isArmed;
        bool hasMains = false;
        std::optional<bool> isBatteryBad;
        Zones activeZones{};
        Channels channels{};
        Alarms alarms;
    };
    struct Events
    {
        QString BATTERIA;
        QString RETE;
        QStringList ALLARME_INT = QStringList(13);
        QStringList ALLARME_24H = QStringList(13);
        QStringList ANTIPANIC = QStringList(10);
        QStringList AUX = QStringList(10);
    };

    static constexpr int WholeUnit = 12; ///< Marker of events that concern no single zone.

    void followUnit(int what);
    void followPlace(int what, int place);
    void setActive(bool isActive);
    void setMains(bool isPresent);
    void setBatteryBad(bool isBad);
    void arm();
    void disarm();
    void setZoneActive(int zone, bool isActive);
    void setChannel(int channel, bool isOn);
    void alarmIn(int zone, bool Alarms::*kind, int code);
    void panicIn(int zone);
    void endAlarmWhenOver();
    void showState();
    void tell(int code, int marker = WholeUnit, const QString &value = {});

    int m_camera = 0;
    UnitState m_state;
    Events events;
    bool m_isIconShown = false;
    SkinArea m_icon; ///< Left and top are its centre.
};
