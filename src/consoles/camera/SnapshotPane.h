#pragma once

#include "toolkit/Clock.h"

#include <QImage>

class ClipFolder;
class ConsolePane;
class ConsoleWindow;
class SkinnedGrid;

/// The left pane of a camera console: the pictures that the operator has kept, until the end of the
/// run, and the clips of all cameras.
class SnapshotPane : public QObject
{
    Q_OBJECT

public:
    SnapshotPane(ConsoleWindow &console, ConsolePane &pane, ClipFolder &clips);

    void add(const QImage &picture);
    void skinLoaded();
    void refresh();
    void click(int code);

private:
    SkinnedGrid *grid() const;
    /// The file of the clip that is chosen; empty for none.
    QString clip() const;
    void view();
    void save();
    void rename();
    void followClip(const QString &clip, const QString &by);
    void remove();
    void play() const;
    QPoint playerPlace() const;

    ConsoleWindow &m_console;
    ConsolePane &m_pane;
    ClipFolder &m_clips;
    QList<QImage> m_pictures;
    bool m_showsClips = false;
    int m_saved = 0; ///< Counts the names that are proposed.
    Timer m_removed; ///< Runs while a press may be the second half of a double click.
};
