#include "../MessageTest.h"

#include "common/AppConfig.h"
#include "common/Language.h"
#include "common/Program.h"
#include "objects/Limits.h"
#include "project/Project.h"
#include "sheets/SheetTree.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmPrj.h"

#include <QLineEdit>
#include <QSignalSpy>
#include <QTest>
#include <QTreeWidget>

using namespace Qt::StringLiterals;
using testing::IsEmpty;

namespace {
/// Works with the tree as a user does, by mouse and keyboard.
class SheetTreeTest : public MessageTest
{
protected:
    SheetTreeTest()
    {
        for (const QString &name : {u"Hall"_s, u"Kitchen"_s, u"Garden"_s})
            project.addSheet(name);
        project.settings()->fogliodefault = u"Hall"_s;
        sheets.setProject(&project);
        pane.setProject(&project);
        pane.show();
        pane.activateWindow();
        tree.setFocus();
        // Shortcuts work in the active window only.
        EXPECT_TRUE(QTest::qWaitForWindowActive(&pane));
    }
    ~SheetTreeTest() override
    {
        Program::mode().set(ProgramMode::Design);
        Limits::reset();
    }

    QTreeWidgetItem *node(const QString &name) const
    {
        return tree.findItems(name, Qt::MatchExactly | Qt::MatchRecursive).value(0);
    }
    void click(const QString &name)
    {
        const QPoint place = tree.visualItemRect(node(name)).center();
        QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, place);
    }
    void press(Qt::Key key, Qt::KeyboardModifiers keys = {}) { QTest::keyClick(&tree, key, keys); }
    void rename(const QString &from, const QString &to)
    {
        if (!tree.findChild<QLineEdit *>()) { // Open after a refusal.
            click(from);
            press(Qt::Key_F2);
        }
        auto *editor = tree.findChild<QLineEdit *>();
        ASSERT_TRUE(editor);
        editor->setText(to);
        QTest::keyClick(editor, Qt::Key_Return);
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents(); // What Enter leads to comes after it.
    }
    /// As the tree shows them; the sheet that is shown has a star.
    QString names() const
    {
        QStringList names;
        for (int i = 0; i < tree.topLevelItem(0)->childCount(); ++i) {
            const QTreeWidgetItem *node = tree.topLevelItem(0)->child(i);
            names.append(node->text(0) + (node->isSelected() ? u"*"_s : QString()));
        }
        return names.join(u' ');
    }

    Project project;
    SheetWindows sheets;
    frmPrj pane{sheets};
    QTreeWidget &tree = *pane.findChild<QTreeWidget *>();
};

TEST_F(SheetTreeTest, AClickShowsASheetAndTheTreeFollowsOtherWaysThere)
{
    EXPECT_EQ(names(), u"Hall* Kitchen Garden");
    click(u"Garden"_s);
    EXPECT_EQ(sheets.current()->Caption(), u"Garden");
    sheets.step(1);
    EXPECT_EQ(names(), u"Hall* Kitchen Garden");
}

TEST_F(SheetTreeTest, TheMarkedSheetIsShown)
{
    const auto shown = [this] { return sheets.current()->Caption(); };
    for (const auto &[key, name] : {std::pair{Qt::Key_Down, "Kitchen"}, {Qt::Key_End, "Garden"},
             {Qt::Key_Up, "Kitchen"}, {Qt::Key_H, "Hall"}}) {
        press(key);
        EXPECT_EQ(shown(), name);
    }
    press(Qt::Key_Home); // The project itself.
    EXPECT_EQ(shown(), "Hall");

    // A message on the way to the tree swallows the release of the button.
    const QPoint garden = tree.visualItemRect(node(u"Garden"_s)).center();
    QTest::mousePress(tree.viewport(), Qt::LeftButton, {}, garden);
    EXPECT_EQ(shown(), "Garden");
    // Dragged, it stays in view.
    emit static_cast<SheetTree &>(tree).moved(2, 0);
    EXPECT_EQ(names(), u"Garden* Hall Kitchen");
    QTest::mouseRelease(tree.viewport(), Qt::LeftButton, {}, garden);
}

