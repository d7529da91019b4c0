#include "House.h"

#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"

const QSize sheetSize(1280, 720);

// clang-format off
const QList<Floor> floors = {
    {"Ground floor",
        {
            {"Living room", {24, 80, 520, 330}},
            {"Kitchen", {544, 80, 400, 330}},
            {"Hall", {24, 410, 300, 286}},
            {"Bathroom", {324, 410, 220, 286}},
            {"Study", {544, 410, 400, 286}},
            {"Whole house", {968, 80, 288, 616}, Ground::Panel},
        },
        {{110, 80, 130, 0}, {330, 80, 130, 0}, {680, 80, 130, 0}, {944, 180, 0, 110}, {944, 500, 0, 110}, {390, 696, 80, 0}},
        {{200, 410, 70, 0}, {544, 300, 0, 70}, {324, 590, 0, 70}, {544, 600, 0, 70}, {90, 696, 80, 0}},
        {}},

    {"First floor",
        {
            {"Bedroom", {24, 80, 440, 330}},
            {"Bath", {464, 80, 200, 330}},
            {"Children's room", {664, 80, 280, 330}},
            {"Landing", {24, 410, 360, 286}},
            {"Guest room", {384, 410, 560, 286}},
            {"Upstairs", {968, 80, 288, 616}, Ground::Panel},
        },
        {{100, 80, 130, 0}, {290, 80, 130, 0}, {524, 80, 80, 0}, {744, 80, 130, 0}, {944, 500, 0, 110}, {580, 696, 150, 0}},
        {{200, 410, 70, 0}, {464, 320, 0, 70}, {700, 410, 70, 0}, {384, 590, 0, 70}},
        {}},

    {"Garden",
        {
            {"House", {24, 80, 420, 330}, Ground::Roof},
            {"Terrace", {444, 80, 500, 330}, Ground::Terrace},
            {"Garage", {24, 410, 300, 286}},
            {"Lawn", {324, 410, 620, 286}, Ground::Lawn},
            {"Outdoors", {968, 80, 288, 616}, Ground::Panel},
        },
        {{84, 696, 180, 0}},
        {{324, 600, 0, 70}},
        {{820, 440, 100, 100}, {760, 550, 70, 70}, {850, 580, 84, 84}}},
};

