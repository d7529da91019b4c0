#include "app/run/frmNavigation.h"

#include "app/MDIForm1.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/ToolIcon.h"
#include "project/Project.h"
#include "sheets/Presentation.h"
#include "sheets/SheetWindows.h"
#include "toolkit/MyButton.h"
#include "toolkit/Numbers.h"

#include <QGuiApplication>
#include <QHideEvent>
#include <QPainter>
#include <QScreen>

using namespace Qt::StringLiterals;

namespace {

constexpr int HoldToMove = 600;
constexpr int HoldBox = 5; ///< Moved further before that, it stays a click.
constexpr QSize ButtonSize(50, 40);
constexpr QSize IconSize(28, 28);
const QString Section = u"FloatToolbar"_s;

/// Brackets at the corners of the toolbar.
class MoveMarks : public QWidget
{
public:
    explicit MoveMarks(QWidget *parent) : QWidget(parent)
    {
        setObjectName(u"pctMove"_s);
        setAttribute(Qt::WA_TransparentForMouseEvents);
        hide();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        constexpr int length = 20;
        constexpr int width = 4;
        QPainter painter(this);
        const QRegion corners = QRegion(rect()) - rect().adjusted(length, 0, -length, 0)
            - rect().adjusted(0, length, 0, -length);
        painter.setClipRegion(corners - rect().adjusted(width, width, -width, -width));
        painter.fillRect(rect(), QColor(0, 192, 0));
    }
};

} // namespace

frmNavigation::frmNavigation(MDIForm1 &window, Presentation &presentation)
    : QWidget(&window, Qt::Tool | Qt::FramelessWindowHint), m_window(window),
      m_presentation(presentation), pctMove(new MoveMarks(this))
{
    setObjectName(u"frmNavigation"_s);
    setLayout(&m_layout);
    m_layout.setContentsMargins({});
    m_layout.setSpacing(0);
    m_layout.setSizeConstraint(QLayout::SetFixedSize);
    for (int i = Back; i <= Present; ++i) {
        auto *button = Command1[i] = new MyButton(this);
        button->setObjectName(u"Command1_%1"_s.arg(i));
        button->setFixedSize(ButtonSize);
        m_layout.addWidget(button);
        connect(button, &MyButton::pressed, this,
            [this](Qt::MouseButton pressed, auto, const QPointF &at) { press(pressed, at); });
        connect(
            button, &MyButton::moved, this, [this](auto, auto, const QPointF &at) { drag(at); });
        connect(button, &MyButton::released, this, &frmNavigation::release);
        connect(button, &MyButton::clicked, this, [this, i] { click(i); });
    }
    m_hold.setSingleShot(true);
    connect(&m_hold, &Timer::timeout, this, &frmNavigation::startMoving);
    connect(&presentation, &Presentation::changed, this, &frmNavigation::ShowPresentationState);
}

void frmNavigation::toggle()
{
    if (isVisible())
        return hide();
    showButtons();
    adjustSize();
    restorePlace();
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

void frmNavigation::restorePlace()
{
    const auto edge = [](const QString &key) { return ReadIni(ProgramIniFile(), Section, key); };
    const QPoint stored(
        toPixels(LeadingNumber(edge(u"LEFT"_s))), toPixels(LeadingNumber(edge(u"TOP"_s))));
    const QRect around = m_window.geometry();
    const bool isKnown = !edge(u"LEFT"_s).isEmpty() && !edge(u"TOP"_s).isEmpty()
        && std::ranges::any_of(QGuiApplication::screens(), [&](const QScreen *screen) {
               return screen->geometry().intersects(QRect(stored, size()));
           });
    move(isKnown ? stored : QPoint(around.center().x() - width() / 2, around.top() + height()));
}

void frmNavigation::hideEvent(QHideEvent *event)
{
    if (event->spontaneous())
        return;
    release();
    WriteIni(ProgramIniFile(), Section, u"LEFT"_s, QString::number(toTwips(x())));
    WriteIni(ProgramIniFile(), Section, u"TOP"_s, QString::number(toTwips(y())));
}

void frmNavigation::press(Qt::MouseButton button, const QPointF &at)
{
    m_start = at;
    m_wasMoved = false;
    // A held key presses the button too, but moves nothing.
    if (button == Qt::LeftButton && QGuiApplication::mouseButtons() == Qt::LeftButton)
        m_hold.start(HoldToMove);
}

void frmNavigation::drag(const QPointF &at)
{
    const QPointF way = at - m_start;
    if (m_isMoving)
        move(pos() + way.toPoint());
    else if (std::max(std::abs(way.x()), std::abs(way.y())) > HoldBox)
        m_hold.stop();
}

void frmNavigation::startMoving()
{
    m_isMoving = true;
    m_wasMoved = true;
    pctMove->setGeometry(rect());
    pctMove->raise();
    pctMove->show();
}

void frmNavigation::release()
{
    m_hold.stop();
    if (std::exchange(m_isMoving, false))
        dock();
    pctMove->hide();
}

void frmNavigation::dock()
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

void frmNavigation::click(int button)
{
    if (m_wasMoved)
        return;
    SheetWindows &sheets = m_window.sheetWindows();
    if (button == Present)
        return m_presentation.isRunning() ? m_presentation.stop() : m_presentation.start();
    if (button == Home)
        sheets.showHomeSheet();
    else
        sheets.step(button == Next ? 1 : -1);
    emit sheets.NoteRunActivity();
}
