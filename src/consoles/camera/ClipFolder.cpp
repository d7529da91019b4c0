#include "consoles/camera/ClipFolder.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/NameOrder.h"
#include "common/ProgramSettings.h"
#include "consoles/camera/RecordingFolder.h"
#include "multimedia/BuildAvi.h"

#include <QDir>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotRecord = 103; // Texts for the user.
constexpr int Reason = 104;
constexpr int CannotRename = 228;
constexpr int MayErase = 229;
constexpr int CannotErase = 230;
constexpr int untilNextLook = 120'000; ///< Milliseconds; a share may tell old times for a minute.
} // namespace

const FileWork &ClipFolder::work()
{
    if (std::exchange(m_folder, ProgramSettings::FolderMovie) != ProgramSettings::FolderMovie) {
        m_work = {}; // The old folder may not answer any more.
        m_clips.clear();
    }
    return m_work;
}

const QStringList &ClipFolder::clips()
{
    const QString &folder = ProgramSettings::FolderMovie;
    if (std::exchange(m_lookedAt, folder) != folder)
        change([](const QString &) { return true; }, [this](bool) { m_lookedAt.clear(); });
    return m_clips;
}

void ClipFolder::change(const Work &work, const std::function<void(bool isDone)> &then)
{
    struct Result
    {
        bool isDone;
        QStringList clips;
    };
    const QString folder = ProgramSettings::FolderMovie;
    const auto changeAndLook = [work, folder] {
        const bool isDone = work(folder);
        return Result{isDone, QDir(folder).entryList({u"*.avi"_s}, QDir::Files)};
    };
    this->work().run(changeAndLook, this, [this, folder, then](Result result) {
        std::ranges::sort(result.clips, NameOrder());
        const bool isOther = folder == m_folder && result.clips != m_clips;
        if (isOther)
            m_clips = result.clips;
        then(result.isDone);
        if (isOther)
            emit changed();
    });
}

QString ClipFolder::nameOf(const QString &clip)
{
    return clip.chopped(4);
}

QString ClipFolder::pathOf(const QString &clip)
{
    return ProgramSettings::FolderMovie + u'/' + clip;
}

void ClipFolder::rename(const QString &clip, const QString &name)
{
    const QString renamed = name + clip.last(4);
    if (renamed == clip)
        return;
    // A point at the beginning would hide the file.
    const bool isName =
        !name.isEmpty() && !name.startsWith(u'.') && !name.contains(u'/') && !name.contains(u'\\');
    const bool isSame = name.compare(nameOf(clip), Qt::CaseInsensitive) == 0;
    const auto work = [=](const QString &folder) {
        return isName && (isSame || !RecordingFolder::takenNames(folder).contains(name.toLower()))
            && QFile::rename(folder + u'/' + clip, folder + u'/' + renamed);
    };
    change(work, [=, this](bool isDone) {
        if (isDone)
            emit replaced(clip, renamed);
        else
            tell(GetLangString(CannotRename));
    });
}

void ClipFolder::erase(const QString &clip)
{
    if (!ask(GetLangString(MayErase) + u'\n' + nameOf(clip), MsgQuestion | MsgDefaultNo))
        return;
    const auto work = [clip](const QString &folder) { return QFile::remove(folder + u'/' + clip); };
    change(work, [=, this](bool isDone) {
        if (isDone)
            emit replaced(clip, {});
        else
            tell(GetLangString(CannotErase));
    });
}

void ClipFolder::build(const QString &recording, const FileWork &work)
{
    auto *const builder = new BuildAvi(this, work);
    connect(builder, &BuildAvi::EsitoBuildNoBLK, this,
        [=, this](bool isMade, const QString &, const QString &error) {
            builder->deleteLater();
            clips();
            if (isMade)
                return;
            // Where a clip can't be written, as on a full disk, its pictures are all that is left.
            const QString text =
                GetLangString(CannotRecord) + u'\n' + GetLangString(Reason) + error;
            work.run([recording] { return RecordingFolder::removeShort(recording); }, this,
                [=](bool isRemoved) { tell(isRemoved ? text : text + u'\n' + recording); });
        });
    builder->BuildNoBLK(recording, ProgramSettings::FolderMovie);
}

bool ClipFolder::isBuilding() const
{
    return std::ranges::any_of(findChildren<BuildAvi *>(),
        [](const BuildAvi *builder) { return !builder->IsSilent && builder->isAtWork(); });
}

void ClipFolder::recover()
{
    const QString folder = ProgramSettings::FolderMovie;
    if (folder.isEmpty())
        return;
    const auto look = [folder, data = DataFolder()] {
        QDir(data).mkdir(u"movie"_s); // The one that the settings begin with.
        return RecordingFolder::allIn(folder);
    };
    work().run(look, this, [this](const QStringList &recordings) { recover(recordings, {}); });
}

void ClipFolder::recover(QStringList recordings, QStringList inUse)
{
    if (recordings.isEmpty()) {
        if (!inUse.isEmpty())
            Timer::singleShot(untilNextLook, this, [=, this] { recover(inUse, {}); });
        return;
    }
    const QString recording = recordings.takeFirst();
    work().run([recording] { return RecordingFolder::takeOver(recording); }, this,
        [=, this](const RecordingFolder::Lost &lost) {
            if (lost.isInUse)
                return recover(recordings, inUse + QStringList(recording));
            if (lost.path.isEmpty())
                return recover(recordings, inUse);
            auto *const builder = new BuildAvi(this);
            builder->IsSilent = true;
            connect(builder, &BuildAvi::EsitoBuildNoBLK, this, [=, this] {
                builder->deleteLater();
                clips();
                recover(recordings, inUse);
            });
            builder->BuildNoBLK(lost.path, QFileInfo(lost.path).path());
        });
}
