#include "app/run/FileIcon.h"

#include <QDir>
#include <QDirIterator>
#include <QIcon>
#include <QImageReader>
#include <QPixmap>
#include <QProcess>
#include <QStandardPaths>

using namespace Qt::StringLiterals;

namespace {

/// The value of a key of a desktop entry's main group.
QString desktopValue(const QString &entry, QByteArrayView key)
{
    QFile file(entry);
    if (!file.exists() || !file.open(QFile::ReadOnly))
        return {};
    for (const QByteArray &line : file.readAll().split('\n')) {
        if (line.startsWith(key) && line.mid(key.size()).trimmed().startsWith('='))
            return QString::fromUtf8(line.mid(line.indexOf('=') + 1)).trimmed();
    }
    return {};
}

bool starts(const QString &entry, const QString &program)
{
    const QStringList command = QProcess::splitCommand(desktopValue(entry, "Exec"));
    if (command.isEmpty())
        return false;
    const QString started = QStandardPaths::findExecutable(command.first());
    return !started.isEmpty() && QFileInfo(started).canonicalFilePath() == program;
}

QString desktopEntry(const QFileInfo &program)
{
    if (program.suffix() == u"desktop")
        return program.filePath();
    for (const QString &folder :
        QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation)) {
        QDirIterator entries(folder, {u"*.desktop"_s}, QDir::Files);
        while (entries.hasNext()) {
            const QString entry = entries.next();
            if (starts(entry, program.canonicalFilePath()))
                return entry;
        }
    }
    return {};
}

}

FileIcon FileIcon::find(const QString &path, QSize size)
{
    const QFileInfo file(path);
    FileIcon icon;
    icon.size = size;
    icon.isOfFile = file.isFile();
    if (!icon.isOfFile)
        return icon;
    if (QImageReader picture(path); picture.canRead()) {
        picture.setScaledSize(size);
        icon.picture = picture.read();
    } else {
        icon.name = desktopValue(desktopEntry(file), "Icon");
    }
    return icon;
}

QPixmap FileIcon::pixmap() const
{
    if (!picture.isNull())
        return QPixmap::fromImage(picture);
    return (QDir::isAbsolutePath(name) ? QIcon(name) : QIcon::fromTheme(name)).pixmap(size);
}
