#include "objects/buttons/SendVelk.h"

#include "DeviceTest.h"
#include "common/Program.h"
#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "toolkit/Members.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SendVelkTest : public DeviceTest
{
protected:
    SendVelkTest() { Program::mode().set(ProgramMode::Run); }
    ~SendVelkTest() override { Program::mode().set(ProgramMode::Design); }

    void set(QStringView property, const QVariant &value)
    {
        ASSERT_TRUE(LetProp(button.get(), property, value)) << property.toString().toStdString();
    }
    QStringList click(CommandButton::Side side = CommandButton::Down)
    {
        button->clickButton(side);
        return takeSent();
    }
    /// What a press of this length sends.
    QStringList hold(int milliseconds, CommandButton::Side side = CommandButton::Down)
    {
        button->pressButton(side);
        clock.advance(milliseconds);
        button->releaseButton(side);
        button->clickButton(side);
        return takeSent();
    }
    void answerSteps()
    {
        qbl->sender = [this](const VelkCommand &command) {
            sent.append(command);
            if (!command.TAG.isEmpty())
                Timer::singleShot(1, qbl.get(), [=, this] { receive("*#*1##", command.TAG); });
            return 0;
        };
    }

    std::unique_ptr<SendVelk> button = make<SendVelk>();
};

TEST_F(SendVelkTest, ClickSendsWhatIsStored)
{
    // By default the button follows a dimmer, but not all texts hold a level that could be next.
    for (const char *text :
        {"*2*1*11##", "*1*1*11##*1*0*12##", "*#1*11*#2*0*5*0##", "*25*11#0*10##"}) {
        button->setVELKCMDdwn("*1*5*99##");
        button->setVELKCMDdwn(text);
        button->slideTo(50);
        receive("*1*7*11##");
        EXPECT_EQ(button->VELKCMDdwn(), text);
        EXPECT_EQ(click().join(""), text);
    }
    EXPECT_THAT(click(CommandButton::Up), IsEmpty());
    button->setVELKCMDdwn({});
    EXPECT_THAT(click(), IsEmpty());

    button->setVELKCMDdwn("*2*1*11##*2*1*12##");
    EXPECT_THAT(click(), ElementsAre("*2*1*11##", "*2*1*12##"));
    loseGateway("10.0.0.1");
    EXPECT_EQ(click().size(), 2);
    loseGateway();
    EXPECT_THAT(click(), IsEmpty());
    qbl->Upd_WSStato(0, gateway, {}, 1);
    EXPECT_EQ(click().size(), 2);
    Program::mode().set(ProgramMode::Design);
    EXPECT_THAT(click(), IsEmpty());
}

TEST_F(SendVelkTest, PullModes)
{
    const struct
    {
        int mode;
        const char *text;
        QStringList shortPress;
        QStringList longPress; ///< Of 1.2 seconds.
    } cases[] = {
        {1, "*1*5*11##*1*5*12##", {"*1*1*11##*1*1*12##", "*1*0*11##*1*0*12##"},
            {"*1*1*11##*1*1*12##", "*1*0*11##*1*0*12##"}},
        {3, "*2*1*11##", {"*2*2*11##", "*2*0*11##"}, {"*2*2*11##", "*2*0*11##"}},
        {4, "*25*12*10##", {"*25*12*10##", "*25*15*10##"},
            {"*25*12*10##", "*25*14#1#9*10##", "*25*14#3#9*10##", "*25*14#1#9*10##",
                "*25*14#3#9*10##", "*25*15*10##"}},
        {5, "*25*22*10##", {"*25*21*10##"}, {"*25*22*10##", "*25*23*10##", "*25*24*10##"}},
        {6, "*0*7*11##", {"*0*7*11##", "*0*7#1*11##"},
            {"*0*7*11##", "*0*7#3*11##", "*0*7#3*11##", "*0*7#2*11##"}},
        {7, "*1*1*11##", {}, {}},
    };
    set(u"Param1", 5);
    set(u"Param2", 9);
    for (const auto &[mode, text, shortPress, longPress] : cases) {
        SCOPED_TRACE(mode);
        set(u"ISPULLDWN", mode);
        button->setVELKCMDdwn(text);
        EXPECT_EQ(hold(400), shortPress);
        EXPECT_EQ(hold(1200), longPress);
    }

    set(u"Param1", 7);
    set(u"ISPULLUP", 4);
    button->setVELKCMDUp("*25*11#0*10##");
    EXPECT_THAT(hold(600, CommandButton::Up),
        ElementsAre("*25*11#0*10##", "*25*13#0#9*10##", "*25*15*10##"));
}

