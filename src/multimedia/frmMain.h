#pragma once

#include <QMediaPlayer>
#include <QVideoSink>
#include <QWidget>

class QSlider;
class QToolButton;

/// Plays one clip.
class frmMain : public QWidget
{
    Q_OBJECT

public:
    frmMain(const QString &clip, QWidget *owner);

    /// Plays, or pauses while it plays.
    void start();
    /// Back to the first picture.
    void stop();

private:
    void showState();
    void showPosition(qint64 milliseconds);
    void choosePosition(int milliseconds);

    QMediaPlayer m_player;
    QVideoSink m_pictures;
    QToolButton *m_start;
    QSlider *m_slider;
};
