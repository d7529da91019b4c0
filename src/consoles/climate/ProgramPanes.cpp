#include "consoles/climate/ProgramPanes.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "consoles/ConsolePane.h"
#include "objects/climate/CentraleT.h"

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

QList<Adjusters::Row> endOfHoliday()
{
    return {Adjusters::part(Adjusters::Day, Day, 58, 59),
        Adjusters::part(Adjusters::Month, Month, 60, 61),
        Adjusters::part(Adjusters::Year, Year, 62, 63),
        Adjusters::part(Adjusters::Hour, Hour, 64, 65),
        Adjusters::part(Adjusters::Minute, Minute, 66, 67)};
}

QVariant chosen(const ConsolePane &pane, int code)
{
    const auto *const list = pane.control<SkinnedGrid>(code);
    return list ? list->currentKey() : QVariant();
}

/// The first one is marked anew.
template<typename Thing, typename Name>
void offer(ConsolePane &pane, int code, const QList<Thing> &things, Name name)
{
    pane.showList(code, things, {}, name);
    if (auto *const list = pane.control<SkinnedGrid>(code))
        list->setCurrentRow(0);
    pane.show();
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
    m_kinds.makeList(KindList, SkinnedGrid::OnlyMark);
    m_programs.makeList(ProgramList, SkinnedGrid::OnlyMark);
    m_holidays.makeList(KindList, SkinnedGrid::OnlyMark);
}

void ProgramPanes::open(CentraleT &unit)
{
    m_unit = &unit;
    m_kinds.setCaption(KindsTitle, GetLangString(1513));
    QList<Kind> kinds{DayOfHoliday, Week};
    if (unit.TermoType() == CentraleT::For99Zones)
        kinds += {Scenario, Holidays};
    offer(m_kinds, KindList, kinds,
        [](Kind kind) { return GetLangString(1514 + kind - DayOfHoliday); });
}

void ProgramPanes::choose()
{
    const QVariant kind = chosen(m_kinds, KindList);
    if (!kind.isValid())
        return;
    m_kind = kind.value<Kind>();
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
    QList<Program> offered;
    if (&pane == &m_programs)
        offered.append({GetLangString(isScenario ? 1528 : 1518)});
    const int type =
        (isScenario ? ProgramLabels::HeatingScenarios : ProgramLabels::HeatingPrograms) + isCooling;
    for (int number = 1; number <= ProgramLabels::count(type); ++number) {
        QString name;
        m_unit->GetPRGLabels(type, number, name);
        offered.append({GetLangString(isScenario ? 2066 : 2065).replace("%1"_L1, name),
            isCooling ? 2 : 1, number});
    }
    offer(pane, grid, offered, &Program::text);
}

void ProgramPanes::start()
{
    const QVariant wanted = chosen(m_programs, ProgramList);
    m_programs.hide();
    if (!wanted.isValid())
        return;
    const auto program = wanted.value<Program>();
    if (m_kind == Scenario)
        m_unit->RunScenario(program.mode, program.number);
    else
        m_unit->RunProgrammWeek(program.mode, program.number);
}

void ProgramPanes::goOnHoliday()
{
    const auto next = chosen(m_holidays, KindList).value<Program>();
    m_holidays.hide();
    const auto value = [this](int label) { return int(m_end.value(label)); };
    const QDateTime end(
        QDate(2000 + value(Year), value(Month), value(Day)), QTime(value(Hour), value(Minute)));
    const bool isTooLong =
        m_kind == Holidays && Clock::now().date().daysTo(end.date()) > CentraleT::LongestHoliday;
    if (!end.isValid() || end < Clock::now() || isTooLong)
        tell(GetLangString(Adjusters::InvalidTime), MsgInformation);
    else if (m_kind == DayOfHoliday)
        m_unit->RunProgrammFestive(next.mode, next.number, end);
    else
        m_unit->RunProgrammVacation(next.mode, next.number, end);
}
