#pragma once

#include "multimedia/SoundReader.h"

/// The sound of an alarm: the user's own file or, as long as that isn't there, the standard one.
/// Another program plays it, so that nothing here waits for a sound server.
class AlarmSound : public QObject
{
    Q_OBJECT

public:
    static constexpr int Interval = 1500; ///< Milliseconds from one ring of an alarm to the next.

    AlarmSound();
    ~AlarmSound() override;

    /// Reads the user's own file.
    void load();
    /// Rings once.
    void play();

private:
    void stop();

    const QByteArray m_standard;
    QByteArray m_own;
    SoundReader m_reader{this};
};
