#pragma once

#include "toolkit/FileWork.h"

/// The clips of the cameras, in the folder that the program's settings name, and those that are
/// being made. All consoles share it; a clip that is being made outlives its console. Nothing here
/// waits for the folder, which may lie on a network share.
class ClipFolder : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    /// The files that are known, by name. Looks whether there are others.
    const QStringList &clips();
    /// What the user calls a clip.
    static QString nameOf(const QString &clip);
    static QString pathOf(const QString &clip);
    /// The user is told when that isn't possible.
    void rename(const QString &clip, const QString &name);
    /// Asks first.
    void erase(const QString &clip);

    /// Makes a clip of the pictures in a folder, once the work with them is done, and removes them.
    /// Too few for a clip are removed, too.
    void build(const QString &recording, const FileWork &work = {});
    bool isBuilding() const;
    /// Makes clips of the recordings that a crash or a power cut has ended, one after the other.
    /// Nobody waits for them; what isn't done when the program ends is left for its next start.
    void recover();

signals:
    void changed();
    /// A clip has another name, or none any more.
    void replaced(const QString &clip, const QString &by);

private:
    const FileWork &work();
    using Work = std::function<bool(const QString &folder)>;
    /// Does something in the folder and looks what it holds afterwards.
    void change(const Work &work, const std::function<void(bool isDone)> &then);
    void recover(QStringList recordings, QStringList inUse);

    FileWork m_work;
    QString m_folder;   ///< Where that is done.
    QString m_lookedAt; ///< Empty when no answer is due.
    QStringList m_clips;
};
