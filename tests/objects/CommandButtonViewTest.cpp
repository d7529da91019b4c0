/*
 * Works the parts of a button view with the mouse and keyboard and checks what reaches the object
 * behind it. The fixture puts the program in run mode, shows the view on a sheet and finds its
 * lower button and slider by name. The tests then read the view's signals, the frames sent, the
 * button's look or the object's level.
 */
#include "objects/buttons/CommandButtonView.h"

#include "DeviceTest.h"
#include "common/Program.h"
#include "objects/buttons/SendVelk.h"
#include "toolkit/GSlider.h"
#include "toolkit/Members.h"
#include "toolkit/MyButton.h"

#include <QTemporaryDir>
#include <QTest>

using testing::ElementsAre;

namespace {

class CommandButtonViewTest : public DeviceTest
{
protected:
    CommandButtonViewTest()
    {
        Program::mode().set(ProgramMode::Run);
        object->setSize({1500, 900});
        sheet.show();
    }
    // The mode belongs to the whole program, so it is put back for later tests.
    ~CommandButtonViewTest() override { Program::mode().set(ProgramMode::Design); }

    std::unique_ptr<SendVelk> object = make<SendVelk>();
    QWidget sheet;
    // The sheet owns the view and is declared after the object, so the view is gone before the
    // object is destroyed.
    CommandButtonView *view = new CommandButtonView(object.get(), &sheet);
    MyButton *down = view->findChild<MyButton *>("CmdDown");
    GSlider *slider = view->findChild<GSlider *>("sld1");
};

TEST_F(CommandButtonViewTest, PartsPassTheMouseToObjectAndSheet)
{
    QStringList events;
    QObject::connect(view, &ObjectView::pressed, view,
        [&](ObjectView *, Qt::MouseButton, Qt::KeyboardModifiers, const QPointF &at) {
            events += QString("pressed %1 %2").arg(at.x()).arg(at.y());
        });
    QObject::connect(view, &ObjectView::clicked, view,
        [&] { events += "clicked after " + takeSent().join(""); });
    // Ten pixels across arrive as 150, fifteen units each. At that rate 5 down gives 75, and the
    // other 450 is half the object's height.
    QTest::mouseClick(down, Qt::LeftButton, {}, {10, 5});
    EXPECT_THAT(events, ElementsAre("pressed 150 525", "clicked after *1*1*1##"));
}

TEST_F(CommandButtonViewTest, DelayedButtonStaysPressed)
{
    LetProp(object.get(), u"DelayActionDWN", 5);
    QTest::mouseClick(down, Qt::LeftButton);
    EXPECT_TRUE(down->PressedState());
    // The delay of 5 counts seconds, the clock milliseconds.
    clock.advance(5000);
    EXPECT_FALSE(down->PressedState());
}

TEST_F(CommandButtonViewTest, APhotographIsAsLargeAsItsButton)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath("photograph.png");
    ASSERT_TRUE(QImage(400, 400, QImage::Format_RGB32).save(file));
    object->setProperty("PictureDown", file);
    for (const double height : {900, 1800}) {
        object->setSize({3000, height});
        EXPECT_EQ(down->look().Picture.size(), QSize(down->height(), down->height()));
    }
}

TEST_F(CommandButtonViewTest, SliderIsFreeInRunModeOnly)
{
    QTest::keyClick(slider, Qt::Key_Right);
    EXPECT_EQ(object->level(), 30);
    Program::mode().set(ProgramMode::Design);
    QTest::keyClick(slider, Qt::Key_Right);
    EXPECT_EQ(object->level(), 30);
    EXPECT_EQ(slider->Value(), 30);
}

} // namespace
