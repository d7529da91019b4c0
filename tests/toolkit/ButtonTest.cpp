#include "toolkit/ButtonPainter.h"
#include "toolkit/GSlider.h"
#include "toolkit/Members.h"
#include "toolkit/MyButton.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QPainter>
#include <QSignalSpy>
#include <QTest>
#include <QWheelEvent>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// Writes down the events of a button in their order.
class ButtonTest : public testing::Test
{
protected:
    ButtonTest()
    {
        button.resize(80, 40);
        button.show();
        QObject::connect(&button, &MyButton::pressed, &button,
            [this](Qt::MouseButton, Qt::KeyboardModifiers, QPointF at) {
                events.push_back("pressed " + std::to_string(int(at.x())));
            });
        QObject::connect(
            &button, &MyButton::released, &button, [this] { events.push_back("released"); });
        QObject::connect(
            &button, &MyButton::clicked, &button, [this] { events.push_back("clicked"); });
    }

    MyButton button;
    std::vector<std::string> events;
};

/// On white.
QImage painted(const ButtonLook &look, const QSize &size)
{
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    ButtonPainter(look).paint(painter, image.rect(), {});
    return image;
}

}

TEST_F(ButtonTest, ClicksByMouseAndKeyAlike)
{
    QTest::mouseClick(&button, Qt::LeftButton, {}, {10, 10});
    EXPECT_THAT(events, ElementsAre("pressed 10", "released", "clicked"));
    events.clear();
    QTest::keyClick(&button, Qt::Key_Space);
    EXPECT_THAT(events, ElementsAre("pressed 39", "released", "clicked"));
    events.clear();
    QTest::mousePress(&button, Qt::LeftButton, {}, {10, 10});
    QTest::mouseRelease(&button, Qt::LeftButton, {}, {200, 10});
    EXPECT_THAT(events, ElementsAre("pressed 10", "released"));
}

TEST_F(ButtonTest, ReleasesOnceWhateverEndsThePress)
{
    const std::function<void()> ends[] = {
        [this] { button.hide(); },
        [this] { button.setEnabled(false); },
    };
    for (const auto &end : ends) {
        events.clear();
        button.show();
        button.setEnabled(true);
        QTest::mousePress(&button, Qt::LeftButton, {}, {10, 10});
        end();
        QTest::mouseRelease(&button, Qt::LeftButton, {}, {10, 10});
        EXPECT_THAT(events, ElementsAre("pressed 10", "released"));
    }
}

TEST_F(ButtonTest, StaysPressedInHoldModeAndTurnsOverAsASwitch)
{
    button.HoldMode = 1;
    QTest::mouseClick(&button, Qt::LeftButton);
    EXPECT_TRUE(button.PressedState());
    EXPECT_TRUE(LetProp(&button, u"pressedstate", false));
    EXPECT_FALSE(button.PressedState());

    button.AppearanceMode = 1;
    bool told = false;
    QObject::connect(&button, &MyButton::clicked, &button, [&] { told = button.ToggleValue(); });
    QTest::mouseClick(&button, Qt::LeftButton);
    EXPECT_TRUE(told);
}

TEST_F(ButtonTest, ChangesItsLookByName)
{
    EXPECT_TRUE(LetProp(&button, u"caption", u"Hall"_s));
    EXPECT_TRUE(LetProp(&button, u"Look.ForeColor", 255.0));
    EXPECT_TRUE(LetProp(&button, u"Look.Font.Bold", true));
    EXPECT_TRUE(LetProp(&button, u"Width", 1500.0));
    EXPECT_EQ(button.look().Caption, u"Hall"_s);
    EXPECT_EQ(button.look().ForeColor, 255);
    EXPECT_TRUE(button.look().Font.bold());
    EXPECT_EQ(button.width(), 100);
}

TEST_F(ButtonTest, KeepsItsOwnColoursUnlessASkinNamesOthers)
{
    const struct
    {
        const char *colour; ///< Stored as blue, green, red.
        int value;
        QRgb pressed;
        QRgb edge; ///< Its pixels have something of the face.
    } cases[] = {
        {"BackColor", 0xFFFFFF, 0xFFD6D6D6, 0xFFBABABA},
        {"BackColor", 0x0000FF, 0xFFD60000, 0xFFBA0000},
        {"Backdown", 0xF5C39C, 0xFF9CC3F5, 0xFF88A9D5},
        {"BorderColor", 0x96887A, 0xFF9CC3F5, 0xFF8396AE},
    };
    button.setPressedState(true);
    for (const auto &[colour, value, pressed, edge] : cases) {
        LetProp(&button, "Look."_L1 + colour, value);
        const QImage shown = button.grab().toImage();
        EXPECT_EQ(shown.pixel(10, 20), pressed) << colour << value;
        EXPECT_EQ(shown.pixel(40, 1), edge) << colour << value;
    }
}

TEST_F(ButtonTest, KeepsItsPictureFreeOfALongCaption)
{
    ButtonLook look;
    look.Picture = QPixmap(30, 30);
    look.Picture.fill(Qt::red);
    look.PicturePosition = 3; // In the middle of the left side.
    const auto paint = [&look](const QString &caption) {
        look.Caption = caption;
        return painted(look, {200, 50}).copy(0, 0, 38, 50);
    };
    EXPECT_EQ(paint(u"Stop watching the whole plant"_s), paint({}));
}

