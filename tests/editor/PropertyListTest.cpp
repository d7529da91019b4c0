#include "editor/PropertyEdit.h"

#include "../MessageTest.h"
#include "../OwnHome.h"
#include "common/Language.h"
#include "common/OtherPrograms.h"
#include "common/ProgramSettings.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "project/Project.h"
#include "project/ProjectWriter.h"
#include "toolkit/Members.h"

#include <gmock/gmock.h>

#include <QImage>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;
using Editor = PropertyModel::Editor;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

/// A project with objects whose rows are read and changed as by the property windows.
class PropertyListTest : public MessageTest
{
protected:
    SheetObject &add(const char *kind, const QVariantMap &properties = {})
    {
        for (const ObjectKind &known : ObjectKind::all()) {
            if (qstrcmp(known.className(), kind) != 0)
                continue;
            SheetObject *const object = known.maker.create(nullptr);
            sheet.add(object);
            for (auto property = properties.begin(); property != properties.end(); ++property)
                EXPECT_TRUE(LetProp(object, property.key(), *property))
                    << qPrintable(property.key());
            return *object;
        }
        throw std::invalid_argument(kind);
    }

    void show(const Targets &targets) { model.setRows(propertyList(targets, project)); }
    bool isEnabled(const char *name) const { return model.row(QString(name))->enabled; }
    QString caption(const char *name) const { return model.row(QString(name))->caption; }
    QString shown(const char *name) const { return model.indexOf(name).data().toString(); }

    void edit(const Targets &targets, const char *name, const QVariant &value)
    {
        editProperty(project, targets, name, value);
        show(targets);
    }

    QByteArray document() const
    {
        return ProjectWriter(project, [](const QString &path, auto &) { return path; }).write();
    }

    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    PropertyModel model;
};

}

TEST_F(PropertyListTest, ShowsEveryRowOfEveryKindAndWritesItBackUnchanged)
{
    QList<QObject *> targets{&sheet};
    for (const ObjectKind &kind : ObjectKind::all())
        targets.append(&add(kind.className()));
    for (const auto &[kind, name, value] :
        {std::tuple{"Sonda", "ProbeType", 1}, {"ElettroDLNK", "ActuatorType", 1},
            {"Sorgente", "SystemType", 1}, {"CentraleT", "TermoType", 1},
            {"SheetLabel", "LinkType", 10}, {"SendVelk", "SingleIP", 0}})
        targets.append(&add(kind, {{name, value}}));
    ASSERT_GE(targets.size(), 26 + 6);

    const QByteArray before = document();
    for (QObject *target : targets) {
        const std::string kind = target->metaObject()->className();
        const auto categories = propertyList({target}, project);
        for (const PropertyModel::Category &category : categories) {
            for (const PropertyModel::Row &row : category.rows) {
                const std::string name = kind + " " + row.key.toStdString();
                const PropertyRow *const described = propertyRow(*target, row.key);
                ASSERT_TRUE(described) << name;
                EXPECT_NE(row.caption, u"NOSTRING"_s) << name;
                if (std::holds_alternative<Edit::Window>(described->editor))
                    continue;
                const auto held = GetProp(target, row.key);
                ASSERT_TRUE(held && row.value.isValid()) << name;
                // A text may be shown in part, or in other words.
                const bool isText = held->typeId() == QMetaType::QString;
                editProperty(project, {target}, row.key, isText ? *held : row.value);
                ASSERT_TRUE(document() == before) << name;
            }
        }
    }
}

TEST_F(PropertyListTest, WhoTypesTheCommandOfALinkIsNotAskedAboutIt)
{
    const OwnHome home;
    edit({&add("SheetLabel", {{u"LinkType"_s, 10}})}, "LinkAddress", u"/no/such/program"_s);
    RunProjectProgram(u"/no/such/program"_s);
    EXPECT_THAT(messages, IsEmpty());
}

