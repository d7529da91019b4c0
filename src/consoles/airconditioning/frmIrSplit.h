#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/SteppedValue.h"
#include "objects/airconditioning/IrSplit.h"

#include <QPointer>

class RunConsoles;

/// Watches and drives one air conditioner, as far as its model goes in the mode it runs in.
class frmIrSplit : public ConsoleWindow
{
    Q_OBJECT

public:
    /// The unit as RunConsoles::identityOf() tells it from others.
    frmIrSplit(RunConsoles &run, const QString &unit);

    static void openFor(RunConsoles &run, IrSplit &unit);

    void sendWaiting() override { m_temperature.finish(); }
    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    QString ServerIp() const override { return MyObj ? MyObj->ServerIp() : QString(); }

private:
    /// What the model can do in the present mode; null while the unit is off or not known.
    const cIrSplitConfig *config() const;
    int nextMode() const;
    int nextSpeed() const;
    void stepTemperature(bool up);
    void showTemperature();
    void showSwing();

    QPointer<IrSplit> MyObj;
    SteppedValue m_temperature; ///< In tenths of a degree.
    RefreshHold m_swingPressed;
};
