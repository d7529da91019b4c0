#pragma once

#include "toolkit/Clock.h"

#include <QPointer>
#include <QSize>
#include <QStringList>

#include <memory>

class ClipWriter;
class QSaveFile;
class frmExeMain;

/// Makes a clip of a folder of bitmaps. It does one picture in each turn of the event loop, so the
/// program stays usable; an object that ends earlier finishes its clip first, unless it works in
/// silence.
class BuildAvi : public QObject
{
    Q_OBJECT

public:
    /// Fewer pictures give no clip.
    static constexpr int fewestPictures = 10;

    /// In silence, for a clip that nobody waits for: without questions and without a window.
    bool IsSilent = false;

    explicit BuildAvi(QObject *parent = nullptr);
    ~BuildAvi() override;

    /// Makes FolderMovieDST/NAME.avi of the bitmaps in a folder NAME, in the order of their names,
    /// and removes the folder. After a failure the folder stays.
    void BuildNoBLK(const QString &FolderMovieSRC, const QString &FolderMovieDST);

signals:
    /// Comes once, never during the call.
    void EsitoBuildNoBLK(bool Esito, const QString &AVIOUT, const QString &ERROUT);

private:
    void step();
    // These tell what is wrong.
    QString open();
    QString add(const QString &picture);
    QString close();
    void askAgain(const QString &reason);
    void end(const QString &error = {});
    void showProgress(const QImage &frame);

    QString m_source;
    QString m_clip;
    QStringList m_pictures;
    std::unique_ptr<QSaveFile> m_file;
    std::unique_ptr<ClipWriter> m_writer;
    QSize m_size;
    QByteArray m_lastFrame; ///< Takes the place of one that can't be read.
    Timer m_turn;           ///< Runs until the clip is done.
    qint64 m_startedAt = 0;
    QPointer<frmExeMain> m_progress; ///< Its owner may end earlier.
    bool m_isEnding = false;
};