TEST_F(PropertyListTest, LocksWhatDependsOnOtherRows)
{
    SheetObject &light = add("AttLuciQBL30");
    edit({&light}, "AddressMode", 1);
    EXPECT_FALSE(isEnabled("ServerIp"));
    EXPECT_TRUE(isEnabled("SystemAddress"));
    EXPECT_FALSE(isEnabled("AddInterFaceQBL"));
    edit({&light}, "LivelloQBL", 4);
    EXPECT_TRUE(isEnabled("AddInterFaceQBL"));

    SheetObject &load = add("ElettroDLNK", {{u"ActuatorType"_s, 1}, {u"ActuatorVerBType"_s, 0}});
    show({&load});
    EXPECT_FALSE(isEnabled("ActuatorVerBTariff"));
    edit({&load}, "ActuatorVerBPresCentralUnit", false);
    EXPECT_TRUE(isEnabled("ActuatorVerBTariff"));
    EXPECT_FALSE(isEnabled("ActuatorVerBType"));
    EXPECT_EQ(shown("ActuatorVerBType"), GetLangString(2298)) << "Advanced";

    SheetObject &command = add("ComandoQBL30");
    for (SheetObject *button : {&command, &add("SendVelk")}) {
        LetProp(button, u"Appearance", 10);
        show({button});
        EXPECT_EQ(shown("Appearance"), GetLangString(2036)) << button->metaObject()->className();
    }

    SheetObject &probe = add("Sonda", {{u"ProbeType"_s, 1}});
    show({&probe});
    EXPECT_EQ(caption("Configuratore_ZA"), GetLangString(2041));
    EXPECT_FALSE(isEnabled("ProbeType"));

    SheetObject &label = add("SheetLabel", {{u"LinkType"_s, 10}});
    show({&label});
    EXPECT_EQ(caption("LinkAddress"), GetLangString(2512));
    EXPECT_FALSE(isEnabled("LinkSheet"));
}

TEST_F(PropertyListTest, SeveralObjectsShowWhatTheyHaveInCommon)
{
    SheetObject &light = add("AttLuciQBL30", {{u"Gruppi"_s, u"|1|5|12|"_s}});
    SheetObject &second = add("AttLuciQBL30", {{u"ServerIp"_s, u"10.0.0.2"_s}});
    show({&light, &second});
    EXPECT_FALSE(model.row(u"Index"_s)) << "Each has its own.";
    EXPECT_EQ(shown("Gruppi"), QString());
    EXPECT_EQ(shown("ServerIp"), QString());
    EXPECT_EQ(shown("AddressMode"), GetLangString(1932));
    EXPECT_TRUE(model.setData(model.indexOf(u"ServerIp"_s), light.property("ServerIp")))
        << "What the first one has is new to the other.";
    edit({&light, &second}, "ServerIp", light.property("ServerIp"));
    EXPECT_EQ(shown("ServerIp"), u"127.0.0.1"_s);

    SheetObject &command = add("ComandoQBL30");
    show({&light, &command});
    EXPECT_FALSE(model.row(u"PictureOn"_s));
    EXPECT_TRUE(model.row(u"ServerIp"_s));
    const auto &rooms = model.row(u"Configuratore_A"_s)->choices;
    EXPECT_EQ(rooms.size(), 10) << "Neither the light's tenth room nor GEN, GR, AMB and AUX.";
}

TEST_F(PropertyListTest, EachTargetTakesAChoiceByItsOwnRow)
{
    // Both kinds of button call it the same and store another number.
    SheetObject &command = add("ComandoQBL30");
    SheetObject &sender = add("SendVelk");
    const Targets buttons{&sender, &command};
    show(buttons);
    const auto &styles = model.row(u"Appearance"_s)->choices;
    const auto form =
        std::ranges::find(styles, GetLangString(2036), &PropertyModel::Choice::caption);
    ASSERT_NE(form, styles.end());
    edit(buttons, "Appearance", QVariant(form->value));
    EXPECT_EQ(shown("Appearance"), GetLangString(2036));
    for (QObject *button : buttons) {
        show({button});
        EXPECT_EQ(shown("Appearance"), GetLangString(2036)) << button->metaObject()->className();
    }

    // Tariffs of one name go by their numbers.
    Tariffs tariffs;
    tariffs.Add({.ID = 1});
    tariffs.Add({.ID = 2});
    project.setTariffs(tariffs);
    const QVariantMap managed{{u"ActuatorType"_s, 1}, {u"ActuatorVerBType"_s, 1}};
    SheetObject &load = add("ElettroDLNK", managed);
    edit({&load, &add("ElettroDLNK", managed)}, "ActuatorVerBTariff", 2);
    EXPECT_EQ(GetProp(&load, u"ActuatorVerBTariff"), 2);
}

TEST_F(PropertyListTest, WhoHasTheRowLockedKeepsHisValue)
{
    SheetObject &indoors = add("Sonda");
    SheetObject &outdoors = add("Sonda", {{u"ProbeType"_s, 1}});
    for (const Targets &probes : {Targets{&indoors, &outdoors}, Targets{&outdoors, &indoors}}) {
        LetProp(&indoors, u"ProbeType", 0);
        show(probes);
        ASSERT_TRUE(isEnabled("ProbeType"));
        edit(probes, "ProbeType", 2);
        EXPECT_EQ(GetProp(&indoors, u"ProbeType"), 2);
        EXPECT_EQ(GetProp(&outdoors, u"ProbeType"), 1);
        EXPECT_EQ(model.row(u"ProbeType"_s)->value, 2) << "what was chosen doesn't vanish";
    }
    show({&outdoors});
    EXPECT_FALSE(isEnabled("ProbeType"));
}

