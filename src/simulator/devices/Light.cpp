#include "simulator/DeviceKind.h"
#include "simulator/PointAddress.h"
#include "toolkit/Clock.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

constexpr int StepUp = 30;
constexpr int StepDown = 31;

/// Commands that switch a light on for some milliseconds.
const QHash<int, int> Timed = {{11, 60'000}, {12, 120'000}, {13, 180'000}, {14, 240'000},
    {15, 300'000}, {16, 900'000}, {17, 30'000}, {18, 500}};

/// "light 11", a dimmer "light 25 level=70" (in percent), with groups "light 25 group=2,5".
class Light : public Device
{
public:
    explicit Light(DeviceSettings &settings)
        : m_address(settings.address(), settings.take(u"group"_s)),
          m_isDimmer(settings.has(u"level"_s)), m_level(settings.takeNumber(u"level"_s, 0))
    {
        m_off.setSingleShot(true);
        QObject::connect(&m_off, &Timer::timeout, &m_off, [this] { setLevel(0); });
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (!m_address.isCoveredBy(request.where().toString()))
            return {};
        const QString &where = m_address.text();
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1001")
            // The sixth digit of the diagnosis is the lamp: 1 is sound.
            return {diagnosis(request, where, "1234", "00000100")};
        if (dimension == u"1")
            return {percentFrame()};
        if (dimension == u"8")
            return {frame("#1", where, 8, 1500)};
        return dimension.isEmpty() ? QStringList(stateFrame()) : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        if (!m_address.isCoveredBy(command.where().toString()))
            return;
        m_off.stop();
        if (command.dimension() == u"#1") {
            setLevel(command.value(0).toInt() - 100);
            report(percentFrame());
        } else if (command.dimension() == u"#2") {
            switchOnFor(1000
                * (command.value(0).toInt() * 3600 + command.value(1).toInt() * 60
                    + command.value(2).toInt()));
        } else if (command.who() == u"1") {
            carryOut(command.whatPiece(0).toInt());
        }
    }

    bool changeByItself() override
    {
        carryOut(m_level == 0);
        return true;
    }

private:
    void carryOut(int what)
    {
        if (what == 0)
            setLevel(0);
        else if (what >= 2 && what <= 10)
            setLevel(what * 10);
        else if (what == StepUp || what == StepDown)
            setLevel(m_level + (what == StepUp ? 10 : -10));
        else if (Timed.contains(what))
            switchOnFor(Timed.value(what));
        else
            setLevel(m_lastLevel);
    }

    void switchOnFor(int milliseconds)
    {
        setLevel(m_lastLevel);
        m_off.start(milliseconds);
    }

    void setLevel(int level)
    {
        m_level = std::clamp(level, 0, 100);
        if (m_level > 0)
            m_lastLevel = m_level;
        report(stateFrame());
    }

    QString stateFrame() const
    {
        const int step = std::clamp((m_level + 5) / 10, 2, 10);
        return frame("1", m_level == 0 ? 0 : m_isDimmer ? step : 1, m_address.text());
    }

    QString percentFrame() const { return frame("#1", m_address.text(), 1, m_level + 100, 0); }

    const PointAddress m_address;
    const bool m_isDimmer;
    int m_level;
    int m_lastLevel = m_level > 0 ? m_level : 100;
    Timer m_off;
};

const DeviceKind::Entry<Light> entry("light", {1});

} // namespace
