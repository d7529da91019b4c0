#include "objects/ObjectKind.h"

#include "objects/StatePictureView.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/actuators/LightView.h"
#include "objects/actuators/MovimentatoreQBL30.h"
#include "objects/actuators/ShutterView.h"
#include "objects/airconditioning/IrSplit.h"
#include "objects/buttons/ComandoQBL30.h"
#include "objects/buttons/CommandButtonView.h"
#include "objects/buttons/SendVelk.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/ProbeView.h"
#include "objects/climate/Sonda.h"
#include "objects/drawing/LabelView.h"
#include "objects/drawing/LineView.h"
#include "objects/drawing/PictureView.h"
#include "objects/drawing/ShapeView.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "objects/drawing/SheetShape.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/energy/StopGo.h"
#include "objects/gateway/WSData.h"
#include "objects/household/AlarmUnitView.h"
#include "objects/household/CameraLNK.h"
#include "objects/household/CentraleAILNK.h"
#include "objects/household/ClockView.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/household/Launcher.h"
#include "objects/household/LauncherView.h"
#include "objects/household/PPTSTAT.h"
#include "objects/household/VelkClock.h"
#include "objects/lighting/LMZone.h"
#include "objects/lighting/LMZoneView.h"
#include "objects/lighting/LuxView.h"
#include "objects/lighting/Luxmetro.h"
#include "objects/scenarios/ModScenari.h"
#include "objects/sound/Ampli.h"
#include "objects/sound/AmplifierView.h"
#include "objects/sound/Sorgente.h"

