#include "editor/frmProp.h"

#include "common/Language.h"
#include "common/Program.h"
#include "editor/ObjectGrid.h"
#include "objects/ObjectKind.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetShape.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QDialog>
#include <QFontDialog>
#include <QLineEdit>
#include <QScrollBar>
#include <QTest>
#include <QTimer>
#include <QTreeWidget>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// The property window beside the sheets of a project with two labels and a shape.
class frmPropTest : public testing::Test
{
protected:
    frmPropTest()
    {
        for (SheetObject *object : QList<SheetObject *>{&first, &second, &shape})
            sheet.add(object);
        sheets.resize(400, 300);
        sheets.setProject(&project);
        sheets.show();
        window.setProject(&project);
        window.resize(300, 900);
        window.show();
        project.setProjectModified(false);
    }

    QLineEdit &type(const char *name, const char *text)
    {
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, {},
            grid.visualRect(grid.rows().indexOf(name)).center());
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        auto *editor = grid.viewport()->findChild<QLineEdit *>();
        QTest::keyClicks(editor, text);
        return *editor;
    }
    void pick(const QString &entry)
    {
        picker.setCurrentIndex(picker.findText(entry));
        emit picker.activated(picker.currentIndex());
    }

    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    SheetLabel &first = *new SheetLabel;
    SheetLabel &second = *new SheetLabel;
    SheetShape &shape = *new SheetShape;
    SheetWindows sheets;
    frmProp window{sheets};
    QComboBox &picker = *window.findChild<QComboBox *>(u"cmbItemText"_s);
    ObjectGrid &grid = *window.findChild<ObjectGrid *>(u"LwProp"_s);
};

}

TEST_F(frmPropTest, FollowsWhatIsChosen)
{
    EXPECT_EQ(grid.targets(), Targets{&sheet});
    EXPECT_EQ(picker.currentText(), GetLangString(198));

    sheets.selection().select(&second);
    EXPECT_EQ(picker.currentText(), u"Label -2-"_s);
    EXPECT_EQ(grid.rows().value(u"Index"_s), 2);
    second.setProperty("Left", 1500);
    QCoreApplication::processEvents();
    EXPECT_EQ(grid.rows().value(u"Left"_s), 100);

    // What nobody sees chosen isn't changed either.
    const std::function<void()> ways[] = {
        [this] { sheets.selection().clear(); },
        [this] { sheets.selection().toggle({&second}); },
        [this] { project.layers()->setVisible(3, false); },
        [] {
            Program::mode().set(ProgramMode::Run);
            Program::mode().set(ProgramMode::Design);
        },
    };
    for (const auto &loseMarks : ways) {
        sheets.selection().select(&second);
        loseMarks();
        EXPECT_EQ(grid.targets(), Targets{&sheet});
    }

    sheets.selection().select({&first, &shape});
    EXPECT_EQ(picker.currentIndex(), -1);
    EXPECT_EQ(picker.placeholderText(), u"(2)"_s);

    sheet.remove(&first);
    sheet.remove(&shape);
    QCoreApplication::processEvents();
    EXPECT_EQ(grid.targets(), Targets{&sheet});
    EXPECT_EQ(picker.count(), 2);

    Sheet *const other = project.addSheet(u"Garden"_s);
    sheets.showSheet(other);
    EXPECT_EQ(grid.targets(), Targets{other});
    sheets.showSheet(&sheet);
    project.removeSheet(&sheet);
    EXPECT_EQ(grid.targets(), Targets{other});
}

TEST_F(frmPropTest, BeforeThereIsASheetItShowsTheWorkArea)
{
    Project none;
    SheetWindows noSheets;
    frmProp empty(noSheets);
    noSheets.setProject(&none);
    empty.setProject(&none);
    EXPECT_EQ(empty.findChild<QComboBox *>()->currentText(), GetLangString(198));
}

TEST_F(frmPropTest, LookingChangesNothing)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        SheetObject *const object = kind.maker.create(nullptr);
        sheet.add(object);
        object->moveTo({607, 607});
        object->setProperty("Configuratore_M", 5); // Stands in no list of an actuator.
        project.setProjectModified(false);
        sheets.selection().select(object);
        for (const auto &category : grid.rows().categories()) {
            for (const auto &row : category.rows) {
                grid.setCurrentIndex(grid.rows().indexOf(row.key));
                if (row.enabled && row.editor < PropertyModel::Editor::Colour)
                    QTest::keyClick(&grid, Qt::Key_F2);
                grid.finishEditing();
            }
        }
        QCoreApplication::processEvents();
        EXPECT_FALSE(project.ProjectModified()) << kind.className();
    }
}

TEST_F(frmPropTest, GivesWhatIsTypedToTheObjectsItWasTypedFor)
{
    sheets.selection().select({&first, &second});
    type("Caption", "Kitchen");
    sheets.selection().select(&shape);
    EXPECT_EQ(first.Caption, u"Kitchen"_s);
    EXPECT_EQ(second.Caption, u"Kitchen"_s);

    sheets.selection().select(&first);
    type("Caption", "Bath");
    pick(u"Label -2-"_s);
    EXPECT_EQ(first.Caption, u"Bath"_s);
    EXPECT_EQ(second.Caption, u"Kitchen"_s);
    EXPECT_EQ(sheets.selection().current(), &second);
}

