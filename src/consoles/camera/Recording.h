#pragma once

#include "toolkit/Clock.h"
#include "toolkit/FileWork.h"

class ClipFolder;

/// The pictures of a clip that is being recorded. Whatever ends it, they become a clip.
class Recording : public QObject
{
    Q_OBJECT

public:
    explicit Recording(ClipFolder &clips);
    ~Recording() override;

    void add(const QImage &picture);

signals:
    /// Nothing more can be recorded: there is no room left, the clip is as large as players can
    /// take, or the folder has taken no picture for too long. A reason is given where the clip
    /// won't tell it. Whoever is told may end the recording at once.
    void full(const QString &reason);

private:
    const QPointer<ClipFolder> m_clips;
    const FileWork m_work;
    const std::shared_ptr<QString> m_place; ///< The folder, as the work knows it.
    QString m_folder;                       ///< Empty until it is there.
    int m_count = 0;
    int m_written = 0;
    Timer m_patience;         ///< Runs while the folder has still to take a picture.
    bool m_isRefused = false; ///< It answers, but takes none. Whoever makes the clip tells why.
};
