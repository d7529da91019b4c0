#include "multimedia/AlarmSound.h"

#include "common/Environment.h"
#include "common/ProgramSettings.h"
#include "toolkit/Clock.h"

#include <QFile>
#include <QProcess>
#include <QStandardPaths>

using namespace Qt::StringLiterals;

/// Servers hold a short sound for two seconds; a process that is still there after this time hangs.
constexpr int LongestPlay = 5000;

namespace {
QByteArray standardSound()
{
    QFile file(u":/sounds/alarm.wav"_s);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}
} // namespace

AlarmSound::AlarmSound() : m_standard(standardSound())
{
    connect(&m_reader, &SoundReader::finished, this,
        [this](const QByteArray &sound) { m_own = sound; });
}

AlarmSound::~AlarmSound()
{
    stop();
    for (QProcess *player : findChildren<QProcess *>())
        player->waitForFinished();
}

void AlarmSound::load()
{
    m_own.clear();
    m_reader.read(ProgramSettings::WavAllarm);
}

void AlarmSound::play()
{
    if (m_own.isEmpty() && !m_reader.isReading())
        load(); // Its share may be back.
    const QByteArray &sound = m_own.isEmpty() ? m_standard : m_own;
    const bool isLong = SoundReader::duration(sound) > Interval;
    if (isLong)
        stop();

    // Each program that can't be started costs Qt 6.4 a file descriptor.
    const QString program = QStandardPaths::findExecutable(u"paplay"_s);
    if (program.isEmpty())
        return;
    auto *const player = new QProcess(this);
    connect(player, &QProcess::stateChanged, player, [player](QProcess::ProcessState state) {
        if (state == QProcess::NotRunning)
            player->deleteLater();
    });
    player->setProcessEnvironment(EnvironmentOfOthers());
    player->setStandardOutputFile(QProcess::nullDevice());
    player->setStandardErrorFile(QProcess::nullDevice());
    player->start(program);
    player->write(sound);
    player->closeWriteChannel();
    Timer::singleShot(isLong ? Interval : LongestPlay, player, [player] { player->kill(); });
}

void AlarmSound::stop()
{
    for (QProcess *player : findChildren<QProcess *>())
        player->kill();
}
