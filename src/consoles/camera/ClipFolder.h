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

    /// A new folder for the pictures of a recording; empty when there can be none.
    QString startRecording() const;
    /// Makes a clip of them and removes them. Too few for a clip are removed, too.
    void build(const QString &recording);
    bool isBuilding() const { return m_builds > 0; }

private:
    int m_builds = 0;
};
