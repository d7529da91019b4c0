/*
 * Tests the way between a stored command, made of a DWN frame, an UP frame and options, and the
 * fields that can be chosen for it. read turns the command into fields, choose changes one field,
 * refusal tells whether the result is acceptable, and compose writes the command back. Some tests
 * run this path in a circle and expect to end where they began, while tables of frames pin down
 * single cases. A command that fits no kind has a null kind and is kept as text.
 */
#include "editor/command/CommandFields.h"

#include "common/AppConfig.h"
#include "common/Language.h"
#include "editor/PropertyList.h"
#include "objects/ObjectKind.h"
#include "objects/buttons/CommandFunction.h"
#include "objects/buttons/SendVelk.h"
#include "toolkit/Members.h"

#include <QMetaEnum>

using enum CommandForm::Field;
using enum StoredCommand::Option;

namespace {

// The target is global and read depends on it: with "Building" some commands are no longer
// recognised. Each test therefore starts with "HOME" and clears the value when it ends.
class CommandFieldsTest : public testing::Test
{
protected:
    CommandFieldsTest() { APPConfig.Target = "HOME"; }
    ~CommandFieldsTest() override { APPConfig.Target.clear(); }

    // CMD_Doppio is not derived from the UP frame here, so a caller that compares whole commands
    // has to set it.
    static StoredCommand stored(const QString &down, const QString &up = {},
        const QList<std::pair<StoredCommand::Option, int>> &options = {})
    {
        StoredCommand command;
        command.VELKCMDdwn = down;
        command.VELKCMDUp = up;
        for (const auto &[option, value] : options)
            command[option] = value;
        return command;
    }
};

const char *nameOf(CommandForm::Field field)
{
    return QMetaEnum::fromType<CommandForm::Field>().valueToKey(field);
}

std::string describe(const CommandFields &fields)
{
    QStringList list;
    for (const auto &[field, value] : fields.values.asKeyValueRange())
        list += QString("%1=%2")
                    .arg(QMetaEnum::fromType<CommandForm::Field>().valueToKey(field))
                    .arg(value);
    const StoredCommand command = compose(fields);
    return (QString::number(fields.kind ? fields.kind->caption : 0) + ' ' + list.join(' ') + " -> "
        + command.VELKCMDdwn + ' ' + command.VELKCMDUp)
        .toStdString();
}

/// Every value of a field, and of those that appear or begin anew with it.
void walk(const CommandFields &from, CommandForm::Field field, int &count)
{
    for (const Choices &choices : from.choices(field)) {
        for (int code = choices.first; code <= choices.last; ++code) {
            CommandFields fields = from;
            fields.choose(field, code);
            // Refused fields are neither counted nor composed; the circle has to close only for
            // acceptable ones.
            if (refusal(fields))
                continue;
            ++count;
            ASSERT_EQ(fields.values.value(field), code);
            const CommandFields again = read(compose(fields));
            // A level of a single command is the same as one of a dimmer without any option.
            const bool isDimmer =
                fields.kind->caption == 1373 && again.kind && again.kind->caption == 1375;
            // The kinds differ here, 1373 against 1375, so comparing the fields would fail
            // although nothing is lost. The composed commands are compared instead.
            if (isDimmer)
                ASSERT_EQ(compose(again), compose(fields)) << describe(fields);
            else
                ASSERT_EQ(again, fields) << describe(fields) << " read as " << describe(again);
            // A new Whom brings new values for Number, and a new Level brings Interface, so these
            // are walked again from the chosen state. Number and Interface lead to nothing
            // further, which ends the recursion after one step.
            const auto next = field == Whom ? Number
                : field == Level            ? Interface
                                            : CommandForm::FieldCount;
            if (next != CommandForm::FieldCount)
                walk(fields, next, count);
        }
    }
}

} // namespace

