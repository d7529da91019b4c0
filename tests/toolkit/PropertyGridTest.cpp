#include "toolkit/PropertyGrid.h"

#include "toolkit/CellDelegate.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QClipboard>
#include <QComboBox>
#include <QFontDialog>
#include <QLineEdit>
#include <QListView>
#include <QPushButton>
#include <QScrollBar>
#include <QSignalSpy>
#include <QSpinBox>
#include <QTest>
#include <QTimer>

using namespace Qt::StringLiterals;
using Editor = PropertyModel::Editor;
using Row = PropertyModel::Row;

namespace {

/// A grid with a row of each kind, which writes down what the user changes.
class PropertyGridTest : public testing::Test
{
protected:
    PropertyGridTest()
    {
        grid.resize(300, 500);
        grid.setRows(rows());
        grid.show();
        QObject::connect(
            &grid, &PropertyGrid::edited, &grid, [this](const QString &key, const QVariant &value) {
                edits.append(key + u'=' + value.toString());
            });
    }

    static QList<PropertyModel::Category> rows()
    {
        return {{u"Place"_s,
                    {{u"WIDTH"_s, u"Width"_s, Editor::Number, 1600, {}, 5, 1500, 5},
                        {u"INDEX"_s, u"Index"_s, Editor::None, 3}}},
            {u"Look"_s,
                {{u"LABEL"_s, u"Label"_s, Editor::Text, u"a text that is too long"_s, {}, 0, 12},
                    {u"PWD"_s, u"Password"_s, Editor::Text, u"old"_s, {}, 0, 9, 1, u"0-9"_s, true,
                        true},
                    {u"MODE"_s, u"Mode"_s, Editor::List, 5,
                        {{u"None"_s, 0}, {u"1"_s, 15}, {u"10"_s, 18}, {u"Zone 07"_s, 19},
                            {u"12"_s, 17}, {u"Never"_s, 16, false}}},
                    {u"COLOUR"_s, u"Colour"_s, Editor::Colour, int(0x80000005)},
                    {u"FONT"_s, u"Font"_s, Editor::Font, unknownFont()},
                    {u"PICTURE"_s, u"Picture"_s, Editor::Button, u"(default)"_s}}}};
    }

    /// No computer has it.
    static QFont unknownFont()
    {
        QFont font(u"Nowhere Sans"_s);
        font.setPointSizeF(8.25);
        font.setBold(true);
        return font;
    }

    /// Clicks the row and gives the editor that opens.
    template<typename Widget> Widget *click(const QString &key)
    {
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, place(key));
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        return grid.viewport()->findChild<Widget *>({}, Qt::FindDirectChildrenOnly);
    }
    QPoint place(const QString &key) const
    {
        return grid.visualRect(grid.rows().indexOf(key)).center();
    }

    PropertyGrid grid;
    QStringList edits;
};

}

TEST_F(PropertyGridTest, ChangesNothingByLookingAtIt)
{
    for (const QString &key : {u"WIDTH"_s, u"LABEL"_s, u"PWD"_s, u"MODE"_s}) {
        const auto *const field = click<QWidget>(key);
        ASSERT_TRUE(field) << qPrintable(key);
        EXPECT_EQ(field->accessibleName(), grid.currentRow()->caption);
        grid.finishEditing();
        QCoreApplication::processEvents();
    }
    EXPECT_FALSE(click<QWidget>(u"INDEX"_s));
    EXPECT_EQ(edits, QStringList());
    EXPECT_EQ(grid.rows().value(u"WIDTH"_s), 1600);
    EXPECT_EQ(grid.rows().indexOf(u"PWD"_s).data(), u"•••"_s);
}

TEST_F(PropertyGridTest, TakesWhatTheRowAllowsAndRefusesTheRest)
{
    const auto type = [this](const QString &key, const char *text, Qt::Key end) {
        auto *editor = click<QWidget>(key);
        QTest::keyClicks(editor, text);
        QTest::keyClick(editor, end);
        QCoreApplication::processEvents();
    };
    const QSignalSpy refused(&grid, &PropertyGrid::refused);
    type(u"WIDTH"_s, "2000", Qt::Key_Enter);
    type(u"WIDTH"_s, "200", Qt::Key_Escape);
    EXPECT_EQ(edits, QStringList());
    EXPECT_EQ(refused.count(), 1);
    type(u"WIDTH"_s, "203", Qt::Key_Enter);
    type(u"LABEL"_s, "Kitchen", Qt::Key_Enter);
    type(u"PWD"_s, "1a2", Qt::Key_Enter);
    EXPECT_EQ(edits, (QStringList{u"WIDTH=203"_s, u"LABEL=Kitchen"_s, u"PWD=12"_s}));

    // The arrows keep to the limits.
    auto *number = click<QSpinBox>(u"WIDTH"_s);
    const QImage shown = grid.viewport()->grab().toImage();
    EXPECT_EQ(shown.pixelColor(number->geometry().bottomRight()), grid.palette().base().color());
    number->setValue(1498);
    number->stepUp();
    EXPECT_EQ(number->value(), 1500);
}

