#include "sheets/SheetWindows.h"

#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/ObjectView.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "objects/drawing/SheetShape.h"
#include "objects/energy/StopGo.h"
#include "objects/household/CentraleAILNK.h"
#include "project/Project.h"
#include "sheets/frmWork.h"
#include "toolkit/Units.h"

#include <QCoreApplication>
#include <QLabel>
#include <QMouseEvent>
#include <QScrollBar>
#include <QSignalSpy>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {
class SheetWindowsTest : public testing::Test
{
protected:
    SheetWindowsTest()
    {
        for (const QString &name : {u"Hall"_s, u"Kitchen"_s, u"Garden"_s})
            project.addSheet(name);
        project.settings()->fogliodefault = u"Kitchen"_s;
        windows.resize(400, 300);
        windows.setProject(&project);
        windows.show();
    }
    ~SheetWindowsTest() override { Program::mode().set(ProgramMode::Design); }

    Sheet &sheet(int number) const { return *project.sheet(number); }
    QString shown() const { return windows.current()->Caption(); }

    template<typename Object> Object &add(Sheet &sheet, const QRect &pixels)
    {
        auto *object = new Object;
        object->setBounds(toTwips(pixels));
        sheet.add(object);
        QCoreApplication::processEvents();
        return *object;
    }
    /// What lies on top at a place of the sheet that is shown.
    const SheetObject *objectAt(const QPoint &place) const
    {
        auto *view = qobject_cast<ObjectView *>(windows.currentWindow()->pctWork().childAt(place));
        return view ? view->object() : nullptr;
    }

    Project project;
    SheetWindows windows;
};

TEST_F(SheetWindowsTest, BeginsAtTheHomeSheetAndMakesAWindowWhenASheetIsFirstShown)
{
    EXPECT_EQ(shown(), u"Kitchen");
    EXPECT_EQ(windows.count(), 1);
    windows.showSheet(&sheet(3));
    windows.showSheet(&sheet(2));
    EXPECT_EQ(windows.count(), 2);

    Project other;
    other.addSheet(u"Attic"_s);
    other.settings()->fogliodefault = u"gone"_s;
    windows.setProject(&other);
    EXPECT_EQ(shown(), u"Attic");
    windows.setProject(&project);
}

TEST_F(SheetWindowsTest, ShowsTheObjectsInTheirOrderAndOnTheirLayers)
{
    Sheet &kitchen = sheet(2);
    SheetObject &below = add<SheetShape>(kitchen, {10, 10, 50, 50});
    SheetObject &above = add<SheetShape>(kitchen, {20, 20, 50, 50});
    add<SheetLabel>(kitchen, {20, 20, 50, 50});
    SheetLine &line = add<SheetLine>(kitchen, {});
    line.setEnds({0, 0}, {900, 900});
    QCoreApplication::processEvents();
    EXPECT_EQ(objectAt({30, 30}), &above) << "the mouse goes through lines and texts";
    kitchen.sendToBack({&above});
    EXPECT_EQ(objectAt({30, 30}), &below);

    below.WhatsThisHelpID = 2;
    project.layers()->setVisible(2, false);
    EXPECT_EQ(objectAt({30, 30}), &above);
    project.layers()->setVisible(2, true);
    kitchen.remove(&above);
    EXPECT_EQ(objectAt({30, 30}), &below);
    EXPECT_EQ(objectAt({65, 65}), nullptr);
}

TEST_F(SheetWindowsTest, WhatIsAddedOnAHiddenLayerShowsTheLayer)
{
    auto &present = add<AttLuciQBL30>(sheet(2), {0, 0, 40, 40});
    present.WhatsThisHelpID = 2;
    project.layers()->setVisible(2, false);
    ASSERT_FALSE(present.Visible());
    auto *const lamp = new AttLuciQBL30;
    lamp->WhatsThisHelpID = 2;
    project.addSheet(u"Attic"_s)->add(lamp);
    EXPECT_TRUE(lamp->Visible());
    EXPECT_TRUE(present.Visible());

    // A breaker is seen in design mode anyway, but not by operators.
    project.layers()->setVisible(2, false);
    auto *const breaker = new StopGo;
    breaker->WhatsThisHelpID = 2;
    sheet(2).add(breaker);
    EXPECT_TRUE(project.layers()->isVisible(2));
}

