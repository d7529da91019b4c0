#include "common/OtherPrograms.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/RunningProgram.h"

#include <QDesktopServices>
#include <QProcess>
#include <QUrl>

using namespace Qt::StringLiterals;

void OpenUrlInBrowser(const QString &address)
{
    const bool hasScheme = address.contains("://"_L1);
    const QUrl url(hasScheme ? address.trimmed() : "http://"_L1 + address.trimmed());
    const bool isWeb = url.scheme() == "http"_L1 || url.scheme() == "https"_L1;
    if (!isWeb || url.host().isEmpty())
        return;
    if (!QDesktopServices::openUrl(url))
        MsgBoxX(GetLangString(438), MsgExclamation, u"URL failed"_s);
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
