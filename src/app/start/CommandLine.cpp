#include "app/start/CommandLine.h"

#include "common/Folders.h"
#include "common/Program.h"
#include "toolkit/Numbers.h"

#include <QDir>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
struct Switch
{
    QLatin1StringView name;
    bool *mark; ///< Null: the switch is known and changes nothing.
};
constexpr Switch switches[] = {
    {"/LOG"_L1, &Program::LogEnabled},
    {"/ACTIVITYLOG"_L1, &Program::ActivityLogEnabled},
    {"/TEXTID"_L1, &Program::ShowTextIds},
    {"/MODE=2"_L1, nullptr},
    {"/VIEWALL"_L1, nullptr},
    {"/DEBUG"_L1, &Program::DebugMode},
    {"/SKIN"_L1, &Program::SkinReload},
};
constexpr auto logLevel = "/LEVELLOG="_L1;
constexpr char sessionEscape = '='; // The usual % has a meaning of its own in the desktops' files.

bool readSwitch(const QString &argument)
{
    if (argument.startsWith(logLevel, Qt::CaseInsensitive)) {
        const double level = LeadingNumber(argument.sliced(logLevel.size()));
        Program::GatewayLogLevel = RoundEven(level).value_or(0);
        return true;
    }
    for (const Switch &known : switches) {
        if (argument.compare(known.name, Qt::CaseInsensitive) != 0)
            continue;
        if (known.mark)
            *known.mark = true;
        return true;
    }
    return false;
}
} // namespace

QString readCommandLine(const QStringList &arguments)
{
    for (const Switch &known : switches) {
        if (known.mark)
            *known.mark = false;
    }
    Program::GatewayLogLevel = 1;

    QStringList path = arguments;
    path.removeIf(readSwitch);
    static const QRegularExpression unknownSwitch(u"^/[^/.]*$"_s);
    const auto exists = [](const QString &place) {
        const std::optional<QFileInfo> found = LookAt(place);
        return found && found->exists();
    };
    // A path with blanks may come in pieces.
    if (path.indexOf(unknownSwitch) >= 0 && !exists(path.join(u' '))) {
        path.removeIf(
            [&](const QString &piece) { return piece.contains(unknownSwitch) && !exists(piece); });
    }
    QString project = path.join(u' ').trimmed();
    // Some programs hand over the quotes that are meant for a shell. Others belong to the name.
    if (project.size() > 1 && project.startsWith(u'"') && project.endsWith(u'"'))
        project = project.sliced(1).chopped(1);
    return project.isEmpty() ? project : QDir::current().absoluteFilePath(project);
}

QString toSessionArgument(const QString &project)
{
    return QString::fromLatin1(project.toUtf8().toPercentEncoding("/", {}, sessionEscape));
}

QString fromSessionArgument(const QString &argument)
{
    return QString::fromUtf8(QByteArray::fromPercentEncoding(argument.toUtf8(), sessionEscape));
}
