#include "consoles/ConsoleWindow.h"

#include "common/Program.h"
#include "common/WindowPos.h"
#include "connection/ClassQBL.h"
#include "skin/Skin.h"
#include "toolkit/SkinnedLabel.h"

#include <QApplication>
#include <QCloseEvent>
#include <QKeyEvent>
#include <QMouseEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int Second = 1000;
constexpr int Soon = 100;
constexpr int NextConsole = 30; ///< Consoles that open in the middle don't cover one another.

} // namespace

ConsoleWindow::ConsoleWindow(
    const QString &name, const QString &skinKey, const QString &section, QWidget *mainWindow)
    : QWidget(mainWindow, Qt::Tool | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint),
      m_section(section), m_face(new ConsoleFace(name, skinKey, this))
{
    setObjectName(name);
    setAttribute(Qt::WA_TranslucentBackground);
    follow(m_face);
    // The desktop and screen readers call it so.
    connect(m_face, &QWidget::windowTitleChanged, this, &QWidget::setWindowTitle);
    m_soon.setSingleShot(true);
    connect(&m_soon, &Timer::timeout, this, [this] { refresh(); });
    connect(&m_second, &Timer::timeout, this, [this] {
        tick();
        refresh();
    });
    connect(m_connector.get(), &ClassQBL::RXVelkCmd, this, [this](const Delivery &delivery) {
        // A hidden one may wait for its end while its devices are gone already.
        if (!isVisible() || m_soon.isActive())
            return;
        const QString own = ServerIp();
        if (own.isEmpty() || own == delivery.RemoteHost)
            m_soon.start(Soon);
    });
}

ConsoleWindow::~ConsoleWindow()
{
    // Panes tell of their end.
    for (const ConsolePane *pane : std::as_const(m_panes))
        pane->disconnect(this);
}

ConsolePane *ConsoleWindow::addPane(
    const QString &name, const QString &skinKey, ConsolePane::Side side, int slideButton)
{
    auto *pane = new ConsolePane(name, skinKey, side, slideButton, this);
    pane->lower();
    m_panes.append(pane);
    follow(pane);
    connect(pane, &ConsolePane::moved, this, [this, pane] { makeRoom(*pane); });
    return pane;
}

void ConsoleWindow::follow(ConsoleFace *face)
{
    connect(face, &ConsoleFace::clicked, this, [this, face](int code, int index) {
        if (code == ConsoleFace::CloseButton && face == m_face)
            CloseMe();
        click(*face, code, index);
    });
}

void ConsoleWindow::LoadSkin()
{
    if (m_isLoaded && !Program::SkinReload)
        return;
    if (Program::SkinReload)
        Skin::active().readAgain();
    m_face->LoadSkin();
    for (ConsolePane *pane : std::as_const(m_panes))
        pane->LoadSkin();
    skinLoaded();
    if (!std::exchange(m_isLoaded, true))
        arrange(ReadWindowPos(QRect(firstCorner(), m_face->size()), m_section));
}

QPoint ConsoleWindow::firstCorner() const
{
    const QWidget *around = parentWidget();
    const QList<ConsoleWindow *> all = around->findChildren<ConsoleWindow *>();
    const auto open = int(std::ranges::count_if(all, &QWidget::isVisible));
    QRect place(QPoint(), m_face->size());
    place.moveCenter(around->geometry().center());
    return place.topLeft() + QPoint(open, open) * NextConsole;
}

void ConsoleWindow::open()
{
    LoadSkin();
    for (ConsolePane *pane : std::as_const(m_panes))
        pane->reset();
    arrange(OntoScreen(place()).topLeft());
    refresh();
    m_second.start(Second);
    show();
    for (SkinnedGrid *grid : findChildren<SkinnedGrid *>())
        grid->markChosen();
    raise();
    activateWindow();
    setFocus(); // Enter must not close it, nor do anything else unasked.
}

void ConsoleWindow::CloseMe()
{
    sendWaiting();
    if (!isVisible())
        return;
    hide();
    if (!parentWidget()->isMinimized()) // GNOME would bring it back.
        parentWidget()->activateWindow();
}

