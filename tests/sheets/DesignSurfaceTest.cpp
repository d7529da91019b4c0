#include "../MessageTest.h"

#include "common/Program.h"
#include "objects/Limits.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/buttons/ComandoQBL30.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetShape.h"
#include "objects/energy/StopGo.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "toolkit/Clock.h"
#include "toolkit/Units.h"

#include <QClipboard>
#include <QContextMenuEvent>
#include <QDialog>
#include <QMenu>
#include <QPlainTextEdit>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A sheet of 400 by 300 pixels with a grid of 5, in design mode.
class DesignSurfaceTest : public MessageTest
{
protected:
    DesignSurfaceTest()
    {
        project.settings()->prj_w = 400;
        project.settings()->prj_h = 300;
        sheet = project.addSheet(u"Hall"_s);
        windows.resize(500, 400);
        windows.setProject(&project);
        windows.show();
        QObject::connect(
            &design, &SheetDesign::pointerWanted, [this] { design.glCurrentTool = 0; });
    }
    ~DesignSurfaceTest() override
    {
        Program::mode().set(ProgramMode::Design);
        Limits::reset();
    }

    template<typename Object> Object *add(const QRect &pixels)
    {
        auto *object = new Object;
        object->setBounds(toTwips(pixels));
        sheet->add(object);
        project.setProjectModified(false);
        return object;
    }
    static QRect place(const SheetObject *object) { return toPixels(object->bounds()); }

    QWidget *surface() const
    {
        return windows.currentWindow()->findChild<QWidget *>(u"DesignSurface"_s);
    }
    void press(const QPoint &at, Qt::KeyboardModifiers keys = {}) const
    {
        QTest::mousePress(surface(), Qt::LeftButton, keys, at);
    }
    void moveTo(const QPoint &to, Qt::KeyboardModifiers keys = {}) const
    {
        QMouseEvent move(
            QEvent::MouseMove, to, surface()->mapToGlobal(to), Qt::NoButton, Qt::LeftButton, keys);
        QCoreApplication::sendEvent(surface(), &move);
    }
    void release(const QPoint &at, Qt::KeyboardModifiers keys = {}) const
    {
        QTest::mouseRelease(surface(), Qt::LeftButton, keys, at);
    }
    void drag(const QPoint &from, const QPoint &to, Qt::KeyboardModifiers keys = {}) const
    {
        press(from, keys);
        moveTo(to, keys);
        release(to, keys);
    }
    void click(const QPoint &at, Qt::KeyboardModifiers keys = {}) const
    {
        press(at, keys);
        release(at, keys);
    }
    void doubleClick(const QPoint &at) const
    {
        click(at);
        QTest::mouseDClick(surface(), Qt::LeftButton, {}, at);
        release(at);
    }

    Project project;
    Sheet *sheet;
    SheetWindows windows;
    SheetDesign &design = windows.design();
    SheetSelection &selection = windows.selection();
};

TEST_F(DesignSurfaceTest, APressChoosesAndADragMovesWhatIsChosen)
{
    auto *below = add<SheetLabel>({10, 10, 60, 40});
    auto *above = add<SheetLabel>({40, 20, 60, 40});
    click({50, 30});
    EXPECT_THAT(selection.objects(), ElementsAre(above));
    click({15, 15}, Qt::ControlModifier);
    EXPECT_THAT(selection.objects(), ElementsAre(above, below));
    EXPECT_EQ(selection.current(), above);
    EXPECT_FALSE(project.ProjectModified()) << "clicks change nothing";

    press({15, 15});
    moveTo({38, 23});
    EXPECT_EQ(place(above).topLeft(), QPoint(40, 20)) << "only outlines follow";
    release({38, 23});
    EXPECT_EQ(place(above).topLeft(), QPoint(60, 25));
    EXPECT_EQ(place(below).topLeft(), QPoint(30, 15));
    EXPECT_TRUE(project.ProjectModified());

    // At the edge they keep their arrangement.
    drag({65, 30}, {-500, 30});
    EXPECT_EQ(place(below).left(), 0);
    EXPECT_EQ(place(above).left(), 30);

    // Whoever clicks and drags at once makes a double click of it.
    QTest::mouseDClick(surface(), Qt::LeftButton, {}, {65, 30});
    moveTo({75, 30});
    release({75, 30});
    EXPECT_EQ(place(above).left(), 40);

    click({65, 30}, Qt::ControlModifier);
    EXPECT_THAT(selection.objects(), ElementsAre(below));
    click({300, 200});
    EXPECT_THAT(selection.objects(), IsEmpty());
    drag({300, 200}, {310, 210}, Qt::ShiftModifier);
    click({5, 20}, Qt::ShiftModifier);
    EXPECT_THAT(selection.objects(), IsEmpty()) << "Shift has no meaning there";
    press({65, 30}); // The windows may close during a drag.
}

