// Draws every state of the devices, in every size, into one picture for the documentation:
//     QT_QPA_PLATFORM=offscreen gallery docs/devices.png
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "objects/ObjectView.h"
#include "skin/SkinPackages.h"
#include "toolkit/Members.h"

#include <QApplication>
#include <QDir>
#include <QGridLayout>
#include <QLabel>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

const QString gateway = u"192.168.1.35"_s;

struct Shown
{
    const char *array;
    const char *title;
    QString frames; ///< What the gateway reports to bring the device into the state.
    QList<std::pair<QString, QVariant>> properties = {};
    bool isGatewayLost = false;
    bool isFlashing = false;
};

const QList<Shown> states = {
    {"AttLuciW", "Light on", u"*1*1*15##"_s},
    {"AttLuciW", "Light off", u"*1*0*15##"_s},
    {"AttLuciW", "Light unknown", {}, {}, true},
    {"AttLuciW", "Light broken", u"*1*19*15##"_s},
    {"AttLuciW", "Dimmer at 60 %", u"*1*6*15##"_s, {{u"AttMode"_s, 1}}},
    {"AttLuciW", "Lit, with a fault", u"*#1001*15*7*00000000##*1*1*15##"_s},
    {"MovimentaW", "Shutter going up", u"*2*1*15##"_s},
    {"MovimentaW", "Shutter going down", u"*2*2*15##"_s},
    {"MovimentaW", "Shutter stopped", u"*2*0*15##"_s},
    {"MovimentaW", "Shutter unknown", {}, {}, true},
    {"MovimentaW", "Not to be operated", u"*2*0*15##"_s, {{u"Azionabile"_s, false}}},
    {"pctWsW", "Gateway on line", u"*#13**0*14*30*0##"_s},
    {"pctWsW", "Gateway switched off", {}, {{u"Disabled"_s, true}}},
    {"pctWsW", "Gateway lost", {}, {}, true},
    {"ElettroDLNK", "Load running", u"*3*1*#1##"_s},
    {"ElettroDLNK", "Load detached", u"*3*0*#1##"_s},
    {"ElettroDLNK", "Load unknown", {}, {}, true},
    {"pctCameraW", "Camera", {}},
    {"LauncherW", "Web camera", {}},
    {"PPTSTATW", "Contact closed", u"*25*32#0*30##"_s},
    {"PPTSTATW", "Contact open", u"*25*31#0*30##"_s},
    {"CentraleAILNK", "Alarm armed", u"*5*1*##*5*8*##"_s},
    {"CentraleAILNK", "Alarm disarmed", u"*5*1*##*5*9*##"_s},
    {"CentraleAILNK", "Alarm not known", {}},
    {"CentraleAILNK", "Burglars", u"*5*1*##*5*8*##*5*15*#3##"_s, {}, false, true},
    {"AmpliW", "Amplifier playing", u"*16*3*10##*#16*10*1*12##"_s},
    {"AmpliW", "Amplifier off", u"*16*13*10##"_s},
    {"AmpliW", "Power amplifier", u"*#22*3#1#0*12*1##*#22*3#1#0*1*20##"_s, {{u"AmpliType"_s, 1}}},
    {"SorgenteW", "Sound source playing", u"*16*3*101##"_s},
    {"SorgenteW", "Sound source off", u"*16*13*101##"_s},
    {"SorgenteW", "Sound matrix", {}, {{u"SystemType"_s, 1}}},
    {"VelkClockW", "Clock", {}},
    {"ComandoW", "Command button", {}, {{u"CaptionDown"_s, u"Lamp"_s}}},
    {"ComandoW", "Pair of buttons", {},
        {{u"Configuratore_M"_s, 9}, {u"CaptionDown"_s, u"Off"_s}, {u"CaptionUp"_s, u"On"_s}}},
    {"ComandoW", "Dimmer button", {},
        {{u"Configuratore_SPE"_s, 3}, {u"Configuratore_M"_s, 5}, {u"CaptionDown"_s, u"Dim"_s}}},
    {"SendVelkW", "Frame button", {},
        {{u"VELKCMDdwn"_s, u"*1*0*0##"_s}, {u"CaptionDown"_s, u"All off"_s}}},
    {"SondaW", "Temperature", u"*#4*3*0*0215##"_s, {{u"Configuratore_ZB"_s, 3}}},
    {"SondaW", "Temperature unknown", {}, {}, true},
    {"SondaW", "Fan at speed 2", u"*#4*3*11*2##*#4*3*0*0198##"_s,
        {{u"Configuratore_ZB"_s, 3}, {u"ProbeType"_s, 2}}},
    {"SondaW", "Fan automatic", u"*#4*3*11*0##*#4*3*0*0204##"_s,
        {{u"Configuratore_ZB"_s, 3}, {u"ProbeType"_s, 2}}},
    {"SondaW", "Outdoor temperature", u"*#4*300*15*1*1125##"_s,
        {{u"Configuratore_ZA"_s, 3}, {u"ProbeType"_s, 1}}},
    {"SondaW", "Second probe of a room", u"*#4*103*0*0200##"_s,
        {{u"Configuratore_ZB"_s, 3}, {u"Configuratore_SLA"_s, 1}, {u"Configuratore_MOD"_s, 1}}},
    {"CentraleTW", "Heating unit", {}},
    {"CentraleTW", "Heating unit for 4 zones", {}, {{u"TermoType"_s, 1}}},
    {"StopeGOW", "Breaker closed", u"*#18*10*250*0##"_s},
    {"StopeGOW", "Breaker open", u"*#18*10*250*1##"_s},
    {"StopeGOW", "Breaker tripped", u"*#18*10*250*1001##"_s},
    {"StopeGOW", "Breaker damaged", u"*#18*10*250*101##"_s},
    {"ContaImpulsiW", "Energy meter", {}},
    {"ContaImpulsiW", "Gas meter", {}, {{u"TariffFamilies"_s, 2}}},
    {"ContaImpulsiW", "Heat meter", {}, {{u"TariffFamilies"_s, 3}}},
    {"ContaImpulsiW", "Water meter", {}, {{u"TariffFamilies"_s, 4}}},
    {"ContaImpulsiW", "Hot water meter", {}, {{u"TariffFamilies"_s, 5}}},
    {"ContaImpulsiW", "Meter unknown", {}, {}, true},
    {"LuxmetroW", "Light and presence", u"*#1*15*6*250##*1*34*15##"_s},
    {"LuxmetroW", "Light", u"*#1*15*6*1250##"_s, {{u"ShowPresence"_s, false}}},
    {"LuxmetroW", "Probe lost", {}, {}, true},
    {"LuxmetroW", "Somebody there", u"*1*34*15##"_s, {{u"ShowLux"_s, false}}},
    {"LuxmetroW", "Nobody there", u"*1*39*15##"_s, {{u"ShowLux"_s, false}}},
    {"LuxmetroW", "Presence unknown", {}, {{u"ShowLux"_s, false}}, true},
    {"LMZoneW", "Zone runs by itself", u"*#24*0#8#00#1001#4*17*1##"_s,
        {{u"Etichetta"_s, u"Office"_s}}},
    {"LMZoneW", "Zone run by hand", u"*#24*0#8#00#1001#4*17*2##"_s,
        {{u"Etichetta"_s, u"Open-plan office, south side"_s}}},
    {"LMZoneW", "Zone changed by hand", u"*#24*0#8#00#1001#4*17*3##"_s,
        {{u"Etichetta"_s, u"Hall"_s}}},
    {"LMZoneW", "Zone unknown", {}, {{u"Etichetta"_s, u"Hall"_s}}, true},
    {"ModScenariW", "Scenarios ready", u"*0*45*15##"_s},
    {"ModScenariW", "Scenario being learnt", u"*0*40#5*15##"_s},
    {"ModScenariW", "Scenarios unknown", {}, {}, true},
    {"IrSplitW", "Air conditioner", u"*#4*3#0#1*22*2*235*0*1##"_s},
    {"IrSplitW", "Air conditioner lost", {}, {}, true},
};

