#include "ConversationClock.h"

#include "app/run/GatewayBinding.h"
#include "app/run/RequestCycle.h"
#include "app/run/StatusRequests.h"
#include "app/run/frmStatus.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/actuators/MovimentatoreQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"
#include "objects/energy/StopGo.h"
#include "objects/gateway/WSData.h"
#include "objects/household/CentraleAILNK.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/household/PPTSTAT.h"
#include "objects/lighting/Luxmetro.h"
#include "objects/scenarios/ModScenari.h"
#include "project/Project.h"
#include "simulator/SearchResponder.h"
#include "simulator/SimulatedGateway.h"
#include "toolkit/Members.h"

#include <QCoreApplication>
#include <QLabel>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <QTreeWidget>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

/// A project on real connections to simulated gateways, while the time is turned by hand.
class RequestCycleTest : public ::testing::Test
{
protected:
    RequestCycleTest()
    {
        installation.setTipoMedia(2);
        sheet = project.addSheet(u"House"_s);
    }
    ~RequestCycleTest() override
    {
        cycle.stop();
        installation.StopQBL();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    template<typename Device>
    Device *add(const SimulatedGateway &gateway, const QVariantMap &values, Sheet *to = nullptr)
    {
        auto *device = new Device;
        device->setServerIp(gateway.address().toString());
        device->PwdVelk = gateway.password();
        device->setProperty("PortIp", QString::number(gateway.port()));
        for (const auto &[name, value] : values.asKeyValueRange())
            EXPECT_TRUE(LetProp(device, name, value));
        (to ? to : sheet)->add(device);
        return device;
    }
    AttLuciQBL30 *addLight(const SimulatedGateway &gateway, int A, int PL, Sheet *to = nullptr)
    {
        return add<AttLuciQBL30>(
            gateway, {{u"Configuratore_A"_s, A}, {u"Configuratore_PL"_s, PL}}, to);
    }

    void start()
    {
        const RunDevices devices(project);
        BuildServerQBL(devices, installation);
        ASSERT_TRUE(installation.StartQBL());
        cycle.start(devices);
    }

    WebServer &record(int index) { return *connection->WebServers().at(index); }

    ConversationClock clock;
    Connector connection;
    ImpiantoQBL20 installation;
    Project project;
    Sheet *sheet;
    QHash<int, QString> addresses; ///< What the network's discovery knows.
    RequestCycle cycle{installation, [this](int system) { return addresses.value(system); }};
};

/// A gateway that keeps what it hears.
struct HeardGateway : SimulatedGateway
{
    explicit HeardGateway(const QString &line, const QStringList &devices = {})
        : SimulatedGateway(line)
    {
        for (const QString &device : devices)
            EXPECT_EQ(addDevice(device), QString());
        QObject::connect(this, &SimulatedGateway::frameReceived, this,
            [this](const QString &frame) { heard.append(frame); });
        EXPECT_TRUE(listen());
    }
    QStringList take() { return std::exchange(heard, {}); }

    QStringList heard;
};

const QStringList house{u"light 11"_s, u"light 25"_s, u"shutter 13"_s};

} // namespace