TEST_F(SheetWindowsTest, TheInstallersLayersReturnAfterTheRun)
{
    auto &lamp = add<AttLuciQBL30>(sheet(2), {0, 0, 40, 40});
    lamp.WhatsThisHelpID = 2;
    project.setProjectModified(false);
    Program::mode().set(ProgramMode::Run);
    project.layers()->setVisibleToOperator(2, false);
    Program::mode().set(ProgramMode::Pause);
    EXPECT_FALSE(lamp.Visible());
    EXPECT_TRUE(project.layers()->isStoredVisible(2)) << "the project can be saved in a pause";
    Program::mode().set(ProgramMode::Design);
    EXPECT_TRUE(lamp.Visible());
    EXPECT_FALSE(project.ProjectModified());
}

TEST_F(SheetWindowsTest, GoesOnBeyondItsEdgesUnlessItIsDesigned)
{
    frmWork &window = *windows.currentWindow();
    window.setSheetSize({100, 100});
    window.viewport()->setAutoFillBackground(false); // So does KDE's style.
    const auto beyond = [&window] { return window.grab().toImage().pixel(200, 200); };
    for (const QColor &colour : {QColor(Qt::yellow), QColor(Qt::blue)}) {
        sheet(2).setProperty("BackColor", fromColour(colour));
        for (const auto mode : {ProgramMode::Run, ProgramMode::Pause}) {
            Program::mode().set(mode);
            EXPECT_EQ(beyond(), colour.rgb());
        }
        Program::mode().set(ProgramMode::Design);
        EXPECT_EQ(beyond(), windows.palette().color(QPalette::Mid).rgb());
    }
}

TEST_F(SheetWindowsTest, HidesWhatTheInstallerHidesFromOperators)
{
    auto &lamp = add<AttLuciQBL30>(sheet(2), {0, 0, 40, 40});
    lamp.InvisibleRunTime = true;
    Program::mode().set(ProgramMode::Run);
    windows.ApplyLayerVisibility();
    EXPECT_FALSE(lamp.Visible());
    Program::mode().set(ProgramMode::Design);
    windows.ApplyLayerVisibility();
    EXPECT_TRUE(lamp.Visible());
}

/// Its details would open over its neighbours after a tap.
TEST_F(SheetWindowsTest, AFingerOnAnObjectIsNoMouseThatRestsThere)
{
    ObjectView *const view =
        windows.currentWindow()->view(&add<AttLuciQBL30>(sheet(2), {0, 0, 40, 40}));
    Program::mode().set(ProgramMode::Run);
    const QSignalSpy hovers(&windows, &SheetWindows::objectHovered);
    for (const auto held : {Qt::LeftButton, Qt::NoButton}) {
        QMouseEvent move(
            QEvent::MouseMove, {9, 9}, view->mapToGlobal(QPointF(9, 9)), Qt::NoButton, held, {});
        QCoreApplication::sendEvent(view, &move);
        EXPECT_EQ(hovers.size(), held ? 0 : 1);
    }
}

TEST_F(SheetWindowsTest, ScrollsSheetsThatAreLargerThanTheWindowAndKeepsTheirPlace)
{
    project.settings()->setProperty("prj_w", 1000);
    project.settings()->setProperty("prj_h", 200);
    QCoreApplication::processEvents();
    const frmWork &kitchen = *windows.currentWindow();
    EXPECT_FALSE(kitchen.verticalScrollBar()->isVisible());
    ASSERT_TRUE(kitchen.horizontalScrollBar()->isVisible());
    kitchen.horizontalScrollBar()->setValue(123);
    windows.step(1);
    windows.step(-1);
    EXPECT_EQ(kitchen.visiblePart().x(), toTwips(123));
    EXPECT_EQ(kitchen.visiblePart().height(), toTwips(200)) << "no more than there is";
}

