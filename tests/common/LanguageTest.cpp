#include "common/Language.h"

#include "common/NameOrder.h"
#include "common/Program.h"
#include "common/Resource.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QFile>

namespace {
/// Others may run the same tests in the same folder at this moment.
const QString stem = QString("LanguageTest%1_").arg(QCoreApplication::applicationPid());

/// Two small libraries beside the program; afterwards the program speaks its English again.
class LanguageTest : public testing::Test
{
protected:
    void SetUp() override
    {
        write("ENG", "Language\tEnglish\nVersion\t3.01.0020\n102\tAttention\n640\tNo\n");
        write("ITA", "Language\tItaliano\r\nVersion\t3.01.0002\r\n102\tAttenzione\r\n641\tSì\r\n");
    }
    void TearDown() override
    {
        QFile::remove(path("ENG"));
        QFile::remove(path("ITA"));
        Program::ShowTextIds = false;
        LoadLangLibrary("Dravolinex_0301", {});
    }

private:
    static QString path(const QString &code)
    {
        return QCoreApplication::applicationDirPath() + "/languages/" + stem + code + ".tsv";
    }
    static void write(const QString &code, const char *table)
    {
        QFile file(path(code));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(table);
    }
};
} // namespace

TEST_F(LanguageTest, EnglishIsThereFromTheStart)
{
    EXPECT_EQ(GetLangString(102), "Attention");
    EXPECT_EQ(GetLangString(2081), "A1=%1 A2=%2 A3=%3");
    EXPECT_EQ(GetLangString(2190), "m³");
    EXPECT_EQ(GetLangString(2083), "NOSTRING");
    EXPECT_EQ(GetLangString(0), "NOSTRING");
    EXPECT_EQ(GetLangString(2375),
        "In the project there is a AC unit configuration, that is not present in your "
        "software.\n Do you want save it?");
    EXPECT_TRUE(GetLangString(2395).contains("interfaces.\n Do"));
    EXPECT_EQ(LangLibraryName(), "Dravolinex_0301ENG");
}

TEST_F(LanguageTest, TheSettingChoosesTheLibrary)
{
    struct Case
    {
        QString resClass;
        QString attention;
    };
    const Case cases[] = {
        {"ITA", "Attenzione"},
        {stem + "ITA", "Attenzione"},
        {"", "Attention"},
        {"XYZ", "Attention"},
        {"../languages/" + stem + "ITA", "Attention"},
    };
    for (const Case &c : cases) {
        EXPECT_TRUE(LoadLangLibrary(stem, c.resClass));
        EXPECT_EQ(GetLangString(102), c.attention) << c.resClass.toStdString();
    }

    QString error;
    EXPECT_FALSE(LoadLangLibrary("Missing_", "ITA", &error));
    EXPECT_EQ(error, "File Locale Language Missing_eng.dll not found");
    EXPECT_EQ(GetLangString(102), "Attention") << "a failure must keep the texts at hand";
}

TEST_F(LanguageTest, MissingTextsComeFromEnglishAlsoWithNumbersShown)
{
    ASSERT_TRUE(LoadLangLibrary(stem, "ITA"));
    EXPECT_EQ(GetLangString(641), "Sì");
    EXPECT_EQ(GetLangString(640), "No");
    Program::ShowTextIds = true;
    EXPECT_EQ(GetLangString(102), "102-Attenzione");
    EXPECT_EQ(GetLangString(640), "640-No");
    EXPECT_EQ(GetLangString(2083), "2083-NOSTRING");
}

TEST_F(LanguageTest, ListsInstalledLibraries)
{
    QStringList names;
    QStringList displayNames;
    EXPECT_TRUE(ListLangLibraries(stem, names, displayNames));
    EXPECT_EQ(names, QStringList({"", stem + "ENG", stem + "ITA"}));
    EXPECT_EQ(displayNames, QStringList({"", "English", "Italiano"}));
    EXPECT_FALSE(ListLangLibraries("Missing_", names, displayNames));
    EXPECT_EQ(names, QStringList({""}));

    EXPECT_EQ(Resource::load(stem + "ENG")->Version(), "3.1.20");
}

TEST_F(LanguageTest, NamesAreInTheOrderOfPeopleWhoSpeakIt)
{
    struct Case
    {
        QString language;
        QStringList names;
    };
    const Case cases[] = {
        {"ENG", {"Flat 02", "Flat 2", "flat 9", "Flat 10", "Hall"}},
        {"GER", {"Ofen", "Öfen", "Ost"}},
        {"SL", {"Cesta", "Čebelnjak", "Dvorana 2", "Dvorana 10"}},
        {"GRK", {"Αίθουσα 2", "Αίθουσα 10", "Έξοδος", "Ζώνη"}},
    };
    for (const Case &c : cases) {
        ASSERT_TRUE(LoadLangLibrary("Dravolinex_0301", c.language));
        QStringList names(c.names.rbegin(), c.names.rend());
        std::ranges::sort(names, NameOrder());
        EXPECT_EQ(names, c.names);
    }
}
