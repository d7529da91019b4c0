/*
 * Holds, as one table of data, the kinds of button and the frames they store. Each row ties a
 * function and a caption to its forms, and each form lists the codes on offer, the receiver and
 * the frame patterns with their {fields}. The table is built on the first call of all() and
 * doesn't change afterwards, so of() can hand out pointers to its rows, in table order. has() asks
 * the forms of one row whether a field can occur in it.
 */
#include "editor/command/CommandKind.h"

#include "editor/command/Receivers.h"
#include "objects/buttons/CommandFunction.h"

using namespace Qt::StringLiterals;
using enum CommandForm::Field;
using enum CommandForm::Receiver;
using enum StoredCommand::Option;

namespace {

const Choices on = {1, 1, 1380};
const Choices off = {0, 0, 1381};
// Starts at 2 because 0 and 1 are off and on at the same place of the frame. The three ranges
// don't overlap, so one list can offer them together and a code still belongs to a single entry.
const Choices levels = {2, 10, 1383};

// The preselected value is a code, not an index: a pair passes 1 for its upper button and 2 for
// its lower one. The stop variants have the codes 9997 and 9996 because 1 and 2 already stand for
// the plain movements in the same list.
ChoiceList movements(int preselected)
{
    const Choices upStop = {9997, 9997, 1888, Choices::Named, 0, 2, 1};
    const Choices downStop = {9996, 9996, 1889, Choices::Named, 0, 3, 2};
    return {{{1, 1, 1413}, upStop, {2, 2, 1414}, downStop, {0, 0, 1415}}, preselected};
}

ChoiceList volumes()
{
    ChoiceList list;
    // The test below picks 0, 3, 6, 9, 12 and 15, then 19, 22, 25, 28 and 31. 16 also leaves 1
    // when divided by 3; only the strict comparison keeps it out.
    for (int volume = 0; volume < 32; ++volume) {
        // Every third one is a round percentage, counted from each end.
        const bool isRound = volume < 16 ? volume % 3 == 0 : volume > 16 && volume % 3 == 1;
        list.append({volume, volume, isRound ? 1941 : 1940, Choices::Numbered, volume});
    }
    return list;
}

} // namespace

