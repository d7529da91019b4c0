#pragma once

#include <QImage>
#include <QStringList>

#include <memory>

class ClipWriter;
class ReplacingFile;

/// Makes a clip of a folder of bitmaps, one picture at each step. All of it belongs into a thread
/// beside the main one: the folder may lie on a network share.
class ClipMaker
{
public:
    /// Fewer pictures give no clip.
    static constexpr int fewestPictures = 10;
    /// The pictures of a folder, in the order of their names.
    static QStringList picturesIn(const QString &folder);
    /// Removes these files, and the folder when it holds no others.
    static void remove(const QString &folder, const QStringList &files);

    ClipMaker(const QString &source, const QString &clip);
    ~ClipMaker();

    struct Step
    {
        QString error;           ///< What went wrong; the next step begins anew.
        bool isHopeless = false; ///< Another attempt would fail, too.
        QImage picture;          ///< The one that was added.
        int number = 0;
        bool isLast = false; ///< The clip is there, and its pictures are gone.
    };
    Step step();

private:
    // Each gives what went wrong, or nothing.
    QString open();
    QString add(const QString &name, QImage &picture);
    QString close();

    const QString m_source;
    const QString m_clip;
    QStringList m_pictures;
    std::unique_ptr<ReplacingFile> m_file;
    std::unique_ptr<ClipWriter> m_writer;
    QSize m_size;
    QByteArray m_lastFrame; ///< Takes the place of one that can't be read.
    bool m_isDone = false;
};
