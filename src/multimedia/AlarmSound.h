#pragma once

#include <QSoundEffect>

#include <optional>

/// The sound of an alarm: the user's own file or, whenever that isn't ready, the standard one.
class AlarmSound
{
public:
    /// Whether the file holds a whole sound of a kind that can be played.
    static bool canPlay(const QString &file);

    void play();

private:
    // Made for the first alarm.
    std::optional<QSoundEffect> m_own;
    std::optional<QSoundEffect> m_standard;
};
