/*
 * Tests which command a button gets from the configuration of an imported control. button expands
 * a short notation into the XML of a device and hands it, with a kind and a part, to
 * importedCommand. The result is a whole StoredCommand with both frames and its options, or
 * nothing if the configuration cannot be used. One table holds accepted configurations, the other
 * refused ones.
 */
#include "editor/import/ImportedButton.h"

#include "common/XmlElement.h"
#include "editor/import/ImportedDevice.h"

using enum StoredCommand::Option;

namespace {
/// "A=1 PL=5 M=1(T_TIME=3)": configurators, with their parameters in brackets.
std::optional<StoredCommand> button(int kind, const QString &configuration, int part = 0)
{
    QString text;
    for (const QString &entry : configuration.split(' ', Qt::SkipEmptyParts)) {
        // The bool from endsWith counts as 0 or 1 characters to cut, so "M=1(T_TIME=3)" loses its
        // closing bracket and splits into "M=1" and "T_TIME=3". An entry without brackets has one
        // part, and value(1) below then gives an empty string instead of reading past the end.
        const QStringList parts = entry.chopped(entry.endsWith(')')).split('(');
        text += "<Conf><KeyConf>" + parts[0].section('=', 0, 0) + "</KeyConf><KeyValue>"
            + parts[0].section('=', 1) + "</KeyValue><KeyPar>";
        for (const QString &parameter : parts.value(1).split(',', Qt::SkipEmptyParts)) {
            text += "<ParConf>" + parameter.section('=', 0, 0) + "</ParConf><ParValue>"
                + parameter.section('=', 1) + "</ParValue>";
        }
        text += "</KeyPar></Conf>";
    }
    const auto object =
        XmlElement::parse("<OBJECT><CONFTABLE>" + text.toUtf8() + "</CONFTABLE></OBJECT>");
    return object ? importedCommand(kind, ImportedDevice(*object), part) : std::nullopt;
}
} // namespace

