#include "multimedia/frmMain.h"

#include "common/Dialogs.h"

#include <QBoxLayout>
#include <QFileInfo>
#include <QPainter>
#include <QSignalBlocker>
#include <QSlider>
#include <QStyle>
#include <QToolButton>
#include <QUrl>
#include <QVideoFrame>

using namespace Qt::StringLiterals;

namespace {
/// Shows the latest picture of a clip, as large as it has room.
class Screen : public QWidget
{
public:
    Screen(const QVideoSink &pictures, QWidget *parent) : QWidget(parent), m_pictures(pictures)
    {
        setObjectName(u"Picture1"_s);
        setMinimumSize(320, 240);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
        connect(&pictures, &QVideoSink::videoFrameChanged, this, qOverload<>(&QWidget::update));
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter painter(this);
        painter.fillRect(rect(), Qt::black);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        const QImage picture = m_pictures.videoFrame().toImage();
        QRect place({}, picture.size().scaled(size(), Qt::KeepAspectRatio));
        place.moveCenter(rect().center());
        painter.drawImage(place, picture);
    }

private:
    const QVideoSink &m_pictures;
};
} // namespace

frmMain::frmMain(const QString &clip, QWidget *owner)
    : QWidget(owner, Qt::Dialog), m_start(new QToolButton), m_slider(new QSlider(Qt::Horizontal))
{
    setObjectName(u"frmMain"_s);
    setWindowTitle(QFileInfo(clip).completeBaseName());

    auto *const stopButton = new QToolButton;
    stopButton->setObjectName(u"cmdStop"_s);
    stopButton->setIcon(style()->standardIcon(QStyle::SP_MediaStop));
    m_start->setObjectName(u"cmdStart"_s);
    m_slider->setObjectName(u"Slider1"_s);
    m_slider->setSingleStep(1000);
    m_slider->setPageStep(10'000);
    auto *const controls = new QHBoxLayout;
    controls->setContentsMargins(6, 0, 6, 6);
    for (QWidget *control : {(QWidget *)stopButton, (QWidget *)m_start, (QWidget *)m_slider})
        controls->addWidget(control);
    auto *const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(new Screen(m_pictures, this), 1);
    layout->addLayout(controls);

    connect(stopButton, &QToolButton::clicked, this, &frmMain::stop);
    connect(m_start, &QToolButton::clicked, this, &frmMain::start);
    connect(m_slider, &QSlider::valueChanged, this, &frmMain::choosePosition);
    connect(&m_player, &QMediaPlayer::positionChanged, this, &frmMain::showPosition);
    connect(&m_player, &QMediaPlayer::playbackStateChanged, this, &frmMain::showState);
    connect(&m_player, &QMediaPlayer::mediaStatusChanged, this, [this](auto status) {
        if (status == QMediaPlayer::EndOfMedia)
            stop();
    });
    connect(&m_player, &QMediaPlayer::errorOccurred, this,
        [](auto, const QString &reason) { tell(reason, MsgError); });
    m_player.setVideoSink(&m_pictures);
    m_player.setSource(QUrl::fromLocalFile(clip));
    showState();
}

void frmMain::start()
{
    if (m_player.playbackState() == QMediaPlayer::PlayingState)
        m_player.pause();
    else
        m_player.play();
}

void frmMain::stop()
{
    m_player.pause(); // Stopping it would empty the screen.
    m_player.setPosition(0);
}

void frmMain::showState()
{
    const bool isPlaying = m_player.playbackState() == QMediaPlayer::PlayingState;
    m_start->setIcon(
        style()->standardIcon(isPlaying ? QStyle::SP_MediaPause : QStyle::SP_MediaPlay));
}

void frmMain::showPosition(qint64 milliseconds)
{
    const QSignalBlocker blocker(m_slider);
    m_slider->setMaximum(int(m_player.duration()));
    if (!m_slider->isSliderDown())
        m_slider->setValue(int(milliseconds));
}

void frmMain::choosePosition(int milliseconds)
{
    if (m_player.playbackState() == QMediaPlayer::StoppedState)
        m_player.pause();
    m_player.setPosition(milliseconds);
}
