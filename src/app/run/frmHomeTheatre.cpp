#include "app/run/frmHomeTheatre.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "common/RunningProgram.h"
#include "common/ToolIcon.h"
#include "common/WindowPos.h"
#include "toolkit/MyButton.h"

#include <QFileInfo>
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
    if (!QFileInfo(program).isFile())
        return false;
    // One that was started a moment ago has no window yet.
    const bool isStarting = m_process != 0 && QFileInfo::exists(u"/proc/%1"_s.arg(m_process));
    return ShowRunningProgram(program) || isStarting
        || QProcess::startDetached(
            program, QProcess::splitCommand(ProgramSettings::HOMETHEATRERUNPARAM), {}, &m_process);
}
