#include "consoles/breakers/BreakerTexts.h"

#include "../objects/DeviceTest.h"
#include "objects/energy/StopGo.h"

using namespace Qt::StringLiterals;

class BreakerTextsTest : public DeviceTest
{
protected:
    void setType(StopGo::Type type) { breaker->setProperty("StopGoType", type); }
    void tell(int dimension, const QString &value)
    {
        receive(u"*#18*10*%1*%2##"_s.arg(dimension).arg(value));
    }
    /// "Switch=Open S/C, Voltage output=Present"; without the headings.
    static QString written(const QList<QStringList> &rows)
    {
        // The first row holds the headings and is skipped. In the others the first cell is the
        // name and the rest is joined with blanks, so the cells Open and S/C give "Switch=Open
        // S/C"; trimming removes what empty cells leave at the ends.
        QStringList lines;
        for (const QStringList &row : rows.sliced(1))
            lines.append(row[0] + u'=' + row.sliced(1).join(u' ').trimmed());
        return lines.join(u", "_s);
    }

    std::unique_ptr<StopGo> breaker = make<StopGo>();
};

TEST_F(BreakerTextsTest, TellTheStateOfEachPart)
{
    // The digits may be fewer than the 13 of the longest case; a single 0 is enough to make every
    // part known. A 1 in front doesn't mean open by itself: 1000 still reads Closed.
    const struct
    {
        StopGo::Type type;
        const char *bits;
        const char *text;
    } cases[] = {
        {StopGo::Basic, "",
            "Switch=??, Automatic rearmament=??, Voltage output=??, voltage input=??"},
        {StopGo::Basic, "0",
            "Switch=Closed, Automatic rearmament=Enabled, Voltage output=Present, "
            "voltage input=Present"},
        {StopGo::Basic, "1100010001001",
            "Switch=Open S/C, Automatic rearmament=Disabled, Voltage output=Absent, "
            "voltage input=Absent"},
        {StopGo::SelfTesting, "100001010001",
            "Switch=Open Ground, Automatic rearmament=Enabled, Autotest=Disabled, "
            "Voltage output=Absent, voltage input=Present"},
        {StopGo::Adjustable, "100100001",
            "Switch=Open Vmax, Automatic rearmament=Enabled, check system=Disabled, "
            "Voltage output=Present, voltage input=Present"},
        {StopGo::Adjustable, "1000",
            "Switch=Closed, Automatic rearmament=Enabled, check system=Enabled, "
            "Voltage output=Present, voltage input=Present"},
        {StopGo::Basic, "111001",
            "Switch=Open S/C, Automatic rearmament=Enabled, Voltage output=Present, "
            "voltage input=Present"},
    };
    for (const auto &[type, bits, text] : cases) {
        setType(type);
        // Without digits no frame is sent and the state stays unknown. That case has to come
        // first, since nothing takes a received state back.
        if (*bits)
            tell(250, QLatin1StringView(bits));
        EXPECT_EQ(written(stateTexts(*breaker)), text) << bits;
    }
}

TEST_F(BreakerTextsTest, TellWhatWasCountedAndMeasured)
{
    setType(StopGo::SelfTesting);
    EXPECT_EQ(written(counterTexts(*breaker)),
        "Closing working=??, Opening working=??, Short-circuit fault=??, Earth fault=??, "
        "Locked device=??, Autotest=??");
    tell(24, u"0"_s);
    tell(25, u"12"_s);
    tell(210, u"3"_s);
    EXPECT_EQ(written(counterTexts(*breaker)),
        "Closing working=0, Opening working=12, Short-circuit fault=??, Earth fault=??, "
        "Locked device=??, Autotest=3");
    setType(StopGo::Adjustable);
    tell(28, u"1"_s);
    tell(29, u"2"_s);
    // The type decides which counters are listed: Locked device now comes last, after Max voltage
    // exceeded, where the self-testing breaker ended with Autotest.
    EXPECT_TRUE(
        written(counterTexts(*breaker)).endsWith(", Max voltage exceeded=1, Locked device=2"));

    // Short-circuit values count tenths of an ohm, so 25 is 2.5 Ω, and values to ground count tens
    // of kΩ, so 12 is 120 kΩ. The ends 0 and 255 are written as below or above the measured range.
    // With -1 nothing is sent, so that case stands first.
    const struct
    {
        int shortCircuit;
        int toGround;
        const char *text;
    } cases[] = {
        {-1, -1, "Short-Circuit=??, To ground=??"},
        {0, 0, "Short-Circuit=<1 Ω, To ground=<50 kΩ"},
        {25, 12, "Short-Circuit=2.5 Ω, To ground=120 kΩ"},
        {30, 38, "Short-Circuit=3 Ω, To ground=380 kΩ"},
        {255, 255, "Short-Circuit=>4 Ω, To ground=>400 kΩ"},
    };
    for (const auto &[shortCircuit, toGround, text] : cases) {
        if (shortCircuit >= 0) {
            tell(22, QString::number(shortCircuit));
            tell(23, QString::number(toGround));
        }
        EXPECT_EQ(written(resistanceTexts(*breaker)), text);
    }
}
