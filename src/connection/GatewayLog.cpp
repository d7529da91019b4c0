#include "connection/GatewayLog.h"

#include "common/Folders.h"
#include "toolkit/Clock.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>

using namespace Qt::StringLiterals;

QString GatewayLog::folder()
{
    return DataFolder() + u"/LOGS"_s;
}

void GatewayLog::add(const QString &line)
{
    if (!isOn)
        return;
    appendToFile(line);
    if (rowCount() >= MaxLines)
        removeRow(0);
    insertRow(rowCount());
    setData(index(rowCount() - 1), line);
}

void GatewayLog::appendToFile(const QString &line)
{
    const QString program = QFileInfo(QCoreApplication::applicationFilePath()).completeBaseName();
    const QString day = Clock::now().toString(u"ddMMyyyy"_s);
    QFile file(folder() + u'/' + program + u'_' + day + u".LOG"_s);
    if (file.open(QFile::Append))
        file.write(line.toUtf8() + "\r\n");
}
