#include "objects/climate/ThermoZone.h"

#include "common/Temperature.h"
#include "toolkit/Numbers.h"

namespace {

/// What the knob adds to the set point; nothing in a position of its own.
std::optional<int> degreesOf(int offset)
{
    if (offset >= 0 && offset <= 3)
        return offset;
    if (offset >= 11 && offset <= 13)
        return 10 - offset;
    return {};
}

} // namespace

void ThermoZone::takeMode(int what)
{
    T_Mode = what;
    if (what == 0 || what == 1)
        m_isSpecial = false;
}

void ThermoZone::takeValue(const VelkFrame &frame)
{
    const QStringView value = frame.value(0);
    if (value.isEmpty())
        return;
    const int number = LeadingInt(value);
    const int dimension = frame.dimension().toInt();
    if (dimension == 11) {
        m_fanMode = number;
        return;
    }
    if (dimension == 13) {
        m_isSpecial = number == -1 || number == 4 || number == 5;
        m_sets[m_isSpecial].T_Offset = number;
        return;
    }
    if (value.size() != 4)
        return;

    const double temperature = TemperatureValue(value);
    Set &set = m_sets[m_isSpecial];
    if (frame.dimension() == u"0") {
        T_Measure = temperature;
    } else if (dimension == 14) {
        set.T_SetPoint = temperature;
    } else if (dimension == 12) {
        set.T_SetPoint_OffSet = temperature;
        if (const auto degrees = degreesOf(set.T_Offset))
            set.T_SetPoint = temperature - *degrees;
    } else {
        return;
    }
    Valido = true;
}
