/*
 * Shows an amplifier's levels, switches and sound curves and sends what the operator changes.
 * Sliders on the face go to set(), those of the equaliser pane to setBands(), and clicks to
 * click() or clickCurves(). Moving a slider also begins a hold, during which showLevel() leaves
 * the sliders where they are, so that a refresh doesn't pull them back to older values. Balance is
 * stored as a side and a distance, which set() and balance() convert in opposite directions.
 */
#include "consoles/sound/frmAP.h"

#include "consoles/RunConsoles.h"
#include "toolkit/GSlider.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    AskAgain = 42,
    Title = 101,
    Treble = 211,
    Bass,
    Effect,
    Loudness,
    On,
    Off,
    Volume,
    CurveOn, ///< As the amplifier counts: the button with the arrow to the right.
    CurveName,
    Balance = 230,
    CurveBack,
};

/// On the pane of the equaliser, where some numbers mean something else.
namespace Pane {
enum Code {
    CurveBack = 217,
    CurveOn = 218,
    Recall = 220,
    FirstBand = 221,
    Slide = 229,
    CurveName = 230,
};
}

// Both ends count, hence the 1.
constexpr int Bands = Ampli::LastBand - Ampli::FirstBand + 1;
// Curves count from 1, so this one is found at index 15 of GetCurves(). User curves follow from
// here on.
constexpr int FirstUserCurve = 16;
constexpr int TimeInView = 3000;

constexpr struct
{
    int slider;
    Ampli::SetPoint setPoint;
} tones[] = {{Treble, Ampli::Treble}, {Bass, Ampli::Bass}, {Effect, Ampli::Level3D}};

QString sectionOf(const Ampli *amplifier)
{
    // Without an amplifier the section is just the prefix, so the constructor can work with a null
    // pointer.
    return amplifier
        ? u"frmAP_%1_%2"_s.arg(amplifier->Configuratore_A).arg(amplifier->Configuratore_PF)
        : u"frmAP_"_s;
}

} // namespace

frmAP::frmAP(RunConsoles &run, const QString &amplifier) : frmAP(run, run.device<Ampli>(amplifier))
{
}

frmAP::frmAP(RunConsoles &run, Ampli *amplifier)
    : ConsoleWindow(u"frmAP"_s, u"//synoptic/power_amplifier_console/main"_s, sectionOf(amplifier),
        &run.mainWindow()),
      AmpliRef(amplifier),
      frmAPSub(*addPane(u"frmAPSub"_s, u"//synoptic/power_amplifier_console/preset"_s,
          ConsolePane::Right, Pane::Slide)),
      m_userCurve(FirstUserCurve)
{
    connect(&face(), &ConsoleFace::slid, this, &frmAP::set);
    connect(&frmAPSub, &ConsoleFace::slid, this, &frmAP::setBands);
}

void frmAP::openFor(RunConsoles &run, Ampli &amplifier)
{
    amplifier.InhibitClick = true; // The release is no click.
    // Asks for the tone values before the console opens.
    amplifier.askTone();
    run.console<frmAP>(RunConsoles::identityOf(amplifier))->open();
}

void frmAP::hold()
{
    m_hold.begin(TimeInView);
}

// Commands

int frmAP::balanceCentre() const
{
    const auto *const slider = face().control<GSlider>(Balance);
    // The middle of the slider's range: a maximum of 20 gives 10. Without a slider it is 0.
    return slider ? int(slider->Max()) / 2 : 0;
}

void frmAP::set(int slider, double value)
{
    if (!AmpliRef)
        return;
    const int level = int(value);
    if (slider == Volume)
        AmpliRef->SetSetPoint(Ampli::Volume, QString::number(level));
    for (const auto &tone : tones) {
        if (tone.slider == slider)
            AmpliRef->SetSetPoint(tone.setPoint, QString::number(level));
    }
    if (slider == Balance) { // The side comes first, 0 for what lies above the centre.
        // With the centre at 10, level 13 is sent as "03" and level 7 as "13", the first character
        // being the side. The centre itself gives "10".
        const int fromCentre = level - balanceCentre();
        AmpliRef->SetSetPoint(Ampli::BalanceLevel,
            (fromCentre > 0 ? u'0' : u'1') + QString::number(std::abs(fromCentre)));
    }
    hold();
}

void frmAP::setBands()
{
    QStringList bands;
    for (int i = 0; i < Bands; ++i) {
        const auto *const slider = frmAPSub.control<GSlider>(Pane::FirstBand + i);
        // A band without a slider still adds an empty string, so that the others keep their
        // positions in the list.
        bands.append(slider ? QString::number(int(slider->Value())) : QString());
    }
    if (AmpliRef)
        AmpliRef->SetAllSetPoint(bands);
    hold();
}

