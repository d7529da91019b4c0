#include "House.h"

#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"

// clang-format off
const QList<Floor> floors = {
    {"Ground floor", "ground-floor.svg", {
        {"Living room", {
            {"AttLuciW", "Ceiling", "Configuratore_A=1; Configuratore_PL=1; AttMode=2"},
            {"AttLuciW", "Reading lamp", "Configuratore_A=1; Configuratore_PL=2"},
            {"MovimentaW", "Shutter", "Configuratore_A=1; Configuratore_PL=3"},
            {"SondaW", "Temperature", "Configuratore_ZB=1; Etichetta=Living room"},
            {"LuxmetroW", "Daylight", "Configuratore_A=1; Configuratore_PL=7; ShowPresence=0; Font.Size=9"},
            {"SorgenteW", "Radio", "TipoSorgente=1; Etichetta=Radio"},
            {"AmpliW", "Music", "Configuratore_A=1; Configuratore_PF=1"}}},
        {"Kitchen", {
            {"AttLuciW", "Ceiling", "Configuratore_A=2; Configuratore_PL=1"},
            {"AttLuciW", "Worktop", "Configuratore_A=2; Configuratore_PL=2"},
            {"MovimentaW", "Shutter", "Configuratore_A=2; Configuratore_PL=3"},
            {"SondaW", "Temperature", "Configuratore_ZB=2; Etichetta=Kitchen"},
            {"ElettroDLNK", "Dishwasher", "ADDCarico=1; Etichetta=Dishwasher"},
            {"LMZoneW", "Lighting", "Configuratore_Z=2; Etichetta=Kitchen"}}},
        {"Bathroom", {
            {"AttLuciW", "Mirror", "Configuratore_A=3; Configuratore_PL=2"},
            {"SondaW", "Temperature", "Configuratore_ZB=3; Etichetta=Bathroom"}}},
        {"Hall", {
            {"AttLuciW", "Ceiling", "Configuratore_A=3; Configuratore_PL=1"},
            {"PPTSTATW", "Front door", "NumContact=1"},
            {"CentraleAILNK", "Burglar alarm", "Etichetta=Burglar alarm"}}},
        {"Study", {
            {"AttLuciW", "Desk", "Configuratore_A=4; Configuratore_PL=1; AttMode=2"},
            {"MovimentaW", "Shutter", "Configuratore_A=4; Configuratore_PL=2"},
            {"SondaW", "Temperature", "Configuratore_ZB=4; ProbeType=2; Etichetta=Study"},
            {"IrSplitW", "Air conditioner", "Configuratore_ZB=4; GUID_Config={5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D02}"}}},
        {"Whole house", {
            {"SendVelkW", "All lights off", "VELKCMDdwn=*1*0*0##"},
            {"SendVelkW", "Open all shutters", "VELKCMDdwn=*2*1*0##"},
            {"SendVelkW", "Close all shutters", "VELKCMDdwn=*2*2*0##"},
            {"CentraleTW", "Heating", "Etichetta=Heating"},
            {"ContaImpulsiW", "Energy", "Etichetta=Energy"},
            {"ContaImpulsiW", "Gas", "TariffFamilies=2; Etichetta=Gas"},
            {"ContaImpulsiW", "Water", "TariffFamilies=4; Etichetta=Water"},
            {"ModScenariW", "Scenarios", "Configuratore_A=1; Configuratore_PL=9; Etichetta=Scenarios"},
            {"pctWsW", "Gateway", "Etichetta=House; HomePagepresent=1"}}}}},

    {"First floor", "first-floor.svg", {
        {"Children's room", {
            {"AttLuciW", "Ceiling", "Configuratore_A=7; Configuratore_PL=1; AttMode=2; Gruppi=|1|"},
            {"MovimentaW", "Shutter", "Configuratore_A=7; Configuratore_PL=2; Gruppi=|1|"},
            {"SondaW", "Temperature", "Configuratore_ZB=7; Etichetta=Children's room"},
            {"SorgenteW", "Player", "Canale=2; Etichetta=Player"}}},
        {"Bedroom", {
            {"AttLuciW", "Ceiling", "Configuratore_A=5; Configuratore_PL=1; AttMode=2; Gruppi=|1|"},
            {"AttLuciW", "Bedside", "Configuratore_A=5; Configuratore_PL=2; Gruppi=|1|"},
            {"MovimentaW", "Shutter", "Configuratore_A=5; Configuratore_PL=3; Gruppi=|1|"},
            {"SondaW", "Temperature", "Configuratore_ZB=5; Etichetta=Bedroom"}}},
        {"Bath", {
            {"AttLuciW", "Ceiling", "Configuratore_A=6; Configuratore_PL=1; Gruppi=|1|"},
            {"SondaW", "Temperature", "Configuratore_ZB=6; Etichetta=Bath"}}},
        {"Landing", {
            {"AttLuciW", "Stairs", "Configuratore_A=8; Configuratore_PL=1; Gruppi=|1|"},
            {"LuxmetroW", "Presence", "Configuratore_A=8; Configuratore_PL=7; ShowLux=0"},
            {"SondaW", "Linen room", "Configuratore_ZB=9; Configuratore_MOD=1; Configuratore_SLA=1; Etichetta=Linen room"}}},
        {"Guest room", {
            {"AttLuciW", "Ceiling", "Configuratore_A=8; Configuratore_PL=2; Gruppi=|1|"},
            {"MovimentaW", "Shutter", "Configuratore_A=8; Configuratore_PL=3; Gruppi=|1|"},
            {"SondaW", "Temperature", "Configuratore_ZB=8; Etichetta=Guest room"},
            {"IrSplitW", "Air conditioner", "Configuratore_ZB=8; GUID_Config={5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D01}"},
            {"AmpliW", "Music", "Configuratore_A=8; Configuratore_PF=1"}}},
        {"Upstairs", {
            {"SendVelkW", "Lights off", "VELKCMDdwn=*1*0*#1##"},
            {"SendVelkW", "Open shutters", "VELKCMDdwn=*2*1*#1##"},
            {"SendVelkW", "Close shutters", "VELKCMDdwn=*2*2*#1##"},
            {"CentraleTW", "Loft: heating", "ServerIp=127.0.0.2; TermoType=1; Configuratore_ZB=1; Etichetta=Loft"},
            {"SondaW", "Loft: office", "ServerIp=127.0.0.2; Configuratore_ZB=1; ProbeType=2; Etichetta=Office"},
            {"SondaW", "Loft: bath", "ServerIp=127.0.0.2; Configuratore_ZB=2; Etichetta=Bath"},
            {"SondaW", "Loft: hall", "ServerIp=127.0.0.2; Configuratore_ZB=3; Etichetta=Hall"},
            {"pctWsW", "Loft: gateway", "ServerIp=127.0.0.2; Etichetta=Loft; HomePagepresent=1"},
            {"SorgenteW", "Loft: music", "ServerIp=127.0.0.2; SystemType=1"}}}}},

    {"Garden", "garden.svg", {
        {"Garage", {
            {"AttLuciW", "Ceiling", "Configuratore_A=9; Configuratore_PL=3"},
            {"MovimentaW", "Door", "Configuratore_A=9; Configuratore_PL=4"},
            {"StopeGOW", "Main breaker", "Configuratore_A3=1; StopGoType=2; Etichetta=House"},
            {"ElettroDLNK", "Washer", "ADDCarico=2; Etichetta=Washing machine"},
            {"ElettroDLNK", "Car", "ServerIp=127.0.0.2; ActuatorType=1; ADDCarico=3; ActuatorVerBTariff=1; Etichetta=Car"}}},
        {"Terrace", {
            {"AttLuciW", "Wall lights", "Configuratore_A=9; Configuratore_PL=1; Gruppi=|2|"},
            {"MovimentaW", "Awning", "Configuratore_A=9; Configuratore_PL=2"},
            {"PPTSTATW", "Terrace door", "NumContact=2"},
            {"AmpliW", "Music", "AmpliType=1; Configuratore_A=9; Configuratore_PF=1"}}},
        {"Lawn", {
            {"AttLuciW", "Path", "Configuratore_A=9; Configuratore_PL=5; Gruppi=|2|"},
            {"AttLuciW", "Trees", "Configuratore_A=9; Configuratore_PL=6; AttMode=2; Gruppi=|2|"},
            {"ElettroDLNK", "Pond pump", "ServerIp=127.0.0.2; ActuatorType=1; ADDCarico=4; ActuatorVerBTariff=1; Etichetta=Pond pump"}}},
        {"Outdoors", {
            {"SendVelkW", "Evening lights on", "VELKCMDdwn=*1*1*#2##"},
            {"SendVelkW", "Evening lights off", "VELKCMDdwn=*1*0*#2##"},
            {"SendVelkW", "Close the garage", "VELKCMDdwn=*2*2*94##"},
            {"SondaW", "Temperature", "Configuratore_ZA=1; ProbeType=1; Etichetta=Outdoors"},
            {"LauncherW", "Village", "URL=https://camera.example/village"},
            {"pctCameraW", "Gate", "Etichetta=Gate; ADDTelecamera=1; CameraPwd=1234"},
            {"pctCameraW", "Terrace", "Etichetta=Terrace; ADDTelecamera=2; CameraPwd=1234"},
            {"StopeGOW", "Sockets", "Configuratore_A3=2; Etichetta=Terrace"},
            {"StopeGOW", "Pond", "Configuratore_A3=3; StopGoType=3; Etichetta=Pond"}}}}},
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