TEST_F(RequestCycleTest, AsksOneSystemAfterTheOtherAndFollowsTheInstallation)
{
    HeardGateway gateway(u"gateway 127.0.0.1 password=12345"_s, house);
    AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    AttLuciQBL30 *other = addLight(gateway, 2, 5);
    auto *shutter =
        add<MovimentatoreQBL30>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 3}});
    start();

    EXPECT_TRUE(cycle.ForceUPDActive() || !record(0).IsOnLine);
    clock.pass(500);
    EXPECT_THAT(
        gateway.take(), ElementsAre(u"*#13**15##"_s, u"*#1*1##"_s, u"*#1*2##"_s, u"*#2*1##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    EXPECT_EQ(other->Status(), AttLuciQBL30::Off);
    EXPECT_NE(shutter->Status(), Actuator::Unknown);
    EXPECT_FALSE(cycle.ForceUPDActive());
    clock.pass(20'000);
    EXPECT_THAT(gateway.take(), IsEmpty());

    // A click only sends; the picture follows what the gateway reports.
    lamp->press({});
    lamp->release({});
    lamp->click();
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    clock.pass(200);
    EXPECT_THAT(gateway.take(), ElementsAre(u"*1*1*11##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);

    // A gateway that comes back is asked again from the start.
    gateway.close();
    clock.pass(200);
    EXPECT_EQ(lamp->Status(), Actuator::Unknown);
    ASSERT_TRUE(gateway.listen());
    clock.pass(60'000);
    EXPECT_THAT(
        gateway.take(), ElementsAre(u"*#13**15##"_s, u"*#1*1##"_s, u"*#1*2##"_s, u"*#2*1##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);
}

TEST_F(RequestCycleTest, LearnsTheStateOfHeatingAndBreakers)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s,
        {u"light 11"_s, u"heating"_s, u"zone 3 temperature=198"_s, u"outdoor 1"_s, u"breaker 1"_s});
    addLight(gateway, 1, 1); // Only such devices name the gateway's port.
    auto *unit = add<CentraleT>(gateway, {});
    auto *probe = add<Sonda>(gateway, {{u"Configuratore_ZB"_s, 3}});
    auto *outdoor = add<Sonda>(gateway, {{u"Configuratore_ZA"_s, 1}, {u"ProbeType"_s, 1}});
    auto *breaker = add<StopGo>(gateway, {{u"Configuratore_A3"_s, 1}});
    start();
    clock.pass(30'000);
    EXPECT_EQ(probe->T_Measure(), 19.8);
    EXPECT_EQ(outdoor->T_Measure(), 12.5);
    EXPECT_EQ(breaker->shownPicture().look, Look::On);
    EXPECT_EQ(unit->GetStatusCentrale().CentralStatus, 9);
    ASSERT_TRUE(unit->GetValZona(3));
    EXPECT_EQ(unit->GetValZona(3)->T_Measure, 19.8);
    EXPECT_EQ(unit->GetValZona(3)->T_Profile, 111);
}

TEST_F(RequestCycleTest, IdentifiesAReturnedGatewayThoughAStatusObjectAsksFirst)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, {u"light 11"_s, u"scenariomodule 15"_s});
    QStringList sessions;
    QObject::connect(
        &gateway, &SimulatedGateway::told, &gateway, [&](const QString &, const QString &event) {
            if (event.contains(u"service type"_s))
                sessions.append(event.last(1));
        });
    addLight(gateway, 1, 1); // Only such devices name the gateway's port.
    add<WSData>(gateway, {});
    add<ModScenari>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 5}});
    start();
    clock.pass(40'000);
    EXPECT_THAT(sessions, ElementsAre(u"9"_s, u"0"_s));

    sessions.clear();
    gateway.close();
    clock.pass(2500);
    ASSERT_TRUE(gateway.listen());
    clock.pass(40'000);
    EXPECT_THAT(sessions, ::testing::Contains(u"9"_s)) << "scenario modules answer in no other";
}

TEST_F(RequestCycleTest, UnhealthyGatewaysHoldNobodyUp)
{
    constexpr int healthy = 17;
    std::vector<std::unique_ptr<HeardGateway>> gateways;
    QList<AttLuciQBL30 *> lamps;
    const auto add = [&](const QString &options) -> HeardGateway & {
        const QString line = u"gateway 127.0.1.%1%2"_s.arg(gateways.size() + 1).arg(options);
        gateways.push_back(std::make_unique<HeardGateway>(line, QStringList{u"light 11"_s}));
        lamps.append(addLight(*gateways.back(), 1, 1));
        return *gateways.back();
    };
    add({}).close();
    add({}).behaviour = Behaviour::Refusing;
    const HeardGateway &hidden = add(u" system=5"_s);
    lamps.last()->AddressMode = 1;
    lamps.last()->SystemAddress = 5;
    addresses.insert(5, hidden.address().toString());
    for (int i = 0; i < healthy; ++i)
        add({});

    start();
    const auto known = [&] {
        return std::count_if(lamps.begin(), lamps.end(),
            [](const AttLuciQBL30 *lamp) { return lamp->Status() == AttLuciQBL30::Off; });
    };
    clock.pass(1000);
    EXPECT_EQ(known(), healthy + 1) << "the gateway that had to be found";
    EXPECT_EQ(lamps[1]->Status(), Actuator::Unknown);
    clock.pass(60'000);
    EXPECT_FALSE(cycle.ForceUPDActive()) << "a refusal is an answer";
}

TEST_F(RequestCycleTest, GatewaysReturnInEveryWeather)
{
    struct Return
    {
        Behaviour behaviour;
        bool isUnderstood;
        QString options = {};
    };
    const Return returns[] = {{Behaviour::Normal, true}, {Behaviour::Slow, true},
        {Behaviour::Trickling, true}, {Behaviour::Silent, false}, {Behaviour::Full, false},
        {Behaviour::Refusing, false}, {Behaviour::Normal, false, u" password=another"_s}};
    std::vector<std::unique_ptr<HeardGateway>> gateways;
    QList<AttLuciQBL30 *> lamps;
    for (std::size_t i = 0; i < std::size(returns); ++i) {
        const QString line = u"gateway 127.0.2.%1"_s.arg(i + 1);
        gateways.push_back(std::make_unique<HeardGateway>(line, QStringList{u"light 11"_s}));
        lamps.append(addLight(*gateways.back(), 1, 1));
        lamps.last()->setAttMode(1);
    }
    const auto expectAll = [&](int state) {
        for (const AttLuciQBL30 *lamp : std::as_const(lamps))
            EXPECT_EQ(lamp->Status(), state) << qPrintable(lamp->ServerIp());
    };
    start();
    clock.pass(1000);
    expectAll(AttLuciQBL30::Off);

    // While the gateways are away somebody switches the lamps on.
    const auto replace = [&](std::size_t i, const QString &options) {
        const QString address = lamps[qsizetype(i)]->ServerIp() + u':' + record(int(i)).Port;
        gateways[i].reset();
        gateways[i] = std::make_unique<HeardGateway>(
            u"gateway "_s + address + options, QStringList{u"light 11 level=100"_s});
    };
    for (const auto &gateway : gateways)
        gateway->close();
    clock.pass(500);
    expectAll(Actuator::Unknown);
    clock.setDateTime(Clock::now().addSecs(3600));
    for (std::size_t i = 0; i < std::size(returns); ++i) {
        replace(i, returns[i].options);
        gateways[i]->behaviour = returns[i].behaviour;
    }
    clock.pass(15'000);
    clock.setDateTime(Clock::now().addDays(-1));
    clock.pass(15'000);
    for (std::size_t i = 0; i < std::size(returns); ++i) {
        EXPECT_EQ(lamps[qsizetype(i)]->Status(),
            returns[i].isUnderstood ? int(AttLuciQBL30::On) : int(Actuator::Unknown))
            << i;
    }

    for (const auto &gateway : gateways)
        gateway->behaviour = Behaviour::Normal;
    replace(std::size(returns) - 1, {});
    clock.setDateTime(Clock::now().addDays(2));
    clock.pass(65'000); // A wrong password isn't tried more often than once a minute.
    expectAll(AttLuciQBL30::On);
    EXPECT_FALSE(cycle.ForceUPDActive());
    for (AttLuciQBL30 *lamp : std::as_const(lamps)) {
        lamp->press({});
        lamp->release({});
    }
    clock.pass(1000);
    expectAll(AttLuciQBL30::Off);
}

TEST_F(RequestCycleTest, TellsOfAGatewayThatTheProjectHasTwice)
{
    HeardGateway gateway(u"gateway 127.0.0.1 system=5"_s, {u"light 11"_s});
    addLight(gateway, 1, 1);
    AttLuciQBL30 *other = addLight(gateway, 1, 1);
    other->AddressMode = 1;
    other->SystemAddress = 5;
    int told = 0;
    QObject::connect(&cycle, &RequestCycle::gatewayIsDouble, [&] { ++told; });
    start();
    clock.pass(5000);
    EXPECT_EQ(told, 0);
    // What isn't a plain address counts for nothing.
    for (const QString &nonsense : {u"0.0.0.0"_s, u"localhost"_s, u"127.0.0.1/x"_s, u"::1"_s}) {
        addresses[5] = nonsense;
        clock.pass(4000);
        EXPECT_EQ(record(1).IP, QString()) << qPrintable(nonsense);
    }
    addresses[5] = u"127.0.0.1"_s;
    clock.pass(8000);
    EXPECT_GT(told, 0);
}

TEST_F(RequestCycleTest, NothingReachesTheOldAddressOfAGateway)
{
    const QString address = u"127.0.4.1"_s;
    const QString elsewhere = u"127.0.4.2"_s;
    auto gateway =
        std::make_unique<HeardGateway>(u"gateway "_s + address, QStringList{u"light 11"_s});
    const QString port = u':' + QString::number(gateway->port());
    const auto addAt = [&](int system) {
        AttLuciQBL30 *lamp = addLight(*gateway, 1, 1);
        lamp->AddressMode = 1;
        lamp->SystemAddress = system;
        return lamp;
    };
    AttLuciQBL30 *lamp = addAt(5);
    AttLuciQBL30 *other = addAt(6);
    auto *button = add<SendVelk>(*gateway, {});
    button->SingleIP = false;
    const auto target = std::make_shared<cServerData>();
    target->AddressMode = 1;
    target->setSystemAddress(u"5"_s);
    button->ServerDataSet(target);
    const auto click = [&] {
        lamp->press({});
        lamp->release({});
        clock.pass(200);
    };
    int doubles = 0;
    QObject::connect(&cycle, &RequestCycle::gatewayIsDouble, [&] { ++doubles; });
    addresses[5] = address;
    start();
    clock.pass(1000);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    EXPECT_EQ(button->ServerDataGetAll().first()->RemoteIP, address);

    // It is lost, and a stranger gets its address.
    gateway.reset();
    addresses.clear();
    gateway =
        std::make_unique<HeardGateway>(u"gateway "_s + address + port, QStringList{u"light 11"_s});
    clock.pass(20'000);
    click();
    EXPECT_EQ(lamp->Status(), Actuator::Unknown) << "it has heard of the loss";
    EXPECT_EQ(lamp->ServerIp(), QString());
    EXPECT_EQ(button->ServerDataGetAll().first()->RemoteIP, QString());
    EXPECT_EQ(gateway->sessionCount(), 0);

    // It comes back elsewhere, and is cut off so that nobody notices before the next search.
    HeardGateway returned(u"gateway "_s + elsewhere + port, {u"light 11"_s});
    addresses[5] = elsewhere;
    clock.pass(5000);
    click();
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);
    addresses = {{6, elsewhere}};
    clock.pass(5000);
    returned.take();
    click();
    EXPECT_THAT(returned.take(), IsEmpty());
    EXPECT_EQ(lamp->Status(), Actuator::Unknown);
    EXPECT_EQ(other->Status(), AttLuciQBL30::On);
    EXPECT_EQ(doubles, 0);

    // Nor does it keep the address while it is switched off.
    cycle.switchOff(record(1));
    EXPECT_EQ(other->ServerIp(), QString());
    EXPECT_EQ(record(1).IP, QString());
    cycle.switchOn(record(1));
    clock.pass(1000);
    EXPECT_EQ(other->Status(), AttLuciQBL30::On);
}

TEST_F(RequestCycleTest, OneSilentDeviceLeavesTheOthersNoSecret)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, house + QStringList{u"contact 7"_s, u"load 1"_s});
    QObject::connect(
        &gateway, &SimulatedGateway::frameReceived, &gateway, [&](const QString &frame) {
            if (frame == u"*#25*37##") {
                gateway.behaviour = Behaviour::Silent;
                QTimer::singleShot(0, &gateway, [&] { gateway.behaviour = Behaviour::Normal; });
            }
        });
    addLight(gateway, 1, 1);
    add<PPTSTAT>(gateway, {{u"NumContact"_s, 7}});
    auto *load = add<ElettroDLNK>(gateway, {{u"ADDCarico"_s, 1}}, project.addSheet(u"Cellar"_s));
    start();
    clock.pass(4900);
    EXPECT_NE(load->lcStatus(), 1) << "the contact may still answer";
    clock.pass(600);
    EXPECT_EQ(load->lcStatus(), 1) << gateway.heard.join(u' ').toStdString();
    EXPECT_FALSE(cycle.ForceUPDActive());
}

TEST_F(RequestCycleTest, WhatAGatewayTellsTooLateIsShownToo)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, house);
    // It answers twice, so each question seems to be answered before it is.
    QObject::connect(
        &gateway, &SimulatedGateway::frameReceived, &gateway, [&] { gateway.sendRaw("*#*1##"); });
    const QList<const Actuator *> devices = {addLight(gateway, 1, 1), addLight(gateway, 2, 5),
        add<MovimentatoreQBL30>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 3}})};
    start();
    clock.pass(500);
    for (const Actuator *device : devices)
        EXPECT_NE(device->Status(), Actuator::Unknown) << device->numberedName().toStdString();
}

