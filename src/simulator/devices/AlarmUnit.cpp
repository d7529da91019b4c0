#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// The burglar alarm: "alarm zones=4 armed=1". It takes no command; its keypad is in the house.
class AlarmUnit : public Device
{
public:
    explicit AlarmUnit(DeviceSettings &settings)
        : m_zones(settings.takeNumber(u"zones"_s, 8)),
          m_isArmed(settings.takeNumber(u"armed"_s, 0) != 0)
    {
    }

    QStringList answer(const VelkFrame &) override
    {
        QStringList frames = {state(Active), armedState(), state(MainsPresent), state(BatteryGood)};
        for (int zone = 1; zone <= m_zones; ++zone)
            frames += frame("5", ZoneArmed, u'#' + QString::number(zone));
        return frames;
    }

    /// It is armed, broken into and disarmed.
    bool changeByItself() override
    {
        if (m_isArmed && !std::exchange(m_isAlarmed, true)) {
            report(frame("5", Intrusion, u"#1"_s));
            return true;
        }
        m_isArmed = !m_isArmed;
        m_isAlarmed = false;
        report(armedState());
        return true;
    }

private:
    enum What {
        Active = 1,
        BatteryGood = 5,
        MainsPresent = 7,
        Armed = 8,
        Disarmed = 9,
        ZoneArmed = 11,
        Intrusion = 15,
    };

    static QString state(What what) { return frame("5", what, QString()); }
    QString armedState() const { return state(m_isArmed ? Armed : Disarmed); }

    const int m_zones;
    bool m_isArmed;
    bool m_isAlarmed = false;
};

const DeviceKind::Entry<AlarmUnit> entry("alarm", {5});

} // namespace
