#include "app/run/AlarmSound.h"

#include "common/ProgramSettings.h"

#include <QSoundEffect>

AlarmSound::AlarmSound() = default;
AlarmSound::~AlarmSound() = default;

void AlarmSound::play()
{
    if (!m_effect)
        m_effect = std::make_unique<QSoundEffect>();
    const QString &own = ProgramSettings::WavAllarm;
    const QUrl sound =
        own.isEmpty() ? QUrl(QStringLiteral("qrc:/sounds/alarm.wav")) : QUrl::fromLocalFile(own);
    if (m_effect->source() != sound)
        m_effect->setSource(sound);
    m_effect->play();
}