TEST_F(RequestCycleTest, IsDoneWhenNoQuestionIsOpenWhateverTheOrder)
{
    const SimulatedGateway gateway;
    AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    add<PPTSTAT>(gateway, {{u"NumContact"_s, 7}});
    QStringList tags;
    connection->sender = [&](const VelkCommand &command) {
        tags.append(command.TAG);
        return 0;
    };
    const auto answer = [&](const QString &frame, const QString &tag) {
        connection->RX_VelkCmd(u"ACT"_s, lamp->ServerIp(), {}, {}, frame, tag);
    };
    const RunDevices devices(project);
    BuildServerQBL(devices, installation);
    cycle.start(devices);
    connection->Upd_WSStato(0, lamp->ServerIp(), {}, 1);
    clock.pass(100);
    answer(u"*#*1##"_s, tags.takeFirst());
    answer(u"*#*0##"_s, tags.takeFirst());
    ASSERT_EQ(tags.size(), 2) << "a contact and a room";
    const QStringList before = std::exchange(tags, {});

    cycle.updateAll();
    clock.pass(100);
    answer(u"*#*1##"_s, tags.takeFirst());
    answer(u"*#*1##"_s, tags.takeFirst());
    for (const QString &late : before)
        answer(u"*#*1##"_s, late);
    answer(u"*#*1##"_s, tags.at(1));
    EXPECT_EQ(cycle.progress(record(0)).answered, 1);
    EXPECT_TRUE(cycle.ForceUPDActive()) << "nothing is known of the contact";
    answer(u"*#*1##"_s, tags.at(0));
    ASSERT_EQ(tags.size(), 3) << "the lamp alone, since the room didn't mention it";
    EXPECT_TRUE(cycle.ForceUPDActive());
    answer(u"*#*1##"_s, tags.at(2));
    EXPECT_FALSE(cycle.ForceUPDActive());
}

