#include "editor/ObjectTree.h"

#include "../MessageTest.h"
#include "common/AppConfig.h"
#include "common/Language.h"
#include "editor/GatewayChange.h"
#include "editor/ObjectGrid.h"
#include "editor/frmOBJs.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "objects/climate/Sonda.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/CameraLNK.h"
#include "objects/sound/Sorgente.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"

#include <QLineEdit>
#include <QScreen>
#include <QTest>
#include <QTreeWidget>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// A project with devices on two sheets and behind several gateways.
class ObjectTreeTest : public MessageTest
{
protected:
    template<typename Object> Object &add(Sheet &sheet, const char *IP, const char *password = "")
    {
        auto *object = new Object;
        sheet.add(object);
        object->setServerIp(IP);
        object->PwdVelk = password;
        return *object;
    }

    static std::shared_ptr<cServerData> target(const char *IP, int FromScript = 0)
    {
        auto gateway = std::make_shared<cServerData>();
        gateway->RemoteIP = IP;
        gateway->FromScript = FromScript;
        return gateway;
    }

    /// "10.0.0.1|: Hall(Actuator A=1 PL=2, ...) Garden(...)" for each gateway.
    QStringList shown() const
    {
        QStringList lines;
        for (const ObjectTree::Gateway &gateway : ObjectTree(project).gateways) {
            QString line = gateway.id.identity() + u':';
            for (const ObjectTree::Group &group : gateway.sheets) {
                QStringList objects;
                for (const ObjectTree::Node &node : group.objects)
                    objects.append(node.text);
                line += u" %1(%2)"_s.arg(group.sheet->Caption(), objects.join(u", "));
            }
            lines.append(line);
        }
        return lines;
    }

    Project project;
    Sheet &hall = *project.addSheet(u"Hall"_s);
    Sheet &garden = *project.addSheet(u"Garden"_s);
};

}

TEST_F(ObjectTreeTest, FilesDevicesBelowTheirGatewaysAndCountsThem)
{
    hall.add(new SheetLabel);
    auto &light = add<AttLuciQBL30>(hall, "10.0.0.1");
    light.setProperty("Configuratore_A", 12);
    light.setProperty("Configuratore_PL", 3);
    add<CameraLNK>(hall, "010.0.00.001");
    add<CameraLNK>(garden, "10.0.0.1", "5");
    auto &probe = add<Sonda>(garden, "10.0.0.1");
    probe.setProperty("ProbeType", 1);
    probe.AddressMode = 1;
    probe.SystemAddress = 7;
    auto &button = add<SendVelk>(hall, "10.0.0.9");
    button.SingleIP = false;
    button.ServerDataSetAll({target("10.0.0.1"), target("10.0.0.2"), target("10.0.0.3", 1)});
    for (const int interfaces : {1, 2}) {
        auto &meter = add<Contaimpulsi>(garden, "10.0.0.2");
        for (int i = 0; i < interfaces; ++i)
            meter.SetInterface({.Address = i + 1});
    }
    auto &matrix = add<Sorgente>(garden, "10.0.0.2");
    matrix.setSystemType(1);
    matrix.SetMMSource(1, true, u"Radio"_s, 1);
    add<Sorgente>(garden, "10.0.0.2");

    auto &unfinished = add<SendVelk>(garden, "10.0.0.10");
    unfinished.SingleIP = false;
    auto &script = add<SendVelk>(garden, "127.0.0.1");
    script.SingleIP = false;
    script.ServerDataSetAll({target("10.0.0.3", 1)});

    EXPECT_THAT(shown(),
        ElementsAre(u"10.0.0.1|: Hall(Actuator A=GEN PL=3, Camera management, VELK command)"_s,
            u"10.0.0.1|5: Garden(Camera management)"_s,
            u"10.0.0.2|: Hall(VELK command) Garden(Electricity line, Electricity line, "_s
            u"Monochannel Sound Source, Multichannel Sound Source)"_s,
            u"10.0.0.10|: Garden(VELK command)"_s, u"#7|: Garden(External probe)"_s));
    QStringList counts;
    for (const ObjectTree::Count &count : ObjectTree(project).counts)
        counts.append(count.caption + u' ' + count.text());
    counts.sort();
    EXPECT_THAT(counts,
        ElementsAre(u"Actuator 1"_s, u"Camera management 2"_s,
            u"Electricity line 2 (interface:3)"_s, u"External probe 1"_s,
            u"Monochannel Sound Source 1"_s, u"Multichannel Sound Source 1 (Sources:1)"_s,
            u"VELK command 3"_s));
}

