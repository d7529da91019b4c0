#include "objects/ActivityLog.h"

#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Program.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

void WriteActivityLog(const QStringList &texts)
{
    if (!Program::ActivityLogEnabled)
        return;
    const QDateTime now = Clock::now();
    QString line = LogTime(now) + u'\t';
    for (QString text : texts) {
        for (const QChar separator : u"\t\r\n"_s)
            text.replace(separator, u' ');
        line += text + u'\t';
    }
    AppendToLog(LogFolder() + now.toString(u"/'Activity_'ddMMyyyy'.LOG'"_s), line + u'\n');
}
