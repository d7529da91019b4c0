#include "simulator/DeviceKind.h"
#include "simulator/Radio.h"

using namespace Qt::StringLiterals;

namespace {

/// A radio that plays in the whole house, with the number of the source. Players may be connected
/// to the same sound system: "tuner 1 on=1 players=2" has the sources 1, 2 and 3.
class Tuner : public Device
{
public:
    explicit Tuner(DeviceSettings &settings)
        : m_number(settings.address().toInt()),
          m_last(m_number + settings.takeNumber(u"players"_s, 0)), m_where(whereOf(m_number)),
          m_matrixWhere("2#"_L1 + settings.address()),
          m_active(settings.takeNumber(u"on"_s, 0) != 0 ? m_number : None)
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1022" && request.where() == m_matrixWhere) {
            const QString value = dimension == u"4" ? u"0*2"_s : u"0110"_s;
            return {frame("#1022", "5#"_L1 + m_matrixWhere, dimension, value)};
        }
        if (request.where() == u"100" && dimension == u"5" && m_active != None)
            return states();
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
            play(command.where().toInt() - FirstWhere);
        else if (what == Next)
            play(m_active == None || m_active == m_last ? m_number : m_active + 1);
        else if (isOwn && command.hasDimension())
            setStation(command);
        else if (isOwn && what == Text)
            reportText();
        else if (isOwn && what == Store)
            m_radio.store(command.whatPiece(1).toInt());
        else if (isOwn)
            tune(what);
    }

    bool changeByItself() override
    {
        play(m_active == m_number ? None : m_number);
        return true;
    }

private:
    enum What { On = 3, Off = 13, Next = 23, Store = 33, Text = 101 };

    static constexpr int None = 0;
    static constexpr int FirstWhere = 100;
    static QString whereOf(int source) { return QString::number(FirstWhere + source); }

    QStringList states() const
    {
        QStringList frames;
        for (int source = m_number; source <= m_last; ++source)
            frames += frame("16", source == m_active ? On : Off, whereOf(source));
        return frames;
    }

    /// The house hears one source at a time.
    void play(int source)
    {
        const int before = m_active;
        m_active = source >= m_number && source <= m_last ? source : None;
        if (before != None && before != m_active)
            report(frame("16", Off, whereOf(before)));
        if (m_active != None)
            report(frame("16", On, whereOf(m_active)));
    }

    void setStation(const VelkFrame &command)
    {
        const int station = command.value(0).toInt();
        if (command.dimension() == u"#10")
            return m_radio.store(station);
        if (command.dimension() != u"#7" && command.dimension() != u"#6")
            return;
        m_radio.setStation(station);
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
        reportText();
    }

    void reportText() { report(frame("#16", m_where, 8, m_radio.text())); }

    QString stationFrame() const { return frame("#16", m_where, 7, 0, m_radio.station()); }
    QString frequencyFrame() const { return frame("#16", m_where, 6, 0, m_radio.frequency() * 10); }

    const int m_number;
    const int m_last;
    const QString m_where;
    const QString m_matrixWhere;
    int m_active;
    Radio m_radio;
};

const DeviceKind::Entry<Tuner> entry("tuner", {16, 22});

} // namespace
