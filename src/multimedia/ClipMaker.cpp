#include "multimedia/ClipMaker.h"

#include "common/Folders.h"
#include "common/ReplacingFile.h"
#include "multimedia/ClipWriter.h"

#include <QBuffer>
#include <QDir>

using namespace Qt::StringLiterals;

namespace {
constexpr int quality = 90;
const QString NotFound = u"Folder not found"_s;
const QString TooFew = u"too much little numbers images"_s;
const QString CannotWrite = u"Can't create from file (CreateFromFile)"_s;
} // namespace

QStringList ClipMaker::picturesIn(const QString &folder)
{
    return QDir(folder).entryList({u"*.bmp"_s}, QDir::Files, QDir::Name);
}

void ClipMaker::remove(const QString &folder, const QStringList &files)
{
    for (const QString &file : files)
        QFile::remove(folder + u'/' + file);
    QDir().rmdir(folder);
}

ClipMaker::ClipMaker(const QString &source, const QString &clip)
    : m_source(source), m_clip(clip) { }

ClipMaker::~ClipMaker() = default;

ClipMaker::Step ClipMaker::step()
{
    Step step;
    if (!m_writer)
        step.error = m_isDone ? QString() : open();
    else if (m_writer->count() < m_pictures.size())
        step.error = add(m_pictures.at(m_writer->count()), step.picture);
    else
        step.error = close();
    step.isHopeless = step.error == NotFound || step.error == TooFew;
    step.number = m_writer ? m_writer->count() - 1 : 0;
    step.isLast = m_isDone;
    if (m_isDone || !step.error.isEmpty()) {
        m_writer.reset();
        m_file.reset(); // An older clip of this name stays.
    }
    return step;
}

QString ClipMaker::open()
{
    if (!QFileInfo(m_source).isDir())
        return NotFound;
    m_pictures = picturesIn(m_source);
    if (m_pictures.size() < fewestPictures)
        return TooFew;
    m_size = QImage(m_source + u'/' + m_pictures.first(), "BMP").size();
    if (m_size.isEmpty())
        return u"Can't open first file"_s;
    QDir().mkpath(QFileInfo(m_clip).path());
    // Written among the pictures: what a killed program leaves is found with them.
    m_file = std::make_unique<ReplacingFile>(m_clip, m_source);
    if (!m_file->create())
        return u"Can't open File (AVIFileOpen)"_s;
    m_writer = std::make_unique<ClipWriter>(*m_file, m_size);
    return {};
}

QString ClipMaker::add(const QString &name, QImage &picture)
{
    const QString path = m_source + u'/' + name;
    picture = QImage(path, "BMP"); // A drawing of that name could lead on to itself.
    if (!picture.isNull()) {
        if (picture.size() != m_size)
            picture = picture.scaled(m_size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        QBuffer jpeg(&m_lastFrame);
        jpeg.open(QBuffer::WriteOnly | QBuffer::Truncate);
        picture.save(&jpeg, "JPG", quality);
    } else if (!QFile::exists(path)) {
        return NotFound; // Somebody else who shares the folder has made the clip.
    }
    return m_writer->add(m_lastFrame) ? QString() : CannotWrite;
}

QString ClipMaker::close()
{
    if (!m_writer->finish() || !m_file->commit())
        return CannotWrite;
    SyncFolderOf(m_clip); // Before its pictures are gone.
    m_isDone = true;
    remove(m_source, m_pictures + QDir(m_source).entryList({u"*.saving"_s}, QDir::Files));
    return {};
}
