/*
 * Moves a shutter object by bus frames and by clicks on its picture. Reports set its status, which
 * in turn signals changes and raises or clears alarms. Clicks are matched against areas given in
 * percent of a surrounding area, and the same percentages decide how much room the picture and its
 * stop button get.
 */
#include "objects/actuators/MovimentatoreQBL30.h"

#include "DeviceTest.h"
#include "skin/SkinValue.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class MovimentatoreQBL30Test : public DeviceTest
{
protected:
    MovimentatoreQBL30Test()
    {
        LetProp(shutter.get(), u"Configuratore_A", 1);
        LetProp(shutter.get(), u"Configuratore_PL", 5);
        setArea("SENSIBLE_AREA_OPEN", "MAIN", 0, 0, 100, 50);
        setArea("SENSIBLE_AREA_CLOSE", "MAIN", 0, 50, 100, 50);
    }

    // The percentages refer to the area named by around, so areas can be nested: a part of the
    // stop button, which is itself placed against the shutter.
    void setArea(
        const QString &area, const QString &around, int left, int top, int width, int height)
    {
        const std::pair<const char *, int> edges[] = {
            {"LEFT", left}, {"TOP", top}, {"WIDTH", width}, {"HEIGHT", height}};
        for (const auto &[edge, percent] : edges)
            EXPECT_TRUE(shutter->SetProp({edge, 2, QString::number(percent), area, around}));
        shutter->setWidth(0); // Lays it out again.
    }
    void click(int x, int y)
    {
        // The object takes positions in twips, while the tests think in pixels.
        shutter->press(QPointF(x, y) * TwipsPerPixel);
        shutter->release(QPointF(x, y) * TwipsPerPixel);
    }

    std::unique_ptr<MovimentatoreQBL30> shutter = make<MovimentatoreQBL30>();
};

TEST_F(MovimentatoreQBL30Test, FollowsItsMotor)
{
    QList<int> states;
    QObject::connect(
        shutter.get(), &Actuator::ChangeStato, [&](int state) { states.append(state); });
    receive("*2*1*15##*2*1*15##");
    EXPECT_EQ(shutter->Status(), MovimentatoreQBL30::Up);
    receive("*2*2*15##");
    EXPECT_EQ(shutter->Status(), MovimentatoreQBL30::Stopped) << "it stops before it turns round";
    receive("*2*2*15##*2*0*15##*2*0*15##");
    EXPECT_EQ(shutter->Status(), MovimentatoreQBL30::Stopped);
    // The repeated up is signalled once, as 1. Down during up gives 4 first, and the next down
    // gives 2. Both stop frames are signalled, hence the two 4s at the end.
    EXPECT_THAT(states, ElementsAre(1, 4, 2, 4, 4));

    loseGateway();
    EXPECT_EQ(shutter->Status(), MovimentatoreQBL30::Unknown);
    // A frame for the whole of room 1 reaches point 15 too.
    receive("*2*1*1##");
    EXPECT_EQ(shutter->Status(), MovimentatoreQBL30::Up);
    shutter->forgetRun();
    EXPECT_EQ(shutter->Status(), MovimentatoreQBL30::Stopped);
}

TEST_F(MovimentatoreQBL30Test, RaisesTheAlarmsOfItsStates)
{
    LetProp(shutter.get(), u"AllarmSU", true);
    LetProp(shutter.get(), u"AllarmSTOP", true);
    receive("*2*1*15##*2*0*15##*2*2*15##");
    // The old alarm is cleared before the new one is raised, and the clearing carries the new
    // state. Down has no alarm set, so nothing is left at the end.
    EXPECT_THAT(takeAlarms(), ElementsAre("+up: UP", "-up: STOP", "+stop: STOP", "-stop: DOWN"));
    EXPECT_FALSE(shutter->IsAllarmed());
}

TEST_F(MovimentatoreQBL30Test, SendsByTheAreasOfItsPicture)
{
    // The button starts at 100 percent of a 40 pixel picture and is half as wide, so the object
    // grows to 60 pixels.
    setArea("STOP_COMMAND", "SHUTTER", 100, 0, 50, 100);
    // Half of the 20 pixel button reacts, from 40 to 50: a click at 45 stops and one at 55 does
    // nothing.
    setArea("SENSIBLE_AREA", "STOP_COMMAND", 0, 0, 50, 100);
    EXPECT_EQ(shutter->Width(), toTwips(60));
    EXPECT_EQ(shutter->Height(), toTwips(40));

    struct Case
    {
        int x;
        int y;
        QStringList frames;
    };
    const Case cases[] = {
        {20, 10, {"*2*1*15##"}}, {20, 30, {"*2*2*15##"}}, {20, 20, {}}, // On the edge of both.
        {45, 10, {"*2*0*15##"}}, {55, 10, {}}, // The insensitive half of the stop button.
    };
    for (const Case &c : cases) {
        click(c.x, c.y);
        EXPECT_EQ(takeSent(), c.frames) << c.x << "," << c.y;
    }
    shutter->setAzionabile(false);
    // Without operation the stop button goes, and with it the extra width.
    EXPECT_EQ(shutter->Width(), toTwips(40));
    click(20, 10);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(MovimentatoreQBL30Test, MakesRoomForTheStopButton)
{
    struct Case
    {
        int size;
        int left;
        int width;
        QRectF picture;
        QRectF stop;
    };
    // One line high in pixels; the free one is 100 wide.
    const Case cases[] = {
        {2, 100, 25, {0, 0, 60, 60}, {60, 0, 15, 60}},
        {1, -25, 25, {10, 0, 40, 40}, {0, 0, 10, 40}},
        {1, 0, 50, {0, 0, 40, 40}, {0, 0, 20, 40}},
        {4, 100, 25, {0, 0, 80, 100}, {80, 0, 20, 100}},
        {4, 0, 25, {0, 0, 100, 100}, {0, 0, 20, 100}},
    };
    const auto inPixels = [](const QRectF &rect) {
        return QRectF(rect.topLeft() / TwipsPerPixel, rect.size() / TwipsPerPixel);
    };
    for (const Case &c : cases) {
        shutter->setTipoIMM(c.size);
        setArea("STOP_COMMAND", "SHUTTER", c.left, 0, c.width, 100);
        // This must come last, because setArea sets the width to 0. The fixed sizes aren't changed
        // by it.
        shutter->setSize({toTwips(100), toTwips(100)});
        EXPECT_EQ(inPixels(shutter->pictureArea()), c.picture) << c.size << " " << c.left;
        EXPECT_EQ(inPixels(shutter->stopButton()), c.stop) << c.size << " " << c.left;
    }
}
