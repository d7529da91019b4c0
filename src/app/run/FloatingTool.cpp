#include "app/run/FloatingTool.h"

#include "common/Folders.h"
#include "common/IniFile.h"
#include "toolkit/MyButton.h"
#include "toolkit/Numbers.h"

#include <QGuiApplication>
#include <QPainter>
#include <QScreen>

using namespace Qt::StringLiterals;

namespace {

constexpr int HoldToMove = 600;
constexpr int HoldBox = 5;

/// Brackets at the corners of the window.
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

FloatingTool::FloatingTool(const QString &name, const QString &section, QWidget &mainWindow)
    : QWidget(&mainWindow, Qt::Tool | Qt::FramelessWindowHint), m_section(section),
      pctMove(new MoveMarks(this))
{
    setObjectName(name);
    m_hold.setSingleShot(true);
    connect(&m_hold, &Timer::timeout, this, &FloatingTool::startMoving);
}

MyButton *FloatingTool::addButton(const QString &name, const QSize &size)
{
    auto *const button = new MyButton(this);
    button->setObjectName(name);
    button->setFixedSize(size);
    connect(button, &MyButton::pressed, this, [this](auto, auto, const QPointF &at) { press(at); });
    connect(button, &MyButton::moved, this, [this](auto, auto, const QPointF &at) { drag(at); });
    connect(button, &MyButton::released, this, &FloatingTool::release);
    connect(button, &MyButton::clicked, this, [this, button] {
        if (!m_wasMoved)
            click(*button);
    });
    return button;
}

void FloatingTool::restorePlace(const QPoint &firstCorner)
{
    const auto edge = [this](
                          const QString &key) { return ReadIni(ProgramIniFile(), m_section, key); };
    const QPoint stored(
        toPixels(LeadingNumber(edge(u"LEFT"_s))), toPixels(LeadingNumber(edge(u"TOP"_s))));
    const bool isKnown = !edge(u"LEFT"_s).isEmpty() && !edge(u"TOP"_s).isEmpty()
        && std::ranges::any_of(QGuiApplication::screens(), [&](const QScreen *screen) {
               return screen->geometry().intersects(QRect(stored, size()));
           });
    move(isKnown ? stored : firstCorner);
}

void FloatingTool::setVisible(bool visible)
{
    if (!visible && isVisible()) {
        release();
        WriteIni(ProgramIniFile(), m_section, u"LEFT"_s, QString::number(toTwips(x())));
        WriteIni(ProgramIniFile(), m_section, u"TOP"_s, QString::number(toTwips(y())));
    }
    QWidget::setVisible(visible);
}

void FloatingTool::press(const QPointF &at)
{
    m_wasMoved = false;
    hold(at);
}

void FloatingTool::hold(const QPointF &at)
{
    m_start = at;
    // A held key presses the button too, but moves nothing.
    if (!m_hold.isActive() && QGuiApplication::mouseButtons() == Qt::LeftButton)
        m_hold.start(HoldToMove);
}

void FloatingTool::drag(const QPointF &at)
{
    if (m_isMoving)
        move(pos() + (at - m_start).toPoint());
    else
        wander(at);
}

void FloatingTool::wander(const QPointF &at)
{
    const QPointF way = at - m_start;
    if (std::max(std::abs(way.x()), std::abs(way.y())) > HoldBox)
        endHold();
}

void FloatingTool::startMoving()
{
    m_isMoving = true;
    m_wasMoved = true;
    pctMove->setGeometry(rect());
    pctMove->raise();
    pctMove->show();
}

void FloatingTool::release()
{
    m_hold.stop();
    if (std::exchange(m_isMoving, false))
        moved();
    pctMove->hide();
}
