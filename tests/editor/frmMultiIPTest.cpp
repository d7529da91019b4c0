#include "editor/gateways/frmMultiIP.h"

#include "../MessageTest.h"
#include "common/Language.h"
#include "editor/gateways/frmNewServer.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "project/Project.h"

#include <QComboBox>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QTreeWidget>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {
/// A project whose devices stand at the gateways 10.0.0.1 with two passwords and "7".
class frmMultiIPTest : public MessageTest
{
protected:
    frmMultiIPTest()
    {
        add<AttLuciQBL30>(u"10.0.0.1"_s, u"A"_s);
        add<AttLuciQBL30>(u"10.0.0.1"_s, u"A"_s);
        add<AttLuciQBL30>(u"10.0.0.1"_s, u"B"_s);
        auto *bySystem = add<AttLuciQBL30>(u"10.0.0.3"_s, {});
        bySystem->AddressMode = 1;
        bySystem->SystemAddress = 7;
        add<SendVelk>(u"10.0.0.9"_s, {})->SingleIP = false;
    }

    template<typename Device> Device *add(const QString &IP, const QString &password)
    {
        auto *const device = new Device;
        device->setServerIp(IP);
        device->PwdVelk = password;
        project.addSheet({})->add(device);
        return device;
    }

    static std::shared_ptr<cServerData> target(const QString &IP, bool isFromScript = false)
    {
        auto result = std::make_shared<cServerData>();
        result->RemoteIP = IP;
        result->FromScript = isFromScript;
        return result;
    }

    static QStringList names(const QTreeWidget &tree)
    {
        QStringList result;
        for (int i = 0; i < tree.topLevelItem(0)->childCount(); ++i)
            result.append(tree.topLevelItem(0)->child(i)->text(0));
        return result;
    }

    Project project;
};
} // namespace

TEST_F(frmMultiIPTest, TakesGatewaysOfTheProjectOver)
{
    const ServerDataList before{target(u"10.0.0.5"_s), target(u"10.0.0.6"_s, true)};
    frmMultiIP window(before, project, nullptr);
    auto *const own = window.findChild<QTreeWidget *>(u"TWPrj"_s);
    auto *const all = window.findChild<QTreeWidget *>(u"TWPrjImport"_s);
    EXPECT_THAT(names(*own), ElementsAre(u"Server 10.0.0.5"_s));
    EXPECT_THAT(names(*all),
        ElementsAre(u"Server 10.0.0.1 (*)"_s, u"Server 10.0.0.1 (*)"_s, u"Server 7"_s));

    window.show();
    all->setCurrentItem(all->topLevelItem(0)->child(0));
    QTest::keyClick(all, Qt::Key_Return);
    EXPECT_TRUE(window.isVisible()) << "Enter presses OK too";
    for (int i : {0, 1, 2})
        emit all->itemActivated(all->topLevelItem(0)->child(i), 0);
    EXPECT_THAT(messages, ElementsAre(GetLangString(2549), GetLangString(2591)));
    const ServerDataList after = window.targets();
    ASSERT_EQ(after.size(), 3);
    EXPECT_EQ(after[1]->RemotePWD, u"A"_s);
    EXPECT_EQ(after[2]->AddressMode, 1);
    EXPECT_EQ(after[2]->SystemAddress(), u"7"_s);
    EXPECT_EQ(before[0]->RemoteIP, u"10.0.0.5"_s) << "the button's own list stays";
}

TEST_F(frmMultiIPTest, GatewaysAreTypedAsTheyCanBe)
{
    int refusal = 0;
    GatewayId shown;
    shown.PwdVelk = u"old 1"_s;
    frmNewServer dialog(
        shown, [&](const GatewayId &) { return refusal; }, nullptr);
    auto *const address = dialog.findChild<QLineEdit *>(u"txtIP"_s);
    auto *const password = dialog.findChild<QLineEdit *>(u"txtPWD"_s);
    const auto *const buttons = dialog.findChild<QDialogButtonBox *>();
    const auto isUsable = [&] { return buttons->buttons().first()->isEnabled(); };

    for (const QString &impossible : {u""_s, u"house"_s, u"10.0.0"_s, u"10.0.0.999"_s}) {
        address->setText(impossible);
        EXPECT_FALSE(isUsable()) << impossible.toStdString();
    }
    address->setText(u"10,0,0.089"_s);
    EXPECT_TRUE(isUsable());
    EXPECT_EQ(dialog.gateway().IP, u"10.0.0.89"_s);
    password->backspace();
    for (const QString &pasted : {u"5\n"_s, u"6a"_s, u"Z"_s})
        password->insert(pasted);
    EXPECT_EQ(dialog.gateway().PwdVelk, u"old 5Z"_s);

    dialog.findChild<QComboBox *>()->setCurrentIndex(1);
    for (const QString &code : {u""_s, u"0"_s, u"100001"_s}) {
        address->setText(code);
        buttons->buttons().first()->click();
    }
    refusal = 2549;
    address->setText(u"007"_s);
    buttons->buttons().first()->click();
    EXPECT_THAT(messages,
        ElementsAre(
            GetLangString(2593), GetLangString(2593), GetLangString(2593), GetLangString(2549)));
    EXPECT_EQ(dialog.gateway().SystemAddress, 7);
}
