#include "toolkit/TouchFilter.h"

#include "toolkit/MyButton.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QMenu>
#include <QSignalSpy>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

void slide(QWidget &window, const QPoint &from, const QPoint &to)
{
    static const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
    QTest::touchEvent(&window, finger.get()).press(0, from);
    if (to != from)
        QTest::touchEvent(&window, finger.get()).move(0, to);
    QTest::touchEvent(&window, finger.get()).release(0, to);
}

void tap(QWidget &window, const QPoint &at)
{
    slide(window, at, at);
}

} // namespace

TEST(TouchFilterTest, ATappedButtonGoesDarkAgain)
{
    QWidget window;
    window.resize(200, 100);
    MyButton button(&window);
    button.setGeometry(100, 50, 60, 40);
    const QSignalSpy clicks(&button, &MyButton::clicked);
    window.show();
    QCoreApplication::processEvents();
    tap(window, button.geometry().center());
    EXPECT_TRUE(button.underMouse()) << "else there is no need for a filter";

    TouchFilter filter;
    qApp->installEventFilter(&filter);
    for (int i = 2; i < 5; ++i) {
        tap(window, button.geometry().center());
        EXPECT_EQ(clicks.size(), i);
        EXPECT_FALSE(button.underMouse());
    }
    // As when what lay above it has closed.
    const QPointF place = button.geometry().center();
    QEnterEvent enter(place, place, window.mapToGlobal(place));
    QCoreApplication::sendEvent(window.windowHandle(), &enter);
    EXPECT_FALSE(button.underMouse());
    const auto watch = QObject::connect(&button, &MyButton::pressed, &window,
        [&] { EXPECT_FALSE(button.underMouse()) << "the next tap is no mouse that comes back"; });
    tap(window, button.geometry().center() + QPoint(3, 3));
    QObject::disconnect(watch);
    // From one to another, which does nothing.
    MyButton neighbour(&window);
    neighbour.setGeometry(10, 50, 60, 40);
    neighbour.show();
    slide(window, neighbour.geometry().center(), button.geometry().center());
    EXPECT_FALSE(button.underMouse());
    EXPECT_FALSE(neighbour.underMouse());
    QTest::mouseMove(window.windowHandle(), button.geometry().center() + QPoint(1, 1));
    EXPECT_TRUE(button.underMouse()) << "a mouse lights it again";

    QMenu menu;
    QAction *const entry = menu.addAction(u"Entry"_s);
    const QSignalSpy choices(entry, &QAction::triggered);
    menu.popup({300, 300});
    tap(menu, menu.actionGeometry(entry).center());
    EXPECT_EQ(choices.size(), 1);
}
