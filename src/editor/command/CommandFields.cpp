#include "editor/command/CommandFields.h"

#include "editor/command/Receivers.h"
#include "objects/buttons/CommandFunction.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;
using enum CommandForm::Field;

CommandFields CommandFields::start(const CommandKind *kind)
{
    CommandFields fields = {kind, {}, {}};
    if (kind)
        fields.settle();
    return fields;
}

const CommandForm &CommandFields::form() const
{
    const auto holds = [this](const CommandForm &form) {
        return form.upper.find(values.value(Upper)).has_value();
    };
    const auto found = std::find_if(kind->forms.begin(), kind->forms.end(), holds);
    return found == kind->forms.end() ? kind->forms.first() : *found;
}

ChoiceList CommandFields::choices(CommandForm::Field field) const
{
    if (!kind)
        return {};
    if (field != Upper)
        return form().choices(field, values);
    ChoiceList commands;
    for (const CommandForm &form : kind->forms)
        commands.add(form.upper);
    return commands;
}

bool CommandFields::isLocked(CommandForm::Field field) const
{
    return (field == Cycle && values.value(Reg) != 0)
        || (field == Follow && values.value(Whom) != Receivers::Point);
}

void CommandFields::choose(CommandForm::Field field, int value)
{
    values[field] = value;
    if (field == Upper) {
        for (const auto dependent : {Temp, Fan, Swing})
            values.remove(dependent);
    } else if (field == Whom) {
        values.remove(Number);
        if (isLocked(Follow)) // A slider can follow a single light alone.
            values.remove(Follow);
    } else if (field == Reg && value != 0 && values.contains(Cycle)) {
        values[Cycle] = 1;
    }
    settle();
}

/// Leaves the fields that there are, each with one of its values.
void CommandFields::settle()
{
    for (int i = 0; i < CommandForm::FieldCount; ++i) {
        const auto field = CommandForm::Field(i);
        const ChoiceList list = choices(field);
        if (list.isEmpty())
            values.remove(field);
        else if (!values.contains(field) || !list.find(values[field]))
            values[field] = list.preselected();
    }
}

// Storing

static QString withoutLines(QString text)
{
    return text.remove(u'\r').remove(u'\n').trimmed();
}

StoredCommand compose(const CommandFields &fields)
{
    if (fields.kind)
        return fields.form().compose(fields.values);
    StoredCommand command;
    command.VELKCMDdwn = withoutLines(fields.text);
    command[StoredCommand::CmdMultiIP] = command.VELKCMDdwn.contains(u'@');
    return command;
}

std::optional<Refusal> refusal(const CommandFields &fields)
{
    if (!fields.kind) {
        static const QRegularExpression frames(u"^(?:\\*(?:[^#]++|#(?!#))*+##)+$"_s);
        const QString text = withoutLines(fields.text);
        if (text.contains(u'@') || frames.match(text).hasMatch())
            return {};
        return Refusal{1435, Upper};
    }
    const CommandForm::Values &values = fields.values;
    const int speed = values.value(Speed, CommandForm::LastSpeed);
    if (speed == 0 || (speed > 254 && speed < CommandForm::LastSpeed))
        return Refusal{1658, Speed};
    if (values.contains(Hours) && !values[Hours] && !values[Minutes] && !values[Seconds])
        return Refusal{1657, Hours};
    for (const auto delay : {Delay, LowDelay}) {
        if (values.value(delay) > 300)
            return Refusal{1891, delay};
    }
    if (values.value(Types, 1) == 0)
        return Refusal{1907, Types};
    return {};
}

// Reading

/// One frame or section of a script in each line.
static QString inLines(const QString &stored)
{
    QString text = withoutLines(stored);
    if (!text.contains(u'@'))
        return VelkFrame::split(text).size() < 2 ? text : text.replace("##"_L1, "##\n"_L1);
    text.replace(");"_L1, ")"_L1);
    static const QRegularExpression sections(u"[^()]+"_s);
    QString lines;
    for (const auto &match : sections.globalMatch(text)) {
        const QString section = match.captured();
        if (section.contains(u'@'))
            lines += u'(' % section % ")\n"_L1;
        else if (section.contains("##"_L1))
            lines += section + u'\n';
    }
    return lines;
}

static std::optional<CommandFields> readAsKind(const StoredCommand &command, const QString &up)
{
    for (const CommandKind &kind : CommandKind::all()) {
        if (!kind.function->isOffered())
            continue;
        for (const CommandForm &form : kind.forms) {
            if (const auto values = form.read(command, up))
                return CommandFields{&kind, *values, {}};
        }
    }
    return {};
}

CommandFields read(const StoredCommand &command)
{
    const CommandFields asText = {nullptr, {}, inLines(command.VELKCMDdwn)};
    if (command.VELKCMDdwn.contains(u'@') || VelkFrame::split(command.VELKCMDdwn).size() > 1)
        return asText;

    StoredCommand whole = command;
    whole.VELKCMDdwn = VelkFrame(command.VELKCMDdwn).text();
    auto fields = readAsKind(whole, command.upper().text());
    if (!fields && !command[StoredCommand::CMD_Doppio])
        fields = readAsKind(whole, {}); // Nothing sends the UP frame.
    return fields.value_or(asText);
}
