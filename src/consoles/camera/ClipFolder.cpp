#include "consoles/camera/ClipFolder.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "multimedia/BuildAvi.h"

#include <QDir>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotRename = 228;
constexpr int MayErase = 229;
constexpr int CannotErase = 230;
constexpr int lastRecording = 100'000;
} // namespace

QStringList ClipFolder::clips() const
{
    return QDir(ProgramSettings::FolderMovie).entryList({u"*.avi"_s}, QDir::Files, QDir::Name);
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
    const bool isName = !name.isEmpty() && !name.contains(u'/') && !name.contains(u'\\');
    if (renamed == clip || (isName && QFile::rename(pathOf(clip), pathOf(renamed))))
        return renamed;
    tell(GetLangString(CannotRename));
    return clip;
}

void ClipFolder::erase(const QString &clip)
{
    if (ask(GetLangString(MayErase)) && !QFile::remove(pathOf(clip)))
        tell(GetLangString(CannotErase));
}

QString ClipFolder::startRecording() const
{
    const QDir folder(ProgramSettings::FolderMovie);
    folder.mkpath(u"."_s);
    QSet<QString> taken; // In any letter case: clips of old end in ".AVI".
    for (const QString &name : folder.entryList(QDir::AllEntries | QDir::Hidden))
        taken.insert(name.toLower());
    for (int number = 1; number <= lastRecording; ++number) {
        const QString name = u"Filmato%1"_s.arg(number, 7, 10, QChar(u'0'));
        if (taken.contains(name.toLower()) || taken.contains(name.toLower() + ".avi"_L1))
            continue;
        return folder.mkdir(name) ? folder.filePath(name) : QString();
    }
    return {};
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
            QDir pictures(recording);
            if (pictures.entryList(QDir::Files).size() < BuildAvi::fewestPictures)
                pictures.removeRecursively();
            else
                text += u'\n' + recording;
            tell(text);
        });
    builder->BuildNoBLK(recording, ProgramSettings::FolderMovie);
}
