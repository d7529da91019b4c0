#include "simulator/DeviceKind.h"

#include <array>

using namespace Qt::StringLiterals;

namespace {

/// A unit of a zone: "airconditioner 12#1 mode=2 temperature=235" (0 off, 1 heating, 2 cooling,
/// 3 fan, 4 dry, 5 automatic; tenths of a degree).
class AirConditioner : public Device
{
public:
    explicit AirConditioner(DeviceSettings &settings)
        : m_address(u"3#"_s + settings.address()), m_values{settings.takeNumber(u"mode"_s, 2),
                                                       settings.takeNumber(u"temperature"_s, 235),
                                                       settings.takeNumber(u"speed"_s, 0),
                                                       settings.takeNumber(u"swing"_s, 0)}
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const bool isMeant = request.where() == m_address && request.dimension() == u"22";
        return isMeant ? QStringList(stateFrame()) : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() != m_address || command.dimension() != u"#22")
            return;
        for (int i = 0; i < int(m_values.size()); ++i) {
            if (!command.value(i).isEmpty())
                m_values[size_t(i)] = command.value(i).toInt();
        }
        report(stateFrame());
    }

    bool changeByItself() override
    {
        m_values[0] = m_values[0] == 0 ? 2 : 0;
        report(stateFrame());
        return true;
    }

private:
    QString stateFrame() const
    {
        return frame("#4", m_address, 22, m_values[0], m_values[1], m_values[2], m_values[3]);
    }

    const QString m_address;
    std::array<int, 4> m_values; ///< Mode, temperature, speed, swing.
};

const DeviceKind::Entry<AirConditioner> entry("airconditioner", {4});

} // namespace
