#pragma once

#include <QObject>

/// The clips of the cameras, in the folder that the program's settings name, and those that are
/// being made. All consoles share it; a clip that is being made outlives its console.
class ClipFolder : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    /// The files, by name.
    QStringList clips() const;
    /// What the user calls a clip.
    static QString nameOf(const QString &clip);
    static QString pathOf(const QString &clip);
    /// Gives the file's new name; the old one, after a message, when that isn't possible.
    QString rename(const QString &clip, const QString &name);
    /// Asks first.
    void erase(const QString &clip);

    /// Enough for a recording and the clip that it becomes.
    static bool hasRoom();
    /// A new folder for the pictures of a recording; empty when there can be none.
    QString startRecording() const;
    /// Makes a clip of them and removes them. Too few for a clip are removed, too.
    void build(const QString &recording);
    bool isBuilding() const { return m_builds > 0; }
    /// Makes clips of the recordings that a crash or a power cut has ended, one after the other.
    /// Nobody waits for them; what isn't done when the program ends is left for its next start.
    void recover();

private:
    void recoverNext();

    int m_builds = 0;
    QStringList m_lost; ///< Names of the recordings that are still to be recovered.
};
