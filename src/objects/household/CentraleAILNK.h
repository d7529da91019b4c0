#pragma once

#include "objects/LabelledDevice.h"
#include "objects/SkinArea.h"
#include "objects/household/AlarmIcon.h"

#include <array>
#include <optional>

/// The burglar alarm of a house, as its gateway reports it. It takes no commands.
///
/// What it hasn't reported yet is not known: neither a new run nor a lost gateway may make an armed
/// house look disarmed. It never repeats what goes on, so after a loss its reports are compared
/// with those before.
class CentraleAILNK : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int ADDTelecamera READ ADDTelecamera WRITE setADDTelecamera NOTIFY edited)
    Q_PROPERTY(bool Disabled MEMBER Disabled)
    Q_PROPERTY(AlarmIcon Shape1 MEMBER Shape1)

public:
    explicit CentraleAILNK(QObject *parent = nullptr);

    int ADDTelecamera() const { return m_camera; }
    /// 0 to 99; other numbers change nothing.
    void setADDTelecamera(int address);

    bool Disabled = false; ///< It follows the unit but tells of no event.

    enum State { Disarmed, Armed, Unknown = 3 };
    int Status() const override;

    // Nothing while the unit hasn't told.
    std::optional<bool> isActive() const { return m_state.isActive.now(); } ///< Not in maintenance.
    std::optional<bool> isArmed() const { return m_state.isArmed.now(); }
    std::optional<bool> isBatteryBad() const { return m_state.isBatteryBad.now(); }

    /// Its zones and channels tell something: what they told last, while it is away.
    bool isWatching() const { return m_state.isActive.last.value_or(false); }
    // What has gone off since it was armed.
    bool lcAntipanico() const { return m_state.alarms.auxiliaryZone; }
    bool lcZonaIns() const { return m_state.alarms.connectors; }
    bool lcZonaCentrale() const { return m_state.alarms.unit; }

    /// By the numbers of zones and channels, from 1; element 0 isn't used.
    using Zones = std::array<bool, 9>;
    using Channels = std::array<bool, 10>;
    Zones GetParz() const;
    Zones GetZoneAll() const { return m_state.alarms.zones; }
    Channels GetAux() const { return m_state.channels; }

    void VerStato(bool send, int &step, int object) override;
    void resumeAlarms(const std::function<bool(const QString &key)> &goesOn) override;

    /// The alarm icon.
    bool Flash(bool visible) override;
    bool isIconShown() const { return m_isIconShown && IsAllarmed(); }
    /// Where it lies, in twips.
    QRectF icon() const;
    QString shownText() const override;
    AlarmIcon Shape1;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    bool SetProp(const SkinValue &value) override;

protected:
    void frameReceived(const Delivery &delivery) override;
    void connectionOpened() override { showState(); }
    void forgetState(Loss reason) override;
    QString skinState(Look look) const override;

private:
    /// Something that the unit reports.
    struct Fact
    {
        std::optional<bool> last;
        bool isLost = false;

        /// Nothing while nobody knows.
        std::optional<bool> now() const { return isLost ? std::nullopt : last; }
        /// Gives the report before, which may be from before a loss.
        std::optional<bool> take(bool value)
        {
            isLost = false;
            return std::exchange(last, value);
        }
    };
    /// What has gone off since the unit was armed.
    struct Alarms
    {
        bool auxiliaryZone = false;
        bool connectors = false;
        bool unit = false;
        Zones zones{};
    };
    struct UnitState
    {
        Fact isActive;
        Fact isArmed;
        Fact hasMains;
        Fact isBatteryBad;
        std::array<Fact, 9> activeZones;
        Channels channels{};
        Alarms alarms;
    };

    static constexpr int WholeUnit = 12; ///< Zone of alarms that concern no single one.

    void followUnit(int what);
    void followPlace(int what, int place);
    void setActive(bool isActive);
    void setMains(bool isPresent);
    void setBatteryBad(bool isBad);
    void arm();
    void disarm();
    void setZoneActive(int zone, bool isActive);
    void setChannel(int channel, bool isOn);
    void alarmIn(int zone, const QString &kind, int text);
    bool *markOf(int zone);
    void showAlarm();
    void showState();
    /// Tells of what concerns the unit as a whole.
    void tell(int text, const QString &value = {});
    void tell(AlarmEvent::Phase phase, const QString &kind, int text, const QString &place,
        const QString &value);

    int m_camera = 0;
    UnitState m_state;
    bool m_isIconShown = false;
    SkinArea m_icon; ///< Left and top are its centre.
};
