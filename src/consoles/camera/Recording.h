#pragma once

#include "consoles/camera/ClipFolder.h"

#include <QPointer>

#include <memory>

/// The pictures of a clip that is being recorded. Whatever ends it, they become a clip.
class Recording
{
public:
    /// Null when its folder can't be made.
    static std::unique_ptr<Recording> start(ClipFolder &clips);
    ~Recording();
    Q_DISABLE_COPY_MOVE(Recording)

    void add(const QImage &picture);
    /// It has to end before the disk is full or the clip is larger than players can take.
    bool isFull() const;

private:
    Recording(ClipFolder &clips, const QString &folder) : m_clips(&clips), m_folder(folder) { }

    const QPointer<ClipFolder> m_clips;
    const QString m_folder;
    int m_count = 0;
};
