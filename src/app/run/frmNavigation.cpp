#include "app/run/frmNavigation.h"

#include "app/MDIForm1.h"
#include "common/Language.h"
#include "common/ToolIcon.h"
#include "project/Project.h"
#include "sheets/Presentation.h"
#include "sheets/SheetWindows.h"
#include "toolkit/MyButton.h"

#include <QScreen>

using namespace Qt::StringLiterals;

namespace {

constexpr QSize ButtonSize(50, 40);
constexpr QSize IconSize(28, 28);

} // namespace

frmNavigation::frmNavigation(MDIForm1 &window, Presentation &presentation)
    : FloatingTool(u"frmNavigation"_s, u"FloatToolbar"_s, window), m_window(window),
      m_presentation(presentation)
{
    setLayout(&m_layout);
    m_layout.setContentsMargins({});
    m_layout.setSpacing(0);
    m_layout.setSizeConstraint(QLayout::SetFixedSize);
    for (int i = Back; i <= Present; ++i) {
        Command1[i] = addButton(u"Command1_%1"_s.arg(i), ButtonSize);
        m_layout.addWidget(Command1[i]);
    }
    connect(&presentation, &Presentation::changed, this, &frmNavigation::ShowPresentationState);
}

void frmNavigation::toggle()
{
    if (isVisible())
        return hide();
    showButtons();
    adjustSize();
    const QWidget *const sheets =
        m_window.centralWidget(); // The banner above has the alarms' bell.
    restorePlace(sheets->mapToGlobal(QPoint((sheets->width() - width()) / 2, 0)));
    show();
}

void frmNavigation::showButtons()
{
    const ProjectSettings &settings = *m_window.project()->settings();
    const struct
    {
        const char *tool;
        int text;
    } looks[] = {{"btBack", 1005}, {"btHome", 1007}, {"btNext", 1006}};
    for (int i = Back; i <= Next; ++i) {
        ButtonLook look = Command1[i]->look();
        look.Picture = toolIcon(QString::fromLatin1(looks[i].tool)).pixmap(IconSize);
        Command1[i]->setLook(look);
        Command1[i]->setToolTip(GetLangString(looks[i].text));
        Command1[i]->setVisible(settings.enable_navigationtoolbar);
    }
    Command1[Present]->setVisible(
        settings.enable_delaypresentation > 0 && settings.enable_presentationtoolbar);
    ShowPresentationState(m_presentation.isRunning());
}

void frmNavigation::ShowPresentationState(bool running)
{
    // The button shows what it does next, and stays pressed while the sheets change by themselves.
    ButtonLook look = Command1[Present]->look();
    look.Picture = toolIcon(running ? u"btStop"_s : u"btRun"_s).pixmap(IconSize);
    Command1[Present]->setLook(look);
    Command1[Present]->setToggleValue(running);
    Command1[Present]->setToolTip(GetLangString(running ? 2218 : 2217));
}

void frmNavigation::moved()
{
    const QRect desktop = screen()->virtualGeometry();
    const QRect place = geometry();
    const bool isBeside = place.left() < desktop.left()
        || (place.top() >= desktop.top() && place.right() > desktop.right());
    const bool isAcross = place.top() < desktop.top() || place.bottom() > desktop.bottom();
    if (isBeside || isAcross)
        m_layout.setDirection(isBeside ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    m_layout.activate();
    // Along the edge that it crossed it has another size now.
    QPoint corner(place.right() > desktop.right() ? desktop.right() + 1 - width() : place.left(),
        place.bottom() > desktop.bottom() ? desktop.bottom() + 1 - height() : place.top());
    corner.setX(std::clamp(corner.x(), desktop.left(), desktop.right() + 1 - width()));
    corner.setY(std::clamp(corner.y(), desktop.top(), desktop.bottom() + 1 - height()));
    move(corner);
}

void frmNavigation::click(MyButton &button)
{
    SheetWindows &sheets = m_window.sheetWindows();
    if (&button == Command1[Present])
        return m_presentation.isRunning() ? m_presentation.stop() : m_presentation.start();
    if (&button == Command1[Home])
        sheets.showHomeSheet();
    else
        sheets.step(&button == Command1[Next] ? 1 : -1);
    emit sheets.NoteRunActivity();
}
