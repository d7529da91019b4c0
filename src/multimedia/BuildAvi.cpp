#include "multimedia/BuildAvi.h"

#include "common/Dialogs.h"
#include "multimedia/ClipWriter.h"
#include "multimedia/frmExeMain.h"

#include <QBuffer>
#include <QDir>
#include <QImage>
#include <QPointer>
#include <QSaveFile>

using namespace Qt::StringLiterals;

namespace {
constexpr int quality = 90;
constexpr int patience = 300; ///< Milliseconds until the progress is shown.
const QString CannotWrite = u"Can't create from file (CreateFromFile)"_s;
} // namespace

BuildAvi::BuildAvi(QObject *parent) : QObject(parent)
{
    connect(&m_turn, &Timer::timeout, this, &BuildAvi::step);
}

BuildAvi::~BuildAvi()
{
    m_isEnding = true;
    while (m_turn.isActive() && !IsSilent)
        step();
    delete m_progress;
}

void BuildAvi::BuildNoBLK(const QString &FolderMovieSRC, const QString &FolderMovieDST)
{
    m_source = QDir::cleanPath(FolderMovieSRC);
    m_clip = FolderMovieDST + u'/' + QFileInfo(m_source).fileName() + ".avi"_L1;
    m_pictures = QDir(m_source).entryList({u"*.bmp"_s}, QDir::Files, QDir::Name);
    m_startedAt = Clock::monotonic();
    m_turn.start(0);
}

void BuildAvi::step()
{
    if (!QFileInfo(m_source).isDir())
        return end(u"Folder not found"_s);
    if (m_pictures.size() < fewestPictures)
        return end(u"too much little numbers images"_s);
    const bool isWhole = m_writer && m_writer->count() == m_pictures.size();
    const QString error = isWhole ? close()
        : m_writer                ? add(m_pictures.at(m_writer->count()))
                                  : open();
    if (!error.isEmpty())
        askAgain(error);
    else if (isWhole)
        end();
}

QString BuildAvi::open()
{
    m_size = QImage(m_source + u'/' + m_pictures.first()).size();
    if (m_size.isEmpty())
        return u"Can't open first file"_s;
    QDir().mkpath(QFileInfo(m_clip).path());
    m_file = std::make_unique<QSaveFile>(m_clip);
    // With a buffer it would not tell of a full disk.
    if (!m_file->open(QFile::WriteOnly | QFile::Unbuffered))
        return u"Can't open File (AVIFileOpen)"_s;
    m_writer = std::make_unique<ClipWriter>(*m_file, m_size);
    return {};
}

QString BuildAvi::add(const QString &picture)
{
    QImage frame(m_source + u'/' + picture);
    if (!frame.isNull()) {
        if (frame.size() != m_size)
            frame = frame.scaled(m_size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        QBuffer jpeg(&m_lastFrame);
        jpeg.open(QBuffer::WriteOnly | QBuffer::Truncate);
        frame.save(&jpeg, "JPG", quality);
    }
    if (!m_writer->add(m_lastFrame))
        return CannotWrite;
    if (!m_isEnding && !IsSilent && !frame.isNull() && Clock::monotonic() - m_startedAt > patience)
        showProgress(frame);
    return {};
}

QString BuildAvi::close()
{
    if (!m_writer->finish() || !m_file->commit())
        return CannotWrite;
    // Subfolders are nobody's pictures; with one the folder stays.
    QDir folder(m_source);
    for (const QString &file : folder.entryList(QDir::Files | QDir::Hidden))
        folder.remove(file);
    QDir().rmdir(m_source);
    return {};
}

void BuildAvi::askAgain(const QString &reason)
{
    m_writer.reset();
    m_file.reset(); // An older clip of this name stays.
    m_turn.stop();
    const QPointer<BuildAvi> self(this);
    const QString question = u"Impossible to save video.\n%1\nRetry ?"_s.arg(reason);
    const bool isAgain = !m_isEnding && !IsSilent && ask(question);
    if (!self)
        return;
    if (isAgain)
        m_turn.start(0);
    else
        end(reason);
}

void BuildAvi::end(const QString &error)
{
    m_turn.stop();
    delete m_progress;
    if (!m_isEnding)
        emit EsitoBuildNoBLK(error.isEmpty(), m_clip, error);
}

void BuildAvi::showProgress(const QImage &frame)
{
    if (!m_progress)
        m_progress = new frmExeMain(DialogOwner());
    m_progress->show(frame, m_writer->count() - 1);
}
