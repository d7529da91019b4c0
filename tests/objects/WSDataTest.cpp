#include "objects/gateway/WSData.h"

#include "../Browser.h"
#include "DeviceTest.h"
#include "common/Dialogs.h"
#include "toolkit/Members.h"

#include <QUrl>

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class WSDataTest : public DeviceTest
{
protected:
    void findGateway() { qbl->Upd_WSStato(0, gateway, {}, 1); }

    std::unique_ptr<WSData> status = make<WSData>();
};

TEST_F(WSDataTest, AsksItsGatewayFromTimeToTime)
{
    for (const QString &property : {QString("VediMAC"), QString("VediMASK")})
        LetProp(status.get(), property, false);
    LetProp(status.get(), u"TimeRefresh", 2);
    clock.advance(5000);
    EXPECT_THAT(sent, IsEmpty()) << "nobody there to answer";

    findGateway();
    clock.advance(1000);
    EXPECT_THAT(takeSent(),
        ElementsAre("*#13**15##", "*#13**10##", "*#13**13##", "*#13**16##", "*#13**27##",
            "*#13**0##", "*#13**1##", "*#13**19##"));
    clock.advance(119'000);
    EXPECT_THAT(sent, IsEmpty());
    clock.advance(1000);
    EXPECT_THAT(takeSent(), ElementsAre("*#13**0##", "*#13**1##", "*#13**19##"));
    clock.setDateTime(Clock::now().addDays(-1));
    clock.advance(120'000);
    EXPECT_THAT(sent, testing::Not(IsEmpty())) << "a corrected clock mustn't silence it for a day";
    sent.clear();

    status->setDisabled(true);
    clock.advance(300'000);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(WSDataTest, TellsWhatTheGatewayAnswers)
{
    const struct
    {
        const char *answer;
        QString member;
        const char *text;
    } cases[] = {
        {"*#13**10*192*168*1*35##", "IPmeas", "IP: 192.168.1.35"},
        {"*#13**11*255*255*255*0##", "MASKmeas", "MASK: 255.255.255.0"},
        {"*#13**12*0*3*80*1*255*16##", "MACmeas", "MAC:00-03-50-01-FF-10"},
        {"*#13**13*0##", "IDCODEmeas", ""},
        {"*#13**13*42##", "IDCODEmeas", "IdCode: 42"},
        {"*#13**15*4##", "TIPOmeas", "Art. QV200"},
        {"*#13**15*99##", "TIPOmeas", "Art. n.d."},
        {"*#13**10*192*168##", "IPmeas", ""},
        {"*#13**11*255*255*255*##", "MASKmeas", ""},
        {"*#13**12*0*3*80##", "MACmeas", ""},
        {"*#13**16*3*1##", "VERFRWmeas", ""},
        {"*#13**16*3*1*21##", "VERFRWmeas", "Vers: 3.1.21"},
        {"*#13**0*14*30*05*001##", "Ora", "14:30:05"},
        {"*#13**1*04*24*12*2026##", "Data", "24/12/2026"},
        {"*#13**#1*06*26*12*2026##", "Ora", "14:30:05"},
    };
    for (const auto &c : cases) {
        receive(c.answer);
        EXPECT_EQ(GetProp(status.get(), c.member), c.text) << c.answer;
    }
    clock.advance(3000);
    EXPECT_EQ(GetProp(status.get(), u"Ora"), "14:30:08") << "it runs on";
    loseGateway();
    EXPECT_EQ(GetProp(status.get(), u"Ora"), "--,--,--");
    EXPECT_EQ(GetProp(status.get(), u"VERFRWmeas"), "Vers: 3.1.21") << "that stays";
    for (const auto &forget : {&DeviceObject::CleanUPData, &DeviceObject::forgetRun}) {
        receive("*#13**10*192*168*1*35##");
        (status.get()->*forget)();
        EXPECT_EQ(GetProp(status.get(), u"IPmeas"), "IP: n.d.");
    }
}

TEST_F(WSDataTest, ShowsWhetherTheGatewayIsThere)
{
    EXPECT_EQ(status->shownPicture().look, Look::Off);
    findGateway();
    EXPECT_EQ(status->shownPicture().look, Look::On);
    loseGateway();
    EXPECT_EQ(status->shownPicture().look, Look::Unknown);
    status->setDisabled(true);
    findGateway();
    EXPECT_EQ(status->shownPicture().look, Look::Off);
}

TEST_F(WSDataTest, OpensNothingButAGatewaysPage)
{
    Browser browser;
    QStringList messages;
    DialogAnswers::message = [&](const QString &text, int, const QString &) {
        messages.append(text);
        return AnswerOk;
    };
    status->NavigatortoHomePage();
    status->SetIP4UPNP("user@elsewhere/page");
    status->NavigatortoHomePage();
    status->ResetIP4UPNP();
    status->NavigatortoHomePage();
    DialogAnswers::message = {};
    EXPECT_THAT(browser.opened(1), ElementsAre("http://" + gateway));
    EXPECT_THAT(messages, ElementsAre("Web page not open.\nuser@elsewhere/page"));
}
