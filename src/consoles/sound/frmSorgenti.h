#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/RefreshHold.h"
#include "consoles/sound/SoundSource.h"

class RoomsPane;
class RunConsoles;
class TunerPane;

/// What plays in the house of one gateway, and with a matrix in which rooms.
class frmSorgenti : public ConsoleWindow
{
    Q_OBJECT

public:
    frmSorgenti(RunConsoles &run, const QString &gateway);

    static void openFor(RunConsoles &run, Sorgente &source);

    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    QString ServerIp() const override;

private:
    frmSorgenti(RunConsoles &run, const QString &gateway, const QList<SoundSource> &sources);

    bool isMatrix() const { return m_rooms; }
    /// Lets the source play, and shows it until the house has had time to report it.
    void switchTo(const SoundSource &source, int timeInView);
    void setCurrent(const SoundSource &source);
    void askAgain();
    /// Shows the source that plays; none when the house tells of one that isn't listed.
    void followActiveSource();
    void showList();
    void showSource();
    void showTuning();
    void showRooms();

    const QList<SoundSource> m_sources;
    SoundSource m_current;
    RefreshHold m_hold;
    ConsolePane &frmListS;
    ConsolePane &frmRegS;
    TunerPane *m_tuner;
    ConsolePane *frmMatrix = nullptr; ///< Only with a matrix.
    RoomsPane *m_rooms = nullptr;
};