TEST_F(PropertyListTest, TheStrictestLimitHoldsForAll)
{
    SheetObject &camera = add("CameraLNK");
    SheetObject &probe = add("Sonda", {{u"Etichetta"_s, u"North"_s}});
    SheetObject &load = add("ElettroDLNK");
    show({&camera, &probe, &load});
    EXPECT_FALSE(model.setData(model.indexOf(u"Etichetta"_s), QString(21, u'a')));
    EXPECT_TRUE(model.setData(model.indexOf(u"Etichetta"_s), QString(20, u'a')));

    // Each by its own rule: a camera is never without a name.
    edit({&probe, &camera}, "Etichetta", QString());
    EXPECT_EQ(GetProp(&camera, u"Etichetta"), u"Camera 1-1"_s);
    EXPECT_EQ(GetProp(&probe, u"Etichetta"), QString());
}

TEST_F(PropertyListTest, PlacesAndSizesStayPossible)
{
    SheetObject &first = add("SheetLabel");
    SheetObject &second = add("SheetShape");
    const double edge = project.settings()->prj_w * 15;
    first.setSize({600, 300});
    second.setSize({900, 300});
    LetProp(&first, u"Left", 607);
    const Targets both{&first, &second};
    show({&first});
    EXPECT_EQ(shown("Left"), u"40"_s);
    edit(both, "Left", 100);
    EXPECT_EQ(GetProp(&first, u"Left"), 1500);
    EXPECT_EQ(GetProp(&second, u"Left"), 1500);
    EXPECT_TRUE(model.setData(model.indexOf(u"Left"_s), std::numeric_limits<int>::max()));
    edit(both, "Left", std::numeric_limits<int>::max());
    EXPECT_EQ(first.Left(), edge - 600);
    EXPECT_EQ(second.Left(), edge - 900);
    edit(both, "Left", -5);
    EXPECT_EQ(second.Left(), 0);

    // The size of a picture is chosen elsewhere unless it is free.
    SheetObject &light = add("AttLuciQBL30");
    show({&light});
    EXPECT_FALSE(isEnabled("Width"));
    edit({&light}, "TipoIMM", 4);
    EXPECT_TRUE(isEnabled("Width"));
    edit({&first}, "AutoSize", true);
    EXPECT_FALSE(isEnabled("Width"));

    // The ends of lines lie on the grid.
    SheetObject &line = add("SheetLine");
    edit({&line}, "X2", ProgramSettings::GridWidth * 5);
    edit({&line}, "X2", ProgramSettings::GridWidth * 5 + 1);
    EXPECT_EQ(GetProp(&line, u"X2"), ProgramSettings::GridWidth * 5 * 15);
}

TEST_F(PropertyListTest, OnlyAddressesAreTaken)
{
    SheetObject &light = add("AttLuciQBL30");
    edit({&light}, "ServerIp", u" 10.0.0.7 "_s);
    EXPECT_EQ(shown("ServerIp"), u"10.0.0.7"_s);
    for (const QString &typed : {u"300.1.2.3"_s, u"10.0.0"_s, u"house"_s, QString()}) {
        edit({&light}, "ServerIp", typed);
        EXPECT_EQ(shown("ServerIp"), u"10.0.0.7"_s) << qPrintable(typed);
    }
    SheetObject &button = add("SendVelk",
        {{u"VELKCMDdwn"_s, u"(*1*1*11##,*1*1*12##@10.0.0.1,123;\"house\", 45,7,6)(*1*0*0##)"_s}});
    show({&button});
    EXPECT_EQ(
        shown("VELKCMDdwn"), u"(*1*1*11##,*1*1*12##@10.0.0.1,•••;\"house\", ••,7,•)(*1*0*0##)"_s);
}

TEST_F(PropertyListTest, EmptiedNamesOfDevicesAreMadeAnew)
{
    SheetObject &one = add("CameraLNK");
    SheetObject &two = add("CameraLNK");
    SheetObject &load = add("ElettroDLNK");
    SheetObject &light = add("Sorgente");
    edit({&one, &two}, "Etichetta", QString());
    edit({&load}, "Etichetta", QString());
    edit({&light}, "Etichetta", QString());
    EXPECT_EQ(GetProp(&one, u"Etichetta"), u"Camera 1-1"_s);
    EXPECT_EQ(GetProp(&two, u"Etichetta"), u"Camera 1-2"_s);
    EXPECT_EQ(two.toolTip(), u"Camera 1-2"_s);
    EXPECT_EQ(GetProp(&load, u"Etichetta"), GetLangString(219));
    EXPECT_EQ(GetProp(&light, u"Etichetta"), QString());

    edit({&one, &light}, "Etichetta", u"Gate"_s);
    EXPECT_EQ(one.toolTip(), u"Gate"_s);
    EXPECT_EQ(light.toolTip(), QString()) << "its name can be read beside it";
    edit({&one}, "TagString", u"Ring twice"_s);
    EXPECT_EQ(one.toolTip(), u"Ring twice"_s);
}

