#include "common/OtherPrograms.h"

#include "common/Addresses.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/RunningProgram.h"

#include <QDir>
#include <QStandardPaths>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace {
const QString accepted = u"AcceptedPrograms"_s;

QString argumentIn(const QString &command)
{
    return command.section(u"\" \""_s, 1).remove(u'"');
}

/// The command as it leads to the same program from any folder; empty when it leads to none. Links
/// in the path stay, since an update may turn them.
QString fromAnyFolder(const QString &command)
{
    const QString program = ProgramIn(command);
    const QString argument = argumentIn(command);
    if (program.isEmpty() || QDir::isAbsolutePath(program))
        return command;
    const QString path = program.contains(u'/') ? QDir::current().absoluteFilePath(program)
                                                : QStandardPaths::findExecutable(program);
    return path.isEmpty() || argument.isEmpty() ? path : u"\"%1\" \"%2\""_s.arg(path, argument);
}

/// All of a command in view: nothing stands below many empty lines, nor in another order than it is
/// read, and a long word goes on in the next line.
QString inFullView(const QString &command)
{
    constexpr QChar zeroWidthSpace(0x200B);
    constexpr int longWord = 40;
    QString shown;
    int size = 0;
    for (const QChar character : command.simplified()) {
        const bool isHidden = character.category() == QChar::Other_Format
            || character.category() == QChar::Other_Control;
        shown += isHidden ? QChar(QChar::ReplacementCharacter) : character;
        if (++size >= longWord && !character.isHighSurrogate()) {
            shown += zeroWidthSpace;
            size = 0;
        }
    }
    return shown;
}
} // namespace

void OpenUrlInBrowser(const QString &address)
{
    const QString page = withoutZeros(address.trimmed());
    if (page.isEmpty())
        return;
    const QUrl url(page.contains("://"_L1) ? page : "http://"_L1 + page);
    const bool isWeb = url.scheme() == "http"_L1 || url.scheme() == "https"_L1;
    if (url.isValid() && isWeb && !url.host().isEmpty()
        && StartCommand(u"xdg-open"_s, {QString::fromLatin1(url.toEncoded())}).process != 0)
        return;
    // Without a password, which also a mistyped address may hold.
    const QString shown = url.isValid() ? url.toDisplayString() : page.section(u'@', -1);
    tell(GetLangString(PageNotOpen) + u'\n' + inFullView(shown));
}

bool RunProgram(const QString &command, const QString &argument)
{
    if (ProgramIn(command).isEmpty() || !LookAt(ProgramIn(command)))
        return false;
    static StartedProgram last;
    if (last.command != command)
        last = {command};
    if (ShowRunningProgram(last) || IsProgramStarting(last))
        return true;
    const QString ownArgument = argumentIn(command);
    QStringList arguments{ownArgument.isEmpty() ? argument : ownArgument};
    arguments.removeAll(QString());
    last = StartCommand(command, arguments);
    return last.process != 0;
}

void RunProjectProgram(const QString &command)
{
    const QString line = fromAnyFolder(command);
    if (line.isEmpty())
        return;
    if (ReadIni(ProgramIniFile(), accepted, CommandKey(line)).isEmpty()) {
        if (!ask(
                GetLangString(Continue) + "\n\n"_L1 + inFullView(line), MsgQuestion | MsgDefaultNo))
            return;
        AcceptProgram(line);
    }
    RunProgram(line);
}

void AcceptProgram(const QString &command)
{
    const QString line = fromAnyFolder(command);
    if (!line.isEmpty())
        WriteIni(ProgramIniFile(), accepted, CommandKey(line), line.simplified());
}
