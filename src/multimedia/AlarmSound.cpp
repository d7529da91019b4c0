#include "multimedia/AlarmSound.h"

#include "common/ProgramSettings.h"

#include <QFile>
#include <QWaveDecoder>

#include <array>

bool AlarmSound::canPlay(const QString &file)
{
    QFile source(file);
    QWaveDecoder sound(&source);
    if (!source.open(QFile::ReadOnly) || !sound.open(QFile::ReadOnly))
        return false;
    // One that is cut short would be loaded for ever, and whoever lets go of it waits as long.
    std::array<char, 65536> part;
    qint64 left = sound.size();
    for (qint64 read = left; left > 0 && read > 0; left -= read)
        read = sound.read(part.data(), std::min<qint64>(left, part.size()));
    return sound.size() > 0 && left == 0;
}

void AlarmSound::play()
{
    if (!m_standard) {
        m_own.emplace();
        m_standard.emplace().setSource(QUrl(QStringLiteral("qrc:/sounds/alarm.wav")));
    }
    const QString &file = ProgramSettings::WavAllarm;
    const QUrl own = QUrl::fromLocalFile(file);
    if (m_own->source() != own && canPlay(file))
        m_own->setSource(own);
    const bool isReady = m_own->source() == own && m_own->status() == QSoundEffect::Ready;
    (isReady ? m_own : m_standard)->play();
}