void ConsoleWindow::setVisible(bool visible)
{
    if (!visible && isVisible()) {
        SaveWindowPos(home(), m_section);
        m_second.stop();
        m_soon.stop();
    }
    QWidget::setVisible(visible);
}

void ConsoleWindow::arrange(const QPoint &corner)
{
    QRect whole = m_face->rect();
    QRegion outline = m_face->outline();
    for (const ConsolePane *pane : std::as_const(m_panes)) {
        if (pane->isVisibleTo(this)) {
            whole |= QRect(pane->offset(), pane->size());
            outline |= pane->outline().translated(pane->offset());
        }
    }
    m_face->move(-whole.topLeft());
    for (ConsolePane *pane : std::as_const(m_panes))
        pane->move(pane->offset() - whole.topLeft());
    setGeometry(OverScreen(whole.translated(corner)));
    if (QGuiApplication::platformName() == "offscreen"_L1)
        return; // It can't cut windows.
    outline.translate(-whole.topLeft());
    repaint(mask() - outline); // labwc and sway would go on showing what stands there.
    setMask(outline);
}

void ConsoleWindow::makeRoom(const ConsolePane &pane)
{
    const QPoint home = this->home();
    const bool isAlone = std::ranges::none_of(m_panes, &ConsolePane::isOut);
    arrange(isAlone ? home : place().topLeft());
    if (pane.isVisibleTo(this))
        bringIntoView(pane);
    m_aside = place().topLeft() - home;
}

void ConsoleWindow::bringIntoView(const ConsolePane &pane)
{
    const QRect place = pane.geometry().translated(pos());
    const QRect seen = OntoScreen(place, geometry().center());
    arrange(this->place().topLeft() + seen.topLeft() - place.topLeft());
}

void ConsoleWindow::closeEvent(QCloseEvent *event)
{
    event->ignore();
    CloseMe();
}

void ConsoleWindow::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Escape)
        return QWidget::keyPressEvent(event);
    for (ConsolePane *pane : std::as_const(m_panes)) {
        if (pane->comesAndGoes() && pane->isVisible())
            return pane->hide();
    }
    CloseMe();
}

void ConsoleWindow::mousePressEvent(QMouseEvent *event)
{
    m_isDragged = false;
    m_grip.reset();
    if (event->button() == Qt::LeftButton)
        m_grip = event->globalPosition().toPoint() - pos();
}

void ConsoleWindow::mouseMoveEvent(QMouseEvent *event)
{
    if (!m_grip)
        return;
    const QPoint target = event->globalPosition().toPoint() - *m_grip;
    m_isDragged =
        m_isDragged || (target - pos()).manhattanLength() >= QApplication::startDragDistance();
    if (m_isDragged)
        move(target);
}

void ConsoleWindow::mouseReleaseEvent(QMouseEvent *event)
{
    if (!std::exchange(m_grip, {}))
        return;
    if (m_isDragged) {
        m_aside = {};
        return arrange(place().topLeft());
    }
    const auto *label = qobject_cast<const SkinnedLabel *>(childAt(event->position().toPoint()));
    const QList<ConsoleFace *> faces = findChildren<ConsoleFace *>();
    const auto face = std::ranges::find_if(
        faces, [label](const ConsoleFace *each) { return each->isAncestorOf(label); });
    if (face != faces.end())
        emit(*face)->clicked(label->code(), label->index());
}

bool ConsoleWindow::isCovered(const QWidget *control) const
{
    const QWidget *seen = childAt(control->mapTo(this, control->rect().center()));
    return seen != control && !control->isAncestorOf(seen);
}

/// Tab goes past what lies behind the console.
bool ConsoleWindow::focusNextPrevChild(bool next)
{
    for (auto tries = findChildren<QWidget *>().size(); tries > 0; --tries) {
        if (!QWidget::focusNextPrevChild(next))
            return false;
        if (!isCovered(focusWidget()))
            return true;
    }
    return false;
}
