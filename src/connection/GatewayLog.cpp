#include "connection/GatewayLog.h"

#include "common/Folders.h"
#include "toolkit/Clock.h"

#include <QCoreApplication>
#include <QFileInfo>

using namespace Qt::StringLiterals;

void GatewayLog::add(const QString &line)
{
    if (!isOn)
        return;
    const QString program = QFileInfo(QCoreApplication::applicationFilePath()).completeBaseName();
    AppendToLog(LogFolder() + u'/' + program + Clock::now().toString(u"_ddMMyyyy'.LOG'"_s),
        line + "\r\n"_L1);
    if (rowCount() >= MaxLines)
        removeRow(0);
    insertRow(rowCount());
    setData(index(rowCount() - 1), line);
}
