#include "editor/command/CommandForm.h"

#include "editor/command/Receivers.h"

#include <QMetaEnum>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

/// A field in braces.
const QRegularExpression &placeholder()
{
    static const QRegularExpression expression(u"\\{(\\w+)(?::(\\d))?\\}"_s);
    return expression;
}

CommandForm::Field fieldOf(QStringView name)
{
    static const QMetaEnum names = QMetaEnum::fromType<CommandForm::Field>();
    return CommandForm::Field(names.keyToValue(name.toLatin1().constData()));
}

QString nameOf(CommandForm::Field field)
{
    return QString::fromLatin1(QMetaEnum::fromType<CommandForm::Field>().valueToKey(field));
}

ChoiceList temperatures()
{
    ChoiceList list;
    for (int degrees = 16; degrees <= 30; ++degrees)
        list.append({degrees * 10, degrees * 10, 2373, Choices::Numbered, degrees});
    return list;
}

/// Of the fields that are the same in every form.
ChoiceList commonChoices(CommandForm::Field field)
{
    constexpr int last = CommandForm::LastSpeed;
    constexpr int usual = CommandForm::DefaultSpeed;
    switch (field) {
    case CommandForm::Device:
        return {{0, 2047}};
    case CommandForm::Speed:
        return {{{last, last, 1957, Choices::Named, 0, 0, 255},
                    {usual, usual, 1958, Choices::Named, 0, 0, 0}, {0, 299}},
            last};
    case CommandForm::Hours:
        return {{0, 255}};
    case CommandForm::Minutes:
    case CommandForm::Seconds:
        return {{0, 59}};
    case CommandForm::Delay:
    case CommandForm::LowDelay:
        return {{0, 359}};
    case CommandForm::Types:
        return {{0, 7}};
    case CommandForm::Temp:
        return temperatures();
    case CommandForm::Fan:
        return {{0, 4, 2332}};
    case CommandForm::Swing:
        return {{0, 0, 2394}, {1, 1, 2393}};
    default:
        return {{0, 1}};
    }
}

} // namespace

ChoiceList CommandForm::choices(Field field, const Values &values) const
{
    switch (field) {
    case Upper:
        return upper;
    case Lower:
        return lower;
    case Parameter:
        return parameter;
    case Whom:
    case Number:
    case Level:
    case Interface:
        return Receivers::choices(receiver, field, values);
    default:
        break;
    }
    const bool isStored = std::any_of(
        stored.begin(), stored.end(), [field](const auto &row) { return row.second == field; });
    const bool isSent = QString(down).contains(u'{' % nameOf(field) % u'}');
    return isStored || isSent ? commonChoices(field) : ChoiceList();
}

/// The press mode stored beside the frame that holds an entry. The upper button's frame is the UP
/// frame, where there is one.
StoredCommand::Option CommandForm::pressMode(Field field) const
{
    return field == Upper && !up.isEmpty() ? StoredCommand::ISPULLUP : StoredCommand::ISPULLDWN;
}

// Composing

QString CommandForm::fill(QLatin1StringView pattern, const Values &values) const
{
    QString frame;
    qsizetype end = 0;
    for (const auto &match : placeholder().globalMatch(QString(pattern))) {
        frame += pattern.sliced(end, match.capturedStart() - end);
        end = match.capturedEnd();
        if (match.capturedView(1) == u"Where") {
            frame += Receivers::where(receiver, values);
            continue;
        }
        const Field field = fieldOf(match.capturedView(1));
        const int code = values.value(field);
        const auto entry = choices(field, values).find(code);
        const int digits = std::max(1, match.capturedView(2).toInt());
        frame += u"%1"_s.arg(entry && entry->sent >= 0 ? entry->sent : code, digits, 10, '0'_L1);
    }
    return frame + pattern.sliced(end);
}

StoredCommand CommandForm::compose(const Values &values) const
{
    StoredCommand command;
    command.VELKCMDdwn = fill(down, values);
    command.VELKCMDUp = fill(up, values);
    command[StoredCommand::CMD_Doppio] = !up.isEmpty();
    for (const Field field : {Upper, Lower}) {
        if (const auto entry = choices(field, values).find(values.value(field)))
            command[pressMode(field)] = entry->pressMode;
    }
    for (const auto &[option, field] : stored)
        command[option] = values.value(field);
    for (const auto &[option, value] : options)
        command[option] = value;
    return command;
}

// Reading

/// A frame as a regular expression with a group for each of its fields.
static QRegularExpression makeExpression(const QString &pattern)
{
    QString expression;
    qsizetype end = 0;
    for (const auto &match : placeholder().globalMatch(pattern)) {
        const qsizetype start = match.capturedStart();
        expression += QRegularExpression::escape(pattern.mid(end, start - end));
        end = match.capturedEnd();
        // Zeros in front are harmless, but not in commands, and not behind another: 1003 isn't 103.
        const QStringView name = match.capturedView(1);
        const bool isCommand = (name == u"Upper" || name == u"Lower") && !match.hasCaptured(2);
        if (name == u"Where")
            expression += "([#0-9]+)"_L1;
        else if (isCommand || pattern.at(start - 1) == u'0')
            expression += "(0|[1-9][0-9]{0,8})"_L1;
        else
            expression += "([0-9]{1,9})"_L1;
    }
    return QRegularExpression(
        u'^' % expression % QRegularExpression::escape(pattern.mid(end)) % u'$');
}

bool CommandForm::match(QLatin1StringView pattern, const QString &frame,
    const StoredCommand &command, Values &values) const
{
    if (pattern.isEmpty())
        return frame.isEmpty();
    static QHash<QLatin1StringView, QRegularExpression> expressions;
    QRegularExpression &expression = expressions[pattern];
    if (expression.pattern().isEmpty())
        expression = makeExpression(pattern);
    const auto match = expression.match(frame);
    if (!match.hasMatch())
        return false;
    int index = 0;
    for (const auto &part : placeholder().globalMatch(QString(pattern))) {
        const QString text = match.captured(++index);
        if (part.capturedView(1) == u"Where") {
            if (!Receivers::readWhere(receiver, text, values))
                return false;
            continue;
        }
        const Field field = fieldOf(part.capturedView(1));
        const auto code = choices(field, values).codeOf(text.toInt(), command[pressMode(field)]);
        if (!code)
            return false;
        values[field] = *code;
    }
    return true;
}

std::optional<CommandForm::Values> CommandForm::read(
    const StoredCommand &command, const QString &up) const
{
    const bool isMeant = std::all_of(onlyIf.begin(), onlyIf.end(), [&](const Condition &condition) {
        return (command[condition.option] == condition.value) == condition.isWanted;
    });
    if (!isMeant)
        return {};

    Values values;
    // In a pair the DWN frame says whom both are for.
    const bool isRead = match(this->up, up, command, values)
        && (match(down, command.VELKCMDdwn, command, values)
            || (!alsoRead.isEmpty() && match(alsoRead, command.VELKCMDdwn, command, values)));
    if (!isRead)
        return {};
    for (const auto &[option, field] : stored)
        values[field] = command[option];

    for (int i = 0; i < FieldCount; ++i) {
        const auto field = Field(i);
        const ChoiceList list = choices(field, values);
        if (list.isEmpty())
            continue;
        // What no frame tells is the only entry, or doesn't matter.
        const int code = values.value(field, list.preselected());
        if (!list.find(code))
            return {};
        values[field] = code;
    }
    return values;
}