void frmAP::click(ConsoleFace &clicked, int code, int)
{
    if (!AmpliRef)
        return;
    // Must come before the switch, because the same number can mean different things: 217 is
    // Volume on the face but CurveBack on the pane.
    if (&clicked != &face())
        return clickCurves(code);
    const int status = AmpliRef->Status();
    switch (code) {
    case AskAgain:
        AmpliRef->askAgain();
        AmpliRef->askTone();
        break;
    case On:
        // Sent only if the amplifier isn't reported as on already; an unknown status lets the
        // command through, here and for Off.
        if (status != 1)
            AmpliRef->SetSetPoint(Ampli::PowerState, u"1"_s);
        break;
    case Off:
        // The equaliser can only be used while the amplifier is on, so its pane closes at once,
        // without waiting for the new status.
        frmAPSub.setExposed(false);
        if (status != 0)
            AmpliRef->SetSetPoint(Ampli::PowerState, u"0"_s);
        break;
    case Loudness:
        AmpliRef->SetSetPoint(
            Ampli::Loudness, AmpliRef->GetSetPoint(Ampli::Loudness) == 0 ? u"1"_s : u"0"_s);
        break;
    case CurveOn:
    case CurveBack:
        // The first argument of SetPreset() selects the action: 0 goes one curve on, 1 goes back,
        // and 2 in clickCurves() recalls the curve with the given number.
        AmpliRef->SetPreset(code == CurveOn ? 0 : 1);
        break;
    }
    showToggles();
}

void frmAP::clickCurves(int code)
{
    // With 3 user curves this is 16 - 1 + 3 = 18, so the choice runs from 16 to 18. With none it
    // is 15, and the forward button does nothing.
    const int last = FirstUserCurve - 1 + AmpliRef->GetSetPoint(Ampli::UserCurves);
    if (code == Pane::CurveBack)
        m_userCurve = std::max(m_userCurve - 1, FirstUserCurve);
    else if (code == Pane::CurveOn && m_userCurve < last)
        ++m_userCurve;
    else if (code == Pane::Recall)
        AmpliRef->SetPreset(2, m_userCurve);
    // Browsing changes only the name on the pane; the amplifier hears of the curve when it is
    // recalled.
    showUserCurve();
}

// What is shown

void frmAP::refresh()
{
    if (!AmpliRef)
        return;
    face().setCaption(Title, AmpliRef->title());
    showToggles();
    showLevels();
    showEqualiser();
    showUserCurve();
}

void frmAP::showToggles()
{
    const int status = AmpliRef->Status();
    const bool isOn = status == 1;
    // A status other than 0 and 1 counts as unknown: neither On nor Off is pressed, and none of
    // the three buttons can be used.
    const bool isKnown = isOn || status == 0;
    const struct
    {
        int code;
        bool isPressed;
        bool isUsable;
    } toggles[] = {{On, isOn, isKnown}, {Off, status == 0, isKnown},
        {Loudness, isOn && AmpliRef->GetSetPoint(Ampli::Loudness) == 1, isOn}};
    for (const auto &toggle : toggles) {
        face().setUsable(toggle.code, toggle.isUsable);
        face().setPressed(toggle.code, toggle.isPressed);
    }
}

int frmAP::balance() const
{
    const int level = AmpliRef->GetSetPoint(Ampli::BalanceLevel);
    // Undoes the conversion in set(): with the centre at 10 and a level of 3, side 0 gives 13 and
    // any other side 7.
    return balanceCentre() + (AmpliRef->GetSetPoint(Ampli::BalanceSide) == 0 ? level : -level);
}

void frmAP::showLevel(ConsoleFace &face, int slider, double value, bool isUsable)
{
    face.setUsable(slider, isUsable);
    auto *const found = face.control<GSlider>(slider);
    // The hold covers only the value; whether the slider can be used is updated above in any case.
    if (found && !m_hold.isActive())
        found->setValue(value);
}

void frmAP::showLevels()
{
    const int status = AmpliRef->Status();
    const bool isOn = status == 1;
    const bool isKnown = isOn || status == 0;
    showLevel(face(), Volume, AmpliRef->volume(), isKnown);
    for (const auto &tone : tones)
        showLevel(face(), tone.slider, AmpliRef->GetSetPoint(tone.setPoint), isOn);
    showLevel(face(), Balance, balance(), isOn);
    for (const int code : {int(Treble), int(Bass), int(Effect), int(Balance)}) {
        auto *const slider = face().control<GSlider>(code);
        // Look 1 is for an amplifier that is on, 2 for one that is off. With an unknown status the
        // slider keeps the look it has.
        if (slider && isKnown)
            face().applyLook(*slider, code, isOn ? 1 : 2);
    }
    const int curve = AmpliRef->GetSetPoint(Ampli::Curve);
    // Curves count from 1 and the list from 0; value() gives an empty name for a curve outside the
    // list, such as 0.
    face().setCaption(CurveName, isKnown ? AmpliRef->GetCurves().value(curve - 1) : QString());
    for (const int code : {CurveOn, CurveBack})
        face().setUsable(code, isOn);
}

void frmAP::showEqualiser()
{
    const bool isOn = AmpliRef->Status() == 1;
    for (int i = 0; i < Bands; ++i)
        showLevel(frmAPSub, Pane::FirstBand + i, AmpliRef->GetSetPoint(Ampli::FirstBand + i), isOn);
    frmAPSub.setUsable(Pane::Slide, isOn);
    // Closes the pane whenever the amplifier isn't reported as on, also if it was switched off
    // elsewhere.
    if (!isOn)
        frmAPSub.setExposed(false);
}

void frmAP::showUserCurve()
{
    // Without user curves the buttons and the name disappear from the pane, while the band sliders
    // stay.
    const bool hasCurves = AmpliRef->GetSetPoint(Ampli::UserCurves) > 0;
    for (const int code : {Pane::CurveBack, Pane::CurveOn, Pane::Recall, Pane::CurveName})
        frmAPSub.setShown(code, hasCurves);
    frmAPSub.setCaption(Pane::CurveName, AmpliRef->GetCurves().value(m_userCurve - 1));
}
