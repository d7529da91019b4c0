#include "toolkit/WheelFilter.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QComboBox>
#include <QLineEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <QSpinBox>
#include <QTabBar>
#include <QTableWidget>
#include <QTest>
#include <QVBoxLayout>
#include <QWheelEvent>

using namespace Qt::StringLiterals;

namespace {

/// Controls on a page that can be scrolled.
class WheelFilterTest : public testing::Test
{
protected:
    WheelFilterTest()
    {
        qApp->installEventFilter(&filter);
        auto *const page = new QWidget;
        auto *const layout = new QVBoxLayout(page);
        for (QWidget *control : std::initializer_list<QWidget *>{&text, &tabs, &list, &number})
            layout->addWidget(control);
        layout->addSpacing(1000);
        for (const QString &entry : {u"1"_s, u"2"_s, u"3"_s}) {
            tabs.addTab(entry);
            list.addItem(entry);
        }
        tabs.setCurrentIndex(1);
        list.setCurrentIndex(1);
        number.setValue(50);
        area.setWidget(page);
        area.resize(300, 300);
        area.show();
        area.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&area));
        text.setFocus();
    }
    ~WheelFilterTest() override
    {
        for (QWidget *control : std::initializer_list<QWidget *>{&text, &tabs, &list, &number})
            control->setParent(nullptr);
    }

    /// One notch down, as from the mouse. Whether the page has moved.
    bool turnOver(QWidget &widget)
    {
        area.verticalScrollBar()->setValue(0);
        const QPointF place = widget.rect().center();
        QWheelEvent wheel(
            place, widget.mapToGlobal(place), {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QSpontaneKeyEvent::setSpontaneous(&wheel);
        qApp->notify(&widget, &wheel);
        return area.verticalScrollBar()->value() > 0;
    }

    WheelFilter filter;
    QLineEdit text;
    QTabBar tabs;
    QComboBox list;
    QSpinBox number;
    QScrollArea area;
};

} // namespace

TEST_F(WheelFilterTest, ScrollsWhatLiesBelow)
{
    EXPECT_TRUE(turnOver(tabs));
    EXPECT_TRUE(turnOver(list));
    list.setFocus();
    EXPECT_TRUE(turnOver(list));
    EXPECT_TRUE(turnOver(number));
    EXPECT_TRUE(turnOver(number)) << "the first turn must not give it the keyboard";
    EXPECT_TRUE(list.hasFocus());
    EXPECT_EQ(tabs.currentIndex(), 1);
    EXPECT_EQ(list.currentIndex(), 1);
    EXPECT_EQ(number.value(), 50);

    number.setFocus();
    EXPECT_FALSE(turnOver(number));
    EXPECT_EQ(number.value(), 49);
}

TEST_F(WheelFilterTest, ACellThatIsOpenGoesAlongWithItsTable)
{
    QTableWidget table(100, 1);
    table.setItem(0, 0, new QTableWidgetItem);
    table.item(0, 0)->setData(Qt::EditRole, 50);
    table.show();
    table.editItem(table.item(0, 0));
    auto *const cell = table.viewport()->findChild<QSpinBox *>();
    ASSERT_TRUE(cell);
    cell->setFocus();
    turnOver(*cell);
    EXPECT_EQ(cell->value(), 50);
    EXPECT_GT(table.verticalScrollBar()->value(), 0);
}