TEST_F(RequestCycleTest, AGatewayMayKeepItsModelToItself)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, {u"light 11"_s, u"scenariomodule 15"_s});
    QObject::connect(
        &gateway, &SimulatedGateway::frameReceived, &gateway, [&](const QString &frame) {
            gateway.behaviour = frame == u"*#13**15##" ? Behaviour::Refusing : Behaviour::Normal;
        });
    const AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    const auto *module =
        add<ModScenari>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 5}});
    start();
    clock.pass(2000);
    EXPECT_EQ(record(0).Tipo, -1);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    EXPECT_EQ(module->shownPicture().look, Look::On) << "it answers in the first session alone";
}

TEST_F(RequestCycleTest, AGatewayThatIsBusyAtFirstIsKnownLater)
{
    const std::pair<Behaviour, int> cases[] = {{Behaviour::Refusing, 500},
        {Behaviour::Refusing, 1000}, {Behaviour::Refusing, 3000}, {Behaviour::Refusing, 10'000},
        {Behaviour::Full, 10'000}, {Behaviour::Silent, 10'000}};
    std::vector<std::unique_ptr<HeardGateway>> gateways;
    QList<Luxmetro *> probes;
    QList<WSData *> facts;
    for (const auto &[behaviour, duration] : cases) {
        gateways.push_back(
            std::make_unique<HeardGateway>(u"gateway 127.0.5.%1 model=1"_s.arg(gateways.size() + 1),
                QStringList{u"lightprobe 11"_s}));
        HeardGateway &gateway = *gateways.back();
        QObject::connect(&gateway, &SimulatedGateway::told, &gateway,
            [&gateway, busy = behaviour, duration](const QString &, const QString &event) {
                if (event != u"session open") // Of the monitor.
                    return;
                gateway.behaviour = busy;
                Timer::singleShot(
                    duration, &gateway, [&gateway] { gateway.behaviour = Behaviour::Normal; });
            });
        addLight(gateway, 1, 2); // Only such devices name the gateway's port.
        probes.append(
            add<Luxmetro>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 1}}));
        facts.append(add<WSData>(gateway, {}));
    }
    start();
    clock.pass(45'000);
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        EXPECT_EQ(record(int(i)).Tipo, 1) << i;
        EXPECT_EQ(probes[i]->LuxModeStatus, 2) << i;
        gateways[i]->report(u"*#24*0#8#00#1000#4*18#11*300##"_s);
        clock.pass(100);
        EXPECT_EQ(probes[i]->lightText(), u"300\nLUX") << i;
        EXPECT_NE(GetProp(facts[i], u"VERFRWmeas"), u"Vers: n.d."_s) << i;
        gateways[i]->take();
    }
    clock.pass(50'000);
    EXPECT_THAT(gateways[0]->take(), ::testing::Not(::testing::Contains(u"*#13**15##"_s)));
}