TEST_F(CommandFieldsTest, EveryChoiceIsReadBack)
{
    int count = 0;
    for (const CommandKind &kind : CommandKind::all()) {
        for (const CommandForm &form : kind.forms) {
            CommandFields fields = CommandFields::start(&kind);
            fields.choose(Upper, form.upper.first().first);
            // Types at 0 is refused, and so is a time without hours, minutes and seconds, as
            // Refusals shows. A 1 in Types and in Hours keeps such a start from making the walks
            // over the other fields skip their values.
            if (fields.values.contains(Types))
                fields.choose(Types, 1);
            if (fields.values.contains(Hours))
                fields.choose(Hours, 1);
            for (int field = 0; field < CommandForm::FieldCount; ++field) {
                walk(fields, CommandForm::Field(field), count);
                // An ASSERT inside walk leaves only that call of walk, so the failure has to be
                // asked for here to stop the test.
                ASSERT_FALSE(HasFatalFailure());
            }
        }
    }
    // Guards against passing for nothing: with empty choice lists, or with each choice refused,
    // walk would compare nothing and report no failure.
    EXPECT_GT(count, 10'000);
}

TEST_F(CommandFieldsTest, FramesOfEachKind)
{
    const std::pair<int, StoredCommand> commands[] = {
        {1373, stored("*1*1*0##", {}, {{IsCiclicoDWN, 1}, {EnableRegDWN, 1}})},
        {1373, stored("*1*1*3##", {}, {{ISPULLDWN, 1}})},
        {1373, stored("*1*0*00#4#15##")},
        {1374, stored("*1*0*01##", "*1*1*01##", {{EnableRegUP, 1}})},
        {1375, stored("*1*7*2##", {}, {{IsCiclicoDWN, 1}, {VediSlider, 1}, {SliderPos, 1}})},
        {1647, stored("*#1*01*#1*150*90##", {}, {{IsDimmer100, 1}})},
        {1376, stored("*1*11*01##")},
        {1376, stored("*#1*23*#2*1*30*0##")},
        {1373, stored("*2*1*#5#4#12##", {}, {{ISPULLDWN, 2}})},
        {1374, stored("*2*2*3##", "*2*1*3##", {{ISPULLUP, 2}})},
        {1945, stored("*0*5*11#4#03##", {}, {{DelayActionDWN, 299}})},
        {1946, stored("*0*3*11##", "*0*2*11##", {{DelayActionUP, 10}, {DelayActionDWN, 60}})},
        {1892, stored("*15*07*11##", {}, {{ISPULLDWN, 6}})},
        {1893, stored("*15*40*11##", "*15*01*11##", {{ISPULLUP, 6}})},
        {1896,
            stored("*25*12*1255##", "*25*11#100*1255##",
                {{ISPULLDWN, 4}, {ISPULLUP, 4}, {Param1, 6}, {Param2, 8}})},
        {1897, stored("*25*22#7*212##", {}, {{ISPULLDWN, 5}})},
        {1898, stored("*25*22#4*20##", "*25*22#3*20##", {{ISPULLDWN, 5}, {ISPULLUP, 5}})},
        {1550, stored("*6*0*4000##")},
        {1551, stored("*6*12*4007##")},
        {1552, stored("*6*10*4095#2##")},
        {1373, stored("*3*2*#8##")},
        {2282, stored("*4*202*#7##")},
        {2283, stored("*4*102*#0#1##")},
        {2386, stored("*0*12*0111#4#03##", {}, {{Param1, 1}})},
        {2387, stored("*#4*3#1#2*#22*1*200*0*0*##")},
        {2387, stored("*#4*3#1#2*#22*3**3*1*##")},
        {2387, stored("*#4*3#1#2*#22*0****##")},
        {1910, stored("*16*13*#4##")},
        {1910, stored("*#16*#2*#1*19##")},
        {1911, stored("*16*23*100##")},
        {1911, stored("*16*6001*109##")},
        {1912, stored("*16*13*12##", "*16*3*12##")},
        {1913, stored("*16*6001*102##", "*16*23*100##")},
    };
    for (auto [kind, command] : commands) {
        // The pair flag follows from the UP frame, so the rows need not repeat it. Binding by
        // value gives a copy that can be changed while the table stays const.
        command[CMD_Doppio] = !command.VELKCMDUp.isEmpty();
        const CommandFields fields = read(command);
        EXPECT_EQ(compose(fields), command) << describe(fields);
        EXPECT_TRUE(fields.kind && fields.kind->caption == kind) << describe(fields);
    }
}

TEST_F(CommandFieldsTest, StoredCommands)
{
    struct Row
    {
        StoredCommand command;
        int kind;
        CommandForm::Values values;
    };
    // The code of a point is area * 16 + number, which leaves room for numbers 0 to 15: area 1
    // with number 2 is 18, and area 10 with number 15 is 175. A room is not packed this way: the
    // row with 100 expects 100 itself.
    const auto point = [](int area, int number) { return area * 16 + number; };
    // One frame can mean different things through its options. "*1*0*11##" has Upper 9999 with
    // IsCiclicoDWN and ISPULLDWN but 9998 with ISPULLDWN alone, and "*0*3*25##" is kind 1945
    // without options but 2386 with Param1 at 1. In a pair, the UP options fill Reg and Delay and
    // the DWN options fill LowReg and LowDelay; a single command has its DWN option in Reg.
    const Row rows[] = {
        // As older projects and the import write them.
        {stored("*3*2*5##"), 1373, {{Whom, 5}}},
        {stored("*4*303*5##"), 2282, {{Upper, 303}, {Whom, 5}}},
        {stored("*1*0*11##", {}, {{IsCiclicoDWN, 1}, {ISPULLDWN, 1}}), 1373, {{Upper, 9999}}},
        {stored("*1*0*11##", {}, {{ISPULLDWN, 1}}), 1373, {{Upper, 9998}}},
        {stored("*2*2*11##", {}, {{ISPULLDWN, 2}}), 1373, {{Upper, 9997}}},
        {stored("*25*22#5*2007##"), 1897, {{Upper, 5}, {Device, 7}}},
        {stored("*1*1*12"), 1373, {{Upper, 1}, {Number, point(1, 2)}}},
        {stored("*#1*12*#1*150*255##"), 1647, {{Speed, CommandForm::LastSpeed}}},
        {stored("*#1*12*#1*150*299##"), 1647, {{Speed, 299}}},
        // Addresses that are easily taken for others.
        {stored("*1*1*10##"), 1373, {{Whom, 3}, {Number, point(1, 0)}}},
        {stored("*1*1*100##"), 1373, {{Whom, 1}, {Number, 100}}},
        {stored("*1*1*1015#4#3##"), 1373, {{Number, point(10, 15)}, {Level, 4}, {Interface, 3}}},
        {stored("*1*1*00##"), 1373, {{Whom, 1}, {Number, 0}}},
        {stored("*6*10*4001#7##"), 1552, {{Whom, 4001}, {Level, 2}}},
        {stored("*16*13*5##"), 1910, {{Upper, 13}, {Number, 5}}},
        // The upper list makes the UP frame, and the DWN frame says whom a pair is for.
        {stored("*1*1*0##", "*1*0*#5##", {{EnableRegDWN, 1}}), 1374,
            {{Upper, 0}, {Lower, 1}, {Reg, 0}, {LowReg, 1}, {Whom, 0}}},
        {stored("*1*0*12##", "*1*5*12##", {{IsDimmer100, 1}}), 1374, {{Upper, 5}, {Lower, 0}}},
        {stored("*2*2*3##", "*2*1*3##", {{ISPULLUP, 2}}), 1374, {{Upper, 9997}, {Lower, 2}}},
        {stored("*0*3*25##", "*0*5*25##", {{DelayActionDWN, 30}, {DelayActionUP, 125}}), 1946,
            {{Upper, 5}, {Lower, 3}, {Delay, 125}, {LowDelay, 30}}},
        {stored("*0*3*25##"), 1945, {{Upper, 3}}},
        {stored("*0*3*25##", {}, {{Param1, 1}}), 2386, {{Upper, 3}}},
        {stored("*1*5*12##", {}, {{EnableRegDWN, 1}}), 1373, {{Upper, 5}, {Reg, 1}}},
        // Nothing sends this UP frame.
        {stored("*1*5*12##", "*1*1"), 1375, {{Upper, 5}}},
    };
    for (const Row &row : rows) {
        const CommandFields fields = read(row.command);
        SCOPED_TRACE((row.command.VELKCMDdwn + ' ' + row.command.VELKCMDUp).toStdString());
        ASSERT_TRUE(fields.kind);
        EXPECT_EQ(fields.kind->caption, row.kind);
        // An absent field reads as -1, so an expected 0, as for Whom or Reg, is not met by a field
        // that is missing.
        for (const auto &[field, value] : row.values.asKeyValueRange())
            EXPECT_EQ(fields.values.value(field, -1), value) << nameOf(field);
    }
}

TEST_F(CommandFieldsTest, WordsOfTheLists)
{
    const std::tuple<StoredCommand, CommandForm::Field, const char *> lists[] = {
        {stored("*1*5*1005#4#02##"), Upper, "ON at 50%"},
        {stored("*1*5*1005#4#02##"), Number, "Light point 10-5"},
        {stored("*1*5*1005#4#02##"), Interface, "Interface 02"},
        {stored("*1*1*100##"), Number, "Room 10"},
        {stored("*#1*11*#1*150*9##"), Upper, "On at level 50"},
        {stored("*15*40*11##"), Upper, "Push button 40"},
        {stored("*16*3*05##"), Number, "Loudspeaker 05"},
        {stored("*16*3*103##"), Whom, "Source 3"},
        {stored("*#16*0*#1*15##"), Parameter, "Level 15 (50%)"},
        {stored("*#16*0*#1*16##"), Parameter, "Level 16"},
        {stored("*#16*0*#1*19##"), Parameter, "Level 19 (60%)"},
        {stored("*25*12*15##", "*25*11#0*15##", {{Param2, 7}}), Parameter, "Regulation step 8%"},
        {stored("*25*12*15##", "*25*11#0*15##", {{Param2, 7}}), Number, "5"},
        {stored("*6*0*4007##"), Whom, "Address 07"},
        {stored("*#4*3#1#2*#22*4**1*0*##"), Upper, "Dry"},
        {stored("*#4*3#1#2*#22*1*200*1*0*##"), Temp, "20°C"},
    };
    for (const auto &[command, field, caption] : lists) {
        const CommandFields fields = read(command);
        const int code = fields.values.value(field);
        // An entry can cover a range of codes, so its caption is asked for with the code. The
        // number shown may differ from the stored one: Param2 at 7 appears as a step of 8%.
        const auto entry = fields.choices(field).find(code);
        ASSERT_TRUE(entry) << caption;
        EXPECT_EQ(entry->caption(code), caption);
    }
}

TEST_F(CommandFieldsTest, PropertyListsNameTheFunction)
{
    const std::tuple<const char *, int, const char *> commands[] = {
        {"*1*1*11##", 0, "Lighting"},
        {"*#1*11*#1*150*0##", 0, "Lighting"},
        {"*2*1*11##", 0, "Automation"},
        {"*0*1*11##", 0, "Scenarios"},
        {"*15*01*11##", 1, "Temperature control"},
        {"*#4*3#1#1*#22*0****##", 0, "Temperature control"},
        {"*3*2*#1##", 0, "Load control"},
        {"*6*0*4000##", 0, "CCTV"},
        {"*#16*0*#1*3##", 0, "Sound system"},
        {"*25*12*10##", 0, "Scenarios / ZAD Plus"},
        {"*1*1*11##*1*1*12##", 0, "Custom"},
        {"(*1*1*11##@6,1)", 0, "Custom"},
        {"", 0, "Custom"},
    };
    SendVelk button;
    const auto window = std::get<Edit::Window>(propertyRow(button, u"COMANDOVELK")->editor);
    for (const auto &[command, Param1, name] : commands) {
        button.setVELKCMDdwn(command);
        // One button serves all rows, so Param1 is written even when it is 0; otherwise the 1 of
        // the "*15*01*11##" row would stay for the rows after it.
        LetProp(&button, u"Param1", Param1);
        EXPECT_EQ(GetLangString(window.textOf(button)), name) << command;
    }
}

TEST_F(CommandFieldsTest, InsertionToolsMakeCommandsOfTheirTab)
{
    // The function key expected for each tool. Looking up an unknown key in a const QMap gives an
    // empty string and no error, so a new tool needs a row here.
    const QMap<QString, QString> tabs = {{"btVelkScenari", "scenari"},
        {"btVelkIll", "illuminazione"}, {"btVelkAutom", "automazione"}, {"btCarichi", "carichi"},
        {"btTermo", "termoregolazione"}, {"btVideocontrollo", "videocontrollo"},
        {"btDiffusione", "diffusione"}, {"btVelkScenariPlus", "scenariplus"}, {"btCustom", ""}};
    for (const ObjectKind::Tool &tool : ObjectKind::named(u"SendVelkW")->insertion.tools) {
        SendVelk button;
        for (const auto &[property, value] : tool.properties)
            ASSERT_TRUE(LetProp(&button, QString(property), value)) << property;
        const CommandFields fields = read(StoredCommand(button));
        EXPECT_EQ(fields.kind ? QString(fields.kind->function->key) : fields.text, tabs[tool.key])
            << tool.key;
        // The properties of a tool have to equal what compose writes; otherwise reading a new
        // button and storing it unchanged would alter it.
        EXPECT_EQ(compose(fields), StoredCommand(button)) << tool.key;
    }
}

TEST_F(CommandFieldsTest, WhatNoTabCanShowIsText)
{
    // Several rows are one step away from a command that is recognised. Interface 16 is text while
    // FramesOfEachKind reads 15, a delay of 400 is beyond the 300 that Refusals allows, and
    // "*1*05*12##" differs from a known frame by a leading zero. 99999999999 does not fit into a
    // 32-bit int.
    const StoredCommand texts[] = {
        stored(""),
        stored("*5*1*12##"),
        stored("*1*20*12##"),
        stored("*1*05*12##"),
        stored("*1*1*12*1##"),
        stored("*1*1#30*12##"),
        stored("*1*1*12#3#01##"),
        stored("*1*1*12#4##"),
        stored("*1*1*12#4#16##"),
        stored("*1*1*#256##"),
        stored("*1*1*99999999999##"),
        stored("*2*7*21##", {}, {{ISPULLDWN, 2}}),
        stored("*4*303*#1#5##"),
        stored("*16*3*20##"),
        stored("*16*3*1001##"),
        stored("*25*22#5*2##"),
        stored("*#1*12*#1*150*2.5##"),
        stored("*#1*12*#2*1*60*0##"),
        stored("*0*3*25##", {}, {{DelayActionDWN, 400}}),
        // Scripts, whatever their first frame is.
        stored("(*1*1*0112##@6,12345)"),
        stored("(*3*2*#5##@6,12345)"),
        // Pairs of which no tab shows both halves.
        stored("*0*1*15##", "*0*0*15##", {{CMD_Doppio, 1}}),
        stored("*15*7*25##", "*1*9*31##", {{CMD_Doppio, 1}}),
        stored("*1*1*12##", "*1*0*12##", {{CMD_Doppio, 1}, {IsCiclicoDWN, 1}}),
    };
    for (const StoredCommand &command : texts) {
        const CommandFields fields = read(command);
        EXPECT_FALSE(fields.kind) << describe(fields);
        EXPECT_EQ(compose(fields).VELKCMDdwn, command.VELKCMDdwn);
    }

    // Frames and bracketed scripts each get a line of their own with a closing line break. The ##
    // inside brackets does not end a line, and the semicolon and line break that stood between two
    // scripts are dropped.
    EXPECT_EQ(read(stored("*1*1*0##*2*1*0##")).text, "*1*1*0##\n*2*1*0##\n");
    EXPECT_EQ(read(stored("*1*1*0##(*1*1*1##@6,1);\r\n(*1*1*2##@7,1)")).text,
        "*1*1*0##\n(*1*1*1##@6,1)\n(*1*1*2##@7,1)\n");

    // The edition for buildings has no tab for these.
    const StoredCommand forHomes[] = {stored("*3*2*#5##"), stored("*6*0*4001##"),
        stored("*16*3*0##"), stored("*0*3*25##", {}, {{Param1, 1}})};
    for (const StoredCommand &command : forHomes) {
        EXPECT_TRUE(read(command).kind);
        APPConfig.Target = "Building";
        EXPECT_FALSE(read(command).kind);
        // Put back at once, because the first read of the next round expects a kind and so needs
        // "HOME".
        APPConfig.Target = "HOME";
    }
}

TEST_F(CommandFieldsTest, Refusals)
{
    // Gives the number of the refusal's text, or 0 if nothing is refused. The :: is needed because
    // the local variable has the function's name.
    const auto refused = [](const CommandFields &fields) {
        const auto refusal = ::refusal(fields);
        return refusal ? refusal->text : 0;
    };
    const auto textRefused = [&](const QString &text) { return refused({nullptr, {}, text}); };
    for (const char *text : {"*1*1*0##", " *1*1*0##\n*2*1*0## ", "anything with @"})
        EXPECT_EQ(textRefused(text), 0) << text;
    for (const char *text : {"", "1*1*0##", "*1*1*0#", "*1*1*0##2*1*0##", "*1*1*0####"})
        EXPECT_EQ(textRefused(text), 1435) << text;

    struct Row
    {
        StoredCommand command;
        CommandForm::Field field;
        int value;
        int text;
    };
    const auto plus =
        stored("*25*12*10##", "*25*11#0*10##", {{Param1, 1}, {Param2, 1}, {CMD_Doppio, 1}});
    // Limits are tried from both sides: a Speed of 254 passes and 255 does not, a Delay of 300
    // passes and 301 does not. LowDelay, the delay of the DWN half of a pair, has the same upper
    // limit and the same text.
    const Row rows[] = {
        {stored("*#1*11*#1*150*9##"), Speed, 0, 1658},
        {stored("*#1*11*#1*150*9##"), Speed, 254, 0},
        {stored("*#1*11*#1*150*9##"), Speed, 255, 1658},
        {stored("*#1*11*#1*150*9##"), Speed, CommandForm::DefaultSpeed, 0},
        {stored("*#1*11*#2*0*0*5##"), Seconds, 0, 1657},
        {stored("*0*3*25##"), Delay, 300, 0},
        {stored("*0*3*25##"), Delay, 301, 1891},
        {stored("*0*3*25##", "*0*3*25##"), LowDelay, 301, 1891},
        {plus, Types, 0, 1907},
    };
    for (const Row &row : rows) {
        CommandFields fields = read(row.command);
        ASSERT_TRUE(fields.kind);
        // The command as read has to pass first; only then does a refusal below come from the one
        // changed field.
        EXPECT_EQ(refused(fields), 0);
        fields.choose(row.field, row.value);
        EXPECT_EQ(refused(fields), row.text) << describe(fields);
    }
}

TEST_F(CommandFieldsTest, OneChoiceDecidesAboutOthers)
{
    CommandFields dimmer = read(stored("*1*5*12##", {}, {{SeguiDimmer, 1}, {VediSlider, 1}}));
    dimmer.choose(Reg, 1);
    EXPECT_EQ(dimmer.values[Cycle], 1);
    // Cycle is 1 once Reg is 1, but the link works in one direction only: taking Reg back to 0
    // leaves Cycle as it is.
    dimmer.choose(Reg, 0);
    EXPECT_EQ(dimmer.values[Cycle], 1);
    // A new Whom restarts the address, hence "#1" in place of the point 12. SeguiDimmer is dropped
    // along with the point, while VediSlider stays.
    dimmer.choose(Whom, 2);
    EXPECT_EQ(compose(dimmer).VELKCMDdwn, "*1*5*#1##");
    EXPECT_EQ(compose(dimmer)[SeguiDimmer], 0);
    EXPECT_EQ(compose(dimmer)[VediSlider], 1);

    CommandFields climate = read(stored("*#4*3#1#2*#22*1*200*3*1*##"));
    // Upper 3 goes without a temperature: the 200 becomes empty, and the 3 and 1 after it return
    // to 0. Upper 0, chosen next on the same fields, empties those two as well.
    climate.choose(Upper, 3);
    EXPECT_EQ(compose(climate).VELKCMDdwn, "*#4*3#1#2*#22*3**0*0*##");
    climate.choose(Upper, 0);
    EXPECT_EQ(compose(climate).VELKCMDdwn, "*#4*3#1#2*#22*0****##");
}