TEST_F(DesignSurfaceTest, ABandChoosesWhatLiesWhollyInside)
{
    auto *first = add<SheetLabel>({10, 10, 20, 20});
    auto *second = add<SheetLabel>({40, 10, 20, 20});
    auto *hidden = add<SheetLabel>({40, 40, 20, 20});
    add<SheetLabel>({70, 10, 80, 20});
    auto *line = add<SheetLine>({});
    line->setEnds({150, 900}, {900, 600});
    project.layers()->setVisible(3, false);
    hidden->setProperty("WhatsThisHelpID", 3);
    windows.ApplyLayerVisibility();

    drag({100, 80}, {3, 3});
    EXPECT_THAT(selection.objects(), ElementsAre(first, second, line));
    EXPECT_EQ(selection.current(), first);
    drag({35, 5}, {100, 35}, Qt::ControlModifier);
    EXPECT_THAT(selection.objects(), ElementsAre(first, line));
}

TEST_F(DesignSurfaceTest, HandlesSizeTheOnlyChosenObject)
{
    auto *shape = add<SheetLabel>({100, 100, 60, 40});
    click({120, 120});
    drag({160, 140}, {171, 151});
    EXPECT_EQ(place(shape), QRect(100, 100, 70, 50));
    drag({100, 100}, {90, 100}, Qt::ControlModifier);
    EXPECT_EQ(place(shape), QRect(90, 100, 90, 50));
    project.setProjectModified(false);
    click({90, 100}, Qt::ShiftModifier);
    EXPECT_FALSE(project.ProjectModified());

    for (SheetObject *device :
        QList<SheetObject *>{add<AttLuciQBL30>({200, 200, 1, 1}), add<StopGo>({300, 200, 1, 1})}) {
        const QRect own = place(device);
        click(own.center());
        drag(own.topLeft(), {210, 190});
        EXPECT_EQ(place(device), own) << "it has a size of its own";
        device->setProperty("TipoIMM", StatePicture::Free);
        drag(own.topLeft(), own.topLeft() - QPoint(10, 10));
        EXPECT_EQ(place(device), own.adjusted(-10, -10, 0, 0));
    }
}

TEST_F(DesignSurfaceTest, NoObjectReacts)
{
    auto *button = add<ComandoQBL30>({100, 100, 80, 40});
    QCoreApplication::processEvents();
    const QSignalSpy asked(&design, &SheetDesign::propertiesWanted);
    QWidget *hit = windows.childAt(surface()->mapTo(&windows, QPoint(120, 120)));
    EXPECT_EQ(hit, surface());
    click({120, 120});
    EXPECT_EQ(asked.count(), 1);
    EXPECT_EQ(selection.current(), button);
    windows.resize(200, 150);
    QCoreApplication::processEvents();
    QTest::keyClick(surface(), Qt::Key_Tab);
    EXPECT_FALSE(windows.currentWindow()->pctWork().isAncestorOf(QApplication::focusWidget()));
    QTest::keyClick(windows.currentWindow(), Qt::Key_Tab); // Back.
    EXPECT_EQ(windows.currentWindow()->horizontalScrollBar()->value(), 0);
    windows.resize(500, 400);

    design.glDesignLocked = true;
    drag({120, 120}, {200, 200});
    EXPECT_EQ(place(button).topLeft(), QPoint(100, 100));
}

TEST_F(DesignSurfaceTest, ADoubleClickOpensALabelForWriting)
{
    ASSERT_TRUE(QTest::qWaitForWindowActive(&windows));
    auto *label = add<SheetLabel>({100, 100, 80, 20});
    label->Caption = u"Hall"_s;
    doubleClick({110, 110});
    auto *field = surface()->findChild<QPlainTextEdit *>(u"txtLBL"_s);
    ASSERT_TRUE(field);
    EXPECT_EQ(field->geometry(), place(label));
    QApplication::clipboard()->setText(u"K\n"_s);
    QTest::keyClick(field, Qt::Key_V, Qt::ControlModifier);
    QTest::keyClicks(field, u"2"_s);
    EXPECT_EQ(field->toPlainText(), "K 2") << "all in one line, which the field shows";
    EXPECT_EQ(label->Caption, u"K 2");
    EXPECT_TRUE(project.ProjectModified());
    label->Orientation = 1;
    QTest::keyClicks(field, u"b"_s);
    EXPECT_EQ(label->Caption, u"K\n \n2\nb");
    QDialog message;
    message.setModal(true);
    message.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&message));
    EXPECT_TRUE(field->isVisible()) << "the writing goes on after it";
    message.accept();
    windows.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&windows));
    QApplication::setActiveWindow(nullptr);
    EXPECT_TRUE(field->isVisible()) << "and after another program, to which text may be dragged";
    windows.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&windows));
    QContextMenuEvent request(QContextMenuEvent::Keyboard, {}, field->mapToGlobal(QPoint()));
    QCoreApplication::sendEvent(field, &request);
    auto *const menu = field->findChild<QMenu *>();
    ASSERT_TRUE(menu);
    QTest::keyClick(menu, Qt::Key_Down);
    EXPECT_TRUE(field->isVisible()) << "and in its menu";
    menu->close();
    QTest::keyClick(field, Qt::Key_Tab);
    EXPECT_FALSE(field->isVisible());
    EXPECT_EQ(label->Caption, u"K\n \n2\nb");

    doubleClick({110, 110});
    selection.clear(); // As commands do.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(surface()->findChild<QWidget *>(u"txtLBL"_s));
    doubleClick({110, 110});
    sheet->remove(label);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(surface()->findChild<QWidget *>(u"txtLBL"_s));
}

