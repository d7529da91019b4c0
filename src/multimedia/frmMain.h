#pragma once

#include <QWidget>

class Playback;
class QSlider;
class QToolButton;

/// Plays one clip.
class frmMain : public QWidget
{
    Q_OBJECT

public:
    frmMain(const QString &clip, QWidget *owner);
    ~frmMain() override;

private:
    void showState(bool isPlaying);
    void showPosition(qint64 milliseconds, qint64 duration);

    Playback &m_playback;
    QToolButton *m_start;
    QSlider *m_slider;
};