TEST_F(ObjectTreeTest, AGatewaysAddressAndPasswordChangeInTheWholeProject)
{
    auto &one = add<AttLuciQBL30>(hall, "10.0.0.1", "1");
    auto &otherPassword = add<AttLuciQBL30>(garden, "10.0.0.1", "2");
    auto &bySystem = add<AttLuciQBL30>(garden, "10.0.0.1", "1");
    bySystem.AddressMode = 1;
    auto &button = add<SendVelk>(hall, "10.0.0.9");
    button.SingleIP = false;
    button.setVELKCMDdwn(u"(*1*1*11##,*1*1*12##@010.0.0.001,1;10.0.0.10,1;\"house\",1)"_s);
    ASSERT_EQ(button.ValidateCMDMultiIP(button.VELKCMDdwn(), false), GatewayScript::Valid);

    changeGateway(project, {u"10.0.0.1"_s, u"1"_s}, {u"10.0.0.5"_s, u"1"_s});
    EXPECT_EQ(one.ServerIp(), u"10.0.0.5"_s);
    EXPECT_EQ(otherPassword.ServerIp(), u"10.0.0.5"_s);
    EXPECT_EQ(bySystem.ServerIp(), u"10.0.0.1"_s);
    EXPECT_EQ(button.VELKCMDdwn(), u"(*1*1*11##,*1*1*12##@10.0.0.5,1;10.0.0.10,1;\"house\",1)"_s);
    EXPECT_EQ(button.ServerDataGetAll().first()->RemoteIP, u"10.0.0.5"_s);
    EXPECT_EQ(button.ServerDataGetAll().first()->CollVELKCMD.size(), 2);

    changeGateway(project, {u"10.0.0.5"_s, u"1"_s}, {u"10.0.0.5"_s, u"77"_s});
    EXPECT_EQ(one.PwdVelk, u"77"_s);
    EXPECT_EQ(otherPassword.PwdVelk, u"2"_s);
    EXPECT_EQ(bySystem.PwdVelk, u"1"_s);
    EXPECT_EQ(button.VELKCMDdwn(), u"(*1*1*11##,*1*1*12##@10.0.0.5,77;10.0.0.10,1;\"house\",1)"_s);

    // A target that becomes another one of the button is there once.
    button.setVELKCMDdwn({});
    button.ServerDataSetAll({target("10.0.0.1"), target("10.0.0.2")});
    changeGateway(project, {u"10.0.0.1"_s, {}}, {u"10.0.0.2"_s, {}});
    EXPECT_EQ(button.ServerDataGetAll().size(), 1);
    button.ServerDataSetAll({target("10.0.0.3"), target("10.0.0.3")});
    changeGateway(project, {u"10.0.0.1"_s, {}}, {u"10.0.0.2"_s, {}});
    EXPECT_EQ(button.ServerDataGetAll().size(), 1) << "also one that was there twice before";
}

/// The window, used as an installer does.
class frmOBJsTest : public ObjectTreeTest
{
protected:
    void open()
    {
        sheets.setProject(&project);
        window = std::make_unique<frmOBJs>(project, sheets);
        window->show();
        tree = window->findChild<QTreeWidget *>(u"TW1"_s);
        rows = window->findChild<ObjectGrid *>(u"LwProp"_s);
        gatewayRows = window->findChild<PropertyGrid *>(u"gatewayRows"_s);
    }
    QTreeWidgetItem *node(const QString &text) const
    {
        return tree->findItems(text, Qt::MatchStartsWith | Qt::MatchRecursive).value(0);
    }
    static void edit(PropertyGrid &grid, const QString &key, const QVariant &value)
    {
        grid.setCurrentIndex(grid.rows().indexOf(key));
        grid.setCurrentValue(value);
        QCoreApplication::processEvents();
    }
    /// Without Enter.
    static void type(PropertyGrid &grid, const QString &key, const QString &text)
    {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        grid.setCurrentIndex(grid.rows().indexOf(key));
        QTest::keyClick(&grid, Qt::Key_F2);
        auto *const editor = grid.viewport()->findChild<QLineEdit *>();
        editor->selectAll();
        QTest::keyClicks(editor, text);
    }

    SheetWindows sheets;
    std::unique_ptr<frmOBJs> window;
    QTreeWidget *tree;
    ObjectGrid *rows;
    PropertyGrid *gatewayRows;
};

TEST_F(frmOBJsTest, FitsOnASmallScreen)
{
    open();
    EXPECT_LT(window->width(), window->screen()->availableSize().width());
}

