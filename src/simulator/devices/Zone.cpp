#include "common/Temperature.h"
#include "simulator/DeviceKind.h"

#include <QMap>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace {

/// A temperature zone with its probe: "zone 12 temperature=215 target=200" (tenths of a degree),
/// with a fan "fan=2", with further probes "slaves=2", of heating unit 3 "unit=3", with its knob
/// turned to a degree more "knob=1".
class Zone : public Device
{
public:
    explicit Zone(DeviceSettings &settings)
        : m_number(settings.address().toInt()),
          m_temperature(settings.takeNumber(u"temperature"_s, 215)),
          m_target(settings.takeNumber(u"target"_s, 200)),
          m_knob(settings.takeNumber(u"knob"_s, 0)), m_fan(settings.takeNumber(u"fan"_s, -1)),
          m_slaves(settings.takeNumber(u"slaves"_s, 0)), m_unit(settings.take(u"unit"_s))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString where = request.where().toString();
        if (where.startsWith(u'#') && where.mid(1).toInt() == m_number)
            return {frame("4", m_profile, centralWhere())};
        if (where.toInt() != m_number)
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1004")
            return {diagnosis(request, where, "0042", "0000")};
        if (where.startsWith(QChar(u'0')))
            return allTemperatures();
        if (dimension == u"14")
            return {frame("#4", m_number, 14, digits(m_target), 3)};
        if (!dimension.isEmpty())
            return QStringList(dimensions().value(dimension.toInt())).filter(u"##"_s);
        // The set points only count once the mode is known, so the mode comes first.
        QStringList frames = {frame("4", m_mode, m_number)};
        for (const int part : {13, 12, 14, 0, 11})
            frames += QStringList(dimensions().value(part)).filter(u"##"_s);
        return frames;
    }

    void carryOut(const VelkFrame &command) override
    {
        const QString where = command.where().toString();
        const bool isForAll = where == unitWhere();
        if (!isForAll && where.mid(where.startsWith(u'#')).toInt() != m_number)
            return;
        const int code = command.whatPiece(0).toInt();
        if (command.dimension() == u"#11") {
            m_fan = command.value(0).toInt();
            report(dimensions().value(11));
        } else if (command.dimension() == u"#14") {
            keepAt(command.value(0).toInt(), isForAll);
        } else if (command.hasDimension()) {
            return;
        } else if (code == 312) { // For some hours.
            keepAt(command.whatPiece(1).toInt(), isForAll);
        } else if (code == 40) {
            m_knob = 0;
            report(dimensions().value(13));
            report(dimensions().value(12));
        } else if (isForAll || Modes.contains(code)) {
            const Mode program{code / 1000 == 2 ? 211 : 111, 1};
            work(Modes.value(code, program), isForAll);
        }
    }

    bool changeByItself() override
    {
        m_temperature += QRandomGenerator::global()->bounded(2) ? 1 : -1;
        report(dimensions().value(0));
        return true;
    }

private:
    struct Mode
    {
        int central; ///< What the central unit says of the zone.
        int zone;
    };
    /// By command: automatic, antifreeze, thermal and general protection, off.
    static inline const QMap<int, Mode> Modes = {{311, {111, 1}}, {102, {102, 102}},
        {202, {202, 202}}, {302, {102, 102}}, {303, {103, 303}}};

    void keepAt(int target, bool isForAll)
    {
        m_target = target;
        work({110, 1}, isForAll);
        report(dimensions().value(12));
    }

    /// What all zones are told, their unit reports itself.
    void work(const Mode &mode, bool isForAll)
    {
        m_profile = mode.central;
        if (!isForAll)
            report(frame("4", m_profile, centralWhere()));
        if (std::exchange(m_mode, mode.zone) != mode.zone)
            report(frame("4", m_mode, m_number));
    }

    QMap<int, QString> dimensions() const
    {
        QMap<int, QString> frames = {
            {0, frame("#4", m_number, 0, digits(m_temperature))},
            {12, frame("#4", m_number, 12, digits(m_target + 10 * m_knob))},
            {13, frame("#4", m_number, 13, m_knob)},
            {14, frame("#4", m_number, 14, digits(m_target))},
        };
        if (m_fan >= 0)
            frames.insert(11, frame("#4", m_number, 11, m_fan));
        return frames;
    }

    QStringList allTemperatures() const
    {
        QStringList frames = {dimensions().value(0)};
        for (int slave = 1; slave <= m_slaves; ++slave)
            frames += frame("#4", slave * 100 + m_number, 0, digits(m_temperature - slave));
        return frames;
    }

    QString unitWhere() const { return m_unit.isEmpty() ? u"#0"_s : "#0#"_L1 + m_unit; }
    QString centralWhere() const
    {
        return u'#' + QString::number(m_number) + (m_unit.isEmpty() ? m_unit : u'#' + m_unit);
    }

    static QString digits(int tenths) { return TemperatureField(tenths / 10.0); }

    const int m_number;
    int m_mode = 1;
    int m_profile = 111; ///< What its unit tells it to do.
    int m_temperature;
    int m_target;
    int m_knob;
    int m_fan;
    const int m_slaves;
    const QString m_unit;
};

const DeviceKind::Entry<Zone> entry("zone", {4});

} // namespace
