#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/breakers/BreakerSettings.h"

class RunConsoles;
class StopGo;

/// The self-closing breakers behind one gateway. It shows the state of one, with its commands and
/// settings, or what it has counted and measured; the list at its right chooses the breaker.
class frmStopGO : public ConsoleWindow
{
    Q_OBJECT

public:
    frmStopGO(RunConsoles &run, const QString &gateway);

    static void openFor(RunConsoles &run, StopGo &breaker);

    /// Shows its state, and asks for it once more.
    void SetStopGo(StopGo *breaker);

    void sendWaiting() override { m_settings.finish(); }
    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    QString ServerIp() const override;

private:
    bool isSeen(int code) const;
    void showList();

    const QList<StopGo *> m_breakers; ///< All devices of a run go together.
    ConsolePane &frmListSG;
    BreakerSettings m_settings;
    QPointer<StopGo> m_current;
    int m_page; ///< Code of the button that shows it.
};