// Forms of one kind can share a frame, and then the stored options tell them apart. A light's
// *1*1*{Where}## may be the plain code 1, 9999 or 9998: IsCiclicoDWN at 1 admits 9999, ISPULLDWN
// at 1 admits 9998, and the plain form wants IsCiclicoDWN at 0 and ISPULLDWN other than 1. Another
// form with that frame needs an onlyIf that keeps it apart from these. 9998 and 9999 don't appear
// in the frame; they only identify the entry in the list.
const QList<CommandKind> &CommandKind::all()
{
    const auto function = [](QStringView key) { return CommandFunction::find(key); };
    const auto *lights = function(u"illuminazione");
    const auto *shutters = function(u"automazione");
    const auto *scenes = function(u"scenari");
    const auto *scenesPlus = function(u"scenariplus");
    const auto *video = function(u"videocontrollo");
    const auto *loads = function(u"carichi");
    const auto *climate = function(u"termoregolazione");
    const auto *sound = function(u"diffusione");
    // Modes 1, 2 and 5 share this frame. Modes 3 and 4 leave the place of {Temp} empty and mode 0
    // those of all three fields, but the asterisks stay, so that each value keeps its position.
    constexpr auto fullClimate = "*#4*3#{Whom}#{Number}*#22*{Upper}*{Temp}*{Fan}*{Swing}*##"_L1;
    // The single scene button shares the frame *0*{Upper}*{Where}## with a climate kind whose
    // codes run from 0 to 20. Param1 decides between them: 1 means climate, any other value the
    // scene.
    static const ChoiceList scenarios = {{1, 16, 1416, Choices::Numbered, 1}};
    static const ChoiceList sceneButtons = {
        {0, 31, 1894, Choices::Numbered, 0, 6}, {32, 255, 1894, Choices::Numbered, 32}};
    static const ChoiceList plusButtons = {{0, 31, 1908, Choices::Numbered, 0, 5}};
    static const ChoiceList plusLevels = {{0, 0, 1905}, {1, 100, 1906, Choices::Numbered, 1}};
    // From 7 on the code is not the number in the caption: 7 is captioned with 8, and 8 with 10.
    // Param2 stores the code, so renumbering would change what stored commands mean.
    static const ChoiceList plusSteps = {{1, 6, 1900, Choices::Numbered, 1},
        {7, 7, 1900, Choices::Numbered, 8}, {8, 8, 1900, Choices::Numbered, 10}};
    static const ChoiceList protections = {{303, 303, 1557}, {102, 102, 1558}, {202, 202, 1559}};
    // Shared by the kind with levels 2 to 10 and the one with codes 101 to 200, so a change here
    // alters what both store and read.
    static const QList<std::pair<StoredCommand::Option, CommandForm::Field>> dimmer = {
        {EnableRegDWN, Reg}, {IsCiclicoDWN, Cycle}, {VediSlider, Show}, {SeguiDimmer, Follow},
        {SliderPos, Below}};

    // clang-format off
    static const QList<CommandKind> kinds = {
        {lights, 1373, {
            {.upper = {on, off}, .receiver = Bus,
             .down = "*1*{Upper}*{Where}##"_L1,
             .stored = {{EnableRegDWN, Reg}}, .onlyIf = {{IsCiclicoDWN, 0}, {ISPULLDWN, 1, false}}},
            {.upper = {{9999, 9999, 1382}}, .receiver = Bus,
             .down = "*1*1*{Where}##"_L1, .alsoRead = "*1*0*{Where}##"_L1,
             .stored = {{EnableRegDWN, Reg}}, .options = {{IsCiclicoDWN, 1}},
             .onlyIf = {{IsCiclicoDWN, 1}}},
            {.upper = {{9998, 9998, 1887}}, .receiver = Bus,
             .down = "*1*1*{Where}##"_L1, .alsoRead = "*1*0*{Where}##"_L1,
             .options = {{ISPULLDWN, 1}}, .onlyIf = {{ISPULLDWN, 1}}},
            // Without regulation it is stored, and read, as the command of a dimmer.
            {.upper = {levels}, .receiver = Bus,
             .down = "*1*{Upper}*{Where}##"_L1,
             .stored = {{EnableRegDWN, Reg}}, .onlyIf = {{EnableRegDWN, 1}, {IsCiclicoDWN, 0}}}}},
        {lights, 1374, {
            {.upper = {on, off, levels}, .lower = {{on, off, levels}, 0}, .receiver = Bus,
             .down = "*1*{Lower}*{Where}##"_L1, .up = "*1*{Upper}*{Where}##"_L1,
             .stored = {{EnableRegUP, Reg}, {EnableRegDWN, LowReg}},
             .onlyIf = {{IsCiclicoDWN, 0}, {IsCiclicoUP, 0},
                        {ISPULLDWN, 1, false}, {ISPULLUP, 1, false}}}}},
        {lights, 1375, {
            {.upper = {levels}, .receiver = Bus,
             .down = "*1*{Upper}*{Where}##"_L1, .stored = dimmer}}},
        {lights, 1647, {
            {.upper = {{101, 200, 1648, Choices::Numbered, 1}}, .receiver = Bus,
             .down = "*#1*{Where}*#1*{Upper}*{Speed}##"_L1,
             .stored = dimmer, .options = {{IsDimmer100, 1}}}}},
        {lights, 1376, {
            {.upper = {{{18, 18, 1397}, {17, 17, 1398}, {11, 15, 1399}, {16, 16, 1404}}, 17},
             .receiver = Bus, .down = "*1*{Upper}*{Where}##"_L1},
            {.upper = {{999, 999, 1656}}, .receiver = Bus,
             .down = "*#1*{Where}*#2*{Hours}*{Minutes}*{Seconds}##"_L1}}},

        {shutters, 1373, {
            {.upper = movements(1), .receiver = Bus, .down = "*2*{Upper}*{Where}##"_L1}}},
        {shutters, 1374, {
            {.upper = movements(1), .lower = movements(2), .receiver = Bus,
             .down = "*2*{Lower}*{Where}##"_L1, .up = "*2*{Upper}*{Where}##"_L1}}},

        {scenes, 1945, {
            {.upper = scenarios, .receiver = Point,
             .down = "*0*{Upper}*{Where}##"_L1,
             .stored = {{DelayActionDWN, Delay}}, .onlyIf = {{Param1, 1, false}}}}},
        {scenes, 1946, {
            {.upper = scenarios, .lower = scenarios, .receiver = Point,
             .down = "*0*{Lower}*{Where}##"_L1, .up = "*0*{Upper}*{Where}##"_L1,
             .stored = {{DelayActionUP, Delay}, {DelayActionDWN, LowDelay}}}}},
        {scenes, 1892, {
            {.upper = sceneButtons, .receiver = Point, .down = "*15*{Upper:2}*{Where}##"_L1}}, 1929},
        {scenes, 1893, {
            {.upper = sceneButtons, .lower = sceneButtons, .receiver = Point,
             .down = "*15*{Lower:2}*{Where}##"_L1, .up = "*15*{Upper:2}*{Where}##"_L1}}, 1929},

        {scenesPlus, 1896, {
            {.upper = plusLevels, .parameter = plusSteps, .receiver = Plus,
             .down = "*25*12*{Where}##"_L1, .up = "*25*11#{Upper}*{Where}##"_L1,
             .stored = {{DelayActionUP, Delay}, {DelayActionDWN, Delay}, {Param1, Types},
                        {Param2, Parameter}},
             .options = {{ISPULLDWN, 4}, {ISPULLUP, 4}}}}},
        {scenesPlus, 1897, {
            {.upper = plusButtons, .down = "*25*22#{Upper}*2{Device}##"_L1}}},
        {scenesPlus, 1898, {
            {.upper = plusButtons, .lower = plusButtons,
             .down = "*25*22#{Lower}*2{Device}##"_L1, .up = "*25*22#{Upper}*2{Device}##"_L1}}},

        {video, 1550, {
            {.upper = {{1, 1, 1553}}, .receiver = Video, .down = "*6*0*{Where}##"_L1}}},
        {video, 1551, {
            {.upper = {{1, 1, 1553}}, .receiver = Video, .down = "*6*12*{Where}##"_L1}}},
        {video, 1552, {
            {.upper = {{1, 1, 1553}}, .receiver = Video, .down = "*6*10*{Where}##"_L1}}},

        {loads, 1373, {
            {.upper = {{2, 2, 1562}}, .receiver = Load,
             .down = "*3*2*#{Whom}##"_L1, .alsoRead = "*3*2*{Whom}##"_L1}}},

        {climate, 2282, {
            {.upper = protections, .receiver = Zone,
             .down = "*4*{Upper}*#{Whom}##"_L1, .alsoRead = "*4*{Upper}*{Whom}##"_L1}}},
        {climate, 2283, {
            {.upper = protections, .receiver = Central, .down = "*4*{Upper}*#0#{Whom}##"_L1}}},
        {climate, 2386, {
            {.upper = {{0, 20, 2389, Choices::Numbered, 0}}, .receiver = Point,
             .down = "*0*{Upper}*{Where}##"_L1,
             .options = {{Param1, 1}}, .onlyIf = {{Param1, 1}}}}},
        // The commands of an air conditioner are its modes; two of them lie apart in the list.
        {climate, 2387, {
            {.upper = {{0, 0, 2391}}, .receiver = AirConditioner,
             .down = "*#4*3#{Whom}#{Number}*#22*{Upper}****##"_L1},
            {.upper = {{1, 2, 2339}}, .receiver = AirConditioner, .down = fullClimate},
            {.upper = {{3, 4, 2341}}, .receiver = AirConditioner,
             .down = "*#4*3#{Whom}#{Number}*#22*{Upper}**{Fan}*{Swing}*##"_L1},
            {.upper = {{5, 5, 2343}}, .receiver = AirConditioner, .down = fullClimate}}},

        {sound, 1910, {
            {.upper = {{3, 3, 1419}, {13, 13, 1420}}, .receiver = Amplifier,
             .down = "*16*{Upper}*{Where}##"_L1},
            {.upper = {{1001, 1001, 1423}}, .parameter = volumes(), .receiver = Amplifier,
             .down = "*#16*{Where}*#1*{Parameter}##"_L1}}},
        {sound, 1911, {
            {.upper = {{23, 23, 1425}}, .down = "*16*23*100##"_L1},
            {.upper = {{{3, 3, 1434}, {6001, 6001, 1930}}, 3}, .receiver = Source,
             .down = "*16*{Upper}*10{Whom}##"_L1}}},
        {sound, 1912, {
            {.upper = {{3, 3, 1419}}, .lower = {{13, 13, 1420}}, .receiver = Amplifier,
             .down = "*16*{Lower}*{Where}##"_L1, .up = "*16*{Upper}*{Where}##"_L1}}},
        {sound, 1913, {
            {.upper = {{23, 23, 1425}}, .lower = {{6001, 6001, 1930}}, .receiver = Source,
             .down = "*16*{Lower}*10{Whom}##"_L1, .up = "*16*23*100##"_L1}}},
    };
    // clang-format on
    return kinds;
}

// One form with something to choose is enough. The amplifier kind has Parameter, for example,
// although only its volume form offers one.
bool CommandKind::has(CommandForm::Field field) const
{
    // Number and Interface depend on earlier choices: General leaves no Number, and only LocalBus
    // leads to an Interface. These values open both. Receivers::Point is a value of Whom, not the
    // receiver that is also called Point.
    const CommandForm::Values widest = {{Whom, Receivers::Point}, {Level, Receivers::LocalBus}};
    return std::any_of(forms.begin(), forms.end(),
        [&](const CommandForm &form) { return !form.choices(field, widest).isEmpty(); });
}

// Functions are compared by pointer, so the argument has to be the very object that
// CommandFunction::find gave when the table was built.
QList<const CommandKind *> CommandKind::of(const CommandFunction *function)
{
    QList<const CommandKind *> kinds;
    // By reference, because the address taken must be that of the row in the table, not of a copy
    // that ends with the loop.
    for (const CommandKind &kind : all()) {
        if (kind.function == function)
            kinds.append(&kind);
    }
    return kinds;
}
