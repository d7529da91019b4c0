#pragma once

#include "consoles/ConsoleWindow.h"
#include "objects/scenarios/ModScenari.h"

#include <QPointer>

class RunConsoles;

/// Runs, teaches and erases the scenarios of the modules behind one gateway.
class frmModScenari : public ConsoleWindow
{
    Q_OBJECT

public:
    frmModScenari(RunConsoles &run, const QString &gateway);

    static void openFor(RunConsoles &run, ModScenari &module);

    void refresh() override;
    /// Not while the module learns: nobody could end it.
    void CloseMe() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    QString ServerIp() const override;

private:
    void showModules();

    ConsolePane &frmListMS;
    RunConsoles &m_run;
    const QList<ModScenari *> m_modules;
    QPointer<ModScenari> m_current;
};
