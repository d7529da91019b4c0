#pragma once

#include "toolkit/Clock.h"
#include "toolkit/FileWork.h"

class ClipMaker;
class frmExeMain;

/// Makes a clip of a folder of bitmaps while the program goes on. An object that ends earlier
/// finishes its clip first, unless it works in silence or the folder doesn't answer.
class BuildAvi : public QObject
{
    Q_OBJECT

public:
    /// In silence, for a clip that nobody waits for: without questions and without a window.
    bool IsSilent = false;

    /// The clip comes after the work that is under way.
    explicit BuildAvi(QObject *parent = nullptr, const FileWork &work = {});
    ~BuildAvi() override;

    /// Makes FolderMovieDST/NAME.avi of the bitmaps in a folder NAME, in the order of their names,
    /// and removes them with the folder. After a failure they stay.
    void BuildNoBLK(const QString &FolderMovieSRC, const QString &FolderMovieDST);
    /// False when nothing is left to do, and while the folder doesn't answer.
    bool isAtWork() const;

signals:
    /// Comes once, never during the call.
    void EsitoBuildNoBLK(bool Esito, const QString &AVIOUT, const QString &ERROUT);

private:
    void step();
    void askAgain(const QString &reason);
    void end(const QString &error = {});
    void showProgress(const QImage &frame, int number);

    const FileWork m_work;
    std::shared_ptr<ClipMaker> m_maker; ///< Null when nothing is left to do.
    QString m_clip;
    qint64 m_startedAt = 0;
    qint64 m_answeredAt = 0;
    QPointer<frmExeMain> m_progress; ///< Its owner may end earlier.
};