TEST_F(SheetWindowsTest, ShowsTheBackgroundPictureBehindTheObjects)
{
    QPixmap red(30, 30);
    red.fill(Qt::red);
    const QString file = project.folder() + u"/red.png"_s;
    ASSERT_TRUE(red.save(file));
    auto &label = add<SheetLabel>(sheet(2), {0, 0, 10, 10});
    label.BackStyle = 1;
    sheet(2).setProperty("Picture", file);
    sheet(2).setProperty("BackColor", 0xFF0000);
    const auto colourAt = [this](int x) {
        return windows.currentWindow()->pctWork().grab().toImage().pixelColor(x, 5);
    };
    EXPECT_EQ(colourAt(5), QColor(Qt::white));
    EXPECT_EQ(colourAt(20), QColor(Qt::red));
    EXPECT_EQ(colourAt(100), QColor(Qt::blue));
    sheet(2).setProperty("Stretch", true);
    EXPECT_EQ(colourAt(100), QColor(Qt::red));
}

TEST_F(SheetWindowsTest, ShowsPhotographsInTheSizeOfTheirPlace)
{
    QImage plan(2400, 1600, QImage::Format_RGB32);
    plan.fill(Qt::white);
    for (int y = 0; y < plan.height(); ++y)
        plan.setPixel(1200, y, 0);
    const QString file = project.folder() + u"/plan.png"_s;
    ASSERT_TRUE(plan.save(file));
    auto &picture = add<SheetPicture>(sheet(2), {0, 0, 120, 80});
    picture.BorderStyle = 0;
    picture.setProperty("Stretch", true);
    picture.setProperty("Picture", file);
    auto &lamp = add<AttLuciQBL30>(sheet(2), {200, 0, 40, 40});
    lamp.setProperty("PictureOff", file);
    const auto shown = [this](const SheetObject &object) {
        return windows.currentWindow()->view(&object)->grab().toImage();
    };
    EXPECT_LT(qGray(shown(picture).pixel(60, 40)), 250) << "a wall has vanished";
    for (const bool isStretched : {true, false}) {
        picture.setProperty("Stretch", isStretched);
        picture.setBounds(toTwips(QRect(0, 0, 120, 80)));
        shown(picture);
        picture.setBounds(toTwips(plan.rect()));
        EXPECT_EQ(shown(picture).convertToFormat(plan.format()), plan);
    }

    const QImage before = shown(lamp);
    ASSERT_EQ(before.pixelColor(5, 5), QColor(Qt::white));
    ASSERT_TRUE(QFile::remove(file));
    EXPECT_EQ(shown(lamp), before) << "it is read for each painting";
}

TEST_F(SheetWindowsTest, LetsDevicesInAlarmFlash)
{
    auto &lamp = add<AttLuciQBL30>(sheet(2), {20, 20, 40, 40});
    lamp.setServerIp(u"192.168.1.35"_s);
    lamp.setProperty("Configuratore_PL", 5);
    lamp.setProperty("Configuratore_A", 1);
    lamp.setProperty("AllarmON", true);
    lamp.IsMasterAllarm = -1;
    Connector qbl;
    qbl->TipoMedia = 2;
    qbl->GOOnLine(true);
    const auto frameColour = [this] {
        return windows.currentWindow()->pctWork().grab().toImage().pixelColor(19, 40);
    };
    const QColor background = frameColour();
    windows.FlashAlarms(true);
    EXPECT_EQ(frameColour(), background);
    qbl->RX_VelkCmd("MON", "192.168.1.35", "20000", {}, "*1*1*15##", {});
    ASSERT_TRUE(lamp.IsAllarmed());
    windows.FlashAlarms(true);
    EXPECT_EQ(frameColour(), QColor(Qt::red));
    windows.FlashAlarms(false);
    EXPECT_EQ(frameColour(), background);

    lamp.setProperty("Left", toTwips(200));
    auto &unit = add<CentraleAILNK>(sheet(2), {20, 20, 40, 40});
    unit.setServerIp(u"192.168.1.35"_s);
    qbl->RX_VelkCmd("MON", "192.168.1.35", "20000", {}, "*5*8*##*5*17*#3##", {});
    windows.FlashAlarms(true);
    EXPECT_TRUE(unit.isIconShown());
    EXPECT_EQ(frameColour(), background) << "it has an icon for it";
    windows.FlashAlarms(false);
    EXPECT_FALSE(unit.isIconShown());
}
} // namespace