TEST_F(DesignSurfaceTest, ALabelThatSizesItselfStaysOnTheSheetAndInReach)
{
    auto *label = add<SheetLabel>({350, 100, 40, 20});
    label->AutoSize = true;
    doubleClick({360, 110});
    auto *field = surface()->findChild<QWidget *>(u"txtLBL"_s);
    ASSERT_TRUE(field);
    QTest::keyClicks(field, u"A long name of a room"_s);
    EXPECT_LE(place(label).right(), 400);
    const int width = place(label).width();
    EXPECT_GT(width, 60);
    QInputMethodEvent composed(u" and hall"_s, {});
    QCoreApplication::sendEvent(field, &composed);
    EXPECT_GT(field->width(), width + 10) << "what is being composed is seen too";
    QInputMethodEvent given;
    QCoreApplication::sendEvent(field, &given);
    EXPECT_EQ(place(label).width(), width);

    for (int i = 0; i < 30; ++i)
        QTest::keyClick(field, Qt::Key_Backspace);
    QTest::keyClick(field, Qt::Key_Escape);
    selection.clear();
    const QRect empty = place(label);
    EXPECT_GE(empty.width(), 10);
    const auto isMarked = [&] {
        const QImage seen = windows.currentWindow()->grab().toImage();
        return seen.pixelColor(empty.topLeft() + QPoint(1, 0)) != seen.pixelColor(1, 1);
    };
    EXPECT_TRUE(isMarked());
    Program::mode().set(ProgramMode::Run);
    EXPECT_FALSE(isMarked());
}

TEST_F(DesignSurfaceTest, ALabelIsWrittenOnWhatLiesBelowIt)
{
    auto *label = add<SheetLabel>({100, 100, 80, 20});
    label->Font.setPointSize(40);
    label->Caption = u"\u2588\u2588"_s; // All ink.
    const auto ground = [this] {
        doubleClick({110, 110});
        const auto *field = surface()->findChild<QPlainTextEdit *>(u"txtLBL"_s);
        const QColor colour = field->palette().color(QPalette::Base);
        delete field;
        return colour;
    };
    EXPECT_EQ(ground(), toColour(sheet->BackColor));
    auto *wall = add<SheetLabel>({170, 90, 30, 40}); // At its corner.
    wall->BackStyle = 1;
    wall->BackColor = 0;
    sheet->sendToBack({wall});
    QCoreApplication::processEvents();
    project.setProjectModified(false);
    EXPECT_EQ(ground(), toColour(sheet->BackColor));
    EXPECT_TRUE(label->Visible());
    EXPECT_FALSE(project.ProjectModified());
    label->BackStyle = 1;
    label->BackColor = 0xFF0000;
    EXPECT_EQ(ground(), QColor(Qt::blue));
}

TEST_F(DesignSurfaceTest, CapturesTheColoursOfTheSheetAndNoMarks)
{
    sheet->setProperty("BackColor", 0x00FF00);
    auto *label = add<SheetLabel>({100, 100, 80, 20});
    label->BackStyle = 1;
    label->BackColor = 0xFF0000;
    selection.select(label);
    QCoreApplication::processEvents();
    QList<QColor> colours;
    const auto begin = [&] {
        design.pipette = [&colours](const QColor &colour) { colours.append(colour); };
    };
    for (const QPoint &place : {QPoint(50, 50), {101, 101}, {300, 200}}) { // A dot, a handle.
        begin();
        click(place);
        EXPECT_FALSE(design.pipette);
    }
    EXPECT_THAT(colours, ElementsAre(QColor(Qt::green), QColor(Qt::blue), QColor(Qt::green)));
    EXPECT_EQ(selection.current(), label);

    begin();
    project.addSheet(u"Attic"_s);
    windows.step(1);
    EXPECT_FALSE(design.pipette) << "it ends with its sheet";
}

