#include "app/run/frmHomeTheatre.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "common/RunningProgram.h"
#include "common/ToolIcon.h"
#include "common/WindowPos.h"
#include "toolkit/MyButton.h"

#include <QProcess>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotStart = 1817; // A text for the user.

constexpr QSize ButtonSize(75, 72);
constexpr QSize IconSize(48, 48);
} // namespace

frmHomeTheatre::frmHomeTheatre(QWidget &mainWindow)
    : FloatingTool(u"frmHomeTheatre"_s, u"HOMETHEATRE"_s, mainWindow)
{
    MyButton *const button = addButton(u"imgUP"_s, ButtonSize);
    ButtonLook look = button->look();
    look.Picture = toolIcon(u"frmHomeTheatre"_s).pixmap(IconSize);
    button->setLook(look);
    button->setToolTip(GetLangString(1816));
    setFixedSize(ButtonSize);
}

void frmHomeTheatre::begin()
{
    if (!ProgramSettings::HOMETHEATRE)
        return;
    restorePlace(parentWidget()->geometry().bottomRight() - rect().bottomRight());
    show();
}

void frmHomeTheatre::wander(const QPointF &at)
{
    // Who pulls it at once wants to move it, not to start a film.
    if (QRectF(rect()).contains(at))
        hold(at);
    else
        endHold();
}

void frmHomeTheatre::moved()
{
    move(OntoScreen(geometry()).topLeft());
}

void frmHomeTheatre::click(MyButton &)
{
    if (!ActivateHomeTheatre())
        tell(GetLangString(CannotStart), MsgError);
}

bool frmHomeTheatre::ActivateHomeTheatre()
{
    const QString program = ProgramSettings::HOMETHEATRERUN;
    if (!IsFile(program))
        return false;
    if (m_started.command != program)
        m_started = {program};
    if (ShowRunningProgram(m_started) || IsProgramStarting(m_started))
        return true;
    if (IsProgramRunning(m_started)) { // Perhaps on another screen, which has its own windows.
        if (qEnvironmentVariableIsSet("WAYLAND_DISPLAY"))
            parentWidget()->lower(); // There nobody may raise the windows of others.
        return true;
    }
    m_started = StartCommand(program, QProcess::splitCommand(ProgramSettings::HOMETHEATRERUNPARAM));
    return m_started.process != 0;
}
