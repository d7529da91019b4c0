#include "skin/Skin.h"

#include "common/AppConfig.h"
#include "skin/SkinReader.h"
#include "skin/SkinTarget.h"
#include "skin/SkinValue.h"
#include "toolkit/MyButton.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QLabel>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// Writes down each call as "name type value < parent < grandparent < great-grandparent".
class Notes : public SkinTarget
{
public:
    bool SetProp(const SkinValue &value) override
    {
        QString note = u"%1 %2 %3"_s.arg(value.name).arg(value.type).arg(value.text);
        for (const QString &element : {value.parent, value.grandparent, value.greatGrandparent})
            note += element.isEmpty() ? QString() : u" < "_s + element;
        lines.push_back(note.toStdString());
        return true;
    }

    std::vector<std::string> lines;
};

class BannerNotes : public Notes
{
public:
    bool SetProp(const SkinValue &value) override
    {
        lines.push_back(u"%1:%2 %3 %4"_s.arg(value.objectId)
                            .arg(value.name, value.text, value.image)
                            .toStdString());
        return true;
    }
};

class SkinTest : public testing::Test
{
protected:
    SkinTest() { QDir(folder.path()).mkpath(u"default"_s); }
    ~SkinTest() override { Skin::active().forget(); }

    void write(const QString &name, const QByteArray &content)
    {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
    }

    void describe(const QByteArray &synoptic)
    {
        write(u"skin.xml"_s,
            "<QUORVANE_SKIN><NAME> Blue </NAME><VERSION>5.0</VERSION><synoptic>" + synoptic
                + "</synoptic></QUORVANE_SKIN>");
        Skin::active().read(folder.path(), folder.filePath(u"default"_s));
    }

    std::vector<std::string> valuesOf(const QString &key)
    {
        Notes notes;
        ApplySkinXml(key, &notes);
        return notes.lines;
    }

    QTemporaryDir folder;
};

}

TEST_F(SkinTest, GivesAnObjectTheValuesOfItsNodeInOrder)
{
    describe(R"(<!-- lamps --><shutter>
        <transparent_color TYPE="4">255</transparent_color><TRANSPARENT_COLOR TYPE="1">1</TRANSPARENT_COLOR>
        <STATUS_IMG><UP type="1">up</UP><DOWN TYPE="5">no</DOWN><Stop TYPE="1">stop</Stop></STATUS_IMG>
        <STOP_COMMAND><LEFT TYPE="2">100</LEFT><SENSIBLE_AREA><TOP TYPE="2">5</TOP></SENSIBLE_AREA></STOP_COMMAND>
        <MAIN><TOP TYPE="2">1</TOP><SHUTTER><TOP TYPE="2">2</TOP></SHUTTER></MAIN>
        <OTHER><TOP TYPE="2">3</TOP></OTHER></shutter>)");
    EXPECT_THAT(valuesOf(u"//synoptic/shutter"_s),
        ElementsAre("transparent_color 4 255 < shutter", "UP 1 up < STATUS_IMG < shutter",
            "Stop 1 stop < STATUS_IMG < shutter", "LEFT 2 100 < STOP_COMMAND < shutter",
            "TOP 2 5 < SENSIBLE_AREA < STOP_COMMAND < shutter",
            "TOP 2 2 < SHUTTER < MAIN < shutter"));
    EXPECT_TRUE(valuesOf(u"//synoptic/SHUTTER"_s).empty());
    EXPECT_TRUE(valuesOf(u"//synoptic/lamp"_s).empty());
}

TEST_F(SkinTest, ReachesInnerButtonsAndTheirFonts)
{
    describe(
        R"(<velk_button><UP_BUTTON><Label><X TYPE="1">no</X></Label><STDFONT><Bold TYPE="3">TRUE</Bold></STDFONT>
        <my_command_button><ForeColor TYPE="4">7</ForeColor><STDFONT><Bold TYPE="3">TRUE</Bold></STDFONT>
        </my_command_button></UP_BUTTON></velk_button>)");
    EXPECT_THAT(valuesOf(u"//synoptic/velk_button"_s),
        ElementsAre("ForeColor 4 7 < my_command_button < UP_BUTTON < velk_button",
            "Bold 3 TRUE < STDFONT < my_command_button < UP_BUTTON"));
}