TEST_F(SheetTreeTest, RenamesSheetsButKeepsTheOldNameWhereTheNewOneIsRefused)
{
    const struct
    {
        QString wanted, shown;
    } cases[] = {
        {u""_s, u"Hall"_s},
        {u"1st floor"_s, u"Hall"_s},
        {u"Kitchen"_s, u"Hall"_s},
        {u"Hall|Stairs\n"_s, u"Hall Stairs"_s},
    };
    for (const auto &[wanted, shown] : cases) {
        rename(u"Hall"_s, wanted);
        EXPECT_EQ(tree.topLevelItem(0)->child(0)->text(0), shown);
        EXPECT_EQ(bool(tree.findChild<QLineEdit *>()), shown == u"Hall") << "to be typed anew";
    }
    EXPECT_EQ(project.settings()->fogliodefault, u"Hall Stairs");
    EXPECT_EQ(messages, QStringList(3, GetLangString(2344)));

    press(Qt::Key_F2);
    tree.findChild<QLineEdit *>()->clear();
    const QPoint mouse = QCursor::pos();
    const QPoint garden = tree.visualItemRect(node(u"Garden"_s)).center();
    QCursor::setPos(tree.viewport()->mapToGlobal(garden));
    for (const QString &shown : {u"Hall Stairs"_s, u"Garden"_s}) {
        QTest::mouseClick(
            pane.windowHandle(), Qt::LeftButton, {}, tree.viewport()->mapTo(&pane, garden));
        QCoreApplication::processEvents();
        EXPECT_EQ(sheets.current()->Caption(), shown) << "The second click leads on.";
    }
    QCursor::setPos(mouse);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_EQ(messages.size(), 4);
    EXPECT_FALSE(tree.findChild<QLineEdit *>());

    rename(project.settings()->nomeprj, u"2 houses | and a long name"_s);
    EXPECT_EQ(project.settings()->nomeprj, u"2 houses | and a lon");
}

TEST_F(SheetTreeTest, AddsSheetsUpToTheLimit)
{
    rename(u"Kitchen"_s, GetLangString(196) + u'1');
    Limits::set(u"MAXFOGLI"_s, 4);
    press(Qt::Key_Insert);
    EXPECT_EQ(names(), u"Hall Sheet1 Garden Sheet2*");
    auto *const name = pane.findChild<QLineEdit *>();
    ASSERT_TRUE(name) << "A new sheet is named at once.";
    QTest::keyClicks(name, "Attic");
    QTest::keyClick(name, Qt::Key_Enter);
    QCoreApplication::processEvents();
    EXPECT_EQ(names(), u"Hall Sheet1 Garden Attic*");
    press(Qt::Key_Insert);
    EXPECT_EQ(project.sheets().size(), 4);
    EXPECT_EQ(messages, QStringList(GetLangString(197).replace(u"%1"_s, u"4"_s)));
}

TEST_F(SheetTreeTest, DeletesAfterAQuestionAndNeverTheLastSheet)
{
    QAction menuCommand;
    menuCommand.setShortcut(Qt::Key_Delete);
    pane.addAction(&menuCommand);
    click(u"Garden"_s);
    answer = AnswerNo;
    press(Qt::Key_Delete);
    EXPECT_EQ(project.sheets().size(), 3);
    answer = AnswerYes;
    messages.clear();
    press(Qt::Key_Delete);
    EXPECT_EQ(names(), u"Hall* Kitchen");
    press(Qt::Key_Delete);
    EXPECT_EQ(names(), u"Kitchen*");
    const QString question = GetLangString(195) + u'\n';
    EXPECT_EQ(std::exchange(messages, {}), QStringList({question + "Garden", question + "Hall"}))
        << "another sheet than the one beside it comes next";
    press(Qt::Key_Delete);
    EXPECT_EQ(names(), u"Kitchen*");
    EXPECT_EQ(messages, QStringList(GetLangString(194)));
}

