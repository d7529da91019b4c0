#include "toolkit/SkinnedGrid.h"
#include "toolkit/Clock.h"
#include "toolkit/GridPainter.h"
#include "toolkit/Members.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QPushButton>
#include <QTableWidget>
#include <QTest>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

class SkinnedGridTest : public testing::Test
{
protected:
    SkinnedGridTest()
    {
        grid.resize(200, 84); // Three rows.
        grid.setCols(2);
        grid.setRows(6);
        grid.setColWidth(0, toTwips(160));
        grid.setColWidth(1, toTwips(40));
        grid.show();
        QObject::connect(&grid, &SkinnedGrid::clicked, [this](int row, int column) {
            events.push_back(u"click %1,%2"_s.arg(row).arg(column).toStdString());
        });
    }

    QPoint middle(int row, int column)
    {
        return grid.table().visualItemRect(grid.table().item(row, column)).center();
    }

    SkinnedGrid grid;
    std::vector<std::string> events;
};

QPixmap picture()
{
    QPixmap pixmap(20, 20);
    pixmap.fill(Qt::red);
    return pixmap;
}

} // namespace

TEST_F(SkinnedGridTest, TakesWhatSkinsGiveItByName)
{
    EXPECT_TRUE(LetProp(&grid, u"COLWidth", 1200.0, {0}));
    EXPECT_TRUE(LetProp(&grid, u"RowData", 41.0, {2}));
    EXPECT_TRUE(LetProp(&grid, u"ColData", 1102.0, {1}));
    EXPECT_TRUE(LetProp(&grid, u"Cell", 255.0, {6, 0, 1, 4, 1}));
    EXPECT_EQ(grid.ColWidth(0), 1200);
    EXPECT_EQ(grid.rowOf(41), 2);
    EXPECT_EQ(grid.columnOf(1102), 1);
    EXPECT_EQ(grid.columnOf(7), -1);
    EXPECT_EQ(grid.table().item(4, 1)->background().color(), QColor(255, 0, 0));
    EXPECT_FALSE(grid.table().item(5, 1));
    EXPECT_TRUE(LetProp(&grid, u"Rows", 2e9));
    EXPECT_LE(grid.Rows(), 10'000);
}

TEST_F(SkinnedGridTest, ARefreshKeepsWhatTheOperatorSees)
{
    grid.makeList(SkinnedGrid::OnlyMark);
    const QPixmap tick = picture();
    const auto refresh = [&] {
        grid.setRows(6);
        for (int row = 0; row < 6; ++row) {
            grid.setText(row, 0, QString::number(row));
            grid.setPicture(row, 1, tick);
        }
    };
    refresh();
    grid.setCurrentRow(4);
    grid.setTopRow(2);
    int changes = 0;
    QObject::connect(&grid.table(), &QTableWidget::cellChanged, [&] { ++changes; });
    refresh();
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(grid.currentRow(), 4);
    EXPECT_EQ(grid.topRow(), 2);
    EXPECT_FALSE(grid.isAllInView());
    EXPECT_TRUE(grid.isRowInView(4));
    EXPECT_FALSE(grid.isRowInView(5));
    grid.scroll(100);
    EXPECT_TRUE(grid.isRowInView(5));
}

TEST_F(SkinnedGridTest, CellsAreClickedWithMouseAndKeys)
{
    grid.setText(0, 0, u"Hall"_s);
    grid.setButton(1, 1, picture(), picture(), {});
    grid.makeList(SkinnedGrid::OnlyMark, 1);
    QWidget *viewport = grid.table().viewport();
    QTest::mousePress(viewport, Qt::LeftButton, {}, middle(1, 1));
    EXPECT_TRUE(grid.table().item(1, 1)->data(GridPainter::IsHeld).toBool());
    QTest::mouseRelease(viewport, Qt::LeftButton, {}, middle(0, 0));
    EXPECT_FALSE(grid.table().item(1, 1)->data(GridPainter::IsHeld).toBool());
    EXPECT_THAT(std::exchange(events, {}), ElementsAre()) << "let go elsewhere";

    QTest::mouseClick(viewport, Qt::LeftButton, {}, middle(1, 1));
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("click 1,1"));
    grid.table().setCurrentCell(2, 0);
    QTest::keyClick(&grid.table(), Qt::Key_Return);
    QTest::keyClick(&grid.table(), Qt::Key_Space);
    QKeyEvent held(QEvent::KeyPress, Qt::Key_Space, {}, u" "_s, true);
    QCoreApplication::sendEvent(&grid.table(), &held);
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("click 2,0", "click 2,1"));
}

TEST_F(SkinnedGridTest, HeadingsStayWhenTheRestIsScrolled)
{
    grid.setRowHeight(0, toTwips(40));
    grid.setFixedRows(1);
    const auto look = [&](QRect part) { return grid.grab(part).toImage(); };
    const QRect heading(0, 0, 200, 40);
    const QRect rest(0, 40, 200, 28);
    const QImage empty = look(heading);
    for (int row = 0; row < 6; ++row)
        grid.setText(row, 0, u"Row %1"_s.arg(row));
    const QImage written = look(heading);
    const QImage first = look(rest);
    EXPECT_NE(written, empty);
    grid.scroll(1);
    EXPECT_EQ(grid.topRow(), 1);
    EXPECT_EQ(look(heading), written);
    EXPECT_NE(look(rest), first);
    grid.scroll(100);
    EXPECT_TRUE(grid.isRowInView(5));
    EXPECT_FALSE(grid.isRowInView(4)) << "there is room for one and a half";
}

