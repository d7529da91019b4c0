#include "multimedia/frmMain.h"

#include "common/Dialogs.h"
#include "multimedia/Playback.h"

#include <QBoxLayout>
#include <QFileInfo>
#include <QPainter>
#include <QSignalBlocker>
#include <QSlider>
#include <QStyle>
#include <QToolButton>
#include <QVideoFrame>

using namespace Qt::StringLiterals;

namespace {
/// Shows the latest picture of a clip, as large as it has room.
class Screen : public QWidget
{
public:
    explicit Screen(const Playback &playback)
    {
        setObjectName(u"Picture1"_s);
        setMinimumSize(320, 240);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
        connect(&playback, &Playback::pictureChanged, this, [this](const QVideoFrame &picture) {
            m_picture = picture;
            update();
        });
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter painter(this);
        painter.fillRect(rect(), Qt::black);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        const QImage picture = m_picture.toImage();
        QRect place({}, picture.size().scaled(size(), Qt::KeepAspectRatio));
        place.moveCenter(rect().center());
        painter.drawImage(place, picture);
    }

private:
    QVideoFrame m_picture;
};
} // namespace

frmMain::frmMain(const QString &clip, QWidget *owner)
    : QWidget(owner, Qt::Dialog), m_playback(*new Playback(clip)), m_start(new QToolButton),
      m_slider(new QSlider(Qt::Horizontal))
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
    layout->addWidget(new Screen(m_playback), 1);
    layout->addLayout(controls);

    connect(stopButton, &QToolButton::clicked, this, [this] { m_playback.stop(); });
    connect(m_start, &QToolButton::clicked, this, [this] { m_playback.toggle(); });
    connect(m_slider, &QSlider::valueChanged, this, [this](int value) { m_playback.seek(value); });
    connect(&m_playback, &Playback::positionChanged, this, &frmMain::showPosition);
    connect(&m_playback, &Playback::stateChanged, this, &frmMain::showState);
    connect(&m_playback, &Playback::failed, this,
        [](const QString &reason) { tell(reason, MsgError); });
    showState(false);
    m_playback.toggle();
}

frmMain::~frmMain()
{
    m_playback.close();
}

void frmMain::showState(bool isPlaying)
{
    m_start->setIcon(
        style()->standardIcon(isPlaying ? QStyle::SP_MediaPause : QStyle::SP_MediaPlay));
}

void frmMain::showPosition(qint64 milliseconds, qint64 duration)
{
    const QSignalBlocker blocker(m_slider);
    m_slider->setMaximum(int(duration));
    if (!m_slider->isSliderDown())
        m_slider->setValue(int(milliseconds));
}
