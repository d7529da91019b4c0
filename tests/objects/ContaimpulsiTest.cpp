/*
 * Checks how a group of pulse meters asks for its values and files the answers. The tests ask for
 * a day, month or year through RefreshData, play the meter's frames with receive and read the data
 * of the meter by its number, counted from 1. The period last asked for decides which frames
 * count, so asking comes before receiving. Values not known yet read -1 in the day and month, and
 * 0 in the months of a year.
 */
#include "objects/energy/Contaimpulsi.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

#include <random>

using ::testing::ElementsAre;
using ::testing::IsEmpty;

/// It is the fourth of May 2026, and the meter has the address 12.
class ContaimpulsiTest : public DeviceTest
{
protected:
    // Address 12 stands as 512 in the frames below.
    ContaimpulsiTest() { meters->SetInterface({.Address = 12, .Description = "House"}); }

    void beOfFamily(int family) { LetProp(meters.get(), u"TariffFamilies", family); }
    void ask(int view, const QDate &date)
    {
        // The questions are thrown away, so a later takeSent shows only what came after them.
        meters->RefreshData(1, view, date);
        takeSent();
    }
    /// Sends the bytes as a meter does: two in the first frame, three in every other one.
    QStringList packets(const QString &dimension, const QList<int> &bytes)
    {
        QStringList frames;
        // Packet 1 holds bytes 0 and 1, packet 2 bytes 2 to 4, packet 9 bytes 23 to 25. The 77
        // fills the third place of the first frame and must not turn up in the data; places past
        // the end of the list are sent as 0.
        for (int packet = 1, first = 0; first < bytes.size(); first += packet++ == 1 ? 2 : 3) {
            frames.append(QString("*#18*512*%1*%2*%3*%4*%5##")
                              .arg(dimension)
                              .arg(packet)
                              .arg(bytes[first])
                              .arg(bytes.value(first + 1))
                              .arg(packet == 1 ? 77 : bytes.value(first + 2)));
        }
        return frames;
    }

    const QDate today{2026, 5, 4};
    std::unique_ptr<Contaimpulsi> meters = make<Contaimpulsi>();
};

TEST_F(ContaimpulsiTest, AsksEachFamilyInItsWay)
{
    const QDate yesterday = today.addDays(-1);
    // The fourth of April 2025, hence 25#4 in the frames.
    const QDate lastYear = today.addMonths(-13);
    // The day view of today asks for the present value, the total and the hours, while yesterday
    // needs the hours alone. For a month, today's date asks with 53, but yesterday's asks with 52
    // and the year and month, though it lies in the same month. An unknown family such as 9 sends
    // nothing.
    const struct
    {
        int family;
        int view;
        QDate date;
        QStringList frames;
    } cases[] = {
        {1, 1, today, {"*#18*512*#1200#1*255##", "*#18*512*54##", "*18*57#5#4*512##"}},
        {2, 1, today, {"*#18*512*1130##", "*#18*512*54##", "*18*52#5#4*512##"}},
        {3, 1, today, {"*#18*512*1132##", "*#18*512*54##", "*18*52#5#4*512##"}},
        {5, 1, today, {"*#18*512*1134##", "*#18*512*54##", "*18*52#5#4*512##"}},
        {1, 1, yesterday, {"*18*57#5#3*512##"}},
        {9, 1, today, {}},
        {1, 2, today, {"*#18*512*53##", "*18*59#5*512##", "*18*58#5*512##"}},
        {2, 2, yesterday, {"*#18*512*52#26#5##", "*18*56#5*512##", "*18*53#5*512##"}},
        {1, 2, lastYear, {"*#18*512*52#25#4##", "*18*510#4*512##", "*18*58#4*512##"}},
        {2, 2, lastYear, {"*#18*512*52#25#4##", "*18*53#4*512##"}},
    };
    for (const auto &c : cases) {
        beOfFamily(c.family);
        meters->RefreshData(1, c.view, c.date);
        EXPECT_EQ(takeSent(), c.frames) << c.family << ' ' << c.view;
    }
    // The year is twelve months counted back from the date: May 2026 first, then April 2026, down
    // to June 2025.
    meters->RefreshData(1, 3, today);
    const QStringList year = takeSent();
    ASSERT_EQ(year.size(), 12);
    EXPECT_EQ(year[0], "*#18*512*53##");
    EXPECT_EQ(year[1], "*#18*512*52#26#4##");
    EXPECT_EQ(year[11], "*#18*512*52#25#6##");
    // There is no second meter and no view 4, so neither call may send a frame.
    meters->RefreshData(2, 3, today);
    meters->RefreshData(1, 4, today);
    EXPECT_THAT(sent, IsEmpty());
}

