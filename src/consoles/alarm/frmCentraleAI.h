#pragma once

#include "consoles/ConsoleWindow.h"
#include "objects/household/CentraleAILNK.h"

#include <QPointer>

class RunConsoles;
class SkinnedGrid;

/// The state of a burglar alarm, zone by zone, and the list of all units of the project.
class frmCentraleAI : public ConsoleWindow
{
    Q_OBJECT

public:
    frmCentraleAI(RunConsoles &run, const QString &);

    static void openFor(RunConsoles &run, CentraleAILNK &unit);

    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    void tick() override;
    QString ServerIp() const override;

private:
    void showRow(SkinnedGrid &grid, int row);

    RunConsoles &m_run;
    ConsolePane &frmLstAI;
    const QList<CentraleAILNK *> m_units;
    QPointer<CentraleAILNK> m_current;
    bool m_blinks = false; ///< The row of the alarm comes and goes.
};