TEST_F(PropertyGridTest, TakesTheChosenEntryAtOnce)
{
    auto *list = click<QComboBox>(u"MODE"_s);
    ASSERT_TRUE(list);
    EXPECT_EQ(list->currentIndex(), -1) << "The value stands in no entry.";
    for (int i = 0; i < 6; ++i) // The last can't be chosen.
        QTest::keyClick(list, Qt::Key_Down);
    QTest::keyClick(list, Qt::Key_Enter);
    EXPECT_EQ(edits, QStringList(u"MODE=17"_s));
    EXPECT_EQ(grid.rows().indexOf(u"MODE"_s).data(), u"12"_s);

    // What is typed counts as a whole: the first key opens the list, which takes the others too.
    click<QWidget>(u"INDEX"_s);
    grid.setCurrentIndex(grid.rows().indexOf(u"MODE"_s));
    grid.setCurrentValue(0);
    QTest::keyClick(&grid, Qt::Key_1);
    list = grid.viewport()->findChild<QComboBox *>({}, Qt::FindDirectChildrenOnly);
    ASSERT_TRUE(list);
    QTest::keyClick(list, Qt::Key_2);
    QTest::keyClick(list, Qt::Key_Enter);
    EXPECT_EQ(edits.last(), u"MODE=17"_s);

    // 1 and not the next that begins so; "None" and not 10.
    const std::pair<Qt::Key, QString> digits[] = {
        {Qt::Key_1, u"MODE=15"_s}, {Qt::Key_0, u"MODE=0"_s}, {Qt::Key_7, u"MODE=19"_s}};
    for (const auto &[digit, edit] : digits) {
        list = click<QComboBox>(u"MODE"_s);
        ASSERT_TRUE(list);
        QTest::keyClick(list, digit);
        QTest::keyClick(list, Qt::Key_Enter);
        EXPECT_EQ(edits.last(), edit);
    }

    edits.clear();
    const QSignalSpy refused(&grid, &PropertyGrid::refused);
    for (const QString &text : {u"112"_s, u"17"_s, u"Nevermore"_s, u"Never"_s}) {
        list = click<QComboBox>(u"MODE"_s);
        ASSERT_TRUE(list);
        QTest::keyClicks(list, text);
        QTest::keyClick(list, Qt::Key_Enter);
    }
    EXPECT_EQ(edits, QStringList()) << "No entry reads so, or it can't be chosen.";
    EXPECT_EQ(refused.count(), 4);

    // Left without a choice, the list doesn't take the arrows any more.
    QTest::keyClick(click<QComboBox>(u"MODE"_s), Qt::Key_Escape);
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(grid.viewport()->findChild<QComboBox *>({}, Qt::FindDirectChildrenOnly));
    EXPECT_EQ(edits, QStringList());
}

TEST_F(PropertyGridTest, ANumberIsWholeAndFindsOneEntryOrNone)
{
    Row list{u"MODE"_s, u"Mode"_s, Editor::List};
    for (const QString &caption : {u"Random 1..120"_s, u"120 s"_s, u"ON for 0.5 s"_s,
             u"ON for 5 min"_s, u"30 s"_s, u"30 min"_s, u"Point 0-12"_s, u"Point 1-2"_s,
             u"Level 3 (10%)"_s, u"Level 10"_s, u"Floor -7"_s, u"Floor 7"_s})
        list.choices.append({caption, caption});
    const std::pair<QString, QString> cases[] = {{u"5"_s, u"ON for 5 min"_s},
        {u"0.5"_s, u"ON for 0.5 s"_s}, {u"120"_s, u"120 s"_s}, {u"1-2"_s, u"Point 1-2"_s},
        {u"3"_s, u"Level 3 (10%)"_s}, {u"7"_s, u"Floor 7"_s}, {u"30 m"_s, u"30 min"_s},
        {u"1"_s, {}}, {u"12"_s, {}}, {u"10"_s, {}}, {u"30"_s, {}}};
    for (const auto &[typed, entry] : cases) {
        grid.setRows({{u"All"_s, {list}}});
        auto *const field = click<QComboBox>(u"MODE"_s);
        ASSERT_TRUE(field);
        QTest::keyClicks(field, typed);
        QTest::keyClick(field, Qt::Key_Enter);
        EXPECT_EQ(grid.rows().value(u"MODE"_s).toString(), entry) << qPrintable(typed);
        grid.setRows({});
    }
}

