#include "consoles/camera/RecordingFolder.h"

#include "multimedia/ClipMaker.h"

#include <QDateTime>
#include <QDir>
#include <QRegularExpression>
#include <QTemporaryFile>

#include <filesystem>

using namespace Qt::StringLiterals;

namespace {
constexpr int lastRecording = 100'000;
constexpr quint64 leastRoom = 1'000'000'000;
constexpr int longestBreak = 60; ///< Seconds between two changes while somebody is at work.

/// Empty when there are too many.
QString freePath(const QString &clips)
{
    const QSet<QString> taken = RecordingFolder::takenNames(clips);
    for (int number = 1; number <= lastRecording; ++number) {
        const QString name = u"Filmato%1"_s.arg(number, 7, 10, QChar(u'0'));
        if (!taken.contains(name.toLower()))
            return clips + u'/' + name;
    }
    return {};
}

/// Of the folder, and of a clip that is being written in it.
QDateTime lastChange(const QString &recording)
{
    QDateTime last = QFileInfo(recording).lastModified();
    for (const QFileInfo &file : QDir(recording).entryInfoList({u"*.saving"_s}, QDir::Files))
        last = std::max(last, file.lastModified());
    return last;
}
} // namespace

QSet<QString> RecordingFolder::takenNames(const QString &clips)
{
    QSet<QString> names;
    for (const QString &entry : QDir(clips).entryList(QDir::AllEntries | QDir::Hidden)) {
        const QString name = entry.toLower();
        names.insert(name.endsWith(".avi"_L1) ? name.chopped(4) : name);
    }
    return names;
}

RecordingFolder::Made RecordingFolder::make(const QString &clips)
{
    QDir().mkpath(clips);
    if (!hasRoom(clips))
        return {{}, clips + ": "_L1 + qt_error_string(ENOSPC)};
    for (;;) {
        const QString path = freePath(clips);
        if (QDir().mkdir(path))
            return {path, {}};
        const QString reason = clips + ": "_L1 + qt_error_string();
        if (!QFile::exists(path)) // Else somebody has taken the name at this moment.
            return {{}, reason};
    }
}

bool RecordingFolder::hasRoom(const QString &recording)
{
    std::error_code unknown; // Then it has room.
    return std::filesystem::space(recording.toStdU16String(), unknown).available >= leastRoom;
}

bool RecordingFolder::removeShort(const QString &recording)
{
    const QStringList pictures = ClipMaker::picturesIn(recording);
    const bool isShort = pictures.size() < ClipMaker::fewestPictures;
    if (isShort)
        ClipMaker::remove(recording, pictures);
    return isShort;
}

QStringList RecordingFolder::allIn(const QString &clips)
{
    static const QRegularExpression recording(u"^Filmato\\d{7}$"_s);
    QStringList paths = QDir(clips).entryList(QDir::Dirs | QDir::NoSymLinks).filter(recording);
    for (QString &path : paths)
        path.prepend(clips + u'/');
    return paths;
}

RecordingFolder::Lost RecordingFolder::takeOver(const QString &recording)
{
    const QString clips = QFileInfo(recording).path();
    // A server has a clock of its own, which the times of its files follow.
    QTemporaryFile present(clips + "/XXXXXX.saving"_L1);
    if (!present.open()) // Then there can be no clip either.
        return {};
    if (lastChange(recording).secsTo(QFileInfo(present.fileName()).lastModified()) < longestBreak)
        return {{}, true};
    // A power cut leaves the last pictures empty, and the clip would stand still in their place.
    for (const QFileInfo &picture : QDir(recording).entryInfoList({u"*.bmp"_s}, QDir::Files)) {
        if (picture.size() == 0)
            QFile::remove(picture.filePath());
    }
    if (removeShort(recording))
        return {};
    if (!QFile::exists(recording + ".avi"_L1))
        return {recording};
    const QString other = freePath(clips); // The clip would be replaced.
    return {QDir().rename(recording, other) ? other : QString()};
}