TEST_F(SkinTest, ChoosesTheBannerOfTheProgramAndNumbersItsItems)
{
    describe(R"(<banner TARGET="HOME"/><BANNER target="Building"><SX_PART>
        <BACKGROUND><PICTURE TYPE="5">left.png</PICTURE></BACKGROUND>
        <OBJECT_LIST><OBJECT_1><PROPERTY_OBJECT_1><TOP TYPE="7">1</TOP></PROPERTY_OBJECT_1><ID_OBJECT>37</ID_OBJECT>
        <PROPERTY_OBJECT_2><left_alignmentoimg TYPE="6" IMAGE="SX_PART">8</left_alignmentoimg></PROPERTY_OBJECT_2>
        </OBJECT_1><OBJECT_2><PROPERTY_OBJECT_1><TOP TYPE="7">3</TOP></PROPERTY_OBJECT_1></OBJECT_2></OBJECT_LIST>
        <BACKGROUND><PICTURE TYPE="5">late.png</PICTURE></BACKGROUND></SX_PART></BANNER>)");
    BannerNotes banner;
    ApplySkinXml(u"//synoptic/banner"_s, &banner, u"BUILDING"_s);
    EXPECT_THAT(banner.lines,
        ElementsAre("0:PICTURE left.png ", "0:TOP 1 ", "37:left_alignmentoimg 8 SX_PART",
            "0:TOP 3 ", "0:PICTURE late.png "));
}

TEST_F(SkinTest, TakesNodesAndItemsOfTheBannerThatItLacksFromTheDefaultSkin)
{
    const auto banner = [](const QByteArray &picture, const QByteArray &items) {
        return "<banner TARGET=\"HOME\"><SX_PART><BACKGROUND><PICTURE TYPE=\"5\">" + picture
            + "</PICTURE></BACKGROUND><OBJECT_LIST>" + items + "</OBJECT_LIST></SX_PART></banner>";
    };
    const auto item = [](const QByteArray &id, const QByteArray &values) {
        return "<OBJECT_1><ID_OBJECT>" + id + "</ID_OBJECT><PROPERTY_OBJECT_1>" + values
            + "</PROPERTY_OBJECT_1></OBJECT_1>";
    };
    const auto bannerLines = [] {
        BannerNotes notes;
        ApplySkinXml(u"//synoptic/banner"_s, &notes, u"HOME"_s);
        return notes.lines;
    };
    write(u"default/skin.xml"_s,
        "<QUORVANE_SKIN><synoptic><lamp><MAIN><LAMP><TOP TYPE=\"2\">1</TOP></LAMP></MAIN></lamp>"
            + banner("default.png",
                item("86", "<TOP TYPE=\"7\">1</TOP><BackColor TYPE=\"4\">2</BackColor>")
                    + item("87", "<TOP TYPE=\"7\">3</TOP>"))
            + "</synoptic></QUORVANE_SKIN>");
    describe(banner("own.png", item("86", "<TOP TYPE=\"7\">4</TOP>")));
    EXPECT_THAT(bannerLines(), ElementsAre("0:PICTURE own.png ", "86:TOP 4 ", "87:TOP 3 "));
    EXPECT_THAT(valuesOf(u"//synoptic/lamp"_s), ElementsAre("TOP 2 1 < LAMP < MAIN < lamp"));
    describe("<banner TARGET=\"BUILDING\"></banner>");
    EXPECT_EQ(bannerLines().front(), "0:PICTURE default.png ");
}

TEST_F(SkinTest, TakesTheConsoleOfTheProgram)
{
    describe(
        R"(<console TARGET="HOME"><main><BACKGROUND><PICTURE TYPE="5">small</PICTURE></BACKGROUND></main></console>
        <console target="Building"><main><BACKGROUND><PICTURE TYPE="5">large</PICTURE></BACKGROUND></main></console>)");
    const QString before = std::exchange(APPConfig.Target, u"BUILDING"_s);
    EXPECT_EQ(Skin::active().window(u"//synoptic/console/main"_s).picture, u"large");
    APPConfig.Target = before;
}

