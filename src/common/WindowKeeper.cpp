#include "common/WindowKeeper.h"

#include "common/WindowPos.h"

#include <QApplication>
#include <QDockWidget>
#include <QEvent>
#include <QScreen>
#include <QUuid>
#include <QWidget>

namespace {
void bring(QWidget &window)
{
    // The desktop places the large ones, and menus belong to what they open from.
    const bool isPlaced = window.isFullScreen() || window.isMaximized()
        || window.windowType() == Qt::Popup || window.windowType() == Qt::ToolTip;
    const QPoint corner = OntoScreen(window.frameGeometry()).topLeft();
    if (!isPlaced && corner != window.pos())
        window.move(corner);
}
} // namespace

void ShowInFront(QWidget &window)
{
    window.setWindowState(window.windowState() & ~Qt::WindowMinimized);
    if (window.isVisible())
        bring(window);
    window.show();
    window.raise();
}

void ShowWithKeyboard(QWidget &window)
{
    ShowInFront(window);
    window.activateWindow();
}

WindowKeeper::WindowKeeper(QObject *parent) : QObject(parent)
{
    qApp->installEventFilter(this);
    for (QScreen *screen : QGuiApplication::screens())
        follow(screen);
    connect(qApp, &QGuiApplication::screenAdded, this, &WindowKeeper::follow);
    // It is still there while the signal is raised.
    connect(
        qApp, &QGuiApplication::screenRemoved, this, &WindowKeeper::bringAll, Qt::QueuedConnection);
}

void WindowKeeper::follow(QScreen *screen)
{
    connect(screen, &QScreen::geometryChanged, this, &WindowKeeper::bringAll);
}

void WindowKeeper::bringAll() const
{
    for (QWidget *window : QApplication::topLevelWidgets()) {
        if (window->isVisible())
            bring(*window);
    }
}

bool WindowKeeper::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::Show || event->spontaneous())
        return false;
    auto *const window = qobject_cast<QWidget *>(watched);
    if (!window || !window->isWindow())
        return false;
    // Desktops that restore a session know its windows by their roles, and give one without a role
    // the place and size of another. Nothing was saved for a role that is new with each start.
    static const QString role = QUuid::createUuid().toString();
    if (window->windowRole().isEmpty())
        window->setWindowRole(role);
    // The desktop minimises windows together with the main one. A window that was closed then would
    // come back minimised, and take the main one along.
    window->setWindowState(window->windowState() & ~Qt::WindowMinimized);
    // One that nobody has placed yet is for Qt and the desktop.
    if (!window->testAttribute(Qt::WA_Moved))
        return false;
    // Qt is still placing a pane that has just been dropped.
    const bool isPane = qobject_cast<QDockWidget *>(window);
    QMetaObject::invokeMethod(
        window, [window] { bring(*window); }, isPane ? Qt::QueuedConnection : Qt::DirectConnection);
    return false;
}
