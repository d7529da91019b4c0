#include "simulator/DeviceKind.h"
#include "simulator/Radio.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

/// A radio that plays in the whole house, with the number of the source: "tuner 1 on=1".
class Tuner : public Device
{
public:
    explicit Tuner(DeviceSettings &settings)
        : m_where(QString::number(100 + settings.address().toInt())),
          m_matrixWhere("2#"_L1 + settings.address()), m_isOn(settings.takeNumber(u"on"_s, 0) != 0)
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1022" && request.where() == m_matrixWhere) {
            const QString value = dimension == u"4" ? u"0*2"_s : u"0110"_s;
            return {frame("#1022", "5#"_L1 + m_matrixWhere, dimension, value)};
        }
        if (request.where() == u"100" && dimension == u"5" && m_isOn)
            return {stateFrame()};
        if (request.where() != m_where)
            return {};
        return dimension == u"6" ? QStringList(frequencyFrame())
            : dimension == u"7"  ? QStringList(stationFrame())
                                 : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        const int what = command.whatPiece(0).toInt();
        const bool isOwn = command.where() == m_where || command.where() == m_matrixWhere;
        if (what == On && command.where().startsWith(u"10"))
            setOn(isOwn); // The house hears one source at a time.
        else if (what == Next)
            setOn(true);
        else if (isOwn && command.hasDimension())
            setStation(command);
        else if (isOwn && what == Text)
            report(frame("#16", m_where, 8, m_radio.text()));
        else if (isOwn)
            tune(what);
    }

    bool changeByItself() override
    {
        setOn(!m_isOn);
        return true;
    }

private:
    enum What { On = 3, Off = 13, Next = 23, Text = 101 };

    void setOn(bool isOn)
    {
        if (!isOn && !m_isOn)
            return;
        m_isOn = isOn;
        report(stateFrame());
    }

    void setStation(const VelkFrame &command)
    {
        if (command.dimension() != u"#7" && command.dimension() != u"#6")
            return;
        m_radio.setStation(command.value(0).toInt());
        reportStation();
    }

    void tune(int what)
    {
        switch (what) {
        case 5000:
        case 5100:
            m_radio.search(what == 5000);
            return report(frequencyFrame());
        case 5001:
        case 5101:
            m_radio.step(what == 5001);
            return report(frequencyFrame());
        case 6001:
        case 6101:
            m_radio.changeStation(what == 6001);
            return reportStation();
        }
    }

    void reportStation()
    {
        report(stationFrame());
        report(frequencyFrame());
    }

    QString stateFrame() const { return frame("16", m_isOn ? On : Off, m_where); }
    QString stationFrame() const { return frame("#16", m_where, 7, 0, m_radio.station()); }
    QString frequencyFrame() const { return frame("#16", m_where, 6, 0, m_radio.frequency() * 10); }

    const QString m_where;
    const QString m_matrixWhere;
    bool m_isOn;
    Radio m_radio;
};

const DeviceKind::Entry<Tuner> entry("tuner", {16, 22});

} // namespace