/// The device in its state, at one size.
QWidget *picture(const Shown &shown, int size, QWidget *parent)
{
    const ObjectKind *kind = ObjectKind::named(QString(shown.array));
    SheetObject *device = kind->maker.create(parent);
    LetProp(device, u"ServerIp", gateway);
    if (!LetProp(device, u"TipoIMM", size))
        device->setSize(QSizeF(1200, 450) * (1 + size) / 2);
    LetProp(device, u"Configuratore_A", 1);
    LetProp(device, u"Configuratore_PL", 5);

    Connector qbl;
    qbl->GOOnLine(true);
    qbl->Upd_WSStato(0, gateway, {}, 1);
    if (!shown.frames.isEmpty()) // As before a report that was asked for.
        qobject_cast<DeviceObject *>(device)->CleanUPData();
    for (const auto &[name, value] : shown.properties)
        LetProp(device, name, value);
    qbl->RX_VelkCmd(u"MON"_s, gateway, u"20000"_s, {}, shown.frames, {});
    if (shown.isFlashing)
        qobject_cast<DeviceObject *>(device)->Flash(true);
    if (shown.isGatewayLost)
        qbl->Upd_WSStato(0, gateway, {}, 0);
    // The next device has the same address, but its frames are no business of this one.
    LetProp(device, u"ServerIp", u"127.0.0.1"_s);

    auto *place = new QWidget(parent);
    ObjectView *view = kind->maker.createView(device, place);
    QCoreApplication::processEvents();
    place->setFixedSize(view->size());
    return place;
}

bool activateDefaultSkin(const QString &dataFolder)
{
    const auto package = "/system/DEFAULT.zip"_L1;
    QDir(dataFolder).mkpath(u"system"_s);
    QFile::copy(QCoreApplication::applicationDirPath() + "/../share/quorvane"_L1 + package,
        dataFolder + package);
    QString skin;
    bool usedDefault = false;
    return SkinPackages(dataFolder).ActivateSkin(skin, usedDefault);
}

} // namespace

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    if (application.arguments().size() != 2)
        qFatal("usage: gallery PICTURE.png");
    const QTemporaryDir data;
    if (!activateDefaultSkin(data.path()))
        qFatal("There is no default skin.");

    QWidget sheet;
    sheet.setStyleSheet(u"background: white; font: 13px"_s);
    auto *grid = new QGridLayout(&sheet);
    grid->setHorizontalSpacing(24);
    constexpr int columns = 2;
    for (int i = 0; i < states.size(); ++i) {
        const int row = i / columns;
        const int column = i % columns * 4;
        grid->addWidget(new QLabel(QString(states[i].title)), row, column);
        for (int size = 1; size <= 3; ++size)
            grid->addWidget(picture(states[i], size, &sheet), row, column + size, Qt::AlignCenter);
    }
    sheet.adjustSize();
    return sheet.grab().save(application.arguments().at(1)) ? 0 : 1;
}
