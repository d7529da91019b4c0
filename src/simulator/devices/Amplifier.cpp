#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// An amplifier in a room, room and point in its address: "amplifier 21 volume=12 on=1".
class Amplifier : public Device
{
public:
    explicit Amplifier(DeviceSettings &settings)
        : m_address(settings.address()), m_volume(settings.takeNumber(u"volume"_s, 12)),
          m_isOn(settings.takeNumber(u"on"_s, 0) != 0)
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (!isMeant(request))
            return {};
        if (request.dimension() == u"5")
            return {stateFrame()};
        return request.dimension() == u"1" ? QStringList(volumeFrame()) : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        if (!isMeant(command))
            return;
        const QStringView what = command.whatPiece(0);
        const bool isPlain = command.who() == u"16";
        if (command.dimension() == u"#1")
            setVolume(command.value(0).toInt());
        else if (what == (isPlain ? u"3" : u"1"))
            setOn(true);
        else if (what == (isPlain ? u"13" : u"0"))
            setOn(false);
    }

    bool changeByItself() override
    {
        setOn(!m_isOn);
        return true;
    }

private:
    bool isMeant(const VelkFrame &frame) const
    {
        const QString where = frame.where().toString();
        // The last is the language of power amplifiers, in which their console speaks to all.
        return where == m_address || where == u"0" || where == u'#' + m_address.left(1)
            || where == u"3#%1#%2"_s.arg(m_address.left(1), m_address.mid(1));
    }

    void setVolume(int volume)
    {
        m_volume = std::clamp(volume, 0, 31);
        report(volumeFrame());
    }

    void setOn(bool isOn)
    {
        m_isOn = isOn;
        report(stateFrame());
    }

    QString stateFrame() const { return frame("16", m_isOn ? 3 : 13, m_address); }
    QString volumeFrame() const { return frame("#16", m_address, 1, m_volume); }

    const QString m_address;
    int m_volume;
    bool m_isOn;
};

const DeviceKind::Entry<Amplifier> entry("amplifier", {16, 22});

} // namespace
