#include "common/Cipher.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

TEST(CipherTest, WritesWhatExistingFilesHold)
{
    const std::pair<QString, QString> cases[] = {{"abc", "302331C860"}, {"1234", "6073616231A0"},
        {"MAXFOGLI=50", "1C000A100A0B01187C67664AAE"}, {"", ""}};
    for (const auto &[text, enciphered] : cases) {
        EXPECT_EQ(CifraStringa(text, "QARVELM", "E"), enciphered);
        EXPECT_EQ(CifraStringa(enciphered.toLower(), "QARVELM", "D"), text);
    }
    EXPECT_EQ(VnCrypt(" 3023\r\n31C8 60\n", "QARVELM"), "abc");
}

TEST(CipherTest, RefusesWhatTheKeyDidNotEncipher)
{
    for (const QString text : {"302331C861", "302331C86", "302331C8 60", "302331C86G", "30", "é0"})
        EXPECT_FALSE(CifraStringa(text, "QARVELM", "D")) << text.toStdString();
    EXPECT_FALSE(CifraStringa("302331C860", "RARVELM", "D"));
    EXPECT_FALSE(CifraStringa("abc", "", "E"));
    EXPECT_FALSE(CifraStringa("", "key", "X"));
    EXPECT_EQ(VnCrypt("no cipher", "QARVELM"), "");
}
