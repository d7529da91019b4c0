#pragma once

#include <memory>

class QSoundEffect;

/// The sound of an alarm: the user's own file or the standard one.
class AlarmSound
{
public:
    AlarmSound();
    ~AlarmSound();

    void play();

private:
    std::unique_ptr<QSoundEffect> m_effect; ///< Made for the first alarm.
};
