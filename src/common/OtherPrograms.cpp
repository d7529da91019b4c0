#include "common/OtherPrograms.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/RunningProgram.h"

#include <QCryptographicHash>
#include <QDesktopServices>
#include <QProcess>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace {
const QString accepted = u"AcceptedPrograms"_s;

/// What an INI file can take as a key for any text.
QString keyOf(const QString &command)
{
    return QString::fromLatin1(
        QCryptographicHash::hash(command.toUtf8(), QCryptographicHash::Sha256).toHex());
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
    const bool hasScheme = address.contains("://"_L1);
    const QUrl url(hasScheme ? address.trimmed() : "http://"_L1 + address.trimmed());
    const bool isWeb = url.scheme() == "http"_L1 || url.scheme() == "https"_L1;
    if (!isWeb || url.host().isEmpty())
        return;
    if (!QDesktopServices::openUrl(url))
        tell(GetLangString(PageNotOpen) + u'\n' + inFullView(url.toDisplayString()));
}

bool RunProgram(const QString &command, const QString &argument)
{
    const QString separator = u"\" \""_s;
    const QString program = command.section(separator, 0, 0).remove(u'"');
    const QString ownArgument = command.section(separator, 1).remove(u'"');
    QStringList arguments{ownArgument.isEmpty() ? argument : ownArgument};
    arguments.removeAll(QString());
    return !program.isEmpty()
        && (ShowRunningProgram(program) || QProcess::startDetached(program, arguments));
}

void RunProjectProgram(QString command)
{
    if (!command.isEmpty() && ReadIni(ProgramIniFile(), accepted, keyOf(command)).isEmpty()) {
        if (!ask(inFullView(command) + "\n\n"_L1 + GetLangString(Continue),
                MsgQuestion | MsgDefaultNo))
            return;
        AcceptProgram(command);
    }
    RunProgram(command);
}

void AcceptProgram(const QString &command)
{
    if (!command.isEmpty())
        WriteIni(ProgramIniFile(), accepted, keyOf(command), command.simplified());
}