/// Whatever the order, and each one twice.
TEST_F(ContaimpulsiTest, PutsTheBytesOfASeriesTogether)
{
    std::mt19937 random(7);
    const auto number = [&random](int highest) { return int(random() % unsigned(highest + 1)); };
    for (int round = 0; round < 20; ++round) {
        // The leading 0 makes the index equal to the hour. Then come 24 hours and the two bytes of
        // the total, 27 bytes in ten packets. The values stop at 254 because 255 means no data for
        // an hour.
        QList<int> day = {0};
        QList<int> hours;
        QList<int> days;
        for (int i = 0; i < 26; ++i)
            day.append(number(254));
        for (int i = 0; i < 48; ++i)
            hours.append(number(255));
        for (int i = 0; i < 62; ++i)
            days.append(number(255));
        // Four bytes follow the 24 pairs of hours, highest first, and are the average: 0, 1, 2, 3
        // give 0x010203.
        hours.append({0, 1, 2, 3});

        // The day and the month asked for are remembered side by side, so both series can arrive
        // mixed.
        ask(1, {2026, 3, 10});
        ask(2, {2026, 3, 1});
        QStringList frames =
            packets("56#3#10", day) + packets("57#3", hours) + packets("510#3", days);
        frames += frames;
        // It has the number of a real packet but one value too few, and must not spoil that packet
        // wherever the shuffle puts it.
        frames.append("*#18*512*510#3*3*1##"); // Cut off.
        std::ranges::shuffle(frames, random);
        receive(frames.join(""));

        const MeterHistory::Month &month = *meters->GetData_M(1);
        for (int i = 1; i <= 24; ++i) {
            EXPECT_EQ(meters->GetData_D(1)->DataPoints[i], day[i]);
            // Values of two bytes come with the high one first: hour 1 is hours[0] * 256 +
            // hours[1], hour 2 takes the next pair.
            EXPECT_EQ(month.DataPointsbyH[i], hours[2 * i - 2] * 256 + hours[2 * i - 1]);
        }
        for (int i = 1; i <= 31; ++i)
            EXPECT_EQ(month.DataPointsbyD[i], days[2 * i - 2] * 256 + days[2 * i - 1]);
        EXPECT_EQ(meters->GetData_D(1)->V_Tot, day[25] * 256 + day[26]);
        EXPECT_EQ(month.V_Med, 0x010203);
    }
}