TEST_F(PropertyGridTest, GoesOnFromAListAsFromAnyCell)
{
    EXPECT_TRUE(QTest::qWaitForWindowActive(&grid));
    const auto entries = [this] { return grid.findChild<QListView *>(); };
    QTest::keyClicks(click<QComboBox>(u"MODE"_s), "010"); // As it stands on paper.
    ASSERT_TRUE(entries());
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    EXPECT_EQ(edits, QStringList(u"MODE=18"_s));
    QTest::keyClicks(QApplication::focusWidget(), "7");
    QTest::keyClicks(click<QComboBox>(u"MODE"_s), "1");
    const QPoint elsewhere = grid.viewport()->mapTo(&grid, place(u"LABEL"_s));
    QTest::mouseClick(grid.windowHandle(), Qt::LeftButton, {}, elsewhere);
    EXPECT_EQ(edits, (QStringList{u"MODE=18"_s, u"WIDTH=7"_s, u"MODE=15"_s}));
    EXPECT_TRUE(qobject_cast<QLineEdit *>(QApplication::focusWidget())) << "the click counts there";

    for (const auto &[typed, edit] :
        {std::pair("12", u"MODE=17"_s), std::pair("none", u"MODE=0"_s)}) {
        QTest::keyClicks(click<QComboBox>(u"MODE"_s), typed);
        const QPoint below = grid.viewport()->mapTo(&grid, place(u"COLOUR"_s));
        QTest::mouseClick(grid.windowHandle(), Qt::LeftButton, {}, below);
        EXPECT_EQ(edits.last(), edit) << "and not the entry that lay there";
        EXPECT_EQ(grid.currentRow()->key, u"COLOUR"_s);
    }

    click<QComboBox>(u"MODE"_s);
    QListView &shown = *entries();
    const QPoint zone = shown.visualRect(shown.model()->index(3, 0)).center();
    QTest::mouseClick(
        grid.windowHandle(), Qt::LeftButton, {}, shown.viewport()->mapTo(&grid, zone));
    EXPECT_EQ(edits.last(), u"MODE=19"_s);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(entries());
}

TEST_F(PropertyGridTest, OpensEntriesOnTheScreen)
{
    const QRect screen = grid.screen()->availableGeometry();
    grid.move(screen.bottomRight() - grid.viewport()->mapTo(&grid, place(u"MODE"_s)));
    ASSERT_TRUE(click<QComboBox>(u"MODE"_s));
    const auto *const entries = grid.findChild<QListView *>();
    ASSERT_TRUE(entries);
    EXPECT_TRUE(screen.contains(QRect(entries->mapToGlobal(QPoint()), entries->size())));
}

TEST_F(PropertyGridTest, PastesIntoACurrentRowAndCopiesItsValue)
{
    grid.setCurrentIndex(grid.rows().indexOf(u"MODE"_s));
    QGuiApplication::clipboard()->setText(u"Zone 07\n"_s);
    QTest::keyClick(&grid, Qt::Key_V, Qt::ControlModifier);
    grid.finishEditing();
    EXPECT_EQ(edits, QStringList(u"MODE=19"_s));
    grid.setCurrentIndex(grid.currentIndex().siblingAtColumn(0));
    QGuiApplication::clipboard()->clear();
    QTest::keyClick(&grid, Qt::Key_C, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), u"Zone 07"_s);
}

TEST_F(PropertyGridTest, AMessageMayAnswerAChoice)
{
    const QPointer<QComboBox> list = click<QComboBox>(u"MODE"_s);
    QObject::connect(&grid, &PropertyGrid::edited, &grid, [&] {
        // Meanwhile the closed list ends the editing, and other rows may come.
        QCoreApplication::processEvents();
        grid.setRows({});
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        EXPECT_TRUE(list) << "whoever waits for the answer goes on with it";
    });
    QTest::keyClick(list, Qt::Key_0);
    QTest::keyClick(list, Qt::Key_Enter);
    EXPECT_EQ(edits, QStringList(u"MODE=0"_s));
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(list);
}

TEST_F(PropertyGridTest, TheKeyboardStaysThereAfterAMessage)
{
    QWidget window;
    QLineEdit other(&window);
    grid.setParent(&window);
    grid.show();
    window.show();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    auto *const editor = click<QLineEdit>(u"LABEL"_s);
    QObject::connect(&grid, &PropertyGrid::edited, &grid, [&] {
        QDialog message;
        message.setModal(true);
        message.show();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&message));
    });
    QTest::keyClicks(editor, u"Hall"_s);
    QTest::keyClick(editor, Qt::Key_Enter);
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    window.activateWindow();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    EXPECT_EQ(QApplication::focusWidget(), &grid);
    grid.setParent(nullptr);
}

