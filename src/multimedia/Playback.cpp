#include "multimedia/Playback.h"

#include <QFile>
#include <QLibraryInfo>
#include <QThread>
#include <QTimer>
#include <QUrl>
#include <QVideoFrame>

#include <dlfcn.h>

using namespace Qt::StringLiterals;

namespace {
/// What plays may be FFmpeg, which writes a line into the desktop's log for each picture.
void silenceFFmpeg()
{
    const QString plugin =
        QLibraryInfo::path(QLibraryInfo::PluginsPath) + "/multimedia/libffmpegmediaplugin.so"_L1;
    void *const loaded = dlopen(QFile::encodeName(plugin).constData(), RTLD_LAZY | RTLD_NOLOAD);
    if (void *const setLevel = loaded ? dlsym(loaded, "av_log_set_level") : nullptr)
        reinterpret_cast<void (*)(int)>(setLevel)(16); // Errors.
}
} // namespace

Playback::Playback(const QString &clip)
{
    auto *const thread = new QThread;
    connect(thread, &QThread::finished, thread, &QObject::deleteLater);
    moveToThread(thread);
    thread->start();
    order([this, clip] { open(clip); });
}

void Playback::close()
{
    QThread *const player = thread();
    deleteLater();
    player->quit();
}

void Playback::order(const std::function<void()> &work)
{
    QMetaObject::invokeMethod(this, work, Qt::QueuedConnection);
}

void Playback::open(const QString &clip)
{
    m_pictures.emplace();
    m_player.emplace();
    silenceFFmpeg();
    connect(&*m_pictures, &QVideoSink::videoFrameChanged, this, &Playback::pictureChanged);
    connect(&*m_player, &QMediaPlayer::positionChanged, this, [this](qint64 position) {
        if (m_wanted < 0) // Else the next step of a wheel or key would begin at the old place.
            emit positionChanged(position, m_player->duration());
    });
    connect(&*m_player, &QMediaPlayer::durationChanged, this,
        [this](qint64 duration) { emit positionChanged(m_player->position(), duration); });
    connect(&*m_player, &QMediaPlayer::playbackStateChanged, this,
        [this](auto state) { emit stateChanged(state == QMediaPlayer::PlayingState); });
    connect(&*m_player, &QMediaPlayer::mediaStatusChanged, this, [this](auto status) {
        if (status == QMediaPlayer::EndOfMedia)
            stop();
    });
    connect(&*m_player, &QMediaPlayer::errorOccurred, this,
        [this](auto, const QString &reason) { emit failed(reason); });
    m_player->setVideoSink(&*m_pictures);
    m_player->setSource(QUrl::fromLocalFile(clip));
}

qint64 Playback::end() const
{
    return std::max<qint64>(m_player->duration() - 1, 0);
}

void Playback::toggle()
{
    order([this] {
        if (m_player->playbackState() == QMediaPlayer::PlayingState)
            return m_player->pause();
        if (m_player->position() == end())
            m_player->setPosition(0);
        m_player->play();
    });
}

void Playback::stop()
{
    order([this] { m_player->pause(); }); // Stopping it would empty the screen.
    seek(0);
}

void Playback::seek(int milliseconds)
{
    order([this, milliseconds] {
        if (std::exchange(m_wanted, milliseconds) >= 0)
            return;
        // By then the last picture has reached this thread, else Qt 6.4 waits 300 ms for that.
        QTimer::singleShot(50, this, [this] {
            // A clip that played on at its end would go back to its first picture.
            if (m_wanted >= end() || m_player->playbackState() == QMediaPlayer::StoppedState)
                m_player->pause();
            m_player->setPosition(std::min<qint64>(std::exchange(m_wanted, -1), end()));
        });
    });
}