const QList<Item> items = {
    {"Living room", "AttLuciW", "Ceiling", "Configuratore_A=1; Configuratore_PL=1; AttMode=2"},
    {"Living room", "AttLuciW", "Reading lamp", "Configuratore_A=1; Configuratore_PL=2"},
    {"Living room", "MovimentaW", "Shutter", "Configuratore_A=1; Configuratore_PL=3"},
    {"Living room", "SondaW", "Temperature", "Configuratore_ZB=1; Font.Size=11; Etichetta=Living room"},
    {"Living room", "LuxmetroW", "Daylight", "Configuratore_A=1; Configuratore_PL=7; ShowPresence=0"},
    {"Kitchen", "AttLuciW", "Ceiling", "Configuratore_A=2; Configuratore_PL=1"},
    {"Kitchen", "AttLuciW", "Worktop", "Configuratore_A=2; Configuratore_PL=2"},
    {"Kitchen", "MovimentaW", "Shutter", "Configuratore_A=2; Configuratore_PL=3"},
    {"Kitchen", "SondaW", "Temperature", "Configuratore_ZB=2; Font.Size=11; Etichetta=Kitchen"},
    {"Kitchen", "LMZoneW", "Lighting", "Configuratore_Z=2; Etichetta=Kitchen"},
    {"Hall", "AttLuciW", "Ceiling", "Configuratore_A=3; Configuratore_PL=1"},
    {"Bathroom", "AttLuciW", "Mirror", "Configuratore_A=3; Configuratore_PL=2"},
    {"Bathroom", "SondaW", "Temperature", "Configuratore_ZB=3; Font.Size=11; Etichetta=Bathroom"},
    {"Study", "AttLuciW", "Desk", "Configuratore_A=4; Configuratore_PL=1; AttMode=2"},
    {"Study", "MovimentaW", "Shutter", "Configuratore_A=4; Configuratore_PL=2"},
    {"Study", "SondaW", "Temperature", "Configuratore_ZB=4; ProbeType=2; Font.Size=11; Etichetta=Study"},
    {"Study", "IrSplitW", "Air conditioner", "Configuratore_ZB=4; GUID_Config={5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D02}"},
    {"Whole house", "SendVelkW", "All lights off", "VELKCMDdwn=*1*0*0##"},
    {"Whole house", "SendVelkW", "Open all shutters", "VELKCMDdwn=*2*1*0##"},
    {"Whole house", "SendVelkW", "Close all shutters", "VELKCMDdwn=*2*2*0##"},
    {"Whole house", "pctWsW", "Gateway", "Etichetta=House; HomePagepresent=1"},
    {"Whole house", "CentraleTW", "Heating", "Etichetta=Heating"},
    {"Whole house", "ContaImpulsiW", "Water", "TariffFamilies=4; Etichetta=Water"},
    {"Whole house", "ContaImpulsiW", "Gas", "TariffFamilies=2; Etichetta=Gas"},
    {"Whole house", "ContaImpulsiW", "Energy", "Etichetta=Energy"},
    {"Whole house", "ModScenariW", "Scenarios", "Configuratore_A=1; Configuratore_PL=9; Etichetta=Scenarios"},

    {"Bedroom", "AttLuciW", "Ceiling", "Configuratore_A=5; Configuratore_PL=1; AttMode=2; Gruppi=|1|"},
    {"Bedroom", "AttLuciW", "Bedside", "Configuratore_A=5; Configuratore_PL=2; Gruppi=|1|"},
    {"Bedroom", "MovimentaW", "Shutter", "Configuratore_A=5; Configuratore_PL=3; Gruppi=|1|"},
    {"Bedroom", "SondaW", "Temperature", "Configuratore_ZB=5; Font.Size=11; Etichetta=Bedroom"},
    {"Bath", "AttLuciW", "Ceiling", "Configuratore_A=6; Configuratore_PL=1; Gruppi=|1|"},
    {"Bath", "SondaW", "Temperature", "Configuratore_ZB=6; Font.Size=11; Etichetta=Bath"},
    {"Children's room", "AttLuciW", "Ceiling", "Configuratore_A=7; Configuratore_PL=1; AttMode=2; Gruppi=|1|"},
    {"Children's room", "MovimentaW", "Shutter", "Configuratore_A=7; Configuratore_PL=2; Gruppi=|1|"},
    {"Children's room", "SondaW", "Temperature", "Configuratore_ZB=7; Font.Size=11; Etichetta=Children's room"},
    {"Landing", "AttLuciW", "Stairs", "Configuratore_A=8; Configuratore_PL=1; Gruppi=|1|"},
    {"Landing", "LuxmetroW", "Presence", "Configuratore_A=8; Configuratore_PL=7; ShowLux=0"},
    {"Landing", "SondaW", "Linen room", "Configuratore_ZB=9; Configuratore_MOD=1; Configuratore_SLA=1; Font.Size=11; Etichetta=Linen room"},
    {"Guest room", "AttLuciW", "Ceiling", "Configuratore_A=8; Configuratore_PL=2; Gruppi=|1|"},
    {"Guest room", "MovimentaW", "Shutter", "Configuratore_A=8; Configuratore_PL=3; Gruppi=|1|"},
    {"Guest room", "SondaW", "Temperature", "Configuratore_ZB=8; Font.Size=11; Etichetta=Guest room"},
    {"Guest room", "IrSplitW", "Air conditioner", "Configuratore_ZB=8; GUID_Config={5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D01}"},
    {"Upstairs", "SendVelkW", "Lights off", "VELKCMDdwn=*1*0*#1##"},
    {"Upstairs", "SendVelkW", "Open shutters", "VELKCMDdwn=*2*1*#1##"},
    {"Upstairs", "SendVelkW", "Close shutters", "VELKCMDdwn=*2*2*#1##"},
    {"Upstairs", "pctWsW", "Loft gateway", "ServerIp=127.0.0.2; Etichetta=Loft; HomePagepresent=1"},

    {"House", "StopeGOW", "Main breaker", "Configuratore_A3=1; StopGoType=2; Etichetta=House"},
    {"House", "CentraleTW", "Loft: heating", "ServerIp=127.0.0.2; TermoType=1; Configuratore_ZB=1; Etichetta=Loft"},
    {"House", "SondaW", "Loft: office", "ServerIp=127.0.0.2; Configuratore_ZB=1; ProbeType=2; Font.Size=11; Etichetta=Office"},
    {"House", "SondaW", "Loft: bath", "ServerIp=127.0.0.2; Configuratore_ZB=2; Font.Size=11; Etichetta=Bath"},
    {"House", "SondaW", "Loft: hall", "ServerIp=127.0.0.2; Configuratore_ZB=3; Font.Size=11; Etichetta=Hall"},
    {"Terrace", "AttLuciW", "Wall lights", "Configuratore_A=9; Configuratore_PL=1; Gruppi=|2|"},
    {"Terrace", "MovimentaW", "Awning", "Configuratore_A=9; Configuratore_PL=2"},
    {"Terrace", "StopeGOW", "Socket breaker", "Configuratore_A3=2; Etichetta=Terrace"},
    {"Terrace", "SondaW", "Outdoors", "Configuratore_ZA=1; ProbeType=1; Font.Size=11; Etichetta=Terrace"},
    {"Garage", "AttLuciW", "Ceiling", "Configuratore_A=9; Configuratore_PL=3"},
    {"Garage", "MovimentaW", "Door", "Configuratore_A=9; Configuratore_PL=4"},
    {"Lawn", "AttLuciW", "Path", "Configuratore_A=9; Configuratore_PL=5; Gruppi=|2|"},
    {"Lawn", "StopeGOW", "Pond breaker", "Configuratore_A3=3; StopGoType=3; Etichetta=Pond"},
    {"Lawn", "AttLuciW", "Trees", "Configuratore_A=9; Configuratore_PL=6; AttMode=2; Gruppi=|2|"},
    {"Outdoors", "SendVelkW", "Evening lights on", "VELKCMDdwn=*1*1*#2##"},
    {"Outdoors", "SendVelkW", "Evening lights off", "VELKCMDdwn=*1*0*#2##"},

    {"Living room", "SorgenteW", "Radio", "TipoSorgente=1; Etichetta=Radio"},
    {"Living room", "AmpliW", "Music", "Configuratore_A=1; Configuratore_PF=1"},
    {"Kitchen", "ElettroDLNK", "Dishwasher", "ADDCarico=1; Etichetta=Dishwasher"},
    {"Hall", "PPTSTATW", "Front door", "NumContact=1"},
    {"Study", "CentraleAILNK", "Burglar alarm", "Etichetta=Burglar alarm"},
    {"Whole house", "VelkClockW", "Clock", "WhichData=1"},
    {"Children's room", "SorgenteW", "Player", "Canale=2; Etichetta=Player"},
    {"Guest room", "AmpliW", "Music", "Configuratore_A=8; Configuratore_PF=1"},
    {"House", "SorgenteW", "Loft: music", "ServerIp=127.0.0.2; SystemType=1"},
    {"Terrace", "AmpliW", "Music", "AmpliType=1; Configuratore_A=9; Configuratore_PF=1"},
    {"Terrace", "PPTSTATW", "Terrace door", "NumContact=2"},
    {"Garage", "ElettroDLNK", "Washing machine", "ADDCarico=2; Etichetta=Washing machine"},
    {"Garage", "ElettroDLNK", "Car", "ServerIp=127.0.0.2; ActuatorType=1; ADDCarico=3; ActuatorVerBTariff=1; Etichetta=Car"},
    {"Lawn", "ElettroDLNK", "Pond pump", "ServerIp=127.0.0.2; ActuatorType=1; ADDCarico=4; ActuatorVerBTariff=1; Etichetta=Pond pump"},
    {"Outdoors", "pctCameraW", "Gate", "Etichetta=Gate; ADDTelecamera=1; CameraPwd=1234"},
    {"Outdoors", "pctCameraW", "Terrace", "Etichetta=Terrace; ADDTelecamera=2; CameraPwd=1234"},
    {"Outdoors", "LauncherW", "Village", "URL=https://camera.example/village"},
};

const QList<Meter> meters = {
    {"Energy", {1, "House", 1, 1, 1}},
    {"Energy", {2, "Solar panels", 1, 2, 2}},
    {"Gas", {3, "Boiler", 10, 1, 3}},
    {"Water", {4, "House", 3, 1, 4}},
};

const QList<MatrixSource> matrixSources = {
    {"Radio", Sorgente::Radio},
    {"Player", Sorgente::Input},
    {"Television", Sorgente::Input},
};

const QStringList matrixRooms = {"Office", "Bath", "Hall", "Kitchen", "Bedroom", "Balcony", "Stairs", "Attic"};

const QList<Tariff> tariffs = {
    {1, "Electricity", 0.32, Contaimpulsi::Energy},
    {2, "Electricity sold", 0.08, Contaimpulsi::Energy},
    {3, "Gas", 1.05, Contaimpulsi::Gas},
    {4, "Water", 0.0021, Contaimpulsi::Water},
};
// clang-format on
