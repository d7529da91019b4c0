#include "consoles/camera/Recording.h"

#include <QImage>

using namespace Qt::StringLiterals;

namespace {
constexpr int mostPictures = 10'000;
} // namespace

std::unique_ptr<Recording> Recording::start(ClipFolder &clips)
{
    const QString folder = clips.startRecording();
    return std::unique_ptr<Recording>(folder.isEmpty() ? nullptr : new Recording(clips, folder));
}

Recording::~Recording()
{
    if (m_clips)
        m_clips->build(m_folder);
}

void Recording::add(const QImage &picture)
{
    ++m_count;
    picture.save(m_folder + u"/Bitmap%1.bmp"_s.arg(m_count, 7, 10, QChar(u'0')), "BMP");
}

bool Recording::isFull() const
{
    return m_count >= mostPictures || !ClipFolder::hasRoom();
}
