#include "objects/buttons/PullMode.h"

#include "common/VelkFrame.h"

using namespace Qt::StringLiterals;

namespace {

struct Action
{
    enum Form {
        None,
        AsStored,
        What,     ///< The command with this value.
        Suffix,   ///< The command with this behind its value.
        Scenario, ///< The command with this in place of the "22" of a scenario button.
        End,
    };
    Form form = None;
    QLatin1StringView value = {};
};

// In the order of Moment.
constexpr Action actions[][5] = {
    {},
    {{Action::What, "1"_L1}, {}, {}, {Action::What, "0"_L1}, {Action::What, "0"_L1}},
    {{Action::What, "1"_L1}, {}, {}, {Action::What, "0"_L1}, {Action::What, "0"_L1}},
    {{Action::What, "2"_L1}, {}, {}, {Action::What, "0"_L1}, {Action::What, "0"_L1}},
    {{Action::AsStored}, {}, {}, {Action::End}, {Action::End}},
    {{}, {Action::AsStored}, {Action::Scenario, "23"_L1}, {Action::Scenario, "21"_L1},
        {Action::Scenario, "24"_L1}},
    {{Action::AsStored}, {Action::Suffix, "#3"_L1}, {Action::Suffix, "#3"_L1},
        {Action::Suffix, "#1"_L1}, {Action::Suffix, "#2"_L1}},
};

/// Each frame of the command with another value, or with more behind the value it has.
QString withWhat(const QString &command, QLatin1StringView value, bool keepsOwn)
{
    QStringList frames = command.split("##"_L1, Qt::SkipEmptyParts);
    for (QString &frame : frames) {
        QStringList fields = frame.split(u'*');
        if (fields.size() > 2)
            fields[2] = (keepsOwn ? fields[2] : QString()) + value;
        frame = fields.join(u'*') + "##"_L1;
    }
    return frames.join(QString());
}

} // namespace

QString PullMode::text(int mode, Moment moment, const QString &command)
{
    if (mode < 0 || mode >= int(std::size(actions)))
        return {};
    const auto [form, value] = actions[mode][moment];
    switch (form) {
    case Action::None:
        break;
    case Action::AsStored:
        return command;
    case Action::What:
    case Action::Suffix:
        return withWhat(command, value, form == Action::Suffix);
    case Action::Scenario:
        return QString(command).replace("*25*22"_L1, "*25*"_L1 + value);
    case Action::End:
        return end(command);
    }
    return {};
}

QString PullMode::end(const QString &command)
{
    return "*25*15*"_L1 % VelkFrame::split(command).value(0, VelkFrame(command)).field(3) % "##"_L1;
}
