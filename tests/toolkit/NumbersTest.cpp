#include "toolkit/Numbers.h"

#include <gmock/gmock.h>

TEST(NumbersTest, ReadsTheNumberAtTheStart)
{
    const std::pair<QString, double> cases[] = {{"12px", 12}, {"abc", 0}, {"", 0}, {"1,5", 1},
        {" - 1 2.5.7", -12.5}, {"+3", 3}, {"1E-05", 0.00001}, {"2e", 2}, {".5", 0.5}, {"&H1f", 31},
        {"&Hx", 0}, {"inf", 0}, {"nan", 0}, {"+-1", 0}, {"1e999", 0}, {"7€", 7}, {"\t\r\n8", 8}};
    for (const auto &[text, number] : cases)
        EXPECT_EQ(LeadingNumber(text), number) << text.toStdString();
}

TEST(NumbersTest, KnowsWhatIsWhollyANumber)
{
    for (const QString text : {"0", " -1.5 ", "1E3", "&HFF", ".5", "5."})
        EXPECT_TRUE(IsNumeric(text)) << text.toStdString();
    for (const QString text : {"", " ", "1 2", "1,5", "12px", "-", "infinity", "&H", "1e999", "٣"})
        EXPECT_FALSE(IsNumeric(text)) << text.toStdString();
}

TEST(NumbersTest, RoundsHalvesToTheEvenNumber)
{
    EXPECT_EQ(RoundEven(0.5), 0);
    EXPECT_EQ(RoundEven(1.5), 2);
    EXPECT_EQ(RoundEven(-2.5), -2);
    EXPECT_EQ(RoundEven(2147483647.4), 2147483647);
    EXPECT_FALSE(RoundEven(2147483647.5));
    EXPECT_FALSE(RoundEven(std::nan("")));
}

TEST(NumbersTest, WritesNumbersForFiles)
{
    const std::pair<double, QString> cases[] = {{1500, "1500"}, {-0.0, "0"}, {0.1 + 0.2, "0.3"},
        {9.75, "9.75"}, {1000000, "1000000"}, {-2147483648.0, "-2147483648"}};
    for (const auto &[number, text] : cases)
        EXPECT_EQ(NumText(number), text);
}
