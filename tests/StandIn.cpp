#include "StandIn.h"

#include "Script.h"

StandIn::StandIn(const QString &program, const QByteArray &script)
{
    writeScript(m_folder, "cd \"$(dirname \"$0\")\" || exit\n" + script, program);
    qputenv("PATH", m_folder.path().toLocal8Bit() + ':' + m_path);
}

StandIn::~StandIn()
{
    qputenv("PATH", m_path);
}

QByteArray StandIn::note(const QString &name) const
{
    QFile file(m_folder.filePath(name));
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}
