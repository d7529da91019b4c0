#pragma once

#include "app/run/EventLog.h"
#include "app/run/RequestCycle.h"
#include "app/run/ScreenSaver.h"
#include "common/ProgramMode.h"
#include "connection/GatewaySearch.h"
#include "connection/ImpiantoQBL20.h"
#include "consoles/RunConsoles.h"
#include "multimedia/AlarmSound.h"
#include "sheets/Presentation.h"

class MDIForm1;
class RunBanner;
class frmHomeTheatre;
class frmNavigation;
class frmStatus;
class SheetWindows;

/// Turns the edited project into the operator's running installation and gives design mode back.
class RunMode : public QObject
{
    Q_OBJECT

public:
    explicit RunMode(MDIForm1 &window);
    ~RunMode() override;

    /// Binds the objects to their gateways, opens the connection and has everything asked for its
    /// state.
    void EnterRunMode();
    /// Asks how the run is to end. A pause keeps the look of the run and needs no password.
    /// False when it doesn't end.
    bool LeaveRunMode();

    const RequestCycle &cycle() const { return m_cycle; }

private:
    void addCommands();
    /// Checks and connects everything. False when there is no run: the user knows why.
    bool open(const RunDevices &devices);
    /// Gives the reason against a run; an empty one when the user doesn't want it.
    std::optional<QString> openConnection();
    /// Tells why there is no run. Whoever was in design goes on there, everybody else needs its
    /// password.
    bool goesToDesign(const QString &refusal);
    /// To the event log, or to the screen without one.
    void passOnWarnings();
    void begin(const RunDevices &devices);
    /// Waits before the gateways are asked; false when the operator cancels the start.
    bool passAccessDelay();
    bool askAndLeave(bool canCancel);
    void end(bool isPause);
    /// The password of the project protects its design.
    bool mayDesign() const;

    void setMode(ProgramMode::Mode mode);
    /// Unless the project leaves it out.
    void showStatus();
    /// The same for a user who asks for it: it gets the keyboard.
    void openStatus();
    void tmrALL_Timer();

    MDIForm1 &m_window;
    SheetWindows &m_sheets;
    RunBanner *m_banner;
    ImpiantoQBL20 ImpiantoQBL201;
    GatewaySearch m_search; ///< For gateways that are known by their system address.
    RequestCycle m_cycle;
    EventLog m_events;
    AlarmSound m_sound;
    Timer tmrALL;
    Presentation m_presentation;
    ScreenSaver m_screenSaver;
    frmNavigation *m_navigation;
    frmHomeTheatre *m_homeTheatre;
    QPointer<frmStatus> m_status;
    RunConsoles m_consoles;
    bool m_wasLocked = false; ///< The installer's own lock comes back with the design.
    bool m_flash = false;
};
