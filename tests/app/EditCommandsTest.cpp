#include "../MessageTest.h"
#include "../OwnHome.h"

#include "app/MDIForm1.h"
#include "common/Language.h"
#include "objects/drawing/SheetLabel.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/PropertyGrid.h"
#include "toolkit/Units.h"

#include <QApplication>
#include <QClipboard>
#include <QTemporaryDir>
#include <QTest>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {
class EditCommandsTest : public MessageTest
{
protected:
    EditCommandsTest()
    {
        openProject();
        window.show();
    }
    void openProject()
    {
        auto project = std::make_unique<Project>();
        project->settings()->id_progetto = QString::number(++projects);
        sheet = project->addSheet(u"Hall"_s);
        window.setProject(std::move(project));
    }
    SheetObject *add(const QRect &pixels)
    {
        auto *label = new SheetLabel;
        label->setBounds(toTwips(pixels));
        sheet->add(label);
        window.project()->setProjectModified(false);
        return label;
    }
    /// Begins a value of what is chosen, and leaves its cell open.
    void type(const QString &property, const QString &text)
    {
        window.resize(1280, 800);
        window.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
        grid.setFocus();
        grid.setCurrentIndex(grid.rows().indexOf(property));
        QTest::keyClicks(&grid, text);
    }
    void run(const QString &key) { window.commands.ab_ToolClick(window.ab.Tools(key)); }
    QPoint topmost() const { return toPixels(sheet->objects().first()->bounds()).topLeft(); }

    OwnHome home;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    SheetSelection &selection = window.sheetWindows().selection();
    PropertyGrid &grid = *window.findChild<PropertyGrid *>(u"LwProp"_s);
    Sheet *sheet = nullptr;
    int projects = 0;
};

TEST_F(EditCommandsTest, CopiesGoWhereTheInstallerPointedAlsoInTheNextProject)
{
    SheetObject *label = add({200, 100, 50, 20});
    run(u"btCopia"_s);
    run(u"btPaste"_s);
    EXPECT_EQ(sheet->objects().size(), 1) << "nothing was chosen";
    EXPECT_FALSE(window.project()->ProjectModified());

    selection.select(label);
    run(u"btCopia"_s);
    EXPECT_EQ(selection.current(), nullptr);
    EXPECT_FALSE(window.project()->ProjectModified());
    selection.select(label);
    run(u"btPaste"_s);
    EXPECT_EQ(topmost(), QPoint(0, 0));
    EXPECT_EQ(selection.current(), nullptr) << "Otherwise the next edit would be for the original.";
    run(u"btPaste"_s);
    EXPECT_EQ(topmost(), QPoint(10, 10));
    window.sheetWindows().design().pasteAnchor = {toTwips(QRect(50, 60, 1, 1)).topLeft()};
    run(u"btPaste"_s);
    EXPECT_EQ(topmost(), QPoint(50, 60));

    selection.select(sheet->objects());
    run(u"btTaglia"_s);
    EXPECT_TRUE(sheet->objects().isEmpty());
    EXPECT_TRUE(messages.isEmpty());
    openProject();
    run(u"btPaste"_s);
    EXPECT_EQ(sheet->objects().size(), 4);
}

TEST_F(EditCommandsTest, CopiesLieAtTheSamePlaceOfEachSheet)
{
    selection.select(add({200, 100, 50, 20}));
    run(u"btCopia"_s);
    window.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    for (const QString &name : {u"Cellar"_s, u"Attic"_s}) {
        sheet = window.project()->addSheet(name);
        window.findChild<QWidget *>(u"TWPrj"_s)->setFocus();
        window.sheetWindows().showSheet(sheet);
        run(u"btPaste"_s);
        EXPECT_EQ(topmost(), QPoint(0, 0));
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Delete);
        EXPECT_TRUE(messages.isEmpty()) << "not for the sheet";
    }
}

TEST_F(EditCommandsTest, DeletingAsksOnce)
{
    add({0, 0, 50, 20});
    add({0, 30, 50, 20});
    selection.select(sheet->objects());
    answer = AnswerNo;
    run(u"btDel"_s);
    EXPECT_EQ(selection.objects().size(), 2);
    answer = AnswerYes;
    run(u"btDel"_s);
    EXPECT_TRUE(sheet->objects().isEmpty());
    run(u"btDel"_s);
    EXPECT_EQ(messages.size(), 2);
}

TEST_F(EditCommandsTest, WhatWasTypedBeforeACommandDoesNotUndoIt)
{
    SheetObject *const label = add({0, 0, 50, 20});
    selection.select(label);
    type(u"Left"_s, u"7"_s);
    emit window.ab.ToolClick(window.ab.Tools(u"btCentraOrizz"_s));
    QCoreApplication::processEvents();
    const double centred = label->Left();
    EXPECT_GT(centred, toTwips(7));
    grid.parentWidget()->setFocus();
    EXPECT_EQ(label->Left(), centred);
}

TEST_F(EditCommandsTest, ACommandWaitsForTheCorrectionOfWhatIsRefused)
{
    selection.select(add({0, 0, 50, 20}));
    type(u"Width"_s, u"1"_s);
    const auto press = [this](const QString &tool) {
        emit window.ab.ToolClick(window.ab.Tools(tool));
        QCoreApplication::processEvents();
    };
    press(u"btDel"_s);
    ASSERT_THAT(messages, ElementsAre(GetLangString(WrongEntry)));
    QTest::keyClicks(QApplication::focusWidget(), u"70"_s);
    press(u"btCopia"_s);
    EXPECT_EQ(sheet->objects().first()->bounds().width(), toTwips(70));
    EXPECT_EQ(selection.current(), nullptr) << "It is copied.";
}

TEST_F(EditCommandsTest, AnObjectIsCopiedWithTheValueThatWasTypedLast)
{
    selection.select(add({0, 0, 50, 20}));
    type(u"Left"_s, u"7"_s);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_C, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), u"7"_s);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_V, Qt::ControlModifier);
    ASSERT_EQ(sheet->objects().size(), 2);
}

TEST_F(EditCommandsTest, ArrangingKeepsTheSelection)
{
    SheetObject *a = add({0, 0, 50, 20});
    SheetObject *b = add({100, 30, 50, 20});
    SheetObject *c = add({200, 60, 50, 20});
    selection.select({a, b});
    run(u"btInFront"_s);
    EXPECT_THAT(sheet->objects(), ElementsAre(a, b, c));
    run(u"btBotton"_s);
    EXPECT_THAT(sheet->objects(), ElementsAre(c, b, a));
    run(u"btAllSinistra"_s);
    EXPECT_EQ(b->Left(), 0);
    EXPECT_EQ(c->Left(), toTwips(200));
    EXPECT_EQ(selection.objects().size(), 2);
}
} // namespace
