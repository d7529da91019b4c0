/*
 * Checks how a lighting zone asks for its state, follows status reports, and draws itself. Reports
 * change the operation and the look together, but after a run is forgotten they leave the look
 * off. The zone's number and measures are checked without any traffic, and its view is compared
 * picture by picture.
 */
#include "objects/lighting/LMZone.h"

#include "DeviceTest.h"
#include "objects/lighting/LMZoneView.h"

using namespace Qt::StringLiterals;
using ::testing::IsEmpty;
using Operation = LMZone::Operation;

class LMZoneTest : public DeviceTest
{
protected:
    std::unique_ptr<LMZone> zone = make<LMZone>();
};

TEST_F(LMZoneTest, AsksForItsZoneAndFollowsTheReports)
{
    int step = 6;
    zone->VerStato(true, step, 3);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].Frame, "*#24*1001#4#00#0#8*17##");
    EXPECT_EQ(sent[0].TAG, "ILL,7,3");
    EXPECT_EQ(sent[0].NumQueue, 3);
    EXPECT_EQ(zone->shownPicture().look, Look::Unknown);

    // The rows build on each other: the four after the first Manual expect Manual because the zone
    // must ignore them, not because they say so.
    const struct
    {
        const char *frames;
        Operation operation;
    } cases[] = {
        {"*#24*0#8#00#1001#4*17*1##", Operation::Automatic},
        {"*#24*0#4#00#1001#4*17*0##*#24*0#4#00#1001#4*17*2##", Operation::Manual},
        {"*#24*0#8#00#1002#4*17*1##", Operation::Manual}, // Another zone.
        {"*#24*1001#4#00#0#8*17*1##", Operation::Manual}, // As in a request.
        {"*#24*0#8#00#1001#4*17*7##", Operation::Manual},
        {"*#24*0#8#00#1001#4*17*##", Operation::Manual},
        {"*#24*0#8#00#1001#4*17*6##", Operation::Modified},
        {"*#24*0#8#00#1001#4*17*0##", Operation::Stopped},
    };
    for (const auto &c : cases) {
        receive(c.frames);
        EXPECT_EQ(zone->operation(), c.operation) << c.frames;
        EXPECT_EQ(zone->shownPicture().look, Look::On) << c.frames;
    }
}

TEST_F(LMZoneTest, StaysOffUntilItsStateIsAskedFor)
{
    zone->forgetRun();
    receive("*#24*0#8#00#1001#4*17*1##");
    EXPECT_EQ(zone->shownPicture().look, Look::Off);
    loseGateway();
    EXPECT_EQ(zone->shownPicture().look, Look::Unknown);
    EXPECT_EQ(zone->operation(), Operation::Stopped);

    // With this set, asking sends nothing.
    zone->IsMasterAllarm = 1;
    int step = 0;
    zone->VerStato(true, step, 1);
    EXPECT_THAT(sent, IsEmpty()) << "a clone";
}

TEST_F(LMZoneTest, KeepsNumberAndSizeWithinBounds)
{
    // Even 256 gives 1, so a number out of range isn't pulled to the nearest limit.
    for (const int number : {0, 256, -5}) {
        zone->setConfiguratore_Z(number);
        EXPECT_EQ(zone->Configuratore_Z(), 1);
    }
    EXPECT_EQ(QSizeF(zone->Width(), zone->Height()), QSizeF(900, 600));
    // The area fills the lower right corner: 600 + 300 = 900 and 300 + 300 = 600.
    EXPECT_EQ(zone->operationArea(), QRectF(600, 300, 300, 300));
    zone->setTipoIMM(StatePicture::Large);
    EXPECT_EQ(QSizeF(zone->Width(), zone->Height()), QSizeF(1800, 1200));
}

TEST_F(LMZoneTest, ShortensANameThatIsTooLong)
{
    LMZoneView view(zone.get());
    view.resize(60, 40);
    zone->Alignment = 2;
    const auto picture = [&](const QString &name) {
        zone->Etichetta = name;
        return view.grab().toImage();
    };
    const QString name = u"Wohnzimmerlampe"_s;
    const QImage shown = picture(name);
    bool isShortened = false;
    // The place of the cut depends on the font, so every proper beginning is tried with an
    // ellipsis until one gives the same picture.
    for (int length = 1; length < name.size() && !isShortened; ++length)
        isShortened = picture(name.first(length) + u'…') == shown;
    EXPECT_TRUE(isShortened);
    // A bare ellipsis would mean that nothing of the name was left.
    EXPECT_NE(picture(u"…"_s), shown);
}
