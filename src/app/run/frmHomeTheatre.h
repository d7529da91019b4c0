#pragma once

#include "app/run/FloatingTool.h"
#include "common/RunningProgram.h"

/// The floating button of a run that starts the home-theatre program or brings it forward.
class frmHomeTheatre : public FloatingTool
{
    Q_OBJECT

public:
    explicit frmHomeTheatre(QWidget &mainWindow);

    /// A run begins: shows it if the user's settings want it.
    void begin();

protected:
    void wander(const QPointF &at) override;
    void click(MyButton &button) override;
    void moved() override;

private:
    /// False when it can't be started.
    bool ActivateHomeTheatre();

    StartedProgram m_started;
};