TEST_F(PropertyGridTest, BeginsWithLettersOfSeveralKeys)
{
    const auto type = [](const QString &begun, const QString &letter) {
        QInputMethodEvent event(begun, {});
        event.setCommitString(letter);
        QApplication::sendEvent(QApplication::focusWidget(), &event);
    };
    EXPECT_TRUE(QTest::qWaitForWindowActive(&grid));
    grid.setFocus();
    for (const int column : {0, 1}) { // A click on the caption or Tab has led there.
        grid.setCurrentIndex(grid.rows().indexOf(u"LABEL"_s).siblingAtColumn(column));
        type({}, u"é"_s);
        QTest::keyClicks(QApplication::focusWidget(), "t");
        grid.finishEditing();
        grid.setCurrentIndex(grid.currentIndex().siblingAtColumn(column));
        type(u"n"_s, {});
        type(u"ni"_s, {});
        type({}, u"你"_s);
        QTest::keyClicks(QApplication::focusWidget(), "2");
        grid.finishEditing();
    }
    EXPECT_EQ(edits, (QStringList{u"LABEL=ét"_s, u"LABEL=你2"_s, u"LABEL=ét"_s, u"LABEL=你2"_s}));

    // A word that is given up, both where it has opened the cell and where all was marked.
    for (int i = 0; i < 2; ++i) {
        type(u"n"_s, {});
        type({}, {});
        const auto *const field = grid.indexWidget(grid.currentIndex());
        EXPECT_EQ(field->property("text"), u"你2"_s);
    }
    type(u"h"_s, {});
    type({}, u"好"_s);
    grid.finishEditing();
    EXPECT_EQ(edits.last(), u"LABEL=好"_s);
}

TEST_F(PropertyGridTest, AMessageLosesNoClick)
{
    QWidget window;
    window.resize(400, 600);
    QPushButton button(&window);
    button.setGeometry(300, 550, 90, 30);
    grid.setParent(&window);
    grid.show();
    window.show();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    const auto tell = [] {
        QDialog message;
        QTimer::singleShot(0, &message, [&message] {
            const auto pressed = Qt::MouseButton(QApplication::mouseButtons().toInt());
            QTest::mouseRelease(message.windowHandle(), pressed);
            message.accept();
        });
        message.exec();
    };
    QObject::connect(&grid, &PropertyGrid::edited, &grid, tell);
    QObject::connect(&grid, &PropertyGrid::refused, &grid, tell);
    QTest::keyClicks(click<QLineEdit>(u"LABEL"_s), u"Hall"_s);
    const QSignalSpy clicked(&button, &QPushButton::clicked);
    button.setContextMenuPolicy(Qt::CustomContextMenu);
    const QSignalSpy menus(&button, &QPushButton::customContextMenuRequested);
    const QPoint mouse = QCursor::pos();
    const auto press = [&](Qt::MouseButton with = Qt::LeftButton) {
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
        QCursor::setPos(button.mapToGlobal(button.rect().center()));
        QTest::mousePress(window.windowHandle(), with, {}, button.geometry().center());
        QCoreApplication::processEvents();
        EXPECT_FALSE(button.isDown());
    };
    press();
    EXPECT_EQ(edits, QStringList(u"LABEL=Hall"_s));
    EXPECT_EQ(clicked.count(), 1);
    QTest::keyClicks(click<QSpinBox>(u"WIDTH"_s), u"2000"_s);
    press();
    EXPECT_EQ(clicked.count(), 1) << "The width is still to be typed.";
    QTest::keyClicks(QApplication::focusWidget(), u"2000"_s);
    press(Qt::RightButton);
    EXPECT_EQ(menus.count(), 0);
    QTest::keyClicks(QApplication::focusWidget(), u"203"_s);
    press();
    EXPECT_EQ(edits.last(), u"WIDTH=203"_s);
    EXPECT_EQ(clicked.count(), 2);
    QCursor::setPos(mouse);
    grid.setParent(nullptr);
}

