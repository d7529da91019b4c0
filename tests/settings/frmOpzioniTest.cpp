#include "settings/frmOpzioni.h"

#include "../MessageTest.h"
#include "../OwnHome.h"
#include "../WaitUntil.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/ProgramSettings.h"
#include "common/Zip.h"
#include "settings/frmOptRunTime.h"
#include "skin/Skin.h"

#include <QCheckBox>
#include <QComboBox>
#include <QFile>
#include <QLabel>
#include <QPushButton>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A user with the default skin and another one.
class frmOpzioniTest : public MessageTest
{
protected:
    frmOpzioniTest()
    {
        package(u"/system/DEFAULT.zip"_s, "Calm");
        package(u"/skin/Night.zip"_s, "Dark nights");
        EXPECT_TRUE(SkinPackages(DataFolder()).restoreDefault());
        ReadProgramSettings();
        ProgramSettings::skindefault = u"Calm"_s;
    }
    ~frmOpzioniTest() override
    {
        DialogAnswers::folder = nullptr;
        DialogAnswers::file = nullptr;
        QFile::remove(ProgramIniFile());
        ReadProgramSettings();
        Skin::active().forget();
    }

    static void package(const QString &name, const QByteArray &title)
    {
        const QTemporaryDir folder;
        QFile file(folder.filePath(u"skin.xml"_s));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write("<QUORVANE_SKIN><NAME>" + title
            + "</NAME><VERSION>5.0</VERSION><synoptic/></QUORVANE_SKIN>");
        file.close();
        QFile::remove(DataFolder() + name);
        ASSERT_TRUE(Zip::pack(
            DataFolder() + name, {file.fileName()}, QLatin1StringView(SkinPackagePassword)));
    }
    static QString inFile(const QString &key)
    {
        return ReadIni(ProgramIniFile(), u"Generale"_s, key);
    }
    void open()
    {
        dialog.emplace(SheetSizeSelector::Surroundings{QSize(8, 50), 60});
        dialog->show();
    }
    QComboBox &list(const QString &name) const { return *dialog->findChild<QComboBox *>(name); }

    OwnHome home;
    std::optional<frmOpzioni> dialog;
};

TEST_F(frmOpzioniTest, StoresWhatWasChangedAndTellsIt)
{
    ProgramSettings::GridWidth = 12; // The list doesn't have it.
    open();
    dialog->findChild<QCheckBox *>(u"chkVediGrid"_s)->click();
    list(u"cmbDimArea"_s).setCurrentIndex(2);
    DialogAnswers::folder = [](const QString &, const QString &) { return u"/tmp"_s; };
    dialog->findChild<QPushButton *>(u"cmdChangeFolder"_s)->click();
    dialog->accept();
    EXPECT_TRUE(ProgramSettings::VediGriglia) << "Only storing changes it.";
    EXPECT_THAT(StoreProgramSettings(dialog->values()),
        ElementsAre(u"VediGriglia"_s, u"FolderMovie"_s, u"TipoAreaPredef"_s, u"W_AreaPredef"_s,
            u"H_AreaPredef"_s));
    EXPECT_EQ(ProgramSettings::GridWidth, 12);
    EXPECT_EQ(ProgramSettings::W_AreaPredef, 1024);
    EXPECT_EQ(inFile(u"VediGriglia"_s), u"0");
    EXPECT_EQ(inFile(u"foldermovie"_s), u"/tmp");
    EXPECT_THAT(StoreProgramSettings(dialog->values()), IsEmpty());
    EXPECT_THAT(messages, IsEmpty());

    // A folder in place of the file keeps everybody from writing it.
    QFile::remove(ProgramIniFile());
    QDir().mkpath(ProgramIniFile());
    StoreProgramSettings(dialog->values());
    EXPECT_THAT(messages, ElementsAre(GetLangString(812) + u'\n' + ProgramIniFile()));
    QDir().rmdir(ProgramIniFile());
}

TEST_F(frmOpzioniTest, ActivatesAnotherSkinWhenTheUserIsSure)
{
    open();
    QComboBox &skins = list(u"cmbSkin"_s);
    EXPECT_EQ(skins.currentText(), u"Calm");
    skins.setCurrentText(u"Dark nights"_s);
    answer = AnswerNo;
    dialog->accept();
    EXPECT_TRUE(dialog->isVisible());
    EXPECT_EQ(dialog->values()[u"skindefault"_s], u"Calm"_s);
    answer = AnswerYes;
    dialog->accept();
    EXPECT_FALSE(dialog->isVisible());
    EXPECT_THAT(StoreProgramSettings(dialog->values()), ElementsAre(u"skindefault"_s));
    EXPECT_EQ(inFile(u"skindefault"_s), u"Night");

    // Gone since it was listed.
    ProgramSettings::skindefault = u"Calm"_s;
    open();
    list(u"cmbSkin"_s).setCurrentText(u"Dark nights"_s);
    QFile::remove(DataFolder() + "/skin/Night.zip"_L1);
    messages.clear();
    dialog->accept();
    EXPECT_THAT(messages, ElementsAre(GetLangString(1542), GetLangString(1541)));
    EXPECT_EQ(dialog->values()[u"skindefault"_s], u"Calm"_s);
}

TEST_F(frmOpzioniTest, TheSoundOfAlarmsIsChosenInARun)
{
    Program::mode().set(ProgramMode::Run);
    frmOptRunTime options;
    options.show();
    EXPECT_EQ(options.findChild<QLabel *>(u"lblWav"_s)->text(), GetLangString(188));
    const QTemporaryDir folder;
    const QString bell = folder.filePath(u"bell.wav"_s);
    DialogAnswers::file = [&bell](const FileDialog &, bool) { return bell; };
    const auto *const reader = options.findChild<SoundReader *>();
    const auto change = [&] {
        options.findChild<QPushButton *>(u"cmdChangeFolder"_s)->click();
        EXPECT_TRUE(waitUntil([&] { return !reader->isReading(); }));
    };
    change();
    EXPECT_THAT(messages, ElementsAre(GetLangString(423))) << "nothing that can be played";
    EXPECT_EQ(options.findChild<QLabel *>(u"lblWav"_s)->text(), GetLangString(188));
    ASSERT_TRUE(QFile::copy(u":/sounds/alarm.wav"_s, bell));
    change();
    options.reject();
    EXPECT_EQ(ProgramSettings::WavAllarm, u"");
    options.show();
    options.accept();
    EXPECT_EQ(inFile(u"WavAllarm"_s), bell);

    options.show();
    Program::mode().set(ProgramMode::Design);
    EXPECT_FALSE(options.isVisible());
}

} // namespace
