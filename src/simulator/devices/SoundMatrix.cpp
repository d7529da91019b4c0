#include "simulator/DeviceKind.h"
#include "simulator/Radio.h"

#include <array>

using namespace Qt::StringLiterals;

namespace {

/// Several radios that play in eight rooms, each room hearing one of them: "matrix sources=4".
class SoundMatrix : public Device
{
public:
    explicit SoundMatrix(DeviceSettings &settings)
        : m_sources(std::clamp(settings.takeNumber(u"sources"_s, 4), 1, 4))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString dimension = request.dimension().toString();
        QStringList frames;
        for (int source = 1; source <= int(m_sources.size()); ++source) {
            if (request.where() != u"6" && request.where() != where(source))
                continue;
            if (request.who() == u"#1022")
                frames += frame("#1022", "5#"_L1 + where(source), dimension,
                    dimension == u"4" ? "0*2" : "0110");
            else
                frames += stateFrame(source, dimension.toInt());
        }
        return frames;
    }

    void carryOut(const VelkFrame &command) override
    {
        const QList<QStringView> what = command.pieces(2);
        if (!command.hasDimension() && what[0] == u"35" && what.size() == 4)
            return play(what[3].toInt(), what[2].toInt());
        // "*22*1#4#1#2#3##" has its source at the end of what it does.
        const QStringView place = command.where().isEmpty() ? command.what() : command.where();
        const int source = place.split(u'#').last().toInt();
        if (source < 1 || source > int(m_sources.size()))
            return;
        if (!command.hasDimension()) {
            control(source, command);
        } else if (command.dimension() == u"#6") {
            m_sources[source - 1].radio.setStation(command.value(0).toInt());
            reportTuning(source);
            reportText(source);
        }
    }

    bool changeByItself() override
    {
        play(1, m_nextRoom);
        m_nextRoom = m_nextRoom % Rooms + 1;
        return true;
    }

private:
    static constexpr int Rooms = 8;
    struct Source
    {
        bool isOn = false;
        int rooms = 0; ///< Bit 0 is room 1.
        Radio radio;
    };

    static QString where(int source) { return "2#"_L1 + QString::number(source); }

    void play(int source, int room)
    {
        if (source < 1 || source > int(m_sources.size()) || room < 1 || room > Rooms)
            return;
        for (Source &each : m_sources)
            each.rooms &= ~(1 << (room - 1));
        m_sources[source - 1].rooms |= 1 << (room - 1);
        report(frame("22", u"2#4#%1"_s.arg(room), where(source)));
    }

    void control(int source, const VelkFrame &command)
    {
        Radio &radio = m_sources[source - 1].radio;
        const int what = command.whatPiece(0).toInt();
        switch (what) {
        case 1:
            m_sources[source - 1].isOn = true;
            return report(stateFrame(source, 12));
        case 31:
            return reportText(source);
        case 33:
            return radio.store(command.whatPiece(1).toInt());
        case 5:
        case 6:
            if (command.whatPiece(1) == u"1")
                radio.step(what == 5);
            else
                radio.search(what == 5);
            break;
        case 9:
        case 10:
            radio.changeStation(what == 9);
            reportTuning(source);
            return reportText(source);
        default:
            return;
        }
        reportTuning(source);
    }

    void reportText(int source)
    {
        report(frame("#22", where(source), 10, m_sources[source - 1].radio.text()));
    }

    void reportTuning(int source)
    {
        report(stateFrame(source, 5));
        report(stateFrame(source, 6));
    }

    QString stateFrame(int number, int dimension) const
    {
        const Source &source = m_sources[number - 1];
        switch (dimension) {
        case 5:
            return frame("#22", where(number), 5, 1, source.radio.frequency());
        case 6:
            return frame("#22", where(number), 6, source.radio.station());
        case 12:
            return frame("#22", where(number), 12, int(source.isOn));
        default: {
            QString rooms;
            for (int room = 0; room <= Rooms; ++room)
                rooms += source.rooms & (1 << room) ? u"*1"_s : u"*0"_s;
            return frame("#22", where(number), 13, u'0' + rooms);
        }
        }
    }

    std::vector<Source> m_sources;
    int m_nextRoom = 1;
};

const DeviceKind::Entry<SoundMatrix> entry("matrix", {22});

} // namespace
