#include "protocol/SessionOpening.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using Outcome = SessionOpening::Outcome;

TEST(SessionOpeningTest, ProvesThePasswordWithAKeyedHashOfTheChallenge)
{
    SessionOpening opening(u"M"_s, u"12345"_s);
    EXPECT_EQ(opening.frameReceived(u"*#*1##"_s).reply, u"*#*2*M##");
    // printf 00112233445566778899aabbccddeeff | openssl dgst -sha256 -hmac 12345
    EXPECT_EQ(opening.frameReceived(u"*#*3*00112233445566778899aabbccddeeff##"_s).reply,
        u"*#*4*356c571e4cddb6000e4b986f4b0ad5efacf02c913a5dc20ec297984a688a32ec##");
    EXPECT_EQ(opening.frameReceived(u"*#*1##"_s).outcome, Outcome::Open);
}

TEST(SessionOpeningTest, TellsAWrongPasswordFromARefusal)
{
    const QString ready = u"*#*1##"_s;
    const QString refused = u"*#*0##"_s;
    const QString challenge = u"*#*3*00112233445566778899aabbccddeeff##"_s;
    const struct
    {
        QStringList frames;
        Outcome outcome;
    } cases[] = {
        {{refused}, Outcome::Refused},
        {{challenge}, Outcome::Refused},
        {{ready, refused}, Outcome::Refused},
        {{ready, u"*#*3*12##"_s}, Outcome::Refused},
        {{ready, ready}, Outcome::Open},
        {{ready, challenge, refused}, Outcome::WrongPassword},
        {{ready, challenge, challenge}, Outcome::Refused},
    };
    for (const auto &[frames, outcome] : cases) {
        SessionOpening opening(u"0"_s, u"12345"_s);
        Outcome last = Outcome::Pending;
        for (const QString &frame : frames)
            last = opening.frameReceived(frame).outcome;
        EXPECT_EQ(last, outcome) << qPrintable(frames.join(u' '));
    }
}
