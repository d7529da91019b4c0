#pragma once

#include "consoles/Adjusters.h"

#include <QPointer>

class CentraleT;
class ConsolePane;

/// The windows in which a program is given to a heating unit: first what kind, then which one and,
/// for holidays, until when.
class ProgramPanes : public QObject
{
public:
    ProgramPanes(ConsolePane &kinds, ConsolePane &holidays, ConsolePane &programs);

    void open(CentraleT &unit);
    /// The controls were made anew.
    void skinLoaded();

private:
    enum Kind { DayOfHoliday = 1, Week, Scenario, Holidays };
    struct Program
    {
        QString text;
        int mode = 0; ///< See CentraleT.
        int number = 0;

        bool operator==(const Program &) const = default;
    };

    void choose();
    void openPrograms();
    void openHolidays();
    void showPrograms(ConsolePane &pane, int grid);
    void start();
    void goOnHoliday();

    ConsolePane &m_kinds;
    ConsolePane &m_holidays;
    ConsolePane &m_programs;
    Adjusters m_end;
    QPointer<CentraleT> m_unit;
    Kind m_kind = Week;
};
