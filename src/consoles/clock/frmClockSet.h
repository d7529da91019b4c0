#pragma once

#include "consoles/Adjusters.h"
#include "consoles/ConsoleWindow.h"

#include <QPointer>

class RunConsoles;
class VelkClock;

/// Sets the clock of one gateway, or those of all.
class frmClockSet : public ConsoleWindow
{
    Q_OBJECT

public:
    frmClockSet(RunConsoles &run, const QString &);

    /// A clock that shows the computer's time has nothing to set.
    static void openFor(RunConsoles &run, VelkClock &clock);

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;

private:
    /// Takes what the clock shows, or the computer's time while it shows none.
    void LoadData();
    void resetOptions();
    void setTime();
    bool isReached(bool all) const;
    bool isChosen(int option) const;

    RunConsoles &m_run;
    Adjusters m_fields;
    QPointer<VelkClock> MyObj;
};
