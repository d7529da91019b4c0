#pragma once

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
    void ShowAlarmSound();

    QString m_sound;
    QLabel *lblWav;
};
