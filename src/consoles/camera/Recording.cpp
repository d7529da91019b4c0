#include "consoles/camera/Recording.h"

#include "common/ProgramSettings.h"
#include "consoles/camera/ClipFolder.h"
#include "consoles/camera/RecordingFolder.h"

#include <QImage>

using namespace Qt::StringLiterals;

namespace {
constexpr int mostPictures = 10'000;
constexpr int mostWaiting = 50; ///< What some seconds bring.
} // namespace

Recording::Recording(ClipFolder &clips) : m_clips(&clips), m_place(std::make_shared<QString>())
{
    const auto make = [place = m_place, folder = ProgramSettings::FolderMovie] {
        const RecordingFolder::Made made = RecordingFolder::make(folder);
        *place = made.path;
        return made;
    };
    m_work.run(make, this, [this](const RecordingFolder::Made &made) {
        m_folder = made.path;
        if (m_folder.isEmpty())
            emit full(made.reason);
    });
}

Recording::~Recording()
{
    // What comes into the folder only later, the next start finds there.
    if (m_clips && !m_folder.isEmpty())
        m_clips->build(m_folder, m_work);
}

void Recording::add(const QImage &picture)
{
    if (m_count - m_written >= mostWaiting) {
        emit full(ProgramSettings::FolderMovie + ": "_L1 + qt_error_string(ETIMEDOUT));
        return;
    }
    ++m_count;
    const auto save = [place = m_place, picture, number = m_count] {
        if (place->isEmpty())
            return true;
        picture.save(*place + u"/Bitmap%1.bmp"_s.arg(number, 7, 10, QChar(u'0')), "BMP");
        return RecordingFolder::hasRoom(*place);
    };
    m_work.run(save, this, [this](bool hasRoom) {
        ++m_written;
        if (!hasRoom || m_written >= mostPictures)
            emit full({});
    });
}
