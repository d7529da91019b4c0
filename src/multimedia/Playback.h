#pragma once

#include <QMediaPlayer>
#include <QVideoSink>

#include <optional>

/// Plays a clip in a thread of its own. A network share may stop answering in the middle: then that
/// thread waits for it, and the house goes on.
class Playback : public QObject
{
    Q_OBJECT

public:
    explicit Playback(const QString &clip);
    /// Ends and deletes it, as soon as its thread can do that.
    void close();

    // The thread does what is wanted, and the signals tell of it.

    /// Plays, or pauses while it plays.
    void toggle();
    /// Back to the first picture.
    void stop();
    /// Of places that follow one another quickly only the latest counts.
    void seek(int milliseconds);

signals:
    void pictureChanged(const QVideoFrame &picture);
    void stateChanged(bool isPlaying);
    void positionChanged(qint64 milliseconds, qint64 duration);
    void failed(const QString &reason);

private:
    void open(const QString &clip);
    void order(const std::function<void()> &work);
    /// The last place with a picture.
    qint64 end() const;

    int m_wanted = -1; ///< Where to go on, as soon as that can be.
    std::optional<QVideoSink> m_pictures;
    std::optional<QMediaPlayer> m_player;
};
