/*
 * Presses the buttons of three adjusters through the signals of a face and moves the clock by
 * hand, to check stepping, wrapping, stopping at an end and the repeats of a held button. Values
 * carry over from one press to the next.
 */
#include "ConsolesTest.h"

#include "consoles/Adjusters.h"
#include "consoles/ConsoleFace.h"

using ::testing::ElementsAre;

TEST(AdjustersTest, StepWrapAndRepeat)
{
    ManualClock clock;
    ConsoleFace face({}, {}, nullptr);
    Adjusters adjusters(face,
        {{.label = 123, .up = 58, .down = 59, .least = 1, .greatest = 31, .name = 2232},
            {.label = 114,
                .up = 54,
                .down = 55,
                .least = 5,
                .greatest = 40,
                .name = 1507,
                .step = 0.5,
                .wraps = false},
            {.label = 149,
                .up = 24,
                .down = 25,
                .least = 1,
                .greatest = 254,
                .name = 515,
                .atRelease = true}});
    std::vector<double> set;
    QObject::connect(
        &adjusters, &Adjusters::changed, [&](int, double value) { set.push_back(value); });
    const auto press = [&](int code, int milliseconds) {
        emit face.pressed(code, 0);
        clock.advance(milliseconds);
        const size_t whileHeld = set.size();
        emit face.released(code, 0);
        // Changes come while the button is down, except for the adjuster marked atRelease: its
        // button 24 steps when let go, unless it was held long enough to repeat.
        EXPECT_EQ(set.size() > whileHeld, code == 24 && milliseconds < 400);
        return std::exchange(set, {});
    };
    EXPECT_THAT(press(59, 100), ElementsAre(31));
    // The press itself wraps from 31 to 1, and the rest of the 650 ms brings three repeats.
    EXPECT_THAT(press(58, 650), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(press(55, 100), ElementsAre()) << "it is at its end";
    EXPECT_THAT(press(54, 100), ElementsAre(5.5));
    EXPECT_THAT(press(99, 900), ElementsAre());
    EXPECT_THAT(press(24, 100), ElementsAre(2));
    EXPECT_THAT(press(24, 550), ElementsAre(3, 4));
    // The value was 4 and is pulled down to the new upper end.
    adjusters.setRange(123, 1, 3);
    EXPECT_EQ(adjusters.value(123), 3);
}
