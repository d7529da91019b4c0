#include "ConsolesTest.h"

#include "consoles/details/BalloonTimer.h"
#include "objects/ObjectKind.h"
#include "objects/ObjectView.h"
#include "objects/climate/Sonda.h"
#include "project/Project.h"
#include "toolkit/Members.h"

#include <QCursor>
#include <QTest>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// "== Gateway", "IP address: 10.0.0.5"
std::vector<std::string> rows(const DeviceObject &device, const ObjectDetails::Parts &parts)
{
    std::vector<std::string> found;
    for (const ObjectDetails::Row &row : ObjectDetails::of(device, parts).rows)
        found.push_back((row.isHeading ? "== "_L1 + row.caption : row.caption + ": "_L1 + row.value)
                            .toStdString());
    return found;
}

std::unique_ptr<DeviceObject> make(const char *array, const QVariantMap &properties)
{
    auto *object = ObjectKind::named(QString::fromLatin1(array))->maker.create(nullptr);
    for (const auto &[name, value] : properties.asKeyValueRange())
        EXPECT_TRUE(LetProp(object, name, value)) << name.toStdString();
    return std::unique_ptr<DeviceObject>(qobject_cast<DeviceObject *>(object));
}

} // namespace

TEST(ObjectDetailsTest, TellWhatAnObjectIs)
{
    const ObjectDetails::Parts all = {true, true, true, true, true};
    const auto lamp = make("AttLuciW",
        {{u"TagString"_s, u"Hall"_s}, {u"Configuratore_A"_s, 1}, {u"Configuratore_PL"_s, 2},
            {u"Gruppi"_s, u"|2|5|"_s}, {u"LivelloQBL"_s, 4}, {u"AddInterFaceQBL"_s, 7},
            {u"ServerIp"_s, u"10.0.0.5"_s}});
    EXPECT_EQ(ObjectDetails::of(*lamp, all).title, u"Hall");
    EXPECT_THAT(rows(*lamp, all),
        ElementsAre("== Configuration", "Configurator A: 1", "Configurator PL: 2",
            "Configurator M: 0", "Group: 2,5", "Level: 4", "Interface: 7", "== Gateway",
            "IP address: 10.0.0.5", "== Information", "Lamp life time: ????", "Date update: -",
            "== Diagnostic", "Bit: -"));
    lamp->AddressMode = 1;
    lamp->SystemAddress = 12;
    EXPECT_THAT(rows(*lamp, {.gateway = true}), ElementsAre("== Gateway", "System address: 12"));
    EXPECT_THAT(rows(*lamp, {.description = true}), ElementsAre());

    const auto button = make("SendVelkW", {{u"SingleIP"_s, false}});
    EXPECT_THAT(rows(*button, all), ElementsAre("== Gateway", "IP address: Multiple Server"));
    const auto probe = make("SondaW", {{u"ProbeType"_s, 1}, {u"Configuratore_ZA"_s, 3}});
    EXPECT_THAT(rows(*probe, {.configuration = true}),
        ElementsAre("== Configuration", "Configurator N: 3"));
}

TEST(ObjectDetailsTest, AreKnownOfEveryKindWithABalloon)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        const auto *device = qobject_cast<DeviceObject *>(object.get());
        if (kind.details.title) {
            EXPECT_FALSE(!device || rows(*device, {.gateway = true}).empty()) << kind.array;
            EXPECT_TRUE(GetProp(object.get(), QString(kind.details.title))) << kind.array;
        }
    }
}

TEST_F(ConsolesTest, DetailsOpenWhereTheMouseRestsAndCloseByThemselves)
{
    ManualClock clock;
    QWidget window;
    window.setGeometry(50, 50, 600, 400);
    auto *viewport = new QWidget(&window);
    viewport->resize(600, 400);
    auto *scrolled = new QWidget(viewport);
    scrolled->resize(1200, 900);
    auto *sheet = new QWidget(scrolled);
    sheet->resize(1200, 900);
    const auto lamp = make("AttLuciW", {});
    ObjectView view(lamp.get(), sheet);
    view.setGeometry(300, 40, 60, 60);
    window.show();
    ProjectSettings settings;
    settings.enabled = true;
    settings.gateway = true;
    APPConfig.Target = u"Building"_s;
    BalloonTimer details(window);
    const auto *balloon = window.findChild<frmBalloon *>();

    const QPoint at(10, 20);
    const auto hover = [&] {
        QCursor::setPos(view.mapToGlobal(at));
        details.SetBalloon(&view, at, settings);
    };
    hover();
    clock.advance(1900);
    EXPECT_FALSE(balloon->isVisible());
    clock.advance(200);
    EXPECT_TRUE(balloon->isVisible());
    EXPECT_EQ(balloon->geometry().topRight(), view.mapToGlobal(at)) << "the tip, left and below";
    clock.advance(3000);
    hover();
    clock.advance(3000);
    EXPECT_TRUE(balloon->isVisible()) << "somebody was there";
    clock.advance(1000);
    EXPECT_FALSE(balloon->isVisible());

    hover();
    emit view.pressed(&view, Qt::LeftButton, {}, {}); // As any of its parts does.
    hover();
    clock.advance(3000);
    EXPECT_FALSE(balloon->isVisible()) << "it would lie over what the click has opened";
    QEvent leave(QEvent::Leave);
    QCoreApplication::sendEvent(&view, &leave);

    hover();
    clock.advance(2000);
    EXPECT_TRUE(balloon->isVisible());
    scrolled->move(0, -10);
    EXPECT_FALSE(balloon->isVisible()) << "the sheet was scrolled";

    hover();
    QCursor::setPos(0, 0);
    clock.advance(3000);
    EXPECT_FALSE(balloon->isVisible()) << "the mouse went on";
    settings.enabled = false;
    hover();
    clock.advance(3000);
    EXPECT_FALSE(balloon->isVisible());
}