TEST_F(PropertyGridTest, TheCorrectionOfARefusedValueGoesIntoItsOwnCell)
{
    EXPECT_TRUE(QTest::qWaitForWindowActive(&grid));
    QObject::connect(
        &grid, &PropertyGrid::edited, &grid, [&](const QString &, const QVariant &value) {
            if (value == u"wrong"_s) { // Only whoever follows the grid can tell.
                CellDelegate::refuse();
                QMetaObject::invokeMethod(
                    &grid, [&] { grid.setRows(rows()); }, Qt::QueuedConnection);
            }
        });
    const auto press = [](Qt::Key key) {
        QTest::keyClick(QApplication::focusWidget(), key);
        QCoreApplication::processEvents();
    };
    const struct
    {
        QString key, wrong, right, edit;
    } cells[] = {{u"WIDTH"_s, u"2000"_s, u"203"_s, u"WIDTH=203"_s},
        {u"LABEL"_s, u"wrong"_s, u"Hall"_s, u"LABEL=Hall"_s},
        {u"MODE"_s, u"Nevermore"_s, u"7"_s, u"MODE=19"_s}};
    for (const auto &cell : cells) {
        for (const Qt::Key way : {Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Return, Qt::Key_Down}) {
            if (way == Qt::Key_Down && cell.key != u"LABEL")
                continue; // It chooses another value there.
            grid.setRows(rows());
            QTest::keyClicks(click<QWidget>(cell.key), cell.wrong);
            press(way);
            QTest::keyClicks(QApplication::focusWidget(), cell.right);
            press(Qt::Key_Return);
            EXPECT_EQ(edits.last(), cell.edit) << way;
        }
        // Who doesn't want to correct it leaves with the old one.
        QTest::keyClicks(click<QWidget>(cell.key), cell.wrong);
        press(Qt::Key_Tab);
        press(Qt::Key_Tab);
        EXPECT_NE(grid.currentRow()->key, cell.key);
    }
}

TEST_F(PropertyGridTest, TheFirstClickIntoACellMarksItsValueAndTheSecondSetsTheCursor)
{
    EXPECT_TRUE(QTest::qWaitForWindowActive(&grid));
    const auto press = [](Qt::Key key) {
        QTest::keyClick(QApplication::focusWidget(), key);
        QCoreApplication::processEvents();
    };
    const std::pair<QString, std::function<void()>> ways[] = {
        {u"by a click"_s, [&] { click<QWidget>(u"WIDTH"_s); }},
        {u"by F2"_s,
            [&] {
                click<QWidget>(u"WIDTH"_s);
                press(Qt::Key_Escape);
                press(Qt::Key_F2);
            }},
        {u"after a refusal"_s,
            [&] {
                QTest::keyClicks(click<QWidget>(u"WIDTH"_s), u"2000"_s);
                press(Qt::Key_Return);
            }},
        {u"by Tab"_s,
            [&] {
                click<QWidget>(u"MODE"_s);
                press(Qt::Key_Tab);
            }},
    };
    for (const auto &[way, open] : ways) {
        open();
        auto *const text = QApplication::focusWidget()->findChild<QLineEdit *>();
        ASSERT_TRUE(text) << qPrintable(way);
        const auto clickText = [text] {
            QTest::mouseClick(text, Qt::LeftButton, {}, {2, text->height() / 2});
            QCoreApplication::processEvents();
        };
        if (way != u"by a click" && way != u"by F2") {
            clickText();
            EXPECT_EQ(text->selectedText(), u"1600"_s) << qPrintable(way);
        }
        clickText();
        QTest::keyClicks(QApplication::focusWidget(), u"3"_s);
        clickText();
        EXPECT_EQ(text->text(), u"31600"_s) << qPrintable(way);
        EXPECT_FALSE(text->hasSelectedText()) << "He corrects what he has begun.";
        press(Qt::Key_Escape);
    }

    click<QWidget>(u"WIDTH"_s);
    press(Qt::Key_Tab);
    auto *const label = qobject_cast<QLineEdit *>(QApplication::focusWidget());
    ASSERT_TRUE(label);
    QTest::mouseDClick(label, Qt::LeftButton, {}, {20, label->height() / 2});
    QCoreApplication::processEvents();
    EXPECT_EQ(label->selectedText(), u"text"_s) << "A double click marks a word.";
}

TEST_F(PropertyGridTest, WhatIsTypedAfterAClickOnALockedRowGoesNowhere)
{
    auto locked = rows();
    locked[0].rows[0].enabled = false;
    grid.setRows(locked);
    click<QWidget>(u"LABEL"_s);
    grid.finishEditing();
    EXPECT_FALSE(click<QWidget>(u"WIDTH"_s));
    QTest::keyClick(&grid, Qt::Key_7);
    grid.finishEditing();
    EXPECT_EQ(edits, QStringList());
}

TEST_F(PropertyGridTest, WhatIsHalfTypedWaitsBehindAnotherProgram)
{
    QWidget window;
    QLineEdit elsewhere;
    grid.setParent(&window);
    grid.show();
    window.show();
    const auto activate = [](QWidget &window) {
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    };
    activate(window);
    QTest::keyClicks(click<QLineEdit>(u"LABEL"_s), u"0,"_s);
    QApplication::setActiveWindow(nullptr);
    window.showMinimized();
    QCoreApplication::processEvents();
    EXPECT_EQ(edits, QStringList());
    window.showNormal();
    activate(window);
    QTest::keyClicks(QApplication::focusWidget(), u"25"_s);
    QApplication::setActiveWindow(nullptr);
    EXPECT_EQ(edits, QStringList());
    elsewhere.show();
    activate(elsewhere);
    EXPECT_EQ(edits, QStringList(u"LABEL=0,25"_s)) << "the user has gone on elsewhere";
    grid.setParent(nullptr);
}

