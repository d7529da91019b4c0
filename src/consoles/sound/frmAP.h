#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/RefreshHold.h"
#include "objects/sound/Ampli.h"

#include <QPointer>

class RunConsoles;

/// Power, volume and tone of one amplifier. Its equaliser slides out below.
class frmAP : public ConsoleWindow
{
    Q_OBJECT

public:
    /// The amplifier as RunConsoles::identityOf() tells it from others.
    frmAP(RunConsoles &run, const QString &amplifier);

    static void openFor(RunConsoles &run, Ampli &amplifier);

    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    QString ServerIp() const override { return AmpliRef ? AmpliRef->ServerIp() : QString(); }

private:
    frmAP(RunConsoles &run, Ampli *amplifier);

    /// The sliders stay where they were put until the amplifier has reported it.
    void hold();
    void set(int slider, double value);
    void setBands();
    void clickCurves(int code);
    /// Toggles never show a click, only what the amplifier reports.
    void showToggles();
    void showLevel(ConsoleFace &face, int slider, double value, bool isUsable);
    void showLevels();
    void showEqualiser();
    void showUserCurve();
    int balance() const;
    int balanceCentre() const;

    QPointer<Ampli> AmpliRef;
    ConsolePane &frmAPSub;
    RefreshHold m_hold;
    int m_userCurve;
};
