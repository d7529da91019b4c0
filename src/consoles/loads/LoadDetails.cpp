#include "consoles/loads/LoadDetails.h"

#include "common/Language.h"
#include "consoles/ConsolePane.h"
#include "consoles/loads/LoadTexts.h"
#include "objects/household/ElettroDLNK.h"
#include "project/Project.h"
#include "toolkit/SkinnedGrid.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    Longer = 24,
    Shorter,
    ReadCounters = 42,
    Title = 101,
    Time = 149,
    UpdateDate = 162,
    EndForcing = 176,
    Force,
    ResetFirst = 189,
    ResetSecond,
    ToMoney = 199,
    ToEnergy = 240,
    Consumption = 429,
};

enum Column { Caption = 1112, Value, Reset };

/// The counter in a row of the grid, 1 or 2; 0 for none.
int counterIn(int row)
{
    return row == 2 || row == 4 ? row / 2 : 0;
}

} // namespace

LoadDetails::LoadDetails(ConsolePane &pane, const Project &project)
    : QObject(&pane), m_pane(pane), m_project(project), m_time(pane,
                                                            {{.label = Time,
                                                                .up = Longer,
                                                                .down = Shorter,
                                                                .least = 1,
                                                                .greatest = 254,
                                                                .name = 515,
                                                                .wraps = false,
                                                                .atRelease = true,
                                                                .text = forcingTime}},
                                                            400)
{
    connect(&pane, &ConsoleFace::clicked, this, &LoadDetails::click);
    connect(&pane, &ConsoleFace::cellClicked, this, [this](int code, int row, int column) {
        const auto *const grid = m_pane.control<SkinnedGrid>(code);
        if (grid && grid->ColData(column) == Reset && counterIn(row) != 0)
            resetCounter(counterIn(row) == 1 ? ResetFirst : ResetSecond);
    });
    connect(&pane, &ConsolePane::moved, this, [this] {
        if (m_pane.isHidden())
            close();
    });
}

void LoadDetails::open(ElettroDLNK &load)
{
    close();
    m_load = &load;
    m_load->StartAutomaticUpdate();
    m_asMoney = false;
    m_time.setValue(Time, 1);
    refresh();
    m_pane.show();
}

void LoadDetails::close()
{
    if (const QPointer<ElettroDLNK> load = std::exchange(m_load, {}))
        load->StopAutomaticUpdate();
    m_pane.hide();
}

void LoadDetails::resetCounter(int button)
{
    if (m_load && m_pane.confirm(button, loadName(*m_load)))
        m_load->ResetCounter(button == ResetFirst ? 1 : 2);
}

void LoadDetails::click(int code)
{
    if (!m_load)
        return;
    if (code == ReadCounters)
        m_load->RefreshCounters();
    else if (code == Force)
        m_load->ForcingActuator(int(m_time.value(Time)));
    else if (code == EndForcing)
        m_load->ForcingEndActuator();
    else if (code == ResetFirst || code == ResetSecond)
        return resetCounter(code);
    else if (code == ToMoney || code == ToEnergy)
        m_asMoney = code == ToMoney;
    refresh();
}

const Tariff *LoadDetails::tariff() const
{
    return m_load->ActuatorVerBValorization ? m_project.tariffs().Item(m_load->ActuatorVerBTariff)
                                            : nullptr;
}

void LoadDetails::refresh()
{
    if (!m_load)
        return;
    m_pane.setCaption(Title, loadName(*m_load));
    showForcing();
    showConsumption();
}

void LoadDetails::showForcing()
{
    const bool isEnabled = m_load->StatoAbilitazione();
    const bool isForced = m_load->StatoForzatura();
    const bool canForce = m_load->isKnown() && isEnabled && !isForced;
    for (const int code : {int(Longer), int(Shorter), int(Time), int(Force)})
        m_pane.setUsable(code, canForce);
    m_pane.setShown(Force, isEnabled && !isForced);
    m_pane.setShown(EndForcing, !isEnabled || isForced);
    m_pane.setUsable(EndForcing, isForced);
}

void LoadDetails::showConsumption()
{
    const bool hasCounters = m_load->ActuatorVerBType != 0;
    for (const int code : {int(Consumption), int(ReadCounters), int(ResetFirst), int(ResetSecond)})
        m_pane.setShown(code, hasCounters);
    const Tariff *const price = tariff();
    m_pane.setShown(ToMoney, hasCounters && price && !m_asMoney);
    m_pane.setShown(ToEnergy, hasCounters && price && m_asMoney);
    m_pane.setCaption(UpdateDate, countersDate(*m_load));

    auto *const grid = m_pane.control<SkinnedGrid>(Consumption);
    if (!grid)
        return;
    const QList<QStringList> rows = consumptionTexts(*m_load, m_asMoney ? price : nullptr);
    grid->setRows(int(rows.size()));
    for (int row = 0; row < grid->Rows(); ++row) {
        grid->setText(row, grid->columnOf(Caption), rows[row][0]);
        grid->setText(row, grid->columnOf(Value), rows[row][1]);
        if (counterIn(row) != 0)
            grid->setButton(row, grid->columnOf(Reset), m_pane.picture(u"imgunchecked"_s),
                m_pane.picture(u"imgchecked"_s), GetLangString(342));
    }
}
