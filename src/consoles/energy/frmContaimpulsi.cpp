#include "consoles/energy/frmContaimpulsi.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/energy/EnergyFigures.h"
#include "objects/ValueLists.h"
#include "project/Project.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    MonthPage = 43,
    YearPage,
    Next = 56,
    DayUp = 58,
    DayDown,
    MonthUp,
    MonthDown,
    YearUp,
    YearDown,
    Previous = 68,
    Title = 101,
    Period = 118,
    Day = 124,
    Month,
    Year,
    Total = 129,
    Second = 139,
    DayPage = 146,
    Query,
    ByHour = 198,
    ToMoney,
    ApplyDate = 209,
    ToQuantities = 240,
    Lines = 399,
    Values = 426,
    Chart = 999,
};

constexpr struct
{
    int code;
    Contaimpulsi::View view;
} pages[] = {{DayPage, Contaimpulsi::DayView}, {MonthPage, Contaimpulsi::MonthView},
    {YearPage, Contaimpulsi::YearView}};

/// The parts of the date that the operator enters, and the last view that has them.
constexpr struct
{
    int label;
    int up;
    int down;
    Contaimpulsi::View lastView;
} dateParts[] = {{Day, DayUp, DayDown, Contaimpulsi::DayView},
    {Month, MonthUp, MonthDown, Contaimpulsi::MonthView},
    {Year, YearUp, YearDown, Contaimpulsi::MonthView}};

constexpr int TicksPerRequest = 11;
constexpr int NewDayDelay = 60'000; ///< The gateway's clock may be behind: its today is yesterday.

int familyOf(const QString &subject)
{
    return subject.section(u' ', 0, 0).toInt();
}

QList<Contaimpulsi *> metersOf(const RunConsoles &run, const QString &subject)
{
    QList<Contaimpulsi *> meters = run.devices<Contaimpulsi>(subject.section(u' ', 1));
    meters.removeIf([&](const Contaimpulsi *each) { return each->family() != familyOf(subject); });
    return meters;
}

QString titleOf(const Contaimpulsi &meters)
{
    const QString family = ValueLists::text(ValueLists::MeterFamily, meters.family());
    const GatewayId gateway = meters.ownGateway();
    return gateway.AddressMode == 0
        ? GetLangString(2220).arg(meters.ServerIp(), family)
        : GetLangString(2221).arg(QString::number(gateway.SystemAddress), family);
}

} // namespace

frmContaimpulsi::frmContaimpulsi(RunConsoles &run, const QString &subject)
    : ConsoleWindow(u"frmContaimpulsi"_s, u"//synoptic/impulse_console/main"_s,
        run.section(u"frmContaimpulsi"_s), &run.mainWindow()),
      m_run(run), frmListImpulse(*addPane(u"frmListImpulse"_s,
                      u"//synoptic/impulse_console/right_window"_s, ConsolePane::Right)),
      frmLeftImpulse(*addPane(
          u"frmLeftImpulse"_s, u"//synoptic/impulse_console/left_window"_s, ConsolePane::Left)),
      frmRegImpulse(*addPane(u"frmRegImpulse"_s, u"//synoptic/impulse_console/down_window"_s,
          ConsolePane::Right, 232)),
      m_date(frmLeftImpulse,
          {Adjusters::part(Adjusters::Day, Day, DayUp, DayDown),
              Adjusters::part(Adjusters::Month, Month, MonthUp, MonthDown),
              {.label = Year,
                  .up = YearUp,
                  .down = YearDown,
                  .least = 0,
                  .greatest = 0,
                  .name = 2610,
                  .wraps = false,
                  .repeats = false}}),
      m_period(familyOf(subject))
{
    QSet<int> addresses;
    for (Contaimpulsi *meters : metersOf(run, subject)) {
        m_title = titleOf(*meters);
        for (int number = 1; number <= meters->GetInterfaceNumber(); ++number) {
            const int address = meters->GetInterface(number)->Address;
            if (!addresses.contains(address))
                m_lines.append({meters, number});
            addresses.insert(address);
        }
    }
    connect(&frmListImpulse, &ConsoleFace::chosen, this, [this](int, const QVariant &line) {
        SetInterface(int(m_lines.indexOf(line.value<Line>())));
    });
    m_newDay.setSingleShot(true);
    connect(&m_newDay, &Timer::timeout, this, &frmContaimpulsi::askForNewDay);
}

