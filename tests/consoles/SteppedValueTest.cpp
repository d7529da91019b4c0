#include "consoles/SteppedValue.h"

#include <gmock/gmock.h>

TEST(SteppedValueTest, SendsTheLastStepOnceButNothingFromBeforeASleep)
{
    ManualClock clock;
    SteppedValue temperature(5000);
    QList<double> sent;
    const auto set = [&](double value) {
        temperature.set(value, [&](double chosen) { sent.append(chosen); });
    };
    set(20.5);
    set(21);
    clock.advance(1000);
    EXPECT_THAT(sent, testing::ElementsAre(21));

    set(21.5);
    clock.sleep(60'000);
    clock.advance(1000);
    EXPECT_EQ(sent.size(), 1);
    EXPECT_FALSE(temperature.inView());
}
