/*
 * Checks the state that two simple objects show: a camera follows the connection of its gateway,
 * and a launcher turns the state set on it into a picture.
 */
#include "objects/household/CameraLNK.h"
#include "objects/household/Launcher.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

class HouseholdTest : public DeviceTest
{
};

TEST_F(HouseholdTest, CamerasShowWhetherTheirGatewayIsThere)
{
    const auto camera = make<CameraLNK>();
    // Opening the connection isn't enough; the status stays 0 until there is news of the gateway.
    EXPECT_EQ(camera->Status(), 0);
    qbl->Upd_WSStato(0, gateway, {}, 1);
    EXPECT_EQ(camera->Status(), 1);
    camera->CleanUPData();
    EXPECT_EQ(camera->Status(), 1);
    loseGateway();
    EXPECT_EQ(camera->Status(), 2);
    camera->forgetRun();
    EXPECT_EQ(camera->Status(), 0);

    LetProp(camera.get(), u"ADDTelecamera", 99);
    // Both 100 and -1 are refused and leave the 99.
    LetProp(camera.get(), u"ADDTelecamera", 100);
    LetProp(camera.get(), u"ADDTelecamera", -1);
    EXPECT_EQ(camera->ADDTelecamera(), 99);
}

TEST_F(HouseholdTest, LaunchersShowWhetherARunLasts)
{
    Launcher launcher;
    launcher.SetState(1);
    EXPECT_EQ(launcher.shownPicture().look, Look::On);
    EXPECT_TRUE(launcher.isActive());
    launcher.SetState(2);
    EXPECT_EQ(launcher.shownPicture().look, Look::Unknown);
    launcher.SetState(0);
    EXPECT_EQ(launcher.shownPicture().look, Look::Off);
}
