#include "consoles/camera/Recording.h"

#include "common/ProgramSettings.h"
#include "consoles/camera/ClipFolder.h"
#include "consoles/camera/RecordingFolder.h"

#include <QImage>

using namespace Qt::StringLiterals;

namespace {
constexpr int mostPictures = 10'000;
constexpr int mostWaiting = 100'000'000; ///< Bytes, since they stay in memory.
// Milliseconds without an answer.
constexpr int longestStart = 30'000; ///< The disks of a share may have to wake up.
constexpr int longestBreak = 60'000; ///< A share may come back.

struct Kept
{
    bool isSaved;
    bool hasRoom;
};
} // namespace

Recording::Recording(ClipFolder &clips) : m_clips(&clips), m_place(std::make_shared<QString>())
{
    m_patience.setSingleShot(true);
    connect(&m_patience, &Timer::timeout, this, [this] {
        const QString noAnswer =
            ProgramSettings::FolderMovie + ": "_L1 + qt_error_string(ETIMEDOUT);
        emit full(m_isRefused ? QString() : noAnswer);
    });
    m_patience.start(longestStart);

    const auto make = [place = m_place, folder = ProgramSettings::FolderMovie] {
        const RecordingFolder::Made made = RecordingFolder::make(folder);
        *place = made.path;
        return made;
    };
    m_work.run(make, this, [this](const RecordingFolder::Made &made) {
        m_patience.stop(); // The camera may need longer.
        m_folder = made.path;
        if (m_folder.isEmpty())
            emit full(made.reason);
    });
}

Recording::~Recording()
{
    if (m_clips && !m_folder.isEmpty()) {
        m_clips->build(m_folder, m_work);
    } else if (m_clips) { // The folder may still come.
        const auto build = [clips = m_clips, work = m_work](const QString &folder) {
            if (!folder.isEmpty())
                clips->build(folder, work);
        };
        m_work.run([place = m_place] { return *place; }, m_clips, build);
    }
}

void Recording::add(const QImage &picture)
{
    if (!m_patience.isActive())
        m_patience.start(longestBreak);
    // A slow folder takes fewer pictures than the camera sends.
    if ((m_count - m_written) * picture.sizeInBytes() >= mostWaiting)
        return;
    ++m_count;
    const auto save = [place = m_place, picture, number = m_count] {
        if (place->isEmpty())
            return Kept{false, true};
        const QString path = *place + u"/Bitmap%1.bmp"_s.arg(number, 7, 10, QChar(u'0'));
        return Kept{picture.save(path, "BMP"), RecordingFolder::hasRoom(*place)};
    };
    m_work.run(save, this, [this](Kept kept) {
        ++m_written;
        m_isRefused = !kept.isSaved;
        if (kept.isSaved)
            m_patience.stop();
        if (!kept.hasRoom || m_written >= mostPictures)
            emit full({});
    });
}