TEST_F(PropertyGridTest, APasswordIsReplacedUntilANewOneIsBegun)
{
    auto *const field = click<QLineEdit>(u"PWD"_s);
    const auto press = [field] {
        QTest::mouseClick(field, Qt::LeftButton, {}, field->rect().center());
    };
    press();
    QTest::keyClicks(field, "12x"); // A wrong key changes nothing.
    press();
    field->insert(u"34\n"_s); // Pasted.
    grid.finishEditing();
    EXPECT_EQ(edits, QStringList(u"PWD=1234"_s));
}

TEST_F(PropertyGridTest, CountsWhatIsStillBeingTyped)
{
    QTest::keyClicks(click<QLineEdit>(u"LABEL"_s), "Hall");
    grid.finishEditing();
    EXPECT_EQ(edits, QStringList(u"LABEL=Hall"_s));

    QTest::keyClicks(click<QLineEdit>(u"LABEL"_s), "Cellar");
    click<QWidget>(u"INDEX"_s);
    EXPECT_EQ(edits.value(1), u"LABEL=Cellar"_s);

    QTest::keyClick(&grid, Qt::Key_1); // The width begins so.
    EXPECT_EQ(grid.currentRow()->key, u"INDEX"_s) << "what is typed here gets into no other row";
}

TEST_F(PropertyGridTest, AnEmptyCellTakesAnyValueAndNoneByItself)
{
    auto empty = rows();
    for (PropertyModel::Category &category : empty) {
        for (Row &row : category.rows)
            row.value = {};
    }
    grid.setRows(empty);
    for (const QString &key : {u"WIDTH"_s, u"LABEL"_s, u"PWD"_s, u"MODE"_s, u"COLOUR"_s}) {
        EXPECT_EQ(grid.rows().indexOf(key).data(), QString()) << qPrintable(key);
        if (auto *const editor = click<QWidget>(key); editor && key != u"MODE"_s) {
            QTest::keyClick(editor, Qt::Key_7);
            QTest::keyClick(editor, Qt::Key_Backspace);
            QTest::keyClick(editor, Qt::Key_Enter);
            QCoreApplication::processEvents();
        }
        grid.finishEditing();
    }
    EXPECT_EQ(edits, QStringList());

    QTest::keyClicks(click<QWidget>(u"WIDTH"_s), "7");
    grid.hide();
    EXPECT_EQ(edits, QStringList(u"WIDTH=7"_s))
        << "Closing the window counts like a click elsewhere.";
    grid.show();
    grid.setCurrentIndex(grid.rows().indexOf(u"COLOUR"_s));
    grid.setCurrentValue(0);
    EXPECT_EQ(edits.last(), u"COLOUR=0"_s);
}

TEST_F(PropertyGridTest, TabGoesRoundTheCellsThatCanBeFilled)
{
    QTest::keyClicks(click<QLineEdit>(u"LABEL"_s), "Hall");
    QStringList visited;
    const auto press = [&](Qt::Key key) {
        const auto editors = grid.viewport()->findChildren<QWidget *>(Qt::FindDirectChildrenOnly);
        QTest::keyClick(editors.isEmpty() ? &grid : editors.last(), key);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        visited.append(grid.currentRow()->key);
    };
    for (int i = 0; i < 4; ++i)
        press(Qt::Key_Tab);
    press(Qt::Key_Backtab);
    EXPECT_EQ(visited, (QStringList{u"PWD"_s, u"MODE"_s, u"WIDTH"_s, u"LABEL"_s, u"WIDTH"_s}));
    EXPECT_EQ(edits, QStringList(u"LABEL=Hall"_s));
}

TEST_F(PropertyGridTest, OpensAWindowByButtonAndKeyOnly)
{
    const QSignalSpy pressed(&grid, &PropertyGrid::buttonPressed);
    click<QWidget>(u"PICTURE"_s);
    QCoreApplication::processEvents();
    EXPECT_EQ(pressed.count(), 0);
    EXPECT_EQ(grid.currentRow()->key, u"PICTURE"_s);
    QTest::keyClick(&grid, Qt::Key_Return);
    const QRect cell = grid.visualRect(grid.rows().indexOf(u"PICTURE"_s));
    QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, {cell.right() - 5, cell.center().y()});
    QCoreApplication::processEvents();
    EXPECT_EQ(pressed.count(), 2);

    click<QWidget>(u"COLOUR"_s);
    grid.setCurrentValue(0x0000FF);
    EXPECT_EQ(edits, QStringList(u"COLOUR=255"_s));
}