TEST_F(DesignSurfaceTest, TheAreaBesideTheSheetClearsTheChoiceAndBeginsABand)
{
    auto *floor = add<SheetShape>({0, 0, 400, 300});
    auto *lamp = add<AttLuciQBL30>({300, 200, 40, 40});
    add<SheetLabel>({390, 100, 100, 20}); // Sticks out.
    selection.select(floor);
    QWidget *const area = windows.currentWindow()->viewport();
    const auto pressBeside = [&] { QTest::mousePress(area, Qt::LeftButton, {}, {450, 110}); };
    pressBeside();
    EXPECT_THAT(selection.objects(), IsEmpty());
    const QPoint end(290, 270);
    QMouseEvent move(QEvent::MouseMove, end, area->mapToGlobal(end), Qt::NoButton, Qt::LeftButton,
        Qt::NoModifier);
    QCoreApplication::sendEvent(area, &move);
    QTest::mouseRelease(area, Qt::LeftButton, {}, end);
    EXPECT_THAT(selection.objects(), ElementsAre(lamp));

    design.glCurrentTool = 31;
    pressBeside();
    QTest::mouseRelease(area, Qt::LeftButton, {}, {450, 110});
    EXPECT_EQ(sheet->objects().size(), 3);
}

TEST_F(DesignSurfaceTest, ADragThatIsHeldAtTheEdgeGoesOnBeyondIt)
{
    ManualClock clock;
    project.settings()->setProperty("prj_w", 2000);
    windows.resize(500, 400);
    QCoreApplication::processEvents();
    const QScrollBar &bar = *windows.currentWindow()->horizontalScrollBar();
    auto *label = add<SheetLabel>({440, 100, 50, 20});
    press({480, 110});
    moveTo({482, 200});
    clock.advance(1000);
    EXPECT_EQ(bar.value(), 0) << "along the edge";
    moveTo({499, 200});
    clock.advance(1000);
    EXPECT_GT(bar.value(), 200);
    const int held = bar.value();
    release({499 + held, 200});
    clock.advance(1000);
    EXPECT_EQ(bar.value(), held);
    EXPECT_NEAR(place(label).x(), 440 + 19 + held, 5) << "it stays under the mouse";
}

TEST_F(DesignSurfaceTest, ADragThatIsCutShortChangesNothing)
{
    auto *label = add<SheetLabel>({10, 10, 60, 40});
    const auto begin = [&] {
        press({20, 20});
        moveTo({100, 100});
    };
    begin();
    QTest::keyClick(surface(), Qt::Key_Escape);
    release({100, 100});
    begin();
    Program::mode().set(ProgramMode::Run); // It begins by itself.
    EXPECT_FALSE(surface()->isVisible());
    Program::mode().set(ProgramMode::Design);
    release({100, 100});
    begin();
    project.addSheet(u"Attic"_s);
    windows.step(1);
    EXPECT_THAT(selection.objects(), IsEmpty());
    windows.step(-1);
    release({100, 100});
    EXPECT_EQ(place(label).topLeft(), QPoint(10, 10));
    begin();
    project.removeSheet(sheet);
    EXPECT_THAT(selection.objects(), IsEmpty());
}

TEST_F(DesignSurfaceTest, AnInsertionToolMakesOneObject)
{
    add<SheetLabel>({0, 0, 200, 200}); // A press on an object inserts on top of it.
    design.glCurrentTool = 31;
    click({103, 104});
    EXPECT_EQ(selection.current()->Name(), u"AttLuciW");
    EXPECT_EQ(place(selection.current()).topLeft(), QPoint(100, 100));
    EXPECT_EQ(selection.current()->WhatsThisHelpID, 1);
    EXPECT_EQ(design.glCurrentTool, 0);

    design.glCurrentTool = 1;
    drag({203, 104}, {152, 20});
    auto *line = qobject_cast<SheetLine *>(selection.current());
    ASSERT_TRUE(line);
    EXPECT_EQ(
        QLineF(line->X1(), line->Y1(), line->X2(), line->Y2()), QLineF(3000, 1500, 2250, 300));
    design.glCurrentTool = 2;
    click({390, 290});
    EXPECT_EQ(place(selection.current()), QRect(320, 240, 80, 60)) << "the usual size, inside";
    design.glCurrentTool = 2;
    drag({10, 200}, {150, 200});
    EXPECT_EQ(place(selection.current()), QRect(10, 200, 140, 60)) << "a level one can be seen";

    Limits::set(u"MAXSHAPE4LAYER"_s, 1);
    design.glCurrentTool = 2;
    click({10, 10});
    EXPECT_EQ(messages.size(), 1);
    EXPECT_EQ(sheet->objects().size(), 5);
    EXPECT_EQ(design.glCurrentTool, 0);
}

} // namespace
