#include "skin/SkinPackages.h"

#include "../FullDisk.h"
#include "common/Zip.h"
#include "skin/Skin.h"
#include "skin/SkinReader.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QDir>
#include <QTemporaryDir>

#include <sys/stat.h>

using namespace Qt::StringLiterals;

namespace {

class SkinPackagesTest : public testing::Test
{
protected:
    SkinPackagesTest()
    {
        QDir(data.path()).mkpath(u"skin"_s);
        QDir(data.path()).mkpath(u"system"_s);
        package(u"system/DEFAULT.zip"_s, "Calm", "5.0");
        EXPECT_TRUE(packages.restoreDefault());
    }
    ~SkinPackagesTest() override { Skin::active().forget(); }

    void package(const QString &name, const QByteArray &title, const QByteArray &version,
        const QByteArray &password = SkinPackagePassword,
        const QString &description = u"skin.xml"_s)
    {
        const QTemporaryDir folder;
        QFile file(folder.filePath(description));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write("<QUORVANE_SKIN><NAME>" + title + "</NAME><VERSION>" + version
            + "</VERSION><synoptic><label><DEFAULT><objectName TYPE='1'>" + title
            + "</objectName></DEFAULT></label></synoptic></QUORVANE_SKIN>");
        file.close();
        ASSERT_TRUE(
            Zip::pack(data.filePath(name), {file.fileName()}, QString::fromLatin1(password)));
    }

    /// "name the skin now has, default or own, title of the look in use"
    QString activate(QString name)
    {
        bool usedDefault = false;
        if (!packages.ActivateSkin(name, usedDefault))
            return u"failed"_s;
        QObject label;
        ApplySkinDefaults(u"//synoptic/label"_s, &label);
        return QStringList{name, usedDefault ? u"default"_s : u"own"_s, label.objectName()}.join(
            u' ');
    }

    QTemporaryDir data;
    SkinPackages packages{data.path()};
};

}

TEST_F(SkinPackagesTest, ActivatesAPackageByItsFileName)
{
    package(u"skin/Blue.ZIP"_s, "Azure", "4.2", SkinPackagePassword, u"Skin.XML"_s);
    EXPECT_EQ(activate(u"BLUE"_s), u"BLUE own Azure"_s);
    EXPECT_EQ(activate(u"calm"_s), u"Calm default Calm"_s);
}

TEST_F(SkinPackagesTest, FallsBackToTheDefaultSkinAndSaysWhy)
{
    package(u"skin/new.zip"_s, "New", "6.0");
    package(u"skin/locked.zip"_s, "Locked", "5.0", "another");
    for (const QString &name : {u"missing"_s, u"new"_s, u"locked"_s, u"../system/DEFAULT"_s}) {
        EXPECT_EQ(activate(name), u"Calm default Calm"_s) << qPrintable(name);
        EXPECT_FALSE(packages.reason().isEmpty());
    }
    EXPECT_EQ(QDir(data.filePath(u"skin"_s)).entryList(QDir::Dirs | QDir::NoDotAndDotDot),
        QStringList{u"skinw"_s});
}

TEST_F(SkinPackagesTest, KeepsThePresentSkinWhenEvenTheDefaultIsBroken)
{
    package(u"skin/Blue.zip"_s, "Azure", "5.0");
    activate(u"Blue"_s);
    QFile::remove(data.filePath(u"system/DEFAULT.zip"_s));
    EXPECT_EQ(activate(u"missing"_s), u"failed"_s);
    EXPECT_TRUE(QFile::exists(data.filePath(u"skin/skinw/skin.xml"_s)));
}

TEST_F(SkinPackagesTest, AreUnpackedOnlyWhenTheyAreNotThereAsTheyShouldBe)
{
    package(u"skin/Blue.zip"_s, "Azure", "5.0");
    const QString files[] = {
        data.filePath(u"system/skin/skin.xml"_s), data.filePath(u"skin/skinw/skin.xml"_s)};
    EXPECT_EQ(activate(u"Blue"_s), u"Blue own Azure"_s);
    const auto places = [&files] {
        std::array<struct stat, 2> found{};
        for (int i : {0, 1})
            EXPECT_EQ(stat(files[i].toUtf8().constData(), &found[i]), 0);
        return std::pair(found[0].st_ino, found[1].st_ino);
    };
    const auto before = places();
    EXPECT_TRUE(packages.restoreDefault());
    EXPECT_EQ(activate(u"Blue"_s), u"Blue own Azure"_s);
    EXPECT_EQ(places(), before);

    // A power cut leaves empty files. The user has put some folders on another disk.
    const QTemporaryDir otherDisk(u"/dev/shm/XXXXXX"_s);
    for (const QString &name : {u"temp"_s, u"skin/skinw"_s}) {
        const QString place = otherDisk.filePath(name.section(u'/', -1));
        QDir(data.filePath(name)).removeRecursively();
        QDir().mkpath(place);
        ASSERT_TRUE(QFile::link(place, data.filePath(name)));
    }
    EXPECT_EQ(activate(u"Blue"_s), u"Blue own Azure"_s);
    for (const QString &file : files)
        ASSERT_TRUE(QFile::resize(file, 0));
    EXPECT_TRUE(packages.restoreDefault());
    EXPECT_EQ(activate(u"Blue"_s), u"Blue own Azure"_s);

    // Without room for the skin of a new version that of the old one goes on.
    package(u"system/DEFAULT.zip"_s, "Calmer", "5.0");
    {
        const FullDisk disk(10);
        EXPECT_TRUE(packages.restoreDefault());
        EXPECT_EQ(activate(u"calm"_s), u"Calm default Calm"_s);
    }
    EXPECT_TRUE(packages.restoreDefault());
    EXPECT_EQ(activate(u"calmer"_s), u"Calmer default Calmer"_s);
}

TEST(DefaultSkinTest, HoldsEveryPictureThatItNames)
{
    const QTemporaryDir folder;
    const QString package =
        QCoreApplication::applicationDirPath() + "/../share/quorvane/system/DEFAULT.zip"_L1;
    ASSERT_TRUE(Zip::unpack(package, folder.path(), QString::fromLatin1(SkinPackagePassword)));
    Skin::active().read(folder.path(), folder.path());

    int pictures = 0;
    const auto expectHeight = [&](const QString &file, int height) {
        EXPECT_EQ(Skin::active().picture(file, 1).height(), height) << qPrintable(file);
        EXPECT_EQ(Skin::active().picture(file, 2).height(), 2 * height) << qPrintable(file);
        ++pictures;
    };
    const struct
    {
        QString letter;
        int height;
    } sizes[] = {{u"S"_s, 40}, {u"M"_s, 60}, {u"L"_s, 80}};
    for (const QString &key : {u"actuator"_s, u"shutter"_s, u"gateway"_s}) {
        for (const SkinValue &value : Skin::active().values(u"//synoptic/"_s + key, {})) {
            for (const auto &size : sizes) {
                if (value.type == int(SkinType::Text))
                    expectHeight(value.text + size.letter + u".gif"_s, size.height);
            }
        }
    }
    EXPECT_EQ(pictures, 3 * (4 + 6 + 4));
    for (const SkinValue &value : Skin::active().values(u"//synoptic/banner"_s, u"HOME"_s)) {
        if (value.type == int(SkinType::Picture)) {
            EXPECT_FALSE(LoadSkinPicture(value.text).isNull()) << qPrintable(value.text);
        }
    }
    Skin::active().forget();
}