TEST_F(PropertyGridTest, AGridThatFloatsHasTheKeyboardAgainAfterItsWindows)
{
    QWidget main;
    main.show();
    grid.setParent(&main, Qt::Tool);
    grid.show();
    grid.activateWindow();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&grid));
    grid.setCurrentIndex(grid.rows().indexOf(u"COLOUR"_s));
    QTimer::singleShot(0, [&main] {
        QApplication::activeModalWidget()->close();
        main.activateWindow(); // As the desktop does.
    });
    QTest::keyClick(&grid, Qt::Key_Space);
    QCoreApplication::processEvents();
    EXPECT_EQ(QApplication::activeWindow(), &grid);
    main.activateWindow(); // As the user does.
    QCoreApplication::processEvents();
    EXPECT_EQ(QApplication::activeWindow(), &main);
    grid.setParent(nullptr);
}

TEST_F(PropertyGridTest, TakesOfAFontOnlyWhatWasChanged)
{
    const auto choose = [this](const std::function<void(QFontDialog &)> &change) {
        grid.setCurrentIndex(grid.rows().indexOf(u"FONT"_s));
        QTimer::singleShot(0, [change] {
            auto &dialog = *qobject_cast<QFontDialog *>(QApplication::activeModalWidget());
            EXPECT_TRUE(dialog.currentFont().bold()) << "as it is seen in the project";
            change(dialog);
            dialog.accept();
        });
        QTest::keyClick(&grid, Qt::Key_Space);
        return grid.rows().value(u"FONT"_s).value<QFont>();
    };
    EXPECT_EQ(choose([](const QFontDialog &) {}), unknownFont());
    EXPECT_EQ(edits, QStringList());

    QFont larger = unknownFont();
    larger.setPointSize(14);
    EXPECT_EQ(choose([](QFontDialog &dialog) {
        QFont shown = dialog.currentFont();
        shown.setPointSize(14);
        dialog.setCurrentFont(shown);
    }),
        larger);

    // Of fonts-dejavu-extra: most fonts have no such weight.
    const QFont lighter = choose([](QFontDialog &dialog) {
        dialog.setCurrentFont(QFont(u"DejaVu Sans"_s, 14, QFont::ExtraLight));
    });
    EXPECT_EQ(lighter.weight(), QFont::Normal) << "projects know no other than bold";
}

TEST_F(PropertyGridTest, ObjectsWithSeveralFontsGetTheOneThatIsConfirmed)
{
    grid.setRows({{u"All"_s, {{u"FONT"_s, u"Font"_s, Editor::Font}}}});
    grid.setCurrentIndex(grid.rows().indexOf(u"FONT"_s));
    QFont shown;
    QTimer::singleShot(0, [&shown] {
        auto &dialog = *qobject_cast<QFontDialog *>(QApplication::activeModalWidget());
        shown = dialog.currentFont();
        dialog.accept();
    });
    QTest::keyClick(&grid, Qt::Key_Space);
    const auto given = grid.rows().value(u"FONT"_s).value<QFont>();
    const QFont own(u"Nowhere Sans"_s, 31, QFont::Bold, true);
    EXPECT_EQ(given.resolve(own).family(), shown.family());
    EXPECT_EQ(given.resolve(own).pointSizeF(), shown.pointSizeF());
    EXPECT_EQ(given.resolve(own).weight(), shown.weight());
    EXPECT_EQ(given.styleName(), QString()) << "it would come before all that is set later";
}

TEST_F(PropertyGridTest, NeitherASaveNorADialogEndsTheTyping)
{
    grid.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&grid));
    auto *const editor = click<QLineEdit>(u"LABEL"_s);
    QTest::keyClicks(editor, u"Kithen"_s);
    editor->setCursorPosition(3);
    QDialog dialog;
    dialog.setModal(true);
    dialog.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    dialog.accept();
    grid.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&grid));
    EXPECT_EQ(QApplication::focusWidget(), editor);
    emit grid.itemDelegate()->commitData(editor); // As a save does.
    EXPECT_EQ(edits, QStringList(u"LABEL=Kithen"_s));
    grid.setRows(rows()); // The object refuses it so far.
    QTest::keyClicks(editor, u"c"_s);
    QTest::keyClick(editor, Qt::Key_Enter);
    QCoreApplication::processEvents();
    EXPECT_EQ(edits.last(), u"LABEL=Kitchen"_s);
}

