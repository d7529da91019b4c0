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
    void tick() override;

private:
    /// What the clock shows, or the computer's time while it shows none.
    QDateTime presentTime() const;
    void LoadData();
    void resetOptions();
    QDateTime chosenTime() const;
    void setTime();
    bool isReached(bool all) const;
    bool isChosen(int option) const;

    RunConsoles &m_run;
    Adjusters m_fields;
    QPointer<VelkClock> MyObj;
    bool m_isSet = false; ///< By the operator. Until then the time goes on.
};