TEST_F(ContaimpulsiTest, TakesTheValuesOfTheDay)
{
    // Taken before the first question and read after later ones, so the meter has to refill this
    // object rather than replace it.
    const MeterHistory::Day &day = *meters->GetData_D(1);
    ask(1, today);
    // Packet 9 starts at byte 23, so its 5 belongs to hour 23. Slot 25 of dimension 511 is the
    // total of the day, but for today the 20 from dimension 54 stands against its 99.
    receive("*#18*512*113*1500##*#18*512*54*20##*#18*512*56#5#4*9*5*6*2##*#18*512*511#5#4*25*99##");
    EXPECT_EQ(day.V_Ist, 1500);
    EXPECT_EQ(day.V_Tot, 20) << "today's total comes by itself";
    EXPECT_EQ(day.DataPoints[23], 5);
    // The highest number of 32 bits means no data and is taken as 0.
    receive("*#18*512*54*4294967295##");
    EXPECT_EQ(day.V_Tot, 0);

    ask(1, {2026, 3, 3});
    EXPECT_EQ(day.V_Tot, -1) << "the total of another day";
    EXPECT_EQ(day.V_Ist, -1);
    EXPECT_EQ(day.DataPoints[23], -1);
    // Nothing here may be stored: today's total, another day, packets 11, -5 and 2000000000, slots
    // 2000000000 and -1, and a month with an absurd year. Such numbers must be refused before they
    // are used as an index.
    receive("*#18*512*54*20##*#18*512*511#3#4*1*7##*#18*512*56#3#3*11*1*2*3##"
            "*#18*512*511#3#3*2000000000*7##*#18*512*511#3#3*-1*7##*#18*512*56#3#3*-5*1*2*3##"
            "*#18*512*56#3#3*2000000000*1*2*3##*#18*512*52#2147483647#3*5##");
    EXPECT_EQ(day.V_Tot, -1);
    EXPECT_EQ(day.DataPoints[1], -1);
    // Packet 2 covers hours 2 to 4. The total takes its high byte from the end of packet 9 and its
    // low byte from packet 10: 2 * 256 + 255 = 767.
    receive("*#18*512*56#3#3*2*1*255*3##*#18*512*56#3#3*9*5*6*2##*#18*512*56#3#3*10*255##");
    EXPECT_EQ(day.DataPoints[3], 0) << "255: no data";
    EXPECT_EQ(day.DataPoints[4], 3);
    EXPECT_EQ(day.V_Tot, 767) << "a byte of 255 is data where the whole total isn't";
    ask(1, {2026, 3, 3});
    EXPECT_EQ(day.V_Tot, 767) << "the same day again";
    // Here both bytes of the total are 255, which does mean no data.
    receive("*#18*512*56#3#3*9*0*0*255##*#18*512*56#3#3*10*255##");
    EXPECT_EQ(day.V_Tot, 0);
    // For a past day slot 25 does set the total, unlike for today.
    receive("*#18*512*511#3#3*25*1234##");
    EXPECT_EQ(day.V_Tot, 1234);
}

TEST_F(ContaimpulsiTest, TakesTheValuesOfTheMonth)
{
    const MeterHistory::Month &month = *meters->GetData_M(1);
    beOfFamily(Contaimpulsi::Gas);
    ask(2, today);
    receive("*#18*512*53*300##");
    EXPECT_EQ(month.V_Tot, 300);
    EXPECT_EQ(month.V_Med, 75) << "four days";
    // Day 32 doesn't exist and dimension 512 speaks of April, so both are dropped; 514 with index
    // 0 goes to the first place of the days.
    receive("*#18*512*513#5*31*8##*#18*512*514#5*0*5##*#18*512*513#5*32*8##*#18*512*512#4*1*8##");
    EXPECT_EQ(month.DataPointsbyD[31], 8);
    EXPECT_EQ(month.DataPointsbyD[0], 5);
    EXPECT_EQ(month.DataPointsbyH[1], -1) << "another month";

    beOfFamily(Contaimpulsi::Energy);
    ask(2, {2026, 3, 31});
    EXPECT_EQ(month.V_Tot, -1);
    EXPECT_EQ(month.V_Med, -1);
    // Only the 900 is for March 2026: 53 speaks of the present month and 25#3 of the year before.
    // Slot 25 of the hours, dimension 512, holds the average.
    receive("*#18*512*53*300##*#18*512*52#25#3*300##*#18*512*52#26#3*900##*#18*512*512#3*25*40##");
    EXPECT_EQ(month.V_Tot, 900);
    EXPECT_EQ(month.V_Med, 40);
    // In dimension 513 the same 25 is a day of the month, so its missing value must leave the
    // average alone.
    receive("*#18*512*513#3*25*4294967295##");
    EXPECT_EQ(month.V_Med, 40) << "the 25th, not an average";
}

TEST_F(ContaimpulsiTest, KeepsEachMonthOfTheYearAskedFor)
{
    const auto &months = meters->GetData_Y(1)->DataPoints;
    receive("*#18*512*53*5##*#18*512*52#26#3*5##");
    EXPECT_EQ(months[5] + months[3], 0) << "nobody has asked";
    // The year asked for runs from April 2025 to March 2026, and each month is kept under its
    // calendar number.
    ask(3, {2026, 3, 15});
    receive("*#18*512*52#26#3*900##*#18*512*52#25#7*800##*#18*512*52#25#4*400##");
    // March 2025 is a month too early, July 2026 and the present May too late, and month 13
    // doesn't exist. None may overwrite a value kept under the same number.
    receive("*#18*512*52#25#3*1##*#18*512*52#26#7*1##*#18*512*53*1##*#18*512*52#26#13*1##");
    EXPECT_EQ(months[3], 900) << "March of the year before is another month";
    EXPECT_EQ(months[7], 800);
    EXPECT_EQ(months[4], 400);
    EXPECT_EQ(months[5], 0);
}

