#include "toolkit/DoubleTapFilter.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QListWidget>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>

using namespace Qt::StringLiterals;

TEST(DoubleTapFilterTest, TwoTapsOpenWhatTheyHit)
{
    QWidget window;
    window.resize(300, 200);
    QListWidget rows(&window);
    rows.addItems({u"Burglary"_s, u"Fire"_s, u"Water"_s});
    rows.setGeometry(0, 0, 200, 200);
    QPushButton button(&window);
    button.setGeometry(200, 0, 100, 100);
    window.show();
    DoubleTapFilter filter;
    qApp->installEventFilter(&filter);
    const int interval = QApplication::doubleClickInterval();
    QApplication::setDoubleClickInterval(60'000); // On a busy machine each tap may take long.
    const QSignalSpy opened(&rows, &QListWidget::activated);
    const QSignalSpy clicked(&button, &QPushButton::clicked);

    static const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
    const auto slide = [&](const QPoint &from, const QPoint &to) {
        QTest::touchEvent(&window, finger.get()).press(0, from);
        if (to != from)
            QTest::touchEvent(&window, finger.get()).move(0, to);
        QTest::touchEvent(&window, finger.get()).release(0, to);
    };
    const QPoint first = rows.visualItemRect(rows.item(0)).center();
    const QPoint second = rows.visualItemRect(rows.item(1)).center();
    const struct
    {
        const char *what;
        QList<QPoint> taps;
        int opens;
    } cases[] = {
        {"side by side", {first, first + QPoint(5, 2)}, 1},
        {"on the same pixel", {first, first}, 1},
        {"three", {first, first + QPoint(5, 2), first}, 1},
        {"four", {first, first + QPoint(5, 2), first, first + QPoint(5, 2)}, 2},
        {"neighbours", {first, second}, 0},
        {"far apart", {first, first + QPoint(50, 0)}, 0},
        {"below the rows", {{50, 180}, {52, 180}}, 0},
    };
    for (const auto &each : cases) {
        const qsizetype before = opened.size();
        for (const QPoint &at : each.taps)
            slide(at, at);
        EXPECT_EQ(opened.size() - before, each.opens) << each.what;
        slide({250, 150}, {250, 150});
    }
    const qsizetype before = opened.size();
    slide(first, first + QPoint(0, 100));
    slide(first, first);
    EXPECT_EQ(opened.size(), before) << "after a finger that slid";

    for (const QPoint at : {QPoint(250, 50), QPoint(255, 52), QPoint(250, 50)})
        slide(at, at);
    EXPECT_EQ(clicked.size(), 3) << "a button counts each";
    QApplication::setDoubleClickInterval(interval);
}
