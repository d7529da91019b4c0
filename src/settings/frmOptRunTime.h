#pragma once

#include "multimedia/SoundReader.h"
#include "settings/SettingsDialog.h"

/// What the operator sets in a run: the sound of alarms. It closes when the run ends.
class frmOptRunTime : public SettingsDialog
{
    Q_OBJECT

public:
    explicit frmOptRunTime(QWidget *owner = nullptr);

    void accept() override;

private:
    void changeSound();
    /// Goes back to the last one when the chosen one can't be played.
    void checkSound(const QByteArray &sound);
    void ShowAlarmSound();

    QString m_sound;
    QString m_lastSound; ///< Before one whose file is still being read.
    SoundReader m_reader{this};
    QLabel *lblWav;
};
