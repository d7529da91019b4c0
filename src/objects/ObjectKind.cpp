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
        &Object::propertyRows,
    };
}

using enum BusSystem;

/// The layers of a project, see project/Layers.h.
enum { Common, Automation, Burglary, Cameras, Loads, Climate, Sound };
constexpr const char *Layer = "WhatsThisHelpID";

/// Makes a button for this command. It has no slider, since none of these commands sets a level.
ObjectKind::Tool commandTool(const char *key, int subtype, const char *command,
    QList<std::pair<const char *, QVariant>> properties = {})
{
    properties += {{"VELKCMDdwn", command}, {"VediSlider", false}, {"SeguiDimmer", false}};
    return {key, subtype, properties};
}

const QList<ObjectKind> kinds = {
    {
        .array = "LabelW",
        .tipo = "Etichetta",
        .count = {"LABEL", 6},
        .picker = 205,
        .limit = {"MAXLABEL4LAYER", 100, 40},
        .insertion = {.code = 3,
            .tools = {{"btLabel"}},
            .errorName = 1611,
            .label = 205,
            .size = {1200, 300}},
        .skinKey = "label",
        .freelySized = true,
        .maker = maker<SheetLabel, LabelView>(),
    },
    {
        .array = "ShapeW",
        .tipo = "Forma",
        .count = {"SHAPE", 7},
        .picker = 206,
        .limit = {"MAXSHAPE4LAYER", 100, 40},
        .insertion = {.code = 2, .tools = {{"btForma"}}, .errorName = 1610, .size = {1200, 900}},
        .skinKey = "shape",
        .freelySized = true,
        .maker = maker<SheetShape, ShapeView>(),
    },
    {
        .array = "LineW",
        .tipo = "Linea",
        .count = {"LINE", 8},
        .picker = 208,
        .limit = {"MAXLINE4LAYER", 100, 40},
        .insertion = {.code = 1, .tools = {{"btLinea"}}, .errorName = 1609, .size = {1200, 0}},
        .skinKey = "line",
        .freelySized = true,
        .maker = maker<SheetLine, LineView>(),
    },
    {
        .array = "imageW",
        .tipo = "Immagine",
        .count = {"IMAGE", 9},
        .picker = 207,
        .limit = {"MAXIMAGE4LAYER", 100, 40},
        .insertion = {.code = 4, .tools = {{"btImmagine"}}, .errorName = 1612, .size = {1200, 900}},
        .freelySized = true,
        .maker = maker<SheetPicture, PictureView>(),
    },
    {
        .array = "AttLuciW",
        .tipo = "Attuatore",
        .count = {"ATTUATORE", 11},
        .picker = 210,
        .limit = {"MAXATTUATORI4LAYER", 100, 30},
        .run = {.systems = {ILL, PP}, .inquiry = {.whole = true}},
        .address = {{2514, "Configuratore_A"}, {2515, "Configuratore_PL"},
            {2516, "Configuratore_M"}, {2517, "Gruppi"}, {2518, "LivelloQBL"},
            {2519, "AddInterFaceQBL"}},
        .insertion =
            {.code = 31, .tools = {{"btAttuatoreQBL"}}, .errorName = 1613, .layer = Automation},
        .skinKey = "actuator",
        .details = {"TagString", true},
        .maker = maker<AttLuciQBL30, LightView>(),
    },
    {
        .array = "MovimentaW",
        .tipo = "Movimentatore",
        .count = {"MOVIMENTATORE", 10},
        .picker = 211,
        .limit = {"MAXMOVIMENTATORI4LAYER", 100, 30},
        .run = {.systems = {ILL, PP}, .inquiry = {.whole = true}},
        .address = {{2514, "Configuratore_A"}, {2515, "Configuratore_PL"},
            {2516, "Configuratore_M"}, {2517, "Gruppi"}, {2518, "LivelloQBL"},
            {2519, "AddInterFaceQBL"}},
        .insertion =
            {.code = 32, .tools = {{"btMovimentatore"}}, .errorName = 1614, .layer = Automation},
        .skinKey = "shutter",
        .details = {"TagString", true},
        .maker = maker<MovimentatoreQBL30, ShutterView>(),
    },
    {
        .array = "ComandoW",
        .tipo = "ComandoQBL",
        .count = {"COMANDO", 12},
        .picker = 209,
        .limit = {"MAXCOMANDI4LAYER", 100, 30},
        .insertion = {.code = 33,
            .tools = {{"btCommandQBL"}},
            .errorName = 1615,
            .label = 209,
            .size = {1200, 600},
            .layer = Automation},
        .skinKey = "qbl_button",
        .freelySized = true,
        .maker = maker<ComandoQBL30, CommandButtonView>(),
    },
    {
        .array = "pctWsW",
        .tipo = "webserver",
        .count = {"WEBSERVER", 14},
        .picker = 213,
        .limit = {"MAXWEBSERVER4LAYER", 32, 16},
        .run = {.systems = {ILL}, .identity = "", .configuration = ""},
        .insertion = {.code = 39,
            .tools = {{"btOrologio"}},
            .errorName = 1618,
            .label = 216,
            .isNumbered = true},
        .skinKey = "gateway",
        .details = {"TagString"},
        .maker = maker<WSData>(),
    },
    {
        .array = "pctCameraW",
        .tipo = "telecamera",
        .count = {"CAMERA", 13},
        .picker = 212,
        .limit = {"MAXTELECAMERE4LAYER", 32, 16},
        .run = {.configuration = "ADDTelecamera LevelTelecamera"},
        .address = {{2526, "ADDTelecamera"}},
        .insertion = {.code = 38,
            .tools = {{"btCamera"}},
            .errorName = 1617,
            .label = 217,
            .isNumbered = true,
            .layer = Cameras},
        .skinKey = "camera",
        .details = {"Etichetta"},
        .maker = maker<CameraLNK>(),
    },
    {
        .array = "CentraleAILNK",
        .tipo = "centraleai",
        .count = {"CENTRALEAI", 15},
        .picker = 214,
        .limit = {"MAXCENTRALAI4LAYER", 32, 16},
        .run = {.systems = {AI}, .inquiry = {.whole = true}, .identity = "", .configuration = ""},
        .insertion = {.code = 40,
            .tools = {{"btAi"}},
            .errorName = 1621,
            .label = 218,
            .isNumbered = true,
            .layer = Burglary},
        .skinKey = "antitheft_main_unit",
        .details = {"Etichetta"},
        .maker = maker<CentraleAILNK, AlarmUnitView>(),
    },
    {
        .array = "ElettroDLNK",
        .tipo = "caricocontrollato",
        .count = {"CARICOCONTROLLATO", 16},
        .picker = 215,
        .limit = {"MAXELETTRODOM4LAYER", 100, 30},
        .run = {.systems = {LOAD},
            .identity = "ActuatorType ADDCarico",
            .configuration = "ADDCarico"},
        .address = {{831, "ADDCarico"}},
        .insertion = {.code = 41,
            .tools = {{"btElettroVerA", 1,
                          {{"ActuatorType", 0}, {"ActuatorVerBType", 0},
                              {"ActuatorVerBPresCentralUnit", false},
                              {"ActuatorVerBValorization", false}}},
                {"btElettroVerB", 2, {{"ActuatorType", 1}}}},
            .errorName = 1620,
            .label = 219,
            .layer = Loads},
        .skinKey = "electric_load",
        .details = {"Etichetta", true},
        .maker = maker<ElettroDLNK>(),
    },
    {
        .array = "PPTSTATW",
        .tipo = "PPTSTAT",
        .count = {"PPTSTAT", 18},
        .picker = 1921,
        .limit = {"MAXPPTSTAT4LAYER", 30, 30},
        .run = {.systems = {ILL},
            .inquiry = {.alone = true, .turn = 2},
            .identity = "NumContact",
            .configuration = "NumContact"},
        .address = {{2525, "NumContact"}},
        .insertion = {.code = 42,
            .tools = {{"btPPTSTAT"}},
            .errorName = 1921,
            .label = 1921,
            .layer = Automation},
        .skinKey = "contact",
        .details = {"Etichetta"},
        .maker = maker<PPTSTAT>(),
    },
    {
        .array = "SendVelkW",
        .tipo = "SendVelk",
        .count = {"SENDVELK", 17},
        .picker = 1237,
        .limit = {"MAXCOMANDOVELK4LAYER", 100, 30},
        .insertion = {.code = 43,
            .tools = {commandTool("btVelkScenari", 0, "*0*1*11##"),
                commandTool("btVelkIll", 1, "*1*0*0##"), commandTool("btVelkAutom", 2, "*2*0*0##"),
                commandTool("btCarichi", 3, "*3*2*#1##", {{Layer, Loads}}),
                commandTool("btTermo", 4, "*4*303*#0##", {{Layer, Climate}}),
                commandTool("btVideocontrollo", 6, "*6*0*4000##", {{Layer, Cameras}}),
                commandTool("btDiffusione", 16, "*16*13*0##", {{Layer, Sound}}),
                commandTool("btVelkScenariPlus", 25, "*25*12*10##",
                    {{"VELKCMDUp", "*25*11#0*10##"}, {"Param1", 1}, {"Param2", 1}, {"ISPULLDWN", 4},
                        {"ISPULLUP", 4}, {"CMD_Doppio", true}}),
                commandTool("btCustom", 9999, "", {{Layer, Common}})},
            .errorName = 1623,
            .label = 1237,
            .size = {1200, 600},
            .layer = Automation},
        .skinKey = "velk_button",
        .freelySized = true,
        .details = {"TagString"},
        .maker = maker<SendVelk, CommandButtonView>(),
    },
    {
        .array = "SondaW",
        .tipo = "Sonda",
        .count = {"SONDA", 19},
        .picker = 1281,
        .limit = {"MAXSONDETERMO4LAYER", 100, 30},
        .run = {.systems = {TERMO}, .inquiry = {.alone = true, .turn = 4}},
        .address = {{2530, "Configuratore_ZA"}, {2531, "Configuratore_ZB"},
            {2533, "Configuratore_SLA"}, {2534, "Configuratore_MOD"}},
        .insertion = {.code = 44,
            .tools = {{"Btprobe", 1, {{"ProbeType", 0}}}, {"Btexternal", 2, {{"ProbeType", 1}}}},
            .errorName = 1624,
            .label = 1281,
            .layer = Climate},
        .skinKey = "thermo_probe",
        .details = {"Etichetta", true},
        .maker = maker<Sonda, ProbeView>(),
    },
    {
        .array = "CentraleTW",
        .tipo = "CentraleT",
        .count = {"CENTRALET", 20},
        .picker = 1283,
        .limit = {"MAXCETRALET4LAYER", 100, 16},
        .run = {.systems = {TERMO}, .inquiry = {.alone = true, .turn = 1}},
        .address = {{2530, "Configuratore_ZA"}, {2531, "Configuratore_ZB"}},
        .insertion = {.code = 45,
            .tools = {{"btCentrTermo", 1, {{"TermoType", 0}}},
                {"btCentr4Termo", 2, {{"TermoType", 1}}}},
            .errorName = 1283,
            .label = 1283,
            .layer = Climate},
        .skinKey = "thermo_main_unit",
        .details = {"Etichetta", true},
        .maker = maker<CentraleT>(),
    },
    {
        .array = "SorgenteW",
        .tipo = "Sorgente",
        .count = {"SORGENTE", 21},
        .picker = 1285,
        .limit = {"MAXSORGENTE4LAYER", 100, 4},
        .run = {.systems = {DIFF}, .inquiry = {.alone = true, .whole = true}},
        .address = {{2575, "Canale"}},
        .insertion = {.code = 46,
            .tools = {{"Btmono", 1, {{"SystemType", 0}}}, {"Btmulti", 2, {{"SystemType", 1}}}},
            .errorName = 1626,
            .label = 1285,
            .layer = Sound},
        .skinKey = "sound_source",
        .details = {"TagString", true},
        .maker = maker<Sorgente>(),
    },
    {
        .array = "AmpliW",
        .tipo = "Amplificatore",
        .count = {"AMPLI", 22},
        .picker = 1287,
        .limit = {"MAXAMPLI4LAYER", 100, 30},
        .run = {.systems = {DIFF}, .identity = "Configuratore_A Configuratore_PF"},
        .address = {{2514, "Configuratore_A"}, {2535, "Configuratore_PF"}},
        .insertion = {.code = 47,
            .tools = {{"Btpampl", 1, {{"AmpliType", 0}}}, {"BtamplPot", 2, {{"AmpliType", 1}}}},
            .errorName = 1627,
            .label = 1287,
            .layer = Sound},
        .skinKey = "amplifier",
        .details = {"TagString", true},
        .maker = maker<Ampli, AmplifierView>(),
    },
    {
        .array = "VelkClockW",
        .tipo = "Velkclock",
        .count = {"VELKCLOCK", 23},
        .picker = 1606,
        .limit = {"MAXVELKCLOCK4LAYER", 100, 10},
        .run = {.systems = {ILL}, .identity = "", .configuration = ""},
        .insertion = {.code = 48, .tools = {{"btclock"}}, .errorName = 1628, .size = {1200, 600}},
        .freelySized = true,
        .details = {"TagString"},
        .maker = maker<VelkClock, ClockView>(),
    },
    {
        .array = "LuxmetroW",
        .tipo = "LUX",
        .count = {"LUX", 24},
        .picker = 1825,
        .limit = {"MAXLUX4LAYER", 100, 30},
        .run = {.systems = {ILL},
            .inquiry = {.alone = true, .turn = 1},
            .identity =
                "Configuratore_A Configuratore_PL LivelloQBL AddInterFaceQBL ShowLux ShowPresence"},
        .address = {{2514, "Configuratore_A"}, {2515, "Configuratore_PL"}, {2517, "Gruppi"},
            {2518, "LivelloQBL"}, {2519, "AddInterFaceQBL"}},
        .insertion = {.code = 49,
            .tools = {{"btLuxPres", 51, {{"ShowLux", true}, {"ShowPresence", true}}},
                {"btLux", 52, {{"ShowLux", true}, {"ShowPresence", false}}},
                {"btPres", 53, {{"ShowLux", false}, {"ShowPresence", true}}}},
            .errorName = 1825,
            .label = 1825,
            .layer = Automation},
        .skinKey = "lux_presence_probe_KO_128",
        .details = {"TagString", true},
        .maker = maker<Luxmetro, LuxView>(),
    },
    {
        .array = "ModScenariW",
        .tipo = "ModScenari",
        .count = {"MODSCENARI", 25},
        .picker = 1981,
        .limit = {"MAXMODSCENARI4LAYER", 100, 30},
        .run = {.systems = {SS, ILL}, .inquiry = {.alone = true}},
        .address = {{2514, "Configuratore_A"}, {2515, "Configuratore_PL"}, {2518, "LivelloQBL"},
            {2519, "AddInterFaceQBL"}},
        .insertion = {.code = 50,
            .tools = {{"btModScenari"}},
            .errorName = 1981,
            .label = 1981,
            .layer = Automation},
        .skinKey = "scenario",
        .details = {"Etichetta", true},
        .maker = maker<ModScenari>(),
    },
    {
        .array = "StopeGOW",
        .tipo = "StopeGo",
        .count = {"STOPEGO", 26},
        .picker = 2100,
        .limit = {"MAXSTOPEGO4LAYER", 100, 30},
        .run = {.systems = {GE},
            .inquiry = {.alone = true},
            .identity = "Configuratore_A1 Configuratore_A2 Configuratore_A3",
            .configuration = "Configuratore_A1 Configuratore_A2 Configuratore_A3"},
        .address = {{2527, "Configuratore_A1"}, {2528, "Configuratore_A2"},
            {2529, "Configuratore_A3"}},
        .insertion =
            {.code = 51, .tools = {{"btSG"}}, .errorName = 2100, .label = 2100, .layer = Loads},
        .skinKey = "stopgo",
        .shownInDesign = true,
        .details = {"TagString", true},
        .maker = maker<StopGo>(),
    },
    {
        .array = "ContaImpulsiW",
        .tipo = "ContaImpulsi",
        .count = {"CONTAIMPULSI", 27},
        .picker = 2101,
        .limit = {"MAXCONTAIMPULSI4LAYER", 100, 30},
        .run = {.systems = {GE}},
        .insertion = {.code = 52,
            .tools = {{"btContaElett", 1, {{"TariffFamilies", 1}}},
                {"btContaGas", 2, {{"TariffFamilies", 2}}},
                {"btContaCalore", 3, {{"TariffFamilies", 3}}},
                {"btContaAcqua", 4, {{"TariffFamilies", 4}}},
                {"btContaDHW", 5, {{"TariffFamilies", 5}}}},
            .errorName = 2101,
            .label = 2101,
            .layer = Loads},
        .skinKey = "impulse",
        .shownInDesign = true,
        .details = {"TagString", true},
        .maker = maker<Contaimpulsi>(),
    },
    {
        .array = "IrSplitW",
        .tipo = "IrSplit",
        .count = {"IRSPLIT", 28},
        .picker = 2320,
        .limit = {"MAXIRSPLIT4LAYER", 100, 30},
        .run = {.systems = {TERMO},
            .inquiry = {.alone = true, .turn = 3},
            .identity = "Configuratore_ZA Configuratore_ZB Configuratore_N",
            .configuration = "Configuratore_ZA Configuratore_ZB Configuratore_N"},
        .address = {{2530, "Configuratore_ZA"}, {2531, "Configuratore_ZB"},
            {2532, "Configuratore_N"}},
        .insertion = {.code = 53,
            .tools = {{"btIrSplit"}},
            .errorName = 2320,
            .label = 2320,
            .layer = Climate},
        .skinKey = "air_conditioning",
        .details = {"TagString"},
        .maker = maker<IrSplit>(),
    },
    {
        .array = "LMZoneW",
        .tipo = "LMZone",
        .count = {"LMZONE", 29},
        .picker = 2503,
        .limit = {"MAXLMZONE4LAYER", 100, 30},
        .run = {.systems = {ILL},
            .inquiry = {.alone = true, .turn = 3},
            .identity = "Configuratore_Z"},
        .address = {{2536, "Configuratore_Z"}},
        .insertion = {.code = 54,
            .tools = {{"btLMZone"}},
            .errorName = 2502,
            .label = 2503,
            .layer = Automation},
        .skinKey = "lmzone",
        .details = {"TagString"},
        .maker = maker<LMZone, LMZoneView>(),
    },
    {
        .array = "LauncherW",
        .tipo = "launcher",
        .count = {"LAUNCHER", 30},
        .picker = 2538,
        .limit = {"MAXLAUNCHER4LAYER", 100, 30},
        .insertion = {.code = 55,
            .tools = {{"btCameraURL"}},
            .errorName = 2538,
            .label = 2538,
            .layer = Cameras},
        .skinKey = "tvcc",
        .maker = maker<Launcher, LauncherView>(),
    },
};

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