void frmContaimpulsi::openFor(RunConsoles &run, Contaimpulsi &meters)
{
    const QString subject =
        QString::number(meters.family()) + u' ' + RunConsoles::gatewayOf(meters);
    auto *const console = run.console<frmContaimpulsi>(subject);
    console->open();
    console->showMeterOf(meters);
}

void frmContaimpulsi::open()
{
    if (!isVisible()) {
        m_today = Clock::now().date();
        m_asMoney = false;
        ShowView(Contaimpulsi::DayView);
    }
    ConsoleWindow::open();
}

void frmContaimpulsi::CloseMe()
{
    if (const Line line = m_lines.value(m_line); line.meters)
        line.meters->ResetAutoUpdate();
    m_newDay.stop();
    ConsoleWindow::CloseMe();
}

// What is chosen

void frmContaimpulsi::showMeterOf(const Contaimpulsi &meters)
{
    const auto isOfGroup = [&meters](const Line &line) {
        return std::ranges::any_of(meters.interfaces(),
            [&line](const MeterInterface &own) { return own.Address == line.interface().Address; });
    };
    const auto first = std::ranges::find_if(m_lines, isOfGroup);
    if (first != m_lines.end() && !isOfGroup(m_lines[m_line]))
        SetInterface(int(first - m_lines.begin()));
}

void frmContaimpulsi::SetInterface(int line)
{
    if (line < 0 || line >= m_lines.size())
        return;
    m_lines[m_line].meters->ResetAutoUpdate();
    m_line = line;
    m_ticks = 0;
    m_newDay.stop();
    ShowView(Contaimpulsi::DayView);
    refresh();
}

void frmContaimpulsi::ShowView(Contaimpulsi::View view)
{
    m_period.setView(view);
    const QDate today = m_period.date();
    m_date.setRange(Year, today.year() - 2, today.year());
    m_date.setValue(Day, today.day());
    m_date.setValue(Month, today.month());
    m_date.setValue(Year, today.year());
}

/// A day that the month doesn't have is one of the next month.
QDate frmContaimpulsi::enteredDate() const
{
    const QDate month(int(m_date.value(Year)), int(m_date.value(Month)), 1);
    return m_period.view() == Contaimpulsi::DayView ? month.addDays(int(m_date.value(Day)) - 1)
                                                    : month;
}

void frmContaimpulsi::ActionQuery()
{
    if (const Line line = m_lines.value(m_line); line.meters)
        line.meters->RefreshData(line.number, m_period.view(), m_period.date());
}

const Tariff *frmContaimpulsi::tariff() const
{
    const Line line = m_lines.value(m_line);
    return line.meters ? std::as_const(m_run.project()).tariffs().Item(line.interface().TariffID)
                       : nullptr;
}

void frmContaimpulsi::skinLoaded()
{
    m_date.show();
    frmListImpulse.makeList(Lines, SkinnedGrid::Choose);
}

// What is done

void frmContaimpulsi::click(ConsoleFace &, int code, int)
{
    switch (code) {
    case Previous:
    case Next:
        m_period.step(code == Next ? 1 : -1);
        break;
    case Query:
        ActionQuery();
        break;
    case ApplyDate:
        if (m_period.setDate(enteredDate()))
            ActionQuery();
        break;
    case ByHour:
        m_byHour = !m_byHour;
        break;
    case ToMoney:
    case ToQuantities:
        m_asMoney = code == ToMoney;
        break;
    default:
        for (const auto &page : pages) {
            if (page.code == code && page.view != m_period.view())
                ShowView(page.view);
        }
    }
    refresh();
}