TEST_F(ButtonTest, KeepsRoomForItsPicture)
{
    ButtonLook look;
    look.Picture = QPixmap(80, 24);
    look.Picture.fill(Qt::red);
    const auto picture = [&look] {
        const QImage image = painted(look, {80, 24});
        int height = 0;
        for (int y = 0; y < image.height(); ++y)
            height += image.pixelColor(40, y) == Qt::red;
        return height;
    };
    look.ButtonStyle = ButtonLook::Form;
    EXPECT_EQ(picture(), 24) << "it is the whole button";
    look.PicturePosition = 1;
    look.Picture = look.Picture.copy(0, 0, 60, 12);
    EXPECT_EQ(picture(), 12);
    look.PicturePosition = 4;
    look.ButtonStyle = ButtonLook::Flat;
    look.Caption = u"Garage"_s;
    look.Font.setPointSize(20);
    EXPECT_GE(picture(), 8);
    look.Caption = u"Switch everything off"_s;
    EXPECT_GE(ButtonPainter(look).captionSize({100, 40}), 7) << "the picture gives way";
}

TEST_F(ButtonTest, ShowsEveryEffectOfACaptionOnWhiteToo)
{
    ButtonLook look;
    look.BackColor = 0xFFFFFF;
    look.Caption = u"Garage"_s;
    QList<QImage> seen;
    for (const int effect :
        {ButtonLook::Plain, ButtonLook::Shaded, ButtonLook::Raised, ButtonLook::Sunken}) {
        look.CaptionEffect = effect;
        const QImage image = painted(look, {80, 24});
        EXPECT_NE(image, seen.value(0)) << effect;
        seen.append(image);
    }
}

TEST(SliderTest, TellsOnlyWhatTheUserSets)
{
    GSlider slider;
    slider.resize(200, 30);
    slider.show();
    QSignalSpy changed(&slider, &GSlider::changed);
    slider.setRange(20, 100, 10);
    slider.setValue(64);
    EXPECT_EQ(slider.Value(), 60);
    EXPECT_TRUE(changed.isEmpty());

    QTest::mousePress(&slider, Qt::LeftButton, {}, {100, 15});
    EXPECT_EQ(slider.Value(), 60);
    QTest::mouseMove(&slider, {5, 15});
    QTest::mouseRelease(&slider, Qt::LeftButton, {}, {5, 15});
    QTest::keyClick(&slider, Qt::Key_Right);
    ASSERT_EQ(changed.size(), 2);
    EXPECT_EQ(changed[0][0], 20);
    EXPECT_EQ(changed[1][0], 30);
}

TEST(SliderTest, BelongsToTheHandThatHoldsIt)
{
    GSlider slider;
    slider.resize(200, 30);
    slider.show();
    const QPoint handle(100, 15);
    const struct
    {
        QPoint to;
        int reported; ///< While it is held.
        int shown;
        QList<QVariantList> told;
    } cases[] = {
        {{195, 15}, 30, 100, {{100.0}}}, {handle, 30, 30, {}},
        {{195, 15}, 100, 100, {}}, // Somebody else has set the same.
    };
    for (const auto &c : cases) {
        slider.setValue(50);
        QSignalSpy changed(&slider, &GSlider::changed);
        QTest::mousePress(&slider, Qt::LeftButton, {}, handle);
        QTest::mouseMove(&slider, c.to);
        slider.setValue(c.reported);
        EXPECT_EQ(slider.Value(), c.to == handle ? 50 : 100);
        QTest::mouseRelease(&slider, Qt::LeftButton, {}, c.to);
        EXPECT_EQ(slider.Value(), c.shown);
        EXPECT_EQ(changed, c.told);
    }
    QSignalSpy changed(&slider, &GSlider::changed);
    QSignalSpy released(&slider, &GSlider::released);
    QTest::mousePress(&slider, Qt::LeftButton, {}, {5, 15});
    slider.setEnabled(false);
    EXPECT_EQ(slider.Value(), 100) << "its device is gone";
    EXPECT_EQ(released.size(), 1);
    slider.setValue(20);
    EXPECT_EQ(slider.Value(), 20);
    EXPECT_TRUE(changed.isEmpty());
}

TEST(SliderTest, GoesAsFarAsTheWheelHasTurned)
{
    const struct
    {
        QList<int> turned; ///< A whole step is 120.
        int value;
    } cases[] = {{{120}, 51}, {{360}, 53}, {{15, 15, 15, 15, 15, 15, 15}, 50},
        {{40, 40, 40, 40}, 51}, {{100, -100, -20}, 49}, {{-60, 0, -60}, 49}};
    for (const auto &[turned, value] : cases) {
        GSlider slider;
        slider.setValue(50);
        QSignalSpy changed(&slider, &GSlider::changed);
        for (const int part : turned) {
            QWheelEvent event({10, 10}, {10, 10}, {}, {0, part}, {}, {}, Qt::NoScrollPhase, false);
            QApplication::sendEvent(&slider, &event);
        }
        EXPECT_EQ(slider.Value(), value);
        EXPECT_EQ(changed.size(), value != 50);
    }
}

TEST(SliderTest, KeepsItsValueWithoutAWayToMove)
{
    GSlider slider;
    slider.show();
    slider.setValue(60);
    QWheelEvent sideways({10, 10}, {10, 10}, {}, {120, 0}, {}, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(&slider, &sideways);
    EXPECT_EQ(slider.Value(), 60);
    for (const QSize size : {QSize(24, 20), QSize(20, 20), QSize(3, 2)}) {
        slider.resize(size);
        QTest::mouseClick(&slider, Qt::LeftButton, {}, {2, 1});
        EXPECT_EQ(slider.Value(), 60) << size.width();
    }
}