TEST_F(frmOBJsTest, StaysAtWhatIsEdited)
{
    auto &light = add<AttLuciQBL30>(hall, "10.0.0.1");
    add<CameraLNK>(hall, "10.0.0.1");
    add<CameraLNK>(garden, "10.0.0.2");
    for (int i = 0; i < 60; ++i)
        add<Sonda>(garden, "10.0.0.2");
    add<CameraLNK>(hall, "10.0.0.3");
    open();

    tree->setCurrentItem(node(u"Actuator"_s));
    EXPECT_EQ(rows->targets(), Targets{&light});
    tree->collapseItem(node(u"Server 10.0.0.1"_s));
    edit(*rows, u"ServerIp"_s, u"10.0.0.3"_s);
    EXPECT_EQ(rows->targets(), Targets{&light});
    EXPECT_EQ(rows->currentRow() ? rows->currentRow()->key : QString(), u"ServerIp"_s);
    EXPECT_EQ(tree->currentItem()->parent()->parent()->text(0), u"Server 10.0.0.3"_s);
    EXPECT_TRUE(tree->viewport()->rect().contains(tree->visualItemRect(tree->currentItem())));

    tree->collapseItem(node(u"Server 10.0.0.3"_s));
    edit(*rows, u"TagString"_s, u"Ceiling"_s);
    EXPECT_FALSE(node(u"Server 10.0.0.3"_s)->isExpanded());

    tree->setCurrentItem(node(u"Server 10.0.0.1"_s));
    edit(*gatewayRows, u"ServerIp"_s, u"nowhere"_s);
    EXPECT_EQ(gatewayRows->rows().value(u"ServerIp"_s), u"10.0.0.1"_s);
    edit(*gatewayRows, u"ServerIp"_s, u"10.0.0.004"_s);
    EXPECT_EQ(tree->currentItem()->text(0), u"Server 10.0.0.4"_s);
    EXPECT_FALSE(tree->currentItem()->isExpanded());
}

TEST_F(frmOBJsTest, ARefusedAddressIsTypedAnewInItsCell)
{
    add<CameraLNK>(hall, "10.0.0.1");
    open();
    for (const auto &[text, grid] :
        {std::pair<QString, PropertyGrid *>(u"Server"_s, gatewayRows), {u"Camera"_s, rows}}) {
        tree->setCurrentItem(node(text));
        type(*grid, u"ServerIp"_s, u"300"_s);
        QTest::keyClick(grid->viewport()->findChild<QLineEdit *>(), Qt::Key_Tab);
        QCoreApplication::processEvents();
        const auto *const field = grid->viewport()->findChild<QLineEdit *>();
        ASSERT_TRUE(field);
        EXPECT_EQ(field->selectedText(), u"10.0.0.1"_s);
    }
}

TEST_F(frmOBJsTest, AsksBeforeAGatewayTakesOverTheDevicesOfAnother)
{
    auto &first = add<CameraLNK>(hall, "10.0.0.1");
    add<CameraLNK>(hall, "10.0.0.2");
    open();
    tree->setCurrentItem(node(u"Server 10.0.0.1"_s));
    answer = AnswerNo;
    edit(*gatewayRows, u"ServerIp"_s, u"10.0.0.02"_s);
    EXPECT_THAT(messages, ElementsAre(GetLangString(2549) + u'\n' + GetLangString(Continue)));
    EXPECT_EQ(first.ServerIp(), u"10.0.0.1"_s);
    EXPECT_EQ(tree->currentItem()->text(0), u"Server 10.0.0.1"_s);
    EXPECT_EQ(gatewayRows->rows().value(u"ServerIp"_s), u"10.0.0.1"_s);

    answer = AnswerYes;
    edit(*gatewayRows, u"ServerIp"_s, u"10.0.0.2"_s);
    EXPECT_EQ(first.ServerIp(), u"10.0.0.2"_s);
    edit(*gatewayRows, u"PwdVelk"_s, u"123"_s);
    EXPECT_EQ(messages.size(), 2) << "it stays where it is";
}

TEST_F(frmOBJsTest, GivesWhatIsTypedToTheGatewayItWasTypedFor)
{
    auto &first = add<CameraLNK>(hall, "10.0.0.1");
    auto &second = add<CameraLNK>(hall, "10.0.0.2");
    open();
    tree->setCurrentItem(node(u"Server 10.0.0.1"_s));
    type(*gatewayRows, u"PwdVelk"_s, u"123"_s);
    tree->setCurrentItem(node(u"Server 10.0.0.2"_s));
    EXPECT_EQ(first.PwdVelk, u"123"_s);
    type(*gatewayRows, u"ServerIp"_s, u"10.0.0.7"_s);
    tree->setCurrentItem(node(u"Camera"_s));
    EXPECT_EQ(rows->targets(), Targets{&first});
    type(*rows, u"TagString"_s, u"Door"_s);
    window->close();
    EXPECT_EQ(first.TagString(), u"Door"_s);

    EXPECT_EQ(first.ServerIp(), u"10.0.0.1"_s);
    EXPECT_EQ(second.ServerIp(), u"10.0.0.7"_s);
    EXPECT_EQ(second.PwdVelk, QString());
}