TEST_F(SkinTest, SetsTheDefaultsOfAnElementByName)
{
    describe(
        R"(<label><DEFAULT><Text TYPE="1">Hall</Text><Nothing TYPE="1">x</Nothing><indent TYPE="4">12px</indent>
        <STDFONT><Bold TYPE="3">true</Bold></STDFONT></DEFAULT></label>)");
    QLabel label;
    ApplySkinDefaults(u"//synoptic/label"_s, &label);
    EXPECT_EQ(label.text(), u"Hall"_s);
    EXPECT_EQ(label.indent(), 12);
    EXPECT_TRUE(label.font().bold());

    MyButton button;
    ApplySkinDefaults(u"//synoptic/label"_s, &button);
    EXPECT_TRUE(button.look().Font.bold());
}

TEST_F(SkinTest, ReadsAValueByItsKind)
{
    const struct
    {
        QString name;
        QString text;
        int type;
        std::optional<QVariant> expected;
    } cases[] = {
        {u"Caption"_s, u"1,5"_s, 1, u"1,5"_s},
        {u"width"_s, u"100"_s, 2, 1500.0},
        {u"Left"_s, u"100"_s, 2, 100.0},
        {u"Bold"_s, u"True"_s, 3, true},
        {u"Bold"_s, u"yes"_s, 3, false},
        {u"ForeColor"_s, u"0,75"_s, 4, 0.0},
        {u"Top"_s, u"12.5"_s, 7, 187.5},
        {u"Size"_s, u"0,75"_s, 8, 0.75},
        {u"Size"_s, u"1"_s, 0, {}},
        {u"Size"_s, u"1"_s, 9, {}},
    };
    for (const auto &each : cases)
        EXPECT_EQ(skinValue(each.name, each.text, each.type), each.expected) << each.type;
}

TEST_F(SkinTest, TakesWhatItLacksFromTheDefaultSkinAndNothingFromElsewhere)
{
    const auto picture = [&](const QString &name, int width) {
        QPixmap pixmap(width, 1);
        pixmap.fill(Qt::red);
        ASSERT_TRUE(pixmap.save(folder.filePath(name), "png"));
    };
    picture(u"lampS.gif"_s, 2);
    picture(u"default/lampS.gif"_s, 3);
    picture(u"default/onlyS.gif"_s, 4);
    picture(u"default/damagedS.gif"_s, 5);
    write(u"damagedS.gif"_s, "GIF");
    describe({});
    EXPECT_EQ(LoadSkinPicture(u"LAMPs.gif"_s).width(), 2);
    EXPECT_EQ(LoadSkinPicture(u"onlyS.gif"_s).width(), 4);
    EXPECT_EQ(LoadSkinPicture(u"damagedS.gif"_s).width(), 5);
    EXPECT_EQ(
        LoadSkinPicture(u"lampS.gif"_s).cacheKey(), LoadSkinPicture(u"lampS.gif"_s).cacheKey());
    for (const QString &name :
        {u"missing.gif"_s, u"default/onlyS.gif"_s, folder.filePath(u"lampS.gif"_s)})
        EXPECT_TRUE(LoadSkinPicture(name).isNull()) << qPrintable(name);
}

TEST_F(SkinTest, GivesSharpScreensPicturesInDoubleSize)
{
    const auto picture = [&](const QString &name, int width) {
        ASSERT_TRUE(QPixmap(width, 2).save(folder.filePath(name), "png"));
    };
    picture(u"default/lampS.gif"_s, 10);
    picture(u"default/lampS@2x.gif"_s, 20);
    picture(u"default/plugS.gif"_s, 30);
    picture(u"default/plugS@2x.gif"_s, 60);
    picture(u"plugS.gif"_s, 40);
    describe({});
    const auto widths = [](const QString &name, double pixelRatio) {
        const QPixmap shown = Skin::active().picture(name, pixelRatio);
        return std::pair(shown.width(), int(shown.deviceIndependentSize().width()));
    };
    EXPECT_EQ(widths(u"lampS.gif"_s, 1), std::pair(10, 10));
    EXPECT_EQ(widths(u"lampS.gif"_s, 1.25), std::pair(20, 10));
    EXPECT_EQ(widths(u"plugS.gif"_s, 2), std::pair(40, 40))
        << "the default skin's plug is another one";
    EXPECT_EQ(widths(u"lampS.gif"_s, 1), std::pair(10, 10)) << "the sharp screen is gone";
}

