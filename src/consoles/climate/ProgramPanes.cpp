#include "consoles/climate/ProgramPanes.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "consoles/ConsolePane.h"
#include "objects/climate/CentraleT.h"
#include "toolkit/SkinnedGrid.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    Choose = 56,
    Send = 57,
    HolidayTitle = 119,
    NextProgram = 120,
    ProgramsTitle = 121,
    KindsTitle = 122,
    Day = 123,
    Month,
    Year,
    Hour,
    Minute,
    KindList = 412, ///< In the window of holidays the programs that may follow.
    ProgramList = 417,
};

const QList<Adjusters::Row> &endOfHoliday()
{
    static const QList<Adjusters::Row> rows = {
        {.label = Day,
            .up = 58,
            .down = 59,
            .least = 1,
            .greatest = 31,
            .text = Adjusters::twoDigits},
        {.label = Month,
            .up = 60,
            .down = 61,
            .least = 1,
            .greatest = 12,
            .text = Adjusters::twoDigits},
        {.label = Year,
            .up = 62,
            .down = 63,
            .least = 0,
            .greatest = 99,
            .text = Adjusters::twoDigits},
        {.label = Hour,
            .up = 64,
            .down = 65,
            .least = 0,
            .greatest = 23,
            .text = Adjusters::twoDigits},
        {.label = Minute,
            .up = 66,
            .down = 67,
            .least = 0,
            .greatest = 59,
            .text = Adjusters::twoDigits},
    };
    return rows;
}

int chosenRow(const ConsolePane &pane, int code)
{
    const auto *const list = pane.control<SkinnedGrid>(code);
    return list ? list->currentRow() : -1;
}

} // namespace

ProgramPanes::ProgramPanes(ConsolePane &kinds, ConsolePane &holidays, ConsolePane &programs)
    : m_kinds(kinds), m_holidays(holidays), m_programs(programs), m_end(holidays, endOfHoliday())
{
    const auto onClick = [this](ConsolePane &pane, int button, void (ProgramPanes::*action)()) {
        connect(&pane, &ConsoleFace::clicked, this, [=, this](int code) {
            if (code == button && m_unit)
                (this->*action)();
        });
    };
    onClick(kinds, Choose, &ProgramPanes::choose);
    onClick(programs, Send, &ProgramPanes::start);
    onClick(holidays, Send, &ProgramPanes::goOnHoliday);
}

void ProgramPanes::skinLoaded()
{
    for (const auto &[pane, grid] :
        {std::pair(&m_kinds, KindList), {&m_programs, ProgramList}, {&m_holidays, KindList}}) {
        if (auto *const list = pane->control<SkinnedGrid>(grid))
            list->makeList();
    }
}

void ProgramPanes::open(CentraleT &unit)
{
    m_unit = &unit;
    m_kinds.setCaption(KindsTitle, GetLangString(1513));
    // In the order of Kind. A unit for 4 zones has only the first two.
    QStringList kinds{GetLangString(1514), GetLangString(1515)};
    if (unit.TermoType() == CentraleT::For99Zones)
        kinds += {GetLangString(1516), GetLangString(1517)};
    m_kinds.showList(KindList, kinds, 0);
    m_kinds.show();
}

void ProgramPanes::choose()
{
    const int row = chosenRow(m_kinds, KindList);
    if (row < 0)
        return;
    m_kind = Kind(DayOfHoliday + row);
    m_kinds.hide();
    if (m_kind == Week || m_kind == Scenario)
        openPrograms();
    else
        openHolidays();
}

void ProgramPanes::openPrograms()
{
    m_programs.setCaption(ProgramsTitle, GetLangString(m_kind == Scenario ? 1527 : 1522));
    showPrograms(m_programs, ProgramList);
}

void ProgramPanes::openHolidays()
{
    m_holidays.setCaption(HolidayTitle, GetLangString(m_kind == DayOfHoliday ? 1531 : 1532));
    m_holidays.setCaption(NextProgram, GetLangString(1533));
    const QDateTime end = Clock::now().addDays(7);
    m_end.setValue(Day, end.date().day());
    m_end.setValue(Month, end.date().month());
    m_end.setValue(Year, end.date().year() % 100);
    m_end.setValue(Hour, end.time().hour());
    m_end.setValue(Minute, end.time().minute());
    showPrograms(m_holidays, KindList);
}

/// Those for heating or for cooling, as the unit works now.
void ProgramPanes::showPrograms(ConsolePane &pane, int grid)
{
    const bool isCooling = m_unit->GetStatusCentrale().isCooling();
    const bool isScenario = m_kind == Scenario;
    m_offered.clear();
    if (&pane == &m_programs)
        m_offered.append({GetLangString(isScenario ? 1528 : 1518)});
    const int type =
        (isScenario ? ProgramLabels::HeatingScenarios : ProgramLabels::HeatingPrograms) + isCooling;
    for (int number = 1; number <= ProgramLabels::count(type); ++number) {
        QString name;
        m_unit->GetPRGLabels(type, number, name);
        m_offered.append({GetLangString(isScenario ? 2066 : 2065).replace("%1"_L1, name),
            isCooling ? 2 : 1, number});
    }
    QStringList texts;
    for (const Program &program : std::as_const(m_offered))
        texts.append(program.text);
    pane.showList(grid, texts, 0);
    pane.show();
}

void ProgramPanes::start()
{
    const int row = chosenRow(m_programs, ProgramList);
    m_programs.hide();
    if (row < 0)
        return;
    const Program program = m_offered.value(row);
    if (m_kind == Scenario)
        m_unit->RunScenario(program.mode, program.number);
    else
        m_unit->RunProgrammWeek(program.mode, program.number);
}

void ProgramPanes::goOnHoliday()
{
    const Program next = m_offered.value(chosenRow(m_holidays, KindList));
    m_holidays.hide();
    const auto value = [this](int label) { return int(m_end.value(label)); };
    const QDateTime end(
        QDate(2000 + value(Year), value(Month), value(Day)), QTime(value(Hour), value(Minute)));
    const bool isTooLong =
        m_kind == Holidays && Clock::now().date().daysTo(end.date()) > CentraleT::LongestHoliday;
    if (!end.isValid() || end < Clock::now() || isTooLong)
        tell(GetLangString(1534), MsgInformation); // The console may be gone afterwards.
    else if (m_kind == DayOfHoliday)
        m_unit->RunProgrammFestive(next.mode, next.number, end);
    else
        m_unit->RunProgrammVacation(next.mode, next.number, end);
}