TEST_F(PropertyListTest, LabelsArrangeTheirText)
{
    SheetObject &label = add("SheetLabel", {{u"Orientation"_s, 1}});
    edit({&label}, "Caption", u"Ae\u0301😀"_s);
    EXPECT_EQ(GetProp(&label, u"Caption"), u"A\ne\u0301\n😀"_s);
    EXPECT_EQ(shown("Caption"), u"Ae\u0301😀"_s);
    edit({&label}, "Orientation", 0);
    EXPECT_EQ(GetProp(&label, u"Caption"), u"Ae\u0301😀"_s);

    label.setProperty("Caption", u"A B\r\nC\nD"_s);
    show({&label});
    EXPECT_EQ(shown("Caption"), u"A B C D"_s);
    edit({&label}, "Orientation", 1);
    EXPECT_EQ(shown("Caption"), u"A B C D"_s);
    edit({&label}, "Orientation", 0);
    EXPECT_EQ(GetProp(&label, u"Caption"), u"A B C D"_s);

    SheetObject &upright = add("SheetLabel", {{u"Orientation"_s, 1}, {u"Caption"_s, u"O\nn"_s}});
    edit({&label, &upright}, "Orientation", 1);
    EXPECT_EQ(GetProp(&upright, u"Caption"), u"O\nn"_s) << "It stood so already.";
    edit({&label, &upright}, "Orientation", 0);

    label.setSize({15, 15});
    edit({&label}, "AutoSize", true);
    const double width = label.Width();
    EXPECT_GT(width, 150);
    edit({&label}, "Caption", u"A much longer text"_s);
    EXPECT_GT(label.Width(), width);
}

TEST_F(PropertyListTest, PicturesTakeTheSizeOfTheirFile)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath(u"plan.png"_s);
    QImage(2000, 30, QImage::Format_RGB32).save(file);
    SheetObject &picture = add("SheetPicture", {{u"Picture"_s, file}, {u"Stretch"_s, true}});
    picture.setSize({150, 150});
    edit({&picture}, "BorderStyle", 0);
    EXPECT_EQ(picture.Width(), 150);
    edit({&picture}, "Stretch", false);
    EXPECT_EQ(picture.Width(), project.settings()->prj_w * 15) << "It stays on the sheet.";
    EXPECT_EQ(picture.Height(), 450);
    edit({&picture}, "Stretch", true);
    EXPECT_NEAR(picture.Width() / picture.Height(), 2000 / 30.0, 1) << "None of it is cut off.";
}

TEST_F(PropertyListTest, GatewaysOfOneAddressAreAskedInOneRhythm)
{
    SheetObject &one = add("WSData", {{u"ServerIp"_s, u"10.0.0.1"_s}});
    SheetObject &same = add("WSData", {{u"ServerIp"_s, u"10.0.0.1"_s}});
    SheetObject &other = add("WSData", {{u"ServerIp"_s, u"10.0.0.1"_s}, {u"PwdVelk"_s, u"1"_s}});
    edit({&one}, "TimeRefresh", 5);
    EXPECT_EQ(GetProp(&same, u"TimeRefresh"), 5);
    EXPECT_EQ(GetProp(&other, u"TimeRefresh"), 1);
}

TEST_F(PropertyListTest, TellsWhatCantBe)
{
    // A button that follows a dimmer can't send to several gateways.
    SheetObject &free = add("SendVelk", {{u"SeguiDimmer"_s, false}});
    SheetObject &bound = add("SendVelk", {{u"SeguiDimmer"_s, true}});
    edit({&bound, &free}, "SingleIP", false);
    EXPECT_EQ(GetProp(&free, u"SingleIP"), false);
    EXPECT_EQ(GetProp(&bound, u"SingleIP"), true);
    SheetObject &breaker = add("StopGo", {{u"Configuratore_A1"_s, 1}, {u"Configuratore_A2"_s, 2}});
    edit({&breaker}, "Configuratore_A3", 7);
    edit({&breaker}, "Configuratore_A3", 8);
    EXPECT_EQ(messages, (QStringList{GetLangString(2560), GetLangString(2317)}));
    EXPECT_EQ(GetProp(&breaker, u"Configuratore_A3"), 8);
}
