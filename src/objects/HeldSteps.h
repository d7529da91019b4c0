#pragma once

#include "toolkit/Clock.h"

/// The steps of a dimmer while its button is held: one a tick, and the next only after the last
/// one was answered, so that a slow gateway doesn't go on dimming after the release.
class HeldSteps : public QObject
{
    Q_OBJECT

public:
    explicit HeldSteps(QObject *parent = nullptr);

    void press();
    /// Ends the steps; false when the press was too short for any.
    bool release();
    /// The gateway was lost while the button is held: ends the steps. What is left of the press
    /// does nothing more; its release isn't that of a short one.
    void interrupt();
    /// Every answer of the gateway, whatever it answers.
    void answered(const QString &TAG);

signals:
    /// To be sent with this tag.
    void step(const QString &TAG);

private:
    void tick();

    Timer m_timer;
    bool m_held = false;
    QString m_pending; ///< Tag of the step that waits for its answer.
};
