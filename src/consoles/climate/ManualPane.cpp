#include "consoles/climate/ManualPane.h"

#include "common/Language.h"
#include "consoles/ConsolePane.h"
#include "consoles/climate/HeatingTexts.h"
#include "objects/climate/CentraleT.h"

namespace {

enum Code {
    Send = 57,
    MoreHours = 58,
    FewerHours,
    MoreMinutes,
    FewerMinutes,
    Colder = 69,
    Warmer,
    Temperature = 117,
    Title = 132,
    TimeLimitTitle,
    Hours,
    Minutes,
    TimeLimit = 152,
};

constexpr double usualTemperature = 20;
constexpr double coldest = 5; ///< Units refuse less.

QList<Adjusters::Row> rows()
{
    QList<Adjusters::Row> rows{{.label = Temperature,
                                   .up = Warmer,
                                   .down = Colder,
                                   .least = coldest,
                                   .greatest = 40,
                                   .name = 1507,
                                   .step = 0.5,
                                   .text = fullDegrees},
        Adjusters::part(Adjusters::Hour, Hours, MoreHours, FewerHours),
        Adjusters::part(Adjusters::Minute, Minutes, MoreMinutes, FewerMinutes)};
    for (Adjusters::Row &row : rows)
        row.wraps = false;
    return rows;
}

} // namespace

ManualPane::ManualPane(ConsolePane &pane) : m_pane(pane), m_values(pane, rows())
{
    connect(&pane, &ConsoleFace::clicked, this, &ManualPane::click);
}

void ManualPane::open(CentraleT &unit)
{
    m_unit = &unit;
    m_pane.setCaption(Title, GetLangString(1512));
    const CentraleT::State &state = unit.GetStatusCentrale();
    const bool isManual = state.CentralStatus >= 13;
    const bool isFor99Zones = unit.TermoType() == CentraleT::For99Zones;
    m_values.setRange(Temperature, coldest, isFor99Zones ? 40 : 35);
    m_values.setValue(Temperature, isManual ? state.Param_Status : usualTemperature);
    if (!isFor99Zones) {
        m_pane.setCaption(TimeLimitTitle, GetLangString(2054));
        m_values.setValue(Hours, 1);
        m_values.setValue(Minutes, 0);
        m_hasTimeLimit = false;
        showTimeLimit();
    }
    m_pane.show();
}

void ManualPane::showTimeLimit()
{
    m_pane.setPressed(TimeLimit, m_hasTimeLimit);
    for (const int code : {MoreHours, FewerHours, MoreMinutes, FewerMinutes})
        m_pane.setUsable(code, m_hasTimeLimit);
}

void ManualPane::click(int code)
{
    if (code == TimeLimit) {
        m_hasTimeLimit = !m_hasTimeLimit;
        showTimeLimit();
    } else if (code == Send) {
        m_pane.hide();
        send();
    }
}

void ManualPane::send()
{
    if (!m_unit)
        return;
    const double temperature = m_values.value(Temperature);
    if (m_unit->TermoType() == CentraleT::For4Zones && m_hasTimeLimit)
        m_unit->SetAllZoneManualWithDelay(
            temperature, int(m_values.value(Hours)), int(m_values.value(Minutes)));
    else
        m_unit->SetAllZoneManual(temperature);
}
