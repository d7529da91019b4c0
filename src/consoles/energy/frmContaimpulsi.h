#pragma once

#include "consoles/Adjusters.h"
#include "consoles/ConsoleWindow.h"
#include "consoles/energy/EnergyPeriod.h"

class RunConsoles;
struct EnergyFigures;
struct Tariff;

/// What one family of meters behind a gateway has counted, in a day, a month or a year, as
/// quantities or money. The list at its right chooses the meter.
class frmContaimpulsi : public ConsoleWindow
{
    Q_OBJECT

public:
    /// The family and the gateway, as openFor() writes them.
    frmContaimpulsi(RunConsoles &run, const QString &subject);

    static void openFor(RunConsoles &run, Contaimpulsi &meters);

    void open() override;
    void CloseMe() override;
    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    void tick() override;
    QString ServerIp() const override;

private:
    /// A meter as the list names it.
    struct Line
    {
        QPointer<Contaimpulsi> meters;
        int number = 0;

        const MeterInterface &interface() const { return *meters->GetInterface(number); }
        bool operator==(const Line &) const = default;
    };

    /// Unless a meter of the group is shown already.
    void showMeterOf(const Contaimpulsi &meters);
    void SetInterface(int line);
    void ShowView(Contaimpulsi::View view);
    QDate enteredDate() const;
    void ActionQuery();
    /// Who looks at today goes on doing so after midnight.
    void followDay();
    void askForNewDay();
    /// Null when the meter has none.
    const Tariff *tariff() const;

    void showButtons();
    void showFigures(const EnergyFigures &figures);

    RunConsoles &m_run;
    ConsolePane &frmListImpulse;
    ConsolePane &frmLeftImpulse;
    ConsolePane &frmRegImpulse;
    Adjusters m_date;
    QString m_title;     ///< Followed by the name of the line.
    QList<Line> m_lines; ///< Each address once.
    int m_line = 0;
    EnergyPeriod m_period;
    bool m_byHour = false; ///< The month.
    bool m_asMoney = false;
    int m_ticks = 0; ///< Since the present value was asked for.
    QDate m_today;
    Timer m_newDay; ///< Runs until it is asked for.
};