TEST_F(SkinTest, KnowsWhichDescriptionsFit)
{
    const QByteArray start = "<QUORVANE_SKIN><NAME> Blue </NAME>";
    const struct
    {
        QByteArray document;
        bool fits;
    } cases[] = {
        {start + "<VERSION>5.3</VERSION></QUORVANE_SKIN>", true},
        {start + "<VERSION>4.9</VERSION></QUORVANE_SKIN>", true},
        {start + "<version>5</version></QUORVANE_SKIN>", true},
        {start + "<VERSION/></QUORVANE_SKIN>", true},
        {start + "<VERSION>6.0</VERSION></QUORVANE_SKIN>", false},
        {start + "<VERSION>5.-1</VERSION></QUORVANE_SKIN>", false},
        {start + "</QUORVANE_SKIN>", false},
        {start, false},
        {"<SKIN><VERSION>5.0</VERSION></SKIN>", false},
        {"<!DOCTYPE a [<!ENTITY x SYSTEM 'file:///etc/hostname'>]>" + start
                + "<VERSION>5.0</VERSION><a>&x;</a></QUORVANE_SKIN>",
            false},
        {start + "<VERSION>5.0</VERSION>" + QByteArray("<a>").repeated(200'000), false},
    };
    for (const auto &each : cases) {
        write(u"try.xml"_s, each.document);
        QString name;
        EXPECT_EQ(CheckSkinVersion(folder.filePath(u"try.xml"_s), name), each.fits)
            << each.document.left(200).constData();
    }
    write(u"try.xml"_s, start + "<VERSION>6.0</VERSION></QUORVANE_SKIN>");
    QString name;
    CheckSkinVersion(folder.filePath(u"try.xml"_s), name);
    EXPECT_EQ(name, u"Blue"_s);
}

TEST_F(SkinTest, ShowsTheDefaultWindowWhereOneCountsOnPicturesOfAnEarlierDefaultSkin)
{
    const auto window = [](const QByteArray &ground, const QByteArray &icon, const QByteArray &at) {
        return "<console><BACKGROUND><PICTURE TYPE=\"5\">" + ground
            + "</PICTURE></BACKGROUND><POSITION><LEFT_HIDDEN TYPE=\"6\">" + at
            + "</LEFT_HIDDEN></POSITION><OBJECT_LIST><OBJECT_1><PROPERTY_OBJECT_1>"
              "<MY_COMMAND_BUTTON><Picture TYPE=\"5\">"
            + icon
            + "</Picture></MY_COMMAND_BUTTON></PROPERTY_OBJECT_1></OBJECT_1></OBJECT_LIST>"
              "</console>";
    };
    write(u"default/skin.xml"_s,
        "<QUORVANE_SKIN><synoptic>" + window("Ground.gif", "close.gif", "1")
            + "</synoptic></QUORVANE_SKIN>");
    for (const QString &file : {u"default/Ground.gif"_s, u"default/close.gif"_s, u"own.gif"_s})
        write(file, "GIF");
    const struct
    {
        const char *ground;
        const char *icon;
        double place; ///< 1 in the default skin, 2 in the own one.
    } cases[] = {
        {"ground.gif", "Close.gif", 2},
        {"ground.gif", "earlier.gif", 1},
        {"earlier.gif", "close.gif", 1},
        {"own.gif", "missing.gif", 2},
    };
    for (const auto &[ground, icon, place] : cases) {
        describe(window(ground, icon, "2"));
        EXPECT_EQ(Skin::active().window(u"//synoptic/console"_s).hidden.x(), place)
            << ground << ", " << icon;
    }
}
