#include "common/AppConfig.h"

#include "common/Cipher.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QFile>

namespace {

using Url = std::pair<QString, QString>;

Url url(int entry)
{
    Url result("old", "old");
    APPConfig.GetURL(entry, result.first, result.second);
    return result;
}

} // namespace

TEST(AppConfigTest, ReadsTheFileThatShips)
{
    QFile file(QCoreApplication::applicationDirPath() + "/Infosw.xml");
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QString text = QString::fromLatin1(file.readAll());
    ASSERT_TRUE(ReadSoftwareInfo(VnCrypt(text, CipherKey::SoftwareInfo)));
    EXPECT_EQ(APPConfig.AppName, "Quorvane");
    EXPECT_EQ(QStringList({APPConfig.V_MAJOR, APPConfig.V_MINOR, APPConfig.V_BUILD}).join('.'),
        QUORVANE_VERSION);
    EXPECT_EQ(APPConfig.Target, QUORVANE_EDITION);
    EXPECT_NE(APPConfig.WORKING_FOLDER, "");
}

TEST(AppConfigTest, ReadsTablesInTheOrderOfTheDocument)
{
    ASSERT_TRUE(ReadSoftwareInfo(
        R"(<infosw><unknown><name>no</name></unknown><SwDetails><Name>Ab</Name></SwDetails>
        <CONFIG><COMPANY url="http://a.example">Firm</COMPANY><NETADDRESSINGNAME>2</NETADDRESSINGNAME>
        <FUNCTIONS><FUNCTION NAME="first" ID="3" MAIN_REGISTRY="key">1</FUNCTION>
        <FUNCTION ID="31" NAME="beyond">1</FUNCTION><FUNCTION ID="x" NAME="zero">none</FUNCTION></FUNCTIONS>
        <LINKS><URL SKIN_ID_REF="12">zero</URL><URL SKIN_ID_REF="37">five</URL><URL SKIN_ID_REF="12">five again</URL>
        <URL>nowhere</URL><URL SKIN_ID_REF="38">four</URL></LINKS></CONFIG></infosw>)"));
    EXPECT_EQ(APPConfig.AppName, "Ab");
    EXPECT_TRUE(APPConfig.NetAddressingName);
    EXPECT_EQ(APPConfig.GetFunctionName(0), "zero");
    EXPECT_EQ(APPConfig.GetFunctionStatus(3), 1);
    EXPECT_EQ(APPConfig.GetFunctionRegistry(3), "key");
    EXPECT_EQ(APPConfig.GetFunctionName(31), "");
    EXPECT_EQ(url(0), Url("zero", ""));
    EXPECT_EQ(url(1), Url("http://a.example", "Firm"));
    EXPECT_EQ(url(4), Url("four", ""));
    EXPECT_EQ(url(5), Url("five again", ""));
    EXPECT_EQ(url(-1), Url("", ""));
}

TEST(AppConfigTest, RefusesOtherDocumentsAndForgetsWhatItHad)
{
    for (const QString text : {"", "<a><INFOSW/></a>",
             "<INFOSW><SWDETAILS><NAME>x</NAME></SWDETAILS>", "<INFOSW/><INFOSW/>"}) {
        APPConfig.AppName = "old";
        EXPECT_FALSE(ReadSoftwareInfo(text)) << text.toStdString();
        EXPECT_EQ(APPConfig.AppName, "");
    }
}