TEST_F(SendVelkTest, DelayedButtonSendsWhatItHeldAtThePress)
{
    set(u"DelayActionDWN", 150);
    button->setVELKCMDdwn("*25*11#0*10##");
    EXPECT_THAT(hold(100), IsEmpty());
    EXPECT_TRUE(button->isWaiting(CommandButton::Down));
    button->setVELKCMDdwn("*1*1*11##");
    clock.advance(60'000);
    button->pressButton(CommandButton::Down);
    clock.advance(89'000);
    EXPECT_THAT(takeSent(), IsEmpty());
    clock.advance(1'000);
    EXPECT_THAT(takeSent(), ElementsAre("*25*11#0*10##", "*25*15*10##"));
    EXPECT_FALSE(button->isWaiting(CommandButton::Down));

    hold(100);
    loseGateway();
    qbl->GOOnLine(true);
    clock.advance(200'000);
    EXPECT_THAT(takeSent(), IsEmpty()) << "an old command doesn't come after all";

    hold(100);
    clock.sleep(100'000);
    EXPECT_FALSE(button->isWaiting(CommandButton::Down));
    clock.advance(200'000);
    EXPECT_THAT(takeSent(), IsEmpty()) << "nor does it come late after a sleep";
}

TEST_F(SendVelkTest, HeldButtonDims)
{
    set(u"EnableRegDWN", true);
    set(u"EnableRegUP", true);
    button->setVELKCMDdwn("*1*1*11##");
    button->setVELKCMDUp("*1*0*12##");

    EXPECT_THAT(hold(400), ElementsAre("*1*1*11##"));
    EXPECT_THAT(hold(1700), ElementsAre("*1*30*11##")) << "the first step was never answered";
    answerSteps();
    EXPECT_THAT(hold(1700), ElementsAre("*1*31*11##", "*1*31*11##", "*1*31*11##"));
    EXPECT_THAT(hold(600, CommandButton::Up), ElementsAre("*1*30*12##"));

    set(u"CMD_Doppio", true);
    EXPECT_THAT(hold(600), ElementsAre("*1*31*11##"));
    EXPECT_THAT(hold(600, CommandButton::Up), ElementsAre("*1*30*11##"));

    for (const bool whole : {true, false}) {
        button->pressButton(CommandButton::Down);
        clock.advance(600);
        whole ? qbl->GOOnLine(false) : loseGateway();
        qbl->GOOnLine(true);
        takeSent();
        clock.advance(5000);
        EXPECT_THAT(takeSent(), IsEmpty()) << "the lamp mustn't go on dimming by itself";
        button->releaseButton(CommandButton::Down);
        EXPECT_THAT(takeSent(), IsEmpty()) << "the end of a long press is no click";
    }
}

TEST_F(SendVelkTest, ReleaseAfterALostGatewayEndsWhatThePressBegan)
{
    const struct
    {
        int mode;
        const char *text;
        const char *release;
    } cases[] = {{3, "*2*1*11##", "*2*0*11##"}, {4, "*25*12*10##", "*25*15*10##"},
        {5, "*25*22*10##", "*25*24*10##"}, {6, "*0*7*11##", "*0*7#2*11##"}};
    for (const auto &[mode, text, release] : cases) {
        set(u"ISPULLDWN", mode);
        button->setVELKCMDdwn(text);
        button->pressButton(CommandButton::Down);
        clock.advance(600);
        loseGateway();
        qbl->Upd_WSStato(0, gateway, {}, 1);
        takeSent();
        clock.advance(5000);
        button->releaseButton(CommandButton::Down);
        EXPECT_THAT(takeSent(), ElementsAre(release)) << "mode " << mode;
    }
}

/// The sheet changes while a button is pressed briefly.
TEST_F(SendVelkTest, InterruptedPressEndsOnlyWhatItBegan)
{
    const struct
    {
        int mode;
        const char *text;
        QStringList sent;
    } cases[] = {{0, "*1*1*11##", {}}, {5, "*25*22*10##", {}},
        {1, "*2*1*11##", {"*2*1*11##", "*2*0*11##"}},
        {6, "*0*7*11##", {"*0*7*11##", "*0*7#1*11##"}}};
    set(u"EnableRegDWN", true);
    for (const auto &[mode, text, expected] : cases) {
        set(u"ISPULLDWN", mode);
        button->setVELKCMDdwn(text);
        button->pressButton(CommandButton::Down);
        clock.advance(100);
        button->interruptButton(CommandButton::Down);
        button->releaseButton(CommandButton::Down);
        EXPECT_EQ(takeSent(), expected) << "mode " << mode;
        EXPECT_FALSE(hold(100).isEmpty()) << "the next press is whole";
    }
}

TEST_F(SendVelkTest, CyclicButtonSendsTheOpposite)
{
    set(u"IsCiclicoDWN", true);
    set(u"VediSlider", false);
    button->setVELKCMDdwn("*1*0*1005##");
    const struct
    {
        const char *frame;
        const char *next;
    } steps[] = {{"*1*1*1005##", "*1*0*1005##"}, {"*1*0*1005##", "*1*1*1005##"},
        {"*1*11*1005##", "*1*1*1005##"}, {"*1*1*1##", "*1*1*1005##"}, {"*1*1*100##", "*1*0*1005##"},
        {"*1*0*0##", "*1*1*1005##"}, {"*1*6*1005##", "*1*0*1005##"}, {"*1*0*1005##", "*1*1*1005##"},
        {"*#1*1005*8*150##", "*1*1*1005##"}, {"*#1*1005*1*145*5##", "*1*0*1005##"},
        {"*#1*1005*1*100*5##", "*1*4*1005##"}};
    for (const auto &[frame, next] : steps) {
        receive(frame);
        EXPECT_THAT(click(), ElementsAre(next)) << frame;
    }
    EXPECT_EQ(button->VELKCMDdwn(), "*1*0*1005##");

    button->setVELKCMDdwn("*2*1*15##");
    receive("*1*1*15##");
    EXPECT_THAT(click(), ElementsAre("*2*1*15##")) << "the lamp isn't the shutter";

    set(u"SeguiDimmer", true);
    button->setVELKCMDdwn("*1*1*15##");
    receive("*1*1*15##");
    button->forgetRun();
    set(u"IsCiclicoDWN", false);
    qbl->GOOnLine(true);
    EXPECT_THAT(click(), ElementsAre("*1*1*15##")) << "the installer has thought better of it";
}

TEST_F(SendVelkTest, SliderFollowsTheDimmer)
{
    button->setVELKCMDdwn("*1*3*11##");
    EXPECT_EQ(button->level(), 30);
    receive("*1*5*11##");
    EXPECT_EQ(button->level(), 50);
    EXPECT_EQ(button->VELKCMDdwn(), "*1*5*11##");
    button->slideTo(80);
    EXPECT_THAT(takeSent(), IsEmpty());
    EXPECT_THAT(click(), ElementsAre("*1*8*11##"));

    button->setVELKCMDdwn("*1*0*11##");
    receive("*1*5*11##");
    EXPECT_EQ(button->level(), 50);
    EXPECT_THAT(click(), ElementsAre("*1*0*11##")) << "OFF stays OFF until the operator slides";
    button->slideTo(70);
    receive("*1*6*11##");
    EXPECT_THAT(click(), ElementsAre("*1*6*11##"));

    button->setIsDimmer100(true);
    button->setVELKCMDdwn("*#1*11*#1*137*255##");
    EXPECT_EQ(button->level(), 37);
    receive("*#1*11*1*162*5##");
    EXPECT_EQ(button->level(), 62);
    EXPECT_THAT(click(), ElementsAre("*#1*11*#1*162*255##"));
    button->slideTo(9);
    EXPECT_THAT(click(), ElementsAre("*#1*11*#1*109*255##"));
    receive("*#1*11*1*100*5##");
    EXPECT_EQ(button->level(), 9) << "it stays where the light will return to";

    button->setVELKCMDdwn("*1*1#5*11##");
    EXPECT_THAT(click(), ElementsAre("*#1*11*#1*200*5##"));
    button->setVELKCMDdwn("*1*0#5*11##");
    EXPECT_THAT(click(), ElementsAre("*1*0*11##"));
}

TEST_F(SendVelkTest, SendsToSeveralGateways)
{
    auto known = std::make_shared<cServerData>();
    known->RemoteIP = "10.0.0.1";
    auto lost = std::make_shared<cServerData>();
    lost->AddressMode = 1;
    lost->setSystemAddress("5");
    button->ServerDataSetAll({known, lost});
    button->SingleIP = false;
    const auto targets = [this](CommandButton::Side side = CommandButton::Down) {
        button->pressButton(side);
        clock.advance(1200);
        button->releaseButton(side);
        button->clickButton(side);
        QStringList result;
        for (const VelkCommand &command : std::exchange(sent, {}))
            result.append(command.ServerIp + ' ' + command.PwdVelk + ' ' + command.Frame);
        return result;
    };
    loseGateway();
    EXPECT_THAT(targets(), ElementsAre("10.0.0.1  *1*1*1##")) << "nothing was sent to the lost one";

    const QString script = "(*1*1*11##,*1*1*12##@10.0.0.1,;\r\n10.0.0.2,pwd);(*1*0*0##*1*0*1##)"
                           "(*1*9*9##@\"house\",x)(*1*1*1##@a@b)";
    set(u"CmdMultiIP", -1);
    button->setVELKCMDdwn(script);
    EXPECT_EQ(button->ValidateCMDMultiIP(script, true), GatewayScript::Valid);
    EXPECT_EQ(button->ServerDataGetAll().size(), 2);
    EXPECT_EQ(button->ValidateCMDMultiIP(script, false), GatewayScript::Valid);
    for (const int mode : {0, 1, 5, 6}) {
        set(u"ISPULLDWN", mode);
        EXPECT_THAT(targets(),
            ElementsAre("10.0.0.1  *1*1*11##", "10.0.0.1  *1*1*12##", "10.0.0.1  *1*0*0##",
                "10.0.0.1  *1*0*1##", "10.0.0.2 pwd *1*1*11##", "10.0.0.2 pwd *1*1*12##",
                "10.0.0.2 pwd *1*0*0##", "10.0.0.2 pwd *1*0*1##", "house x *1*9*9##"))
            << mode;
    }
    button->setVELKCMDUp("*1*0*11##");
    EXPECT_THAT(targets(CommandButton::Up),
        ElementsAre("10.0.0.1  *1*0*11##", "10.0.0.2 pwd *1*0*11##", "house x *1*0*11##"));
    EXPECT_EQ(button->ValidateCMDMultiIP(script, false), GatewayScript::Valid);
    EXPECT_EQ(button->ServerDataGetAll().size(), 4) << "the script makes its own gateways anew";

    const std::pair<const char *, int> results[] = {{"*1*1*11##", GatewayScript::NoScript},
        {"(*1*1*11##*1*1*12##@10.0.0.1,)", GatewayScript::WrongFrame},
        {"(*1*1*11@10.0.0.1,)", GatewayScript::WrongFrame},
        {"(*1*x*11##@10.0.0.1,)", GatewayScript::WrongFrame},
        {"(*1*1*11##@6,a;06,b)", GatewayScript::PasswordConflict}};
    for (const auto &[text, result] : results)
        EXPECT_EQ(button->ValidateCMDMultiIP(text, false), result) << text;
    EXPECT_EQ(button->ServerDataGetAll().size(), 4);

    // As people type it.
    button->ServerDataReset();
    button->ValidateCMDMultiIP("(*1*1*11## @ 10.0.0.3 , one, 10.0.0.4, two )", false);
    EXPECT_THAT(targets(), ElementsAre("10.0.0.3 one *1*1*11##", "10.0.0.4 two *1*1*11##"));
}

TEST_F(SendVelkTest, DocumentsKeepTheGateways)
{
    const DocumentRows rows = SendVelk::documentRows();
    const auto list = std::find_if(
        rows.begin(), rows.end(), [](const DocumentRow &row) { return row.form == Form::Group; });
    auto house = std::make_shared<cServerData>();
    house->AddressMode = 1;
    house->setSystemAddress("12");
    house->RemotePWD = "a&b";
    button->ServerDataSetAll({house});
    DocumentLines lines;
    list->group->write(*button, lines);
    EXPECT_EQ(lines.document().simplified().replace("> <", "><"),
        "<multiip><server><id>1</id><addressmode>1</addressmode><ServerIp></ServerIp>"
        "<pwdvelk>a&amp;b</pwdvelk><systemaddress>12</systemaddress><fromscript>0</fromscript>"
        "</server></multiip>");

    const auto element = [](QStringView name, QStringView text) {
        DocumentElement result;
        result.name = name;
        result.text = text;
        return result;
    };
    DocumentElement server = element(u"SERVER", {});
    server.children = {element(u"SERVERIP", u"10.0.0.9"), element(u"PWDVELK", u"pwd")};
    DocumentElement same = element(u"SERVER", {});
    same.children = {element(u"SERVERIP", u"010.000.00.009"), element(u"PWDVELK", u"pwd")};
    DocumentElement multiip = element(u"MULTIIP", {});
    multiip.children = {same, server};
    button->SingleIP = false;
    button->setCmdMultiIP(1);
    button->setVELKCMDdwn("(*1*1*11##@10.0.0.09,pwd)");
    list->group->read(*button, multiip);
    EXPECT_THAT(click(), ElementsAre("*1*1*11##"));
    ASSERT_EQ(button->ServerDataGetAll().size(), 1);
    EXPECT_EQ(button->ServerDataGetAll().first()->RemoteIP, u"10.0.0.9");
}

} // namespace