TEST_F(RequestCycleTest, SoonAfterAGatewayWasBusyAllIsKnown)
{
    HeardGateway gateway(
        u"gateway 127.0.0.1"_s, {u"contact 1"_s, u"contact 2"_s, u"contact 3"_s, u"contact 4"_s});
    addLight(gateway, 1, 1); // Only such devices name the gateway's port.
    QList<const PPTSTAT *> contacts;
    for (int number = 1; number <= 4; ++number)
        contacts.append(add<PPTSTAT>(gateway, {{u"NumContact"_s, number}}));
    gateway.behaviour = Behaviour::Refusing;
    start();
    clock.pass(90'000);
    gateway.behaviour = Behaviour::Normal;
    clock.pass(20'000);
    for (const PPTSTAT *contact : contacts)
        EXPECT_NE(contact->shownPicture().look, Look::Unknown)
            << contact->property("NumContact").toInt();
}

TEST_F(RequestCycleTest, MissingDevicesHoldUpNoneThatWasRefusedForAMoment)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, {u"contact 99"_s});
    addLight(gateway, 1, 1); // Only such devices name the gateway's port.
    for (int number = 1; number <= 10; ++number) {
        gateway.addDevice(u"missing 3%1 system=25"_s.arg(number));
        add<PPTSTAT>(gateway, {{u"NumContact"_s, number}});
    }
    const auto *contact = add<PPTSTAT>(gateway, {{u"NumContact"_s, 99}});
    QObject::connect(
        &gateway, &SimulatedGateway::frameReceived, &gateway, [&](const QString &frame) {
            const bool isBusy = frame == u"*#25*399##" && Clock::monotonic() < 5000;
            gateway.behaviour = isBusy ? Behaviour::Refusing : Behaviour::Normal;
        });
    start();
    clock.pass(15'000);
    EXPECT_NE(contact->shownPicture().look, Look::Unknown);
}

TEST_F(RequestCycleTest, LostAnswersAreAskedForAgainEverLessOften)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, {u"light 11"_s, u"contact 7"_s});
    bool isMute = true;
    QList<qint64> asked;
    QObject::connect(
        &gateway, &SimulatedGateway::frameReceived, &gateway, [&](const QString &frame) {
            const bool isContact = frame == u"*#25*37##";
            gateway.behaviour = isContact && isMute ? Behaviour::Refusing : Behaviour::Normal;
            if (isContact && (asked.isEmpty() || Clock::monotonic() - asked.last() > 5000))
                asked.append(Clock::monotonic());
        });
    addLight(gateway, 1, 1);
    const auto *contact = add<PPTSTAT>(gateway, {{u"NumContact"_s, 7}});
    start();
    clock.pass(200'000);
    EXPECT_EQ(asked.size(), 5) << "after 10, 20, 40 and 80 seconds";
    isMute = false;
    clock.pass(150'000);
    EXPECT_EQ(asked.size(), 6);
    EXPECT_NE(contact->shownPicture().look, Look::Unknown);
    clock.pass(330'000);
    EXPECT_EQ(asked.size(), 6);
}

TEST_F(RequestCycleTest, UpdatingAsksEverythingAgainAndForgetsNoBurglary)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, house + QStringList{u"alarm zones=2"_s});
    AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    const auto *alarms = add<CentraleAILNK>(gateway, {});
    start();
    clock.pass(1000);
    gateway.report(u"*5*15*#1##"_s);
    clock.pass(100);
    gateway.take();
    cycle.updateAll();
    EXPECT_EQ(lamp->Status(), Actuator::Unknown);
    clock.pass(1000);
    EXPECT_THAT(gateway.take(), ElementsAre(u"*#13**15##"_s, u"*#1*1##"_s, u"*#5##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    EXPECT_TRUE(alarms->IsAllarmed());
}

TEST_F(RequestCycleTest, AProgrammedModuleHasItsGatewayAskedAgain)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, {u"light 11"_s, u"scenariomodule 15"_s});
    addLight(gateway, 1, 1);
    for (int copy = 0; copy < 2; ++copy)
        add<ModScenari>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 5}});
    start();
    clock.pass(1000);
    gateway.take();
    gateway.report(u"*0*40#1*15##"_s);
    clock.pass(1000);
    EXPECT_THAT(gateway.take(), IsEmpty());
    gateway.report(u"*0*41#1*15##"_s);
    clock.pass(1000);
    EXPECT_THAT(
        gateway.take(), ElementsAre(u"*#13**15##"_s, u"*#0*15##"_s, u"*#0*15##"_s, u"*#1*1##"_s));
}

