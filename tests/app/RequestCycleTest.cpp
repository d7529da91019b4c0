#include "app/run/RequestCycle.h"
#include "app/run/GatewayBinding.h"
#include "app/run/StatusRequests.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/actuators/MovimentatoreQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "objects/gateway/WSData.h"
#include "project/Project.h"
#include "simulator/SearchResponder.h"
#include "simulator/SimulatedGateway.h"
#include "toolkit/Members.h"

#include <QCoreApplication>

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

    /// Lets time pass in steps that are short enough for the conversations with the gateways.
    void pass(int milliseconds)
    {
        for (int passed = 0; passed < milliseconds; passed += 10) {
            clock.advance(10);
            for (int i = 0; i < 4; ++i)
                QCoreApplication::processEvents();
        }
    }

    WebServer &record(int index) { return *connection->WebServers().at(index); }

    ManualClock clock;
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

TEST_F(RequestCycleTest, AsksOneSystemAtATickAndFollowsTheInstallation)
{
    HeardGateway gateway(u"gateway 127.0.0.1 password=12345"_s, house);
    AttLuciQBL30 *lamp = addLight(gateway, 1, 1);
    AttLuciQBL30 *other = addLight(gateway, 2, 5);
    auto *shutter =
        add<MovimentatoreQBL30>(gateway, {{u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 3}});
    start();

    pass(1000);
    EXPECT_THAT(gateway.take(), ElementsAre(u"*#13**15##"_s));
    pass(4000);
    EXPECT_THAT(gateway.take(), IsEmpty());
    EXPECT_THAT(record(0).cSys, ElementsAre(int(BusSystem::ILL), int(BusSystem::PP)));
    pass(4000);
    EXPECT_THAT(gateway.take(), ElementsAre(u"*#1*1##"_s, u"*#1*2##"_s, u"*#2*1##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    EXPECT_EQ(other->Status(), AttLuciQBL30::Off);
    EXPECT_NE(shutter->Status(), Actuator::Unknown);
    EXPECT_TRUE(cycle.ForceUPDActive());
    pass(20'000);
    EXPECT_THAT(gateway.take(), IsEmpty());
    EXPECT_FALSE(cycle.ForceUPDActive());

    // A click only sends; the picture follows what the gateway reports.
    lamp->press({});
    lamp->release({});
    lamp->click();
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    pass(200);
    EXPECT_THAT(gateway.take(), ElementsAre(u"*1*1*11##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);

    // A gateway that comes back is asked again from the start.
    gateway.close();
    pass(200);
    EXPECT_EQ(lamp->Status(), Actuator::Unknown);
    ASSERT_TRUE(gateway.listen());
    pass(60'000);
    EXPECT_THAT(
        gateway.take(), ElementsAre(u"*#13**15##"_s, u"*#1*1##"_s, u"*#1*2##"_s, u"*#2*1##"_s));
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);
}