TEST(ImportedButton, SendsWhatTheControlSends)
{
    // Addresses take two digits for both halves as soon as one half needs them: A=1 PL=5 gives
    // "15", but A=1 PL=12 gives "0112" and A=10 PL=5 gives "1005". A LEVEL of 50 is sent as 150.
    // For controls with two buttons the second makes the DWN frame and the first the UP frame, so
    // DEL_BUTTON_1=5 becomes DelayActionUP.
    const struct
    {
        int kind;
        const char *configuration;
        const char *down;
        const char *up;
        QMap<StoredCommand::Option, int> options;
    } controls[] = {
        {400, "M=0 A=1 PL=5", "*1*0*15##", "", {{IsCiclicoDWN, 1}, {EnableRegDWN, 1}}},
        {400, "M=0 ADDR_TYPE=1 A=3", "*1*0*3##", "", {{IsCiclicoDWN, 1}}},
        {400, "m=2 addr_type=1 a=0", "*1*0*00##", "", {{IsCiclicoDWN, 1}, {EnableRegDWN, 1}}},
        {400, "M=4 ADDR_TYPE=1 A=10", "*1*0*100##", "", {{IsCiclicoDWN, 1}}},
        {400, "M=3(G=5) ADDR_TYPE=2", "*1*0*#5##", "*1*1*#5##",
            {{CMD_Doppio, 1}, {EnableRegDWN, 1}, {EnableRegUP, 1}}},
        {400, "M=9 ADDR_TYPE=3", "*1*0*0##", "*1*1*0##", {{CMD_Doppio, 1}}},
        {400, "M=10 A=1 PL=12", "*1*0*0112##", "", {}},
        {400, "M=15 A=10 PL=5", "*1*1*1005##", "", {{ISPULLDWN, 1}}},
        {400, "M=50 A=1 PL=5 DEST_LEV=3", "*1*3*15#4#03##", "", {}},
        {400, "M=1(T_TIME=3) A=1 PL=5", "*1*13*15##", "", {}},
        {400, "M=1 A=1 PL=5", "*1*10*15##", "", {}},
        {400, "M=1(T_TIME=9) A=1 PL=5", "*#1*15*#2*0*0*2##", "", {}},
        {400, "M=1(T_TIME=10) A=1 PL=5", "*#1*15*#2*0*10*0##", "", {}},
        {400, "M=128(HOURS=1,MINUTES=30) A=1 PL=5", "*#1*15*#2*1*30*0##", "", {}},
        {400, "M=130(LEVEL=50,START_S=10) A=1 PL=5", "*#1*15*#1*150*10##", "",
            {{IsDimmer100, 1}, {EnableRegDWN, 1}, {IsCiclicoDWN, 1}}},
        {410, "M=133(LEVEL=50,START_S=255) A=1 PL=5", "*#1*15*#1*150*255##", "",
            {{IsDimmer100, 1}}},
        {401, "M=12 A=2 PL=1 DEST_LEV=16", "*2*2*21##", "*2*1*21##", {{CMD_Doppio, 1}}},
        {401, "M=13 A=2 PL=1", "*2*2*21##", "*2*1*21##",
            {{CMD_Doppio, 1}, {ISPULLDWN, 3}, {ISPULLUP, 2}}},
        {403, "SCE_BUTT_1=1 SCE_BUTT_2=2 DEL_BUTTON_1=5 A=1 PL=5", "*0*2*15##", "*0*1*15##",
            {{CMD_Doppio, 1}, {DelayActionUP, 5}}},
        {404, "ZAD_BUTT_1=3 ZAD_BUTT_2=4 A=1 PL=5", "*15*04*15##", "*15*03*15##",
            {{CMD_Doppio, 1}, {ISPULLDWN, 6}, {ISPULLUP, 6}}},
        {406, "PPT_ZAD=12 BUTTON_1=1 BUTTON_2=2", "*25*22#1*212##", "*25*22#2*212##",
            {{CMD_Doppio, 1}, {ISPULLDWN, 5}, {ISPULLUP, 5}}},
        {405, "PPT_SCE_1=9 PPT_SCE_2=5 DEL_BUTTON_2=3 REG_TYPE=0", "*25*12*15##", "*25*11#1*15##",
            {{CMD_Doppio, 1}, {ISPULLDWN, 4}, {ISPULLUP, 4}, {DelayActionDWN, 3},
                {DelayActionUP, 3}, {Param1, 7}, {Param2, 1}}},
    };
    for (const auto &[kind, configuration, down, up, options] : controls) {
        StoredCommand expected;
        expected.VELKCMDdwn = down;
        expected.VELKCMDUp = up;
        for (const auto &[option, value] : options.asKeyValueRange())
            expected[option] = value;
        // Part 2 matters for the row of kind 405: PPT_SCE_2=5 and DEL_BUTTON_2=3 are used, giving
        // "*25*12*15##" and a delay of 3 in both directions, while PPT_SCE_1=9 leaves no trace.
        const auto command = button(kind, configuration, 2);
        ASSERT_TRUE(command) << configuration;
        EXPECT_EQ(command->VELKCMDdwn, down) << configuration;
        EXPECT_EQ(command->VELKCMDUp, up) << configuration;
        // All options are compared at once, so one that is set without being listed in the row
        // fails too.
        EXPECT_EQ(command->options, expected.options) << configuration;
    }
}

TEST(ImportedButton, NoButtonWithoutASoundConfiguration)
{
    // Several rows spoil "M=1 A=1 PL=5", which kind 400 accepts above, in one place: a letter as
    // address, an empty T_TIME, or a DEST_LEV of 16 or -1. The kind matters as well: M=0 works for
    // 400 but not for 401.
    const std::pair<int, const char *> controls[] = {
        {400, "M=6 A=1 PL=5"},
        {400, "M=490 A=1 PL=5"},
        {400, "M=1 A=x PL=5"},
        {400, "M=1(T_TIME=) A=1 PL=5"},
        {400, "M=1 ADDR_TYPE=7 A=1 PL=5 DEST_LEV=3"},
        {400, "M=1 A=1 PL=5 DEST_LEV=16"},
        {400, "M=1 A=1 PL=5 DEST_LEV=-1"},
        {410, "M=130 A=1 PL=5"},
        {401, "M=0 A=1 PL=5"},
        {411, "M=1 A=1 PL=5"},
    };
    for (const auto &[kind, configuration] : controls)
        EXPECT_FALSE(button(kind, configuration)) << kind << ' ' << configuration;
}
