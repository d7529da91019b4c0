#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/navigation/LevelSheets.h"

class RunConsoles;

/// The operator's remote control: leads to the sheets, filters what they show, ends the run and, in
/// a pause, takes it up again. The only console that is there in a pause too.
class frmTelecomando : public ConsoleWindow
{
    Q_OBJECT

public:
    explicit frmTelecomando(RunConsoles &run, const QString &subject = {});

    void open() override;
    void refresh() override;

protected:
    void skinLoaded() override;
    void click(ConsoleFace &face, int code, int index) override;
    QPoint firstCorner() const override;

private:
    /// The indexes of those that the skin has; the sheets at hand go to them in turn.
    QList<int> levelButtons() const;
    void command(const char *key);
    /// Opens a pane beside the console, at the height of its button, and closes the other.
    void toggle(ConsolePane &pane, int button);
    void showSheets();
    void showLayers();
    void sheetsUsed();

    RunConsoles &m_run;
    ConsolePane &frmLivelli;
    ConsolePane &frmFiltri;
    LevelSheets m_levels;
};