TEST_F(RequestCycleTest, NothingDisturbsALesson)
{
    HeardGateway gateway(
        u"gateway 127.0.0.1"_s, {u"light 11"_s, u"missing 12"_s, u"scenariomodule 15"_s});
    QStringList sessions;
    QObject::connect(
        &gateway, &SimulatedGateway::told, &gateway, [&](const QString &, const QString &event) {
            if (event.contains(u"service type"_s))
                sessions.append(event.last(1));
        });
    AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    addLight(gateway, 1, 2);
    auto *module =
        add<ModScenari>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 5}});
    add<ModScenari>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 6}});
    start();
    clock.pass(12'200); // The missing lamp was just asked again, and will be twice more.
    module->StartScenarioProgramm(3);
    clock.pass(100);
    sessions.clear();
    gateway.take();

    constexpr int clicks = 13;
    QStringList taught;
    for (int i = 0; i < clicks; ++i) {
        // Somebody teaches another module, and the operator wants everything asked again.
        if (i == 4)
            gateway.report(u"*0*40#1*16##*0*41#1*16##"_s);
        if (i == 8)
            cycle.updateAll();
        clock.pass(i == 8 ? 500 : 5000);
        taught.append(u"*1*%1*11##"_s.arg(lamp->Status() == AttLuciQBL30::On ? 0 : 1));
        lamp->press({});
        lamp->release({});
        clock.pass(100);
    }
    EXPECT_THAT(sessions, IsEmpty()) << "it keeps one session";
    EXPECT_TRUE(module->awaitsAnswer());
    module->runEnds();
    clock.pass(100);
    EXPECT_FALSE(module->awaitsAnswer());

    gateway.take();
    QStringList played;
    QObject::connect(connection.get(), &ClassQBL::RXVelkCmd, [&](const Delivery &delivery) {
        if (delivery.Tipo == u"MON" && delivery.frame.who() == u"1")
            played.append(delivery.frame.text());
    });
    module->RunScenarioProgramm(3);
    clock.pass(100);
    EXPECT_EQ(played, taught);
    clock.pass(30'000);
    EXPECT_THAT(gateway.take(), ::testing::Contains(u"*#1*12##"_s)) << "it is asked again";
}

TEST_F(RequestCycleTest, StatusWindowTellsHowFarEachGatewayIs)
{
    std::vector<std::unique_ptr<HeardGateway>> gateways;
    for (int i = 0; i < 5; ++i) {
        gateways.push_back(std::make_unique<HeardGateway>(
            u"gateway 127.0.3.%1"_s.arg(i + 1), house + QStringList{u"contact 7"_s, u"load 1"_s}));
        addLight(*gateways.back(), 1, 1);
    }
    gateways.push_back(std::make_unique<HeardGateway>(u"gateway 127.0.3.6 password=12345"_s));
    addLight(*gateways.back(), 1, 1)->PwdVelk = u"54321"_s;
    const auto &[off, away, unknown, done, busy] =
        std::tie(gateways[0], gateways[1], gateways[2], gateways[3], gateways[4]);
    const auto fallSilentAt = [](HeardGateway &gateway, const QString &question) {
        QObject::connect(&gateway, &SimulatedGateway::frameReceived, &gateway,
            [&gateway, question](const QString &frame) {
                if (frame == question)
                    gateway.behaviour = Behaviour::Silent;
            });
    };
    away->close();
    fallSilentAt(*unknown, u"*#13**15##"_s);
    fallSilentAt(*busy, u"*#2*1##"_s);
    add<PPTSTAT>(*busy, {{u"NumContact"_s, 7}});
    add<MovimentatoreQBL30>(*busy, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 3}});
    add<ElettroDLNK>(*busy, {{u"ADDCarico"_s, 1}}, project.addSheet(u"Cellar"_s));
    start();
    clock.pass(1000);
    cycle.switchOff(record(0));

    QWidget owner;
    frmStatus window(cycle, &owner);
    window.show();
    auto *const rows = window.findChild<QTreeWidget *>();
    QStringList shown;
    for (const QTreeWidgetItem *row : rows->findItems(u"*"_s, Qt::MatchWildcard))
        shown.append(u"%1|%2|%3"_s.arg(row->text(1), row->text(2)).arg(row->checkState(3)));
    EXPECT_THAT(shown,
        ElementsAre(u"-|Disable|0"_s, u"-|Connecting|2"_s, u"-|Connecting|2"_s, u"-|Updated|2"_s,
            u"1/3 Lighting|2/3|2"_s, u"-|Password typed incorrect|2"_s));
    QStringList counts;
    for (const QLabel *label : window.findChildren<QLabel *>())
        counts.append(label->text());
    EXPECT_THAT(counts, ElementsAre(u"Not available 3/6"_s, u"Updating 1/6"_s, u"Updated 1/6"_s));
    EXPECT_LT(window.minimumSizeHint().width(), 480) << "Upright panels have no room for more.";

    window.activateWindow();
    rows->setFocus();
    QCoreApplication::processEvents();
    rows->setCurrentItem(rows->topLevelItem(3));
    QTest::keyClick(rows, Qt::Key_Space);
    EXPECT_EQ(rows->topLevelItem(3)->checkState(3), Qt::Unchecked);
}