TEST_F(ContaimpulsiTest, HearsItsOwnMetersAlone)
{
    // Now two meters share address 12.
    meters->SetInterface({.Address = 12});
    // A load, a breaker and a meter with other addresses.
    receive("*#18*712#0*113*10##*#18*112*113*10##*#18*5012*113*10##*#1018*112*7*BAD##");
    EXPECT_EQ(meters->GetData_D(1)->V_Ist, -1);
    EXPECT_EQ(meters->GetDiagnosticValue(1), "");
    // The present value is also taken from the answer to 1130. Unlike it, the diagnosis goes to
    // both meters with the address; dimension 8 is not a diagnosis.
    receive("*#18*512*1130*250##*#1018*512*7*0003##*#1018*512*8*9##");
    EXPECT_EQ(meters->GetData_D(1)->V_Ist, 250);
    EXPECT_EQ(meters->GetData_D(2)->V_Ist, -1) << "the first with the address has the values";
    EXPECT_EQ(meters->GetDiagnosticValue(1), "0003");
    EXPECT_EQ(meters->GetDiagnosticValue(2), "0003");
    EXPECT_EQ(meters->GetDiagnosticValue(3), "");

    // A meter with address 0 is not asked, so three meters make two questions.
    meters->SetInterface({.Address = 0});
    meters->GetDiagnostic();
    EXPECT_THAT(takeSent(), ElementsAre("*#1018*512*7##", "*#1018*512*7##"));
    // Losing the gateway clears the values but keeps the meters.
    loseGateway();
    EXPECT_EQ(meters->GetData_D(1)->V_Ist, -1);
    EXPECT_EQ(meters->GetDiagnosticValue(1), "");
    EXPECT_EQ(meters->GetInterfaceNumber(), 3);
}

TEST_F(ContaimpulsiTest, KeepsThePresentValueComingWhileItIsWatched)
{
    const char *stopped = "*#18*512*1200#1*0##";
    receive(stopped);
    EXPECT_THAT(sent, IsEmpty());
    ask(1, today);
    // The day view of today began the watch, so this notice of the end is answered with a new
    // start. The return of the gateway brings the second one.
    receive(stopped);
    loseGateway();
    returnGateway();
    EXPECT_THAT(takeSent(), ElementsAre("*#18*512*#1200#1*255##", "*#18*512*#1200#1*255##"));
    receive("*#18*512*1200#1*255##*#18*512*113*1500##");
    meters->ResetAutoUpdate();
    EXPECT_EQ(meters->GetData_D(1)->V_Ist, -1) << "nobody tells when it changes";
    // The watch is over already, so a second call must not send another stop.
    meters->ResetAutoUpdate();
    EXPECT_THAT(takeSent(), ElementsAre("*#18*512*#1200#1*0##"));
    receive(stopped);
    // In the family set so far this asks nothing; Heat is asked with 1132.
    meters->RefreshV_Ist_NoElett(1);
    EXPECT_THAT(sent, IsEmpty());
    beOfFamily(Contaimpulsi::Heat);
    meters->RefreshV_Ist_NoElett(1);
    EXPECT_THAT(takeSent(), ElementsAre("*#18*512*1132##"));
}

TEST_F(ContaimpulsiTest, CopiesItsMetersWithoutTheirValues)
{
    receive("*#18*512*113*10##");
    Contaimpulsi copy;
    copy.SetInterface({.Address = 1});
    // The list replaces the meter with address 1 instead of being added to it.
    copy.setInterfaces(meters->interfaces());
    ASSERT_EQ(copy.GetInterfaceNumber(), 1);
    EXPECT_EQ(*copy.GetInterface(1), *meters->GetInterface(1));
    EXPECT_EQ(copy.GetData_D(1)->V_Ist, -1);
    EXPECT_EQ(copy.GetInterface(0), nullptr);
    // Handing an object its own list must not empty it before it is read.
    copy.setInterfaces(copy.interfaces());
    EXPECT_EQ(copy.GetInterfaceNumber(), 1);
    meters->EraseInterface();
    copy.setInterfaces(meters->interfaces());
    EXPECT_EQ(copy.GetInterfaceNumber(), 0);
}