void frmContaimpulsi::followDay()
{
    const QDate today = Clock::now().date();
    const QDate last = std::exchange(m_today, today);
    // The month that somebody looks at stays: the new one has no bars yet.
    if (last == today || m_period.date() != last || m_period.view() == Contaimpulsi::MonthView)
        return;
    ShowView(m_period.view());
    const Line line = m_lines.value(m_line);
    if (m_period.view() != Contaimpulsi::DayView || !line.meters
        || line.meters->GetData_D(line.number)->date != last)
        return;
    line.meters->beginToday(line.number);
    m_newDay.start(NewDayDelay);
}

void frmContaimpulsi::askForNewDay()
{
    // Another view may be open now, from which the user comes back to the day.
    const Line line = m_lines.value(m_line);
    if (line.meters && line.meters->GetData_D(line.number)->date == m_today)
        line.meters->RefreshData(line.number, Contaimpulsi::DayView, m_today);
}

void frmContaimpulsi::tick()
{
    followDay();
    const Line line = m_lines.value(m_line);
    if (!line.meters || ++m_ticks < TicksPerRequest)
        return;
    m_ticks = 0;
    line.meters->RefreshV_Ist_NoElett(line.number);
}

// What is shown

QString frmContaimpulsi::ServerIp() const
{
    const Line line = m_lines.value(m_line);
    return line.meters ? line.meters->ServerIp() : QString();
}

void frmContaimpulsi::refresh()
{
    const Line line = m_lines.value(m_line);
    face().setCaption(
        Title, line.meters ? m_title + " - "_L1 + line.interface().Description : m_title);
    face().setCaption(Period, m_period.text());
    frmListImpulse.showList(Lines, m_lines, m_lines.value(m_line),
        [](const Line &line) { return line.interface().Description; });
    showButtons();
    if (line.meters)
        showFigures(
            {*line.meters, line.number, m_period, m_byHour, m_asMoney ? tariff() : nullptr});
}

void frmContaimpulsi::showFigures(const EnergyFigures &figures)
{
    face().setCaption(Total, figures.total);
    face().setCaption(Second, figures.second);
    if (auto *const chart = face().control<BarChart>(Chart))
        chart->setData(figures.chart);
    auto *const table = frmRegImpulse.control<SkinnedGrid>(Values);
    if (!table)
        return;
    QList<BarChart::Bar> bars = figures.chart.bars;
    if (m_period.view() == Contaimpulsi::YearView) // The newest month first.
        std::ranges::reverse(bars);
    table->setRows(1 + int(bars.size()));
    table->setText(0, 0, figures.heading);
    table->setText(0, 1, figures.chart.upright);
    for (int row = 1; row < table->Rows(); ++row) {
        table->setText(row, 0, bars[row - 1].label);
        table->setText(row, 1, bars[row - 1].text);
    }
}

void frmContaimpulsi::showButtons()
{
    const Contaimpulsi::View view = m_period.view();
    for (const auto &page : pages)
        face().setPressed(page.code, page.view == view);
    face().setPressed(ByHour, m_byHour);
    face().setShown(ByHour, view == Contaimpulsi::MonthView);
    for (const int code : {Previous, Next})
        face().setShown(code, view != Contaimpulsi::YearView);
    const bool hasPrice = tariff();
    face().setShown(ToMoney, hasPrice && !m_asMoney);
    face().setShown(ToQuantities, hasPrice && m_asMoney);

    for (const auto &part : dateParts) {
        const bool isNeeded = view <= part.lastView;
        frmLeftImpulse.setUsable(part.up, isNeeded);
        frmLeftImpulse.setUsable(part.down, isNeeded);
        if (!isNeeded)
            frmLeftImpulse.setCaption(part.label, {});
    }
    frmLeftImpulse.setUsable(ApplyDate, view != Contaimpulsi::YearView);
}