TEST_F(PropertyGridTest, StaysWhereItIsWhenTheRowsAreMadeAnew)
{
    grid.resize(300, 60);
    grid.collapse(grid.rows().index(0, 0));
    click<QWidget>(u"MODE"_s);
    grid.finishEditing();
    grid.setCurrentIndex(grid.rows().indexOf(u"PICTURE"_s));
    const int place = grid.verticalScrollBar()->value();
    EXPECT_GT(place, 0);

    auto other = rows();
    other[1].rows.removeFirst();
    other[0].rows.clear();
    for (const auto &next : {other, rows(), {}, rows()}) {
        grid.setRows(next);
        if (next.isEmpty())
            continue;
        EXPECT_FALSE(grid.isExpanded(grid.rows().index(0, 0)));
        EXPECT_TRUE(grid.isExpanded(grid.rows().index(1, 0)));
    }
    grid.setCurrentIndex(grid.rows().indexOf(u"PICTURE"_s));
    grid.setRows(other);
    EXPECT_EQ(grid.currentRow()->key, u"PICTURE"_s);
    grid.setRows(rows());
    EXPECT_EQ(grid.currentRow()->key, u"PICTURE"_s);
}

TEST_F(PropertyGridTest, CanBeReadWhileItIsLocked)
{
    grid.setReadOnly(true);
    EXPECT_FALSE(click<QWidget>(u"LABEL"_s));
    EXPECT_TRUE(grid.isEnabled());
    const QSignalSpy pressed(&grid, &PropertyGrid::buttonPressed);
    grid.setCurrentIndex(grid.rows().indexOf(u"PICTURE"_s));
    QTest::keyClick(&grid, Qt::Key_Space);
    QCoreApplication::processEvents();
    EXPECT_EQ(pressed.count(), 0);
}

TEST_F(PropertyGridTest, KeepsTheKeysOfTheClipboard)
{
    for (const Qt::Key key : {Qt::Key_Delete, Qt::Key_X, Qt::Key_V, Qt::Key_C}) {
        QKeyEvent event(QEvent::ShortcutOverride, key,
            key == Qt::Key_Delete ? Qt::NoModifier : Qt::ControlModifier);
        event.ignore();
        QCoreApplication::sendEvent(&grid, &event);
        EXPECT_EQ(event.isAccepted(), key != Qt::Key_C) << "that copies the object";
    }
}

TEST_F(PropertyGridTest, WhatCantBeChangedIsFainterOnEveryDesktop)
{
    // Some desktops fade lists without the keyboard, and write hints like any other text.
    QPalette desktop(QColor(0x353535));
    desktop.setColor(QPalette::Base, Qt::black);
    desktop.setColor(QPalette::Text, Qt::white);
    desktop.setColor(QPalette::PlaceholderText, Qt::white);
    desktop.setColor(QPalette::Inactive, QPalette::Text, Qt::darkGray);
    grid.setPalette(desktop);
    Row locked{u"LOCKED"_s, u"Width"_s, Editor::Number, 1600};
    locked.enabled = false;
    grid.setRows({{u"Place"_s, {{u"WIDTH"_s, u"Width"_s, Editor::Number, 1600}, locked}}});
    const QImage shown = grid.viewport()->grab().toImage();
    const auto brightest = [&](const QString &key) {
        const QRect row = grid.visualRect(grid.rows().indexOf(key)).adjusted(2, 2, -2, -2);
        int lightness = 0;
        for (int x = row.left(); x <= row.right(); ++x) {
            for (int y = row.top(); y <= row.bottom(); ++y)
                lightness = std::max(lightness, shown.pixelColor(x, y).lightness());
        }
        return lightness;
    };
    EXPECT_GT(brightest(u"WIDTH"_s), brightest(u"LOCKED"_s) + 50);
}

TEST_F(PropertyGridTest, LinesAreSeenAndStayCalmOnEveryDesktop)
{
    for (const auto &[text, ground] : {std::pair(Qt::black, Qt::white), {Qt::white, Qt::black}}) {
        grid.setPalette({text, ground, ground, ground, ground, text, text, ground, ground});
        const QRect value = grid.visualRect(grid.rows().indexOf(u"FONT"_s));
        const QImage shown = grid.viewport()->grab().toImage();
        const QColor line = shown.pixelColor(value.center().x(), value.bottom());
        const int contrast = std::abs(line.lightness() - QColor(ground).lightness());
        EXPECT_GT(contrast, 25);
        EXPECT_LT(contrast, 75);
        EXPECT_EQ(shown.pixelColor(value.left() - 1, value.bottom()), line) << "where they cross";
        EXPECT_EQ(shown.pixelColor(value.left() - 1, value.center().y()), line);
    }
}