TEST_F(frmPropTest, GatewaysReachAllButtonsThatMayHaveSeveral)
{
    QList<SheetObject *> buttons;
    for (const bool isSingle : {true, false, false}) {
        auto *const button = new SendVelk;
        sheet.add(button);
        button->SingleIP = isSingle;
        buttons.append(button);
    }
    sheets.selection().select(buttons);
    QTimer::singleShot(0, [] {
        auto *const dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget());
        auto *const all = dialog->findChild<QTreeWidget *>(u"TWPrjImport"_s);
        emit all->itemActivated(all->topLevelItem(0)->child(0), 0);
        dialog->accept();
    });
    emit grid.buttonPressed(u"CUSTOMMULTIIP"_s);
    QList<qsizetype> gateways;
    for (const SheetObject *button : buttons)
        gateways.append(qobject_cast<const SendVelk *>(button)->ServerDataGetAll().size());
    EXPECT_EQ(gateways, (QList<qsizetype>{0, 1, 1}));
}

TEST_F(frmPropTest, PickingBringsTheObjectIntoView)
{
    first.setBounds({900, 15000, 900, 900});
    second.setBounds({900, 600, 900, 900});
    const QScrollBar &bar = *sheets.currentWindow()->verticalScrollBar();
    sheets.selection().select(&first);
    EXPECT_EQ(bar.value(), 0) << "Only the installer's own choice scrolls.";
    pick(u"Label -1-"_s);
    EXPECT_EQ(bar.value(), 1000 - 16);
    pick(u"Label -2-"_s);
    EXPECT_EQ(bar.value(), 40 - 16);
}

TEST_F(frmPropTest, TakesACapturedColour)
{
    sheets.selection().select(&first);
    grid.setCurrentIndex(grid.rows().indexOf(u"Caption"_s));
    window.captureColour();
    EXPECT_FALSE(sheets.design().pipette) << "a text is no colour";
    grid.setCurrentIndex(grid.rows().indexOf(u"ForeColor"_s));
    EXPECT_TRUE(window.isAtColour());
    window.captureColour();
    sheets.selection().select(&second);
    sheets.design().pipette(Qt::red);
    EXPECT_EQ(first.ForeColor, 0x0000FF) << "for what was shown when it began";
    EXPECT_EQ(second.ForeColor, 0);
}

TEST_F(frmPropTest, AnotherSizeOfSeveralFontsLeavesTheirTypefaces)
{
    second.Font = QFont(u"Nowhere Sans"_s, 12, QFont::Bold);
    sheets.selection().select({&first, &second});
    grid.setCurrentIndex(grid.rows().indexOf(u"Font"_s));
    QTimer::singleShot(0, [] {
        auto &dialog = *qobject_cast<QFontDialog *>(QApplication::activeModalWidget());
        QFont larger = dialog.currentFont();
        EXPECT_FALSE(larger.italic());
        larger.setPointSize(31);
        dialog.setCurrentFont(larger);
        dialog.accept();
    });
    QTest::keyClick(&grid, Qt::Key_Space);
    EXPECT_EQ(first.Font, QFont(u"Arial"_s, 31));
    EXPECT_EQ(second.Font, QFont(u"Nowhere Sans"_s, 31, QFont::Bold));
}

TEST_F(frmPropTest, AnObjectThatItsOwnRowHidesCanBeBroughtBackThere)
{
    SheetSelection &selection = sheets.selection();
    project.layers()->setVisible(1, false);
    selection.select({&first, &second});
    const auto setLayer = [this](int layer) {
        grid.setCurrentIndex(grid.rows().indexOf(u"WhatsThisHelpID"_s));
        grid.setCurrentValue(layer);
        EXPECT_EQ(grid.targets(), (Targets{&first, &second}));
    };
    setLayer(2);
    EXPECT_THAT(selection.objects(), ElementsAre(&first, &second)) << "They can still be seen.";
    setLayer(1);
    EXPECT_THAT(selection.objects(), IsEmpty());
    setLayer(0);
    EXPECT_THAT(selection.objects(), ElementsAre(&first, &second));
    setLayer(1);
    selection.clear(); // As a press on the empty sheet does.
    EXPECT_EQ(grid.targets(), Targets{&sheet});
}

TEST_F(frmPropTest, HiddenObjectsAreOutOfReachUntilTheyAreLookedFor)
{
    auto *const lamp = new AttLuciQBL30;
    lamp->WhatsThisHelpID = 1;
    sheet.add(lamp);
    project.layers()->setVisible(1, false);
    QCoreApplication::processEvents();
    EXPECT_EQ(picker.count(), 4);
    window.choose(*lamp);
    EXPECT_TRUE(lamp->Visible());
    EXPECT_TRUE(project.layers()->isVisible(1));
    EXPECT_EQ(sheets.selection().current(), lamp);
    EXPECT_EQ(grid.targets(), Targets{lamp});
    QCoreApplication::processEvents();
    EXPECT_EQ(picker.count(), 5);
}
