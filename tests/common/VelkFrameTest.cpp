/*
 * Checks how a frame's text is cut into fields at "*" and into pieces at "#", and how a longer
 * text is cut into frames.
 */
#include "common/VelkFrame.h"

#include <gmock/gmock.h>

TEST(VelkFrameTest, NamesTheFieldsOfCommandsAndAnswers)
{
    const VelkFrame command("*25*32#1*31##");
    EXPECT_EQ(command.who(), u"25");
    EXPECT_EQ(command.whatPiece(0), u"32");
    EXPECT_EQ(command.whatPiece(1), u"1");
    EXPECT_EQ(command.whatPiece(2), u"");
    EXPECT_EQ(command.where(), u"31");

    const VelkFrame answer("*#4*21#2*0*0215##");
    EXPECT_EQ(answer.who(), u"#4");
    EXPECT_EQ(answer.where(), u"21#2");
    EXPECT_EQ(answer.pieces(2).value(1), u"2");
    EXPECT_EQ(answer.dimension(), u"0");
    EXPECT_EQ(answer.value(0), u"0215");
    EXPECT_EQ(answer.value(1), u"");

    EXPECT_EQ(VelkFrame("*#13**15##").where(), u"");
    // The empty field before the first star counts too: "", "#13", "" and "15".
    EXPECT_EQ(VelkFrame("*#13**15##").count(), 4);
}

TEST(VelkFrameTest, SplitsATextAsDevicesExpect)
{
    struct Case
    {
        QString text;
        QStringList frames;
    };
    // An unfinished frame is completed with "##" when a whole one precedes it, but dropped when it
    // stands alone. Surplus "#" signs before a frame are skipped.
    const Case cases[] = {
        {"*1*1*11##*1*0*12##", {"*1*1*11##", "*1*0*12##"}},
        {"*1*1*11##*1*0*12", {"*1*1*11##", "*1*0*12##"}},
        {"*1*1*11", {}},
        {"####*#*1##", {"*#*1##"}},
        {"", {}},
    };
    for (const Case &c : cases) {
        QStringList frames;
        for (const VelkFrame &frame : VelkFrame::split(c.text))
            frames.append(frame.text());
        EXPECT_EQ(frames, c.frames) << c.text.toStdString();
    }
    EXPECT_TRUE(VelkFrame::split("*#*1##").constFirst().isAccepted());
}
