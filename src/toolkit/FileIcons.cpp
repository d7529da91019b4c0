#include "toolkit/FileIcons.h"

#include <QMimeDatabase>

namespace {
QMimeType typeOf(const QFileInfo &file)
{
    return QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension);
}
} // namespace

QIcon FileIcons::icon(const QFileInfo &file) const
{
    if (!file.isFile())
        return QFileIconProvider::icon(file);
    const QMimeType type = typeOf(file);
    const QIcon general = QIcon::fromTheme(type.genericIconName(), icon(File));
    return QIcon::fromTheme(type.iconName(), general);
}

QString FileIcons::type(const QFileInfo &file) const
{
    return file.isFile() ? typeOf(file).comment() : QFileIconProvider::type(file);
}

FileIcons *FileIcons::instance()
{
    static auto *const icons = new FileIcons; // Icons can't outlive the application.
    return icons;
}