namespace {

/// A list that a console writes anew, of things that come and go.
class KeyedListTest : public SkinnedGridTest
{
protected:
    KeyedListTest()
    {
        const auto note = [this](const char *what) {
            return [this, what](const QVariant &key) {
                events.push_back(what + key.toString().toStdString());
            };
        };
        QObject::connect(&grid, &SkinnedGrid::chosen, note("choose "));
        QObject::connect(&grid, &SkinnedGrid::ticked, note("tick "));
        QObject::disconnect(&grid, &SkinnedGrid::clicked, nullptr, nullptr);
        button.show();
    }

    void refresh(const QStringList &things, const QString &shown)
    {
        grid.setKeys(QVariantList(things.begin(), things.end()));
        for (int row = 0; row < grid.Rows(); ++row) {
            grid.setText(row, 0, things[row]);
            grid.setPicture(row, 1, picture());
        }
        grid.setChosen(shown);
    }
    void press(int key) { QTest::keyClick(&grid.table(), Qt::Key(key)); }
    std::vector<std::string> take() { return std::exchange(events, {}); }

    ManualClock clock;
    QPushButton button;
};

} // namespace

TEST_F(KeyedListTest, TheMarkStaysWithItsThing)
{
    grid.makeList(SkinnedGrid::OnlyMark, 1);
    refresh({u"a"_s, u"b"_s, u"c"_s}, u"a"_s);
    press(Qt::Key_Down);
    clock.advance(2000);
    refresh({u"a"_s, u"b"_s, u"c"_s}, u"a"_s);
    EXPECT_EQ(grid.currentKey(), u"b"_s) << "the console shows what it showed";
    refresh({u"new"_s, u"a"_s, u"b"_s, u"c"_s}, u"a"_s);
    EXPECT_THAT(take(), ElementsAre()) << "the arrow has only marked it";
    press(Qt::Key_Space);
    press(Qt::Key_Return);
    EXPECT_THAT(take(), ElementsAre("tick b", "choose b"));
    refresh({u"new"_s, u"a"_s, u"b"_s, u"c"_s}, u"a"_s);
    EXPECT_EQ(grid.currentKey(), u"b"_s) << "the console goes on showing the other";

    QWidget *viewport = grid.table().viewport();
    QTest::mousePress(viewport, Qt::LeftButton, {}, middle(1, 1));
    refresh({u"a"_s, u"b"_s, u"c"_s}, u"b"_s);
    QTest::mouseRelease(viewport, Qt::LeftButton, {}, middle(1, 1));
    EXPECT_THAT(take(), ElementsAre()) << "another row has come under the mouse";
    refresh({u"a"_s, u"c"_s}, u"c"_s);
    QTest::mouseClick(viewport, Qt::LeftButton, {}, viewport->rect().bottomLeft());
    EXPECT_EQ(grid.currentKey(), u"c"_s) << "no row is there";
    refresh({u"a"_s}, u"c"_s);
    EXPECT_EQ(grid.currentRow(), -1) << "no other thing takes its place";
    refresh({u"b"_s, u"c"_s}, u"c"_s);
    EXPECT_EQ(grid.currentKey(), u"c"_s) << "it is back";
}

TEST_F(KeyedListTest, ArrowsChooseAPageOnceTheyRestOrBeforeTheNextPress)
{
    grid.makeList(SkinnedGrid::Choose, 1);
    QObject::connect(&grid, &SkinnedGrid::chosen, &grid, &SkinnedGrid::setChosen);
    refresh({u"a"_s, u"b"_s, u"c"_s}, {});
    QFocusEvent byTab(QEvent::FocusIn, Qt::TabFocusReason);
    QApplication::sendEvent(&grid.table(), &byTab);
    press(Qt::Key_Shift);
    clock.advance(1000);
    EXPECT_THAT(take(), ElementsAre()) << "the keyboard only passes";

    refresh({u"a"_s, u"b"_s, u"c"_s}, u"a"_s);
    EXPECT_EQ(grid.currentKey(), u"a"_s);
    press(Qt::Key_Down);
    clock.advance(200);
    press(Qt::Key_Down);
    clock.advance(200);
    EXPECT_THAT(take(), ElementsAre());
    clock.advance(100);
    EXPECT_THAT(take(), ElementsAre("choose c"));

    QObject::connect(&button, &QPushButton::clicked, [this] { events.push_back("off"); });
    press(Qt::Key_Up);
    QTest::mouseClick(&button, Qt::LeftButton);
    press(Qt::Key_Up);
    press(Qt::Key_Space);
    clock.advance(1000);
    EXPECT_THAT(take(), ElementsAre("choose b", "off", "choose a", "tick a"));
}
