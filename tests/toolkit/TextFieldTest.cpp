#include "toolkit/TextField.h"

#include <gtest/gtest.h>

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QClipboard>
#include <QMimeData>
#include <QTest>

using namespace Qt::StringLiterals;

TEST(TextFieldTest, AnEmptyClipboardChangesNothing)
{
    TextField field(u"Hall"_s);
    field.show();
    QApplication::clipboard()->setMimeData(new QMimeData);
    QTest::keyClick(&field, Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(field.toPlainText(), "Hall");
    QApplication::clipboard()->setText(u"The\n"_s);
    QTest::keyClick(&field, Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(field.toPlainText(), "The\nHall");
}

TEST(TextFieldTest, ADragOfTextEnds)
{
    TextField field(u"Hall"_s);
    field.show();
    field.selectAll();
    const QPoint text = field.cursorRect().center() - QPoint(5, 0);
    for (const auto &[type, place] :
        {std::pair(QEvent::MouseButtonPress, text), std::pair(QEvent::MouseMove, QPoint(-50, 0))}) {
        QMouseEvent event(
            type, place, field.mapToGlobal(place), Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(field.viewport(), &event);
    }
    // Else it scrolls on, and then begins anew.
    EXPECT_TRUE(QAbstractEventDispatcher::instance()->registeredTimers(&field).isEmpty());
}