TEST_F(SheetTreeTest, EnterDeletesNoSheet)
{
    DialogAnswers::message = [](const QString &, int buttons, const QString &) {
        return buttons & MsgDefaultNo ? AnswerNo : AnswerYes;
    };
    click(u"Garden"_s);
    press(Qt::Key_Delete);
    EXPECT_EQ(project.sheets().size(), 3);
}

TEST_F(SheetTreeTest, MovesSheetsWithinTheirOrder)
{
    click(u"Kitchen"_s);
    press(Qt::Key_Up, Qt::AltModifier);
    EXPECT_EQ(names(), u"Kitchen* Hall Garden");
    press(Qt::Key_Up, Qt::AltModifier);
    EXPECT_EQ(names(), u"Kitchen* Hall Garden");
    press(Qt::Key_Down, Qt::AltModifier);
    press(Qt::Key_Down, Qt::AltModifier);
    press(Qt::Key_Down, Qt::AltModifier);
    EXPECT_EQ(names(), u"Hall Garden Kitchen*");
}

TEST_F(SheetTreeTest, TheNumberBlockCommandsItToo)
{
    QAction menuCommand;
    menuCommand.setShortcut(Qt::Key_Delete);
    pane.addAction(&menuCommand);
    const QSignalSpy elsewhere(&menuCommand, &QAction::triggered);
    click(u"Garden"_s);
    press(Qt::Key_Up, Qt::AltModifier | Qt::KeypadModifier);
    EXPECT_EQ(names(), u"Hall Garden* Kitchen");
    press(Qt::Key_Delete, Qt::KeypadModifier);
    EXPECT_EQ(names(), u"Hall* Kitchen");
    EXPECT_EQ(elsewhere.count(), 0);
    press(Qt::Key_Insert, Qt::KeypadModifier);
    EXPECT_EQ(project.sheets().size(), 3);
}

TEST_F(SheetTreeTest, KeysForANameBeingTypedDoNothingElse)
{
    click(u"Kitchen"_s);
    press(Qt::Key_F2);
    auto *editor = tree.findChild<QLineEdit *>();
    editor->setText(u"Cellar"_s);
    QTest::keyClick(editor, Qt::Key_Insert);
    QTest::keyClick(editor, Qt::Key_Up, Qt::AltModifier);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_EQ(names(), u"Hall* Cellar Garden");
}

TEST_F(SheetTreeTest, AClickIntoANameSetsTheCursorToCorrectIt)
{
    click(u"Kitchen"_s);
    press(Qt::Key_F2);
    auto *const editor = tree.findChild<QLineEdit *>();
    QTest::mouseClick(editor, Qt::LeftButton, {}, {2, editor->height() / 2});
    QCoreApplication::processEvents();
    QTest::keyClicks(editor, u"My "_s);
    EXPECT_EQ(editor->text(), u"My Kitchen");
}

TEST_F(SheetTreeTest, AProjectOfAnotherEditionCantBeChanged)
{
    const auto restore = qScopeGuard([target = APPConfig.Target] { APPConfig.Target = target; });
    APPConfig.Target = u"HOME"_s;
    project.settings()->ProjectFileTarget = u"BUILDING"_s;
    for (const Qt::Key key : {Qt::Key_Insert, Qt::Key_Delete, Qt::Key_F2})
        press(key);
    EXPECT_EQ(names(), u"Hall* Kitchen Garden");
    EXPECT_FALSE(tree.findChild<QLineEdit *>());
    EXPECT_THAT(messages, IsEmpty());
}

TEST_F(SheetTreeTest, ARunningProjectCantBeChanged)
{
    Program::mode().set(ProgramMode::Run);
    click(u"Garden"_s);
    for (const Qt::Key key : {Qt::Key_Delete, Qt::Key_Insert, Qt::Key_F2})
        press(key);
    press(Qt::Key_Up, Qt::AltModifier);
    EXPECT_EQ(names(), u"Hall Kitchen Garden*");
    EXPECT_FALSE(tree.findChild<QLineEdit *>());
    EXPECT_THAT(messages, IsEmpty());
}
} // namespace
