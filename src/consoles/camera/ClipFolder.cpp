#include "consoles/camera/ClipFolder.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/NameOrder.h"
#include "common/ProgramSettings.h"
#include "multimedia/BuildAvi.h"

#include <QDir>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotRename = 228;
constexpr int MayErase = 229;
constexpr int CannotErase = 230;
constexpr int lastRecording = 100'000;
constexpr quint64 leastRoom = 1'000'000'000;

/// Of clips and recordings, in small letters: clips of old end in ".AVI", and other systems don't
/// tell "Door" from "door".
QSet<QString> takenNames()
{
    QSet<QString> names;
    const QDir folder(ProgramSettings::FolderMovie);
    for (const QString &entry : folder.entryList(QDir::AllEntries | QDir::Hidden)) {
        const QString name = entry.toLower();
        names.insert(name.endsWith(".avi"_L1) ? name.chopped(4) : name);
    }
    return names;
}

/// For the next recording; empty when there are too many.
QString freePath()
{
    const QSet<QString> taken = takenNames();
    for (int number = 1; number <= lastRecording; ++number) {
        const QString name = u"Filmato%1"_s.arg(number, 7, 10, QChar(u'0'));
        if (!taken.contains(name.toLower()))
            return ProgramSettings::FolderMovie + u'/' + name;
    }
    return {};
}

bool isTooShort(const QString &recording)
{
    return QDir(recording).entryList({u"*.bmp"_s}, QDir::Files).size() < BuildAvi::fewestPictures;
}

/// Removes a recording, but nothing that isn't its own.
void removePictures(const QString &recording)
{
    QDir folder(recording);
    for (const QString &picture : folder.entryList({u"*.bmp"_s}, QDir::Files))
        folder.remove(picture);
    QDir().rmdir(recording);
}
} // namespace

QStringList ClipFolder::clips() const
{
    QStringList clips = QDir(ProgramSettings::FolderMovie).entryList({u"*.avi"_s}, QDir::Files);
    std::ranges::sort(clips, NameOrder());
    return clips;
}

QString ClipFolder::nameOf(const QString &clip)
{
    return clip.chopped(4);
}

QString ClipFolder::pathOf(const QString &clip)
{
    return ProgramSettings::FolderMovie + u'/' + clip;
}

QString ClipFolder::rename(const QString &clip, const QString &name)
{
    const QString renamed = name + clip.last(4);
    // A point at the beginning would hide the file.
    const bool isName =
        !name.isEmpty() && !name.startsWith(u'.') && !name.contains(u'/') && !name.contains(u'\\');
    const bool isFree = name.compare(nameOf(clip), Qt::CaseInsensitive) == 0
        || !takenNames().contains(name.toLower());
    if (renamed == clip || (isName && isFree && QFile::rename(pathOf(clip), pathOf(renamed))))
        return renamed;
    tell(GetLangString(CannotRename));
    return clip;
}

void ClipFolder::erase(const QString &clip)
{
    if (ask(GetLangString(MayErase) + u'\n' + nameOf(clip)) && !QFile::remove(pathOf(clip)))
        tell(GetLangString(CannotErase));
}

bool ClipFolder::hasRoom()
{
    QDir().mkpath(ProgramSettings::FolderMovie);
    return HasRoom(ProgramSettings::FolderMovie, leastRoom);
}

QString ClipFolder::startRecording() const
{
    const QString recording = freePath();
    return !recording.isEmpty() && QDir().mkpath(recording) ? recording : QString();
}

void ClipFolder::build(const QString &recording)
{
    auto *const builder = new BuildAvi(this);
    ++m_builds; // First, since a build may fail at once.
    connect(builder, &BuildAvi::EsitoBuildNoBLK, this,
        [this, builder, recording](bool isMade, const QString &, const QString &error) {
            --m_builds;
            builder->deleteLater();
            if (isMade)
                return;
            // Where a clip can't be written, as on a full disk, its pictures are all that is left.
            QString text = GetLangString(103) + u'\n' + GetLangString(104) + error;
            if (isTooShort(recording))
                removePictures(recording);
            else
                text += u'\n' + recording;
            tell(text);
        });
    builder->BuildNoBLK(recording, ProgramSettings::FolderMovie);
}

void ClipFolder::recover()
{
    if (ProgramSettings::FolderMovie.isEmpty())
        return;
    static const QRegularExpression recording(u"^Filmato\\d{7}$"_s);
    m_lost = QDir(ProgramSettings::FolderMovie)
                 .entryList(QDir::Dirs | QDir::NoSymLinks)
                 .filter(recording);
    recoverNext();
}

void ClipFolder::recoverNext()
{
    while (!m_lost.isEmpty()) {
        QString recording = ProgramSettings::FolderMovie + u'/' + m_lost.takeFirst();
        if (isTooShort(recording)) {
            removePictures(recording);
            continue;
        }
        if (QFile::exists(recording + ".avi"_L1)) { // It would be replaced.
            const QString other = freePath();
            if (!QDir().rename(recording, other))
                continue;
            recording = other;
        }
        auto *const builder = new BuildAvi(this);
        builder->IsSilent = true;
        connect(builder, &BuildAvi::EsitoBuildNoBLK, this, [this, builder] {
            builder->deleteLater();
            recoverNext();
        });
        return builder->BuildNoBLK(recording, ProgramSettings::FolderMovie);
    }
}
