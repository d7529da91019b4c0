#include "toolkit/TouchFilter.h"

#include "toolkit/MyButton.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QMenu>
#include <QSignalSpy>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

void tap(QWidget &window, const QPoint &at)
{
    static const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
    QTest::touchEvent(&window, finger.get()).press(0, at);
    QTest::touchEvent(&window, finger.get()).release(0, at);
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

    QMenu menu;
    QAction *const entry = menu.addAction(u"Entry"_s);
    const QSignalSpy choices(entry, &QAction::triggered);
    menu.popup({300, 300});
    tap(menu, menu.actionGeometry(entry).center());
    EXPECT_EQ(choices.size(), 1);
}
