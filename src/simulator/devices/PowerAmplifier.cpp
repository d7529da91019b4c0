#include "simulator/DeviceKind.h"

#include <QMap>

using namespace Qt::StringLiterals;

namespace {

/// An amplifier with tone and equaliser, room and point in its address: "poweramplifier 21
/// volume=20".
class PowerAmplifier : public Device
{
public:
    explicit PowerAmplifier(DeviceSettings &settings)
        : m_plainWhere(settings.address()),
          m_where(u"3#%1#%2"_s.arg(settings.address().left(1), settings.address().mid(1)))
    {
        m_values[Volume] = QString::number(settings.takeNumber(u"volume"_s, 12));
        m_values[Power] = QString::number(settings.takeNumber(u"on"_s, 0));
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.who() == u"#1022" && request.where() == m_where)
            return {frame("#1022", "5#"_L1 + m_where, request.dimension().toString(), "0110")};
        const int dimension = request.dimension().toInt();
        return request.where() == m_where && m_values.contains(dimension)
            ? QStringList(valueFrame(dimension))
            : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        // Held volume buttons go on in the language of plain amplifiers.
        const bool isPlain = command.who() == u"#16" && command.where() == m_plainWhere;
        if (command.where() != m_where && !isPlain)
            return;
        const QString what = command.whatPiece(0).toString();
        if (command.hasDimension())
            setValue(
                command.dimension().mid(1).toInt(), command.text().chopped(2).section(u'*', 4));
        else if (what == u"0" || what == u"1")
            setValue(Power, what);
        else if (what == u"57")
            setValue(Curve, command.whatPiece(1).toString());
        else if (what == u"55" || what == u"56")
            setValue(Curve, QString::number(m_values[Curve].toInt() + (what == u"55" ? 1 : -1)));
    }

    bool changeByItself() override
    {
        setValue(Power, m_values[Power] == u"0" ? u"1"_s : u"0"_s);
        return true;
    }

private:
    enum Dimension { Volume = 1, Power = 12, Curve = 19 };

    void setValue(int dimension, const QString &value)
    {
        if (!m_values.contains(dimension))
            return;
        m_values[dimension] = value;
        report(valueFrame(dimension));
    }

    QString valueFrame(int dimension) const
    {
        return frame("#22", m_where, dimension, m_values[dimension]);
    }

    const QString m_plainWhere;
    const QString m_where;
    QMap<int, QString> m_values{{Volume, {}}, {2, u"5"_s}, {4, u"5"_s}, {Power, {}}, {17, u"05"_s},
        {18, u"0*0"_s}, {Curve, u"2"_s}, {20, u"1"_s}, {21, u"0*0*0*0*0*0*0*0"_s}, {23, u"3"_s}};
};

const DeviceKind::Entry<PowerAmplifier> entry("poweramplifier", {16, 22});

} // namespace