namespace {

template<typename Object, typename View = StatePictureView> constexpr ObjectKind::Maker maker()
{
    return {
        &Object::staticMetaObject,
        [](QObject *parent) -> SheetObject * {
            auto *object = new Object(parent);
            object->LoadSkin();
            return object;
        },
        [](SheetObject *object, QWidget *parent) -> ObjectView * {
            return new View(static_cast<Object *>(object), parent);
        },
        &Object::documentRows,
    };
}

using enum BusSystem;

// Each kind in four lines: names; picker, limit and run; insertion; look and class.
// clang-format off
const QList<ObjectKind> kinds = {
    {"LabelW", "SheetLabel", "Etichetta", "",
        {"Etichetta", 205}, {"MAXLABEL4LAYER", 100, 40}, {},
        {3, {{"btLabel"}}, 1611, 205, {1200, 300}, 0},
        "label", true, false, maker<SheetLabel, LabelView>()},
    {"ShapeW", "SheetShape", "Forma", "",
        {"Forma", 206}, {"MAXSHAPE4LAYER", 100, 40}, {},
        {2, {{"btForma"}}, 1610, 0, {1200, 900}, 0},
        "shape", true, false, maker<SheetShape, ShapeView>()},
    {"LineW", "SheetLine", "Linea", "",
        {"Linea", 208}, {"MAXLINE4LAYER", 100, 40}, {},
        {1, {{"btLinea"}}, 1609, 0, {1200, 0}, 0},
        "line", true, false, maker<SheetLine, LineView>()},
    {"imageW", "SheetPicture", "Immagine", "",
        {"Immagine", 207}, {"MAXIMAGE4LAYER", 100, 40}, {},
        {4, {{"btImmagine"}}, 1612, 0, {1200, 900}, 0},
        "", true, false, maker<SheetPicture, PictureView>()},
    {"AttLuciW", "AttLuciQBL30", "Attuatore", "AttLuciQBL30",
        {"Attuatore", 210}, {"MAXATTUATORI4LAYER", 100, 30}, {{ILL, PP}, {false, true}, nullptr, nullptr},
        {31, {{"btAttuatoreQBL"}}, 1613, 0, {}, 1},
        "actuator", false, true, maker<AttLuciQBL30, LightView>()},
    {"MovimentaW", "MovimentatoreQBL30", "Movimentatore", "MovimentatoreQBL30",
        {"Movimentatore", 211}, {"MAXMOVIMENTATORI4LAYER", 100, 30}, {{ILL, PP}, {false, true}, nullptr, nullptr},
        {32, {{"btMovimentatore"}}, 1614, 0, {}, 1},
        "shutter", false, true, maker<MovimentatoreQBL30, ShutterView>()},
    {"ComandoW", "ComandoQBL30", "ComandoQBL", "ComandoQBL30",
        {"Comando", 209}, {"MAXCOMANDI4LAYER", 100, 30}, {},
        {33, {{"btCommandQBL"}}, 1615, 209, {1200, 600}, 1},
        "qbl_button", true, false, maker<ComandoQBL30, CommandButtonView>()},
    {"pctWsW", "WSData", "webserver", "wsdata",
        {"WebServer", 213}, {"MAXWEBSERVER4LAYER", 32, 16}, {{ILL}, {}, "", ""},
        {39, {{"btOrologio"}}, 1618, 216, {}, 0},
        "gateway", false, true, maker<WSData>()},
    {"pctCameraW", "CameraLNK", "telecamera", "Cameralnk",
        {"Telecamera", 212}, {"MAXTELECAMERE4LAYER", 32, 16}, {{}, {}, nullptr, "ADDTelecamera LevelTelecamera"},
        {38, {{"btCamera"}}, 1617, 217, {}, 3},
        "camera", false, true, maker<CameraLNK>()},
    {"CentraleAILNK", "CentraleAILNK", "centraleai", "CentraleAILNK",
        {"Centrale Antifurto", 214}, {"MAXCENTRALAI4LAYER", 32, 16}, {{AI}, {false, true}, "", ""},
        {40, {{"btAi"}}, 1621, 218, {}, 2},
        "antitheft_main_unit", false, true, maker<CentraleAILNK, AlarmUnitView>()},
    {"ElettroDLNK", "ElettroDLNK", "caricocontrollato", "ElettroDLNK",
        {"Carico Controllato", 215}, {"MAXELETTRODOM4LAYER", 100, 30}, {{LOAD}, {}, "ActuatorType ADDCarico", "ActuatorType ADDCarico"},
        {41, {{"btElettroVerA", 1}, {"btElettroVerB", 2}}, 1620, 219, {}, 4},
        "electric_load", false, true, maker<ElettroDLNK>()},
    {"PPTSTATW", "PPTSTAT", "PPTSTAT", "PPTSTAT",
        {"PPTSTAT", 1921}, {"MAXPPTSTAT4LAYER", 30, 30}, {{ILL}, {true, false, 2}, "NumContact", "NumContact"},
        {42, {{"btPPTSTAT"}}, 1921, 1921, {}, 1},
        "contact", false, true, maker<PPTSTAT>()},
    {"SendVelkW", "SendVelk", "SendVelk", "SendVelk",
        {"SendVelk", 1237}, {"MAXCOMANDOVELK4LAYER", 100, 30}, {},
        {43, {{"btVelkScenari", 0}, {"btVelkIll", 1}, {"btVelkAutom", 2}, {"btCarichi", 3}, {"btTermo", 4}, {"btVideocontrollo", 6}, {"btDiffusione", 16}, {"btVelkScenariPlus", 25}, {"btCustom", 9999}}, 1623, 1237, {1200, 600}, 1},
        "velk_button", true, true, maker<SendVelk, CommandButtonView>()},
    {"SondaW", "Sonda", "Sonda", "Sonda",
        {"Sonda", 1281}, {"MAXSONDETERMO4LAYER", 100, 30}, {{TERMO}, {true, false, 4}, nullptr, "Configuratore_ZA Configuratore_ZB ProbeType"},
        {44, {{"Btprobe", 1}, {"Btexternal", 2}}, 1624, 1281, {}, 5},
        "thermo_probe", false, true, maker<Sonda, ProbeView>()},
    {"CentraleTW", "CentraleT", "CentraleT", "CentraleT",
        {"CentraleT", 1283}, {"MAXCETRALET4LAYER", 100, 16}, {{TERMO}, {true, false, 1}, nullptr, nullptr},
        {45, {{"btCentrTermo", 1}, {"btCentr4Termo", 2}}, 1283, 1283, {}, 5},
        "thermo_main_unit", false, true, maker<CentraleT>()},
    {"SorgenteW", "Sorgente", "Sorgente", "Sorgente",
        {"Sorgente", 1285}, {"MAXSORGENTE4LAYER", 100, 4}, {{DIFF}, {true, true}, nullptr, nullptr},
        {46, {{"Btmono", 1}, {"Btmulti", 2}}, 1626, 1285, {}, 6},
        "sound_source", false, true, maker<Sorgente>()},
    {"AmpliW", "Ampli", "Amplificatore", "Ampli",
        {"Amplificatore", 1287}, {"MAXAMPLI4LAYER", 100, 30}, {{DIFF}, {}, "Configuratore_A Configuratore_PF", nullptr},
        {47, {{"Btpampl", 1}, {"BtamplPot", 2}}, 1627, 1287, {}, 6},
        "amplifier", false, true, maker<Ampli, AmplifierView>()},
    {"VelkClockW", "VelkClock", "Velkclock", "VelkClock",
        {"VELKCLOCK", 1606}, {"MAXVELKCLOCK4LAYER", 100, 10}, {{ILL}, {}, "", ""},
        {48, {{"btclock"}}, 1628, 0, {1200, 600}, 0},
        "", true, true, maker<VelkClock, ClockView>()},
    {"LuxmetroW", "Luxmetro", "LUX", "Luxmetro",
        {"LUX", 1825}, {"MAXLUX4LAYER", 100, 30}, {{ILL}, {true, false, 1}, "Configuratore_A Configuratore_PL LivelloQBL AddInterFaceQBL ShowLux ShowPresence", "Configuratore_A Configuratore_PL LivelloQBL AddInterFaceQBL ShowLux ShowPresence"},
        {49, {{"btLuxPres", 51}, {"btLux", 52}, {"btPres", 53}}, 1825, 1825, {}, 1},
        "lux_presence_probe_KO_128", false, true, maker<Luxmetro, LuxView>()},
    {"ModScenariW", "ModScenari", "ModScenari", "ModScenari",
        {"MODSCENARI", 1981}, {"MAXMODSCENARI4LAYER", 100, 30}, {{SS, ILL}, {true}, nullptr, nullptr},
        {50, {{"btModScenari"}}, 1981, 1981, {}, 1},
        "scenario", false, true, maker<ModScenari>()},
    {"StopeGOW", "StopGo", "StopeGo", "StopGo",
        {"StopeGO", 2100}, {"MAXSTOPEGO4LAYER", 100, 30}, {{GE}, {true}, "Configuratore_A1 Configuratore_A2 Configuratore_A3", "Configuratore_A1 Configuratore_A2 Configuratore_A3"},
        {51, {{"btSG"}}, 2100, 2100, {}, 4},
        "stopgo", true, true, maker<StopGo>()},
    {"ContaImpulsiW", "Contaimpulsi", "ContaImpulsi", "Contaimpulsi",
        {"Contaimpulsi", 2101}, {"MAXCONTAIMPULSI4LAYER", 100, 30}, {{GE}, {}, nullptr, nullptr},
        {52, {{"btContaElett", 1}, {"btContaGas", 2}, {"btContaCalore", 3}, {"btContaAcqua", 4}, {"btContaDHW", 5}}, 2101, 2101, {}, 4},
        "impulse", true, true, maker<Contaimpulsi>()},
    {"IrSplitW", "IrSplit", "IrSplit", "IrSplit",
        {"IrSplit", 2320}, {"MAXIRSPLIT4LAYER", 100, 30}, {{TERMO}, {true, false, 3}, "Configuratore_ZA Configuratore_ZB Configuratore_N", "Configuratore_ZA Configuratore_ZB Configuratore_N"},
        {53, {{"btIrSplit"}}, 2320, 2320, {}, 5},
        "air_conditioning", false, true, maker<IrSplit>()},
    {"LMZoneW", "LMZone", "LMZone", "LMZone",
        {"LMZone", 2503}, {"MAXLMZONE4LAYER", 100, 30}, {{ILL}, {true, false, 3}, "Configuratore_Z", nullptr},
        {54, {{"btLMZone"}}, 2502, 2503, {}, 1},
        "lmzone", false, true, maker<LMZone, LMZoneView>()},
    {"LauncherW", "Launcher", "launcher", "Launcher",
        {"Launcher", 2538}, {"MAXLAUNCHER4LAYER", 100, 30}, {},
        {55, {{"btCameraURL"}}, 2538, 2538, {}, 3},
        "tvcc", false, false, maker<Launcher, LauncherView>()},
};
// clang-format on

const ObjectKind *find(QStringView name, const char *ObjectKind::*member)
{
    for (const ObjectKind &kind : kinds) {
        if (name.compare(QLatin1StringView(kind.*member), Qt::CaseInsensitive) == 0)
            return &kind;
    }
    return nullptr;
}

} // namespace

const QList<ObjectKind> &ObjectKind::all()
{
    return kinds;
}

const ObjectKind *ObjectKind::named(QStringView array)
{
    return find(array, &ObjectKind::array);
}

const ObjectKind *ObjectKind::inDocument(QStringView tipo)
{
    return find(tipo, &ObjectKind::tipo);
}

const ObjectKind *ObjectKind::of(const QMetaObject *meta)
{
    static const auto byMeta = [] {
        QHash<const QMetaObject *, const ObjectKind *> result;
        for (const ObjectKind &kind : kinds)
            result.insert(kind.maker.meta, &kind);
        return result;
    }();
    return byMeta.value(meta);
}