TEST_F(RequestCycleTest, GatewaysAreSwitchedOffAndOn)
{
    HeardGateway gateway(u"gateway 127.0.0.1"_s, house);
    AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    LetProp(lamp, u"AllarmOFF"_s, true);
    auto *status = add<WSData>(gateway, {});
    auto *lost = add<WSData>(gateway, {{u"AddressMode"_s, 1}, {u"SystemAddress"_s, 7}});
    start();
    clock.pass(5000);
    EXPECT_TRUE(lamp->IsAllarmed());
    project.setProjectModified(false);

    QWidget owner;
    frmStatus window(cycle, &owner);
    int switched = 0;
    QObject::connect(&cycle, &RequestCycle::gatewaySwitched, [&] { ++switched; });
    auto *const rows = window.findChild<QTreeWidget *>();
    auto *const confirm = window.findChild<QPushButton *>(u"cmdApply"_s);
    const auto tick = [&](Qt::CheckState state) {
        for (int row = 0; row < 2; ++row)
            rows->topLevelItem(row)->setCheckState(3, state);
        clock.pass(3000); // A choice stays until it is confirmed.
        confirm->click();
    };
    tick(Qt::Unchecked);
    clock.pass(100);
    EXPECT_EQ(lamp->Status(), Actuator::Unknown);
    EXPECT_FALSE(lamp->IsAllarmed()) << "nobody would hear the end of its alarm";
    EXPECT_EQ(gateway.sessionCount(), 0);
    EXPECT_TRUE(record(0).Disattivo && record(1).Disattivo);
    EXPECT_EQ(GetProp(status, u"DisableRic"), true);
    EXPECT_FALSE(project.ProjectModified()) << "nobody has edited it";
    gateway.take();
    addresses.insert(7, u"127.0.0.9"_s);
    clock.pass(10'000);
    EXPECT_THAT(gateway.take(), IsEmpty());
    EXPECT_EQ(lost->ServerIp(), QString()) << "nobody looks for it";

    tick(Qt::Checked);
    clock.pass(10'000);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    EXPECT_EQ(lost->ServerIp(), u"127.0.0.9"_s);
    EXPECT_EQ(switched, 4);
}

TEST(GatewayBindingTest, GathersGatewaysAndMarksMasters)
{
    Project project;
    Sheet *first = project.addSheet(u"1"_s);
    Sheet *second = project.addSheet(u"2"_s);
    const auto add = [](Sheet *sheet, auto *device, const QString &IP, const QString &password,
                         const QVariantMap &values = {}) {
        device->setServerIp(IP);
        device->PwdVelk = password;
        for (const auto &[name, value] : values.asKeyValueRange())
            EXPECT_TRUE(LetProp(device, name, value)) << qPrintable(name);
        sheet->add(device);
        return device;
    };
    const auto place = [](int A, int PL, int level = 3, int interface = 0) {
        return QVariantMap{{u"Configuratore_A"_s, A}, {u"Configuratore_PL"_s, PL},
            {u"LivelloQBL"_s, level}, {u"AddInterFaceQBL"_s, interface}};
    };
    const QString a = u"10.0.0.1"_s;

    // The clone lies on an earlier place of its sheet than the master, but on a later sheet.
    const auto *clone = add(second, new AttLuciQBL30, a, u"x"_s, place(1, 1, 3, 7));
    const auto *master = add(first, new AttLuciQBL30, a, u"x"_s, place(1, 1));
    const auto *otherCase = add(first, new AttLuciQBL30, a, u"X"_s, place(1, 1));
    const auto *behindFour = add(first, new AttLuciQBL30, a, u"x"_s, place(1, 1, 4, 7));
    const auto *behindSix = add(first, new AttLuciQBL30, a, u"x"_s, place(1, 1, 4, 6));
    const auto *shutter = add(first, new MovimentatoreQBL30, a, u"x"_s, place(10, 1));
    auto *bySystem = add(second, new AttLuciQBL30, a, u"x"_s, place(2, 1));
    bySystem->AddressMode = 1;
    bySystem->SystemAddress = 5;
    const auto *status = add(first, new WSData, a, u"x"_s, {{u"Etichetta"_s, u"Cellar"_s}});
    const auto *sameStatus = add(second, new WSData, a, u"x"_s, {{u"Etichetta"_s, u"Attic"_s}});

    auto *sender = add(first, new SendVelk, u"10.0.0.9"_s, {});
    sender->SingleIP = false;
    for (const QString &IP : {a, u"10.0.0.3"_s}) {
        auto target = std::make_shared<cServerData>();
        target->RemoteIP = IP;
        target->RemotePWD = u"x"_s;
        sender->ServerDataSet(target);
    }

    const QList<ServerEntry> gateways = BindDevices(RunDevices(project));
    for (const DeviceObject *object : QList<const DeviceObject *>{
             master, otherCase, behindFour, behindSix, shutter, bySystem, status})
        EXPECT_EQ(object->IsMasterAllarm, -1) << qPrintable(object->Name()) << object->Index;
    EXPECT_EQ(clone->IsMasterAllarm, 1);
    EXPECT_FALSE(status->Disabled());
    EXPECT_TRUE(sameStatus->Disabled());
    EXPECT_EQ(bySystem->ServerIp(), QString())
        << "it must not talk to whoever is at its old address";

    QStringList found;
    for (const ServerEntry &gateway : gateways) {
        found.append(QStringList{gateway.IP, QString::number(gateway.SystemAddress),
            gateway.PwdVelk, gateway.Etichetta, gateway.PresAmb_CHI_1.join(u','),
            gateway.PresAmb_CHI_2.join(u',')}
                         .join(u' '));
    }
    EXPECT_THAT(found,
        ElementsAre(u"10.0.0.1 0 x Attic ,1,1#4#07,1#4#06 ,10"_s, u"10.0.0.1 0 X  ,1 "_s,
            u"10.0.0.3 0 x   "_s, u" 5 x  ,2 "_s));
}

TEST(StatusRequestsTest, SystemsAreAskedAsTheSheetsShowThem)
{
    Project project;
    project.addSheet(u"1"_s)->add(new CentraleT);
    project.addSheet(u"2"_s)->add(new AttLuciQBL30);
    EXPECT_THAT(GetNumSYS(RunDevices(project).all()),
        ElementsAre(int(BusSystem::TERMO), int(BusSystem::ILL), int(BusSystem::PP)));
    EXPECT_THAT(GetNumSYS({}), IsEmpty());
}
