/*
 * Drives one sound amplifier with two sets of frames: who 16, which both types understand, and who
 * 22 for the settings of a power amplifier. Most commands change nothing here; frameReceived hands
 * the reports to the follow methods, which store, log and show them. Volume steps can't wait for
 * that, since quick presses have to add up: askFor keeps the wanted volume in m_asked while
 * m_unreported runs, and stepVolume counts on from there. That wait ends with the matching report,
 * a refusal, a change of power, a loss of state or a timeout.
 */
#include "objects/sound/Ampli.h"

#include "common/Language.h"
#include "objects/PropertyRow.h"
#include "objects/SkinPart.h"
#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int Patience = 10'000; ///< By then the amplifier has reported a step, or never will.
// Curves are numbered from here, so the name of curve n is element n - 2 of the list in
// logNameOfCurve.
constexpr int NoEqualisation = 2;
constexpr int FirstUserCurve = 16;
constexpr int UserCurveNames = 10;

/// The names of curves in the activity log, which has one language.
QString logNameOfCurve(int curve)
{
    static const QStringList names{u"No eq"_s, u"Dance"_s, u"Pop"_s, u"Rock "_s, u"Classical"_s,
        u"Techno"_s, u"Party"_s, u"Soft"_s, u"Full Bass"_s, u"Full Treble"_s};
    // Curve 16 gives "User 1" and 25 gives "User 10". Below, 2 gives "No eq" and 11 "Full Treble";
    // the numbers 12 to 15 lie behind the end of the list, where value() returns an empty string.
    if (curve >= FirstUserCurve && curve < FirstUserCurve + UserCurveNames)
        return "User "_L1 % QString::number(curve - FirstUserCurve + 1);
    return curve < NoEqualisation ? QString() : names.value(curve - NoEqualisation);
}

} // namespace

Ampli::Ampli(QObject *parent)
    : SoundDevice(u"Amplificatore"_s, parent), m_curves(25), m_held(2000, 300)
{
    // Fills elements 1 to 10, the curves 2 to 11. Element 0 and those from 11 on stay empty until
    // nameUserCurves fills the ones from 15 on.
    for (int i = 0; i < 10; ++i)
        m_curves[NoEqualisation - 1 + i] = GetLangString(1993 + i);
    // Nothing is connected to its timeout: what counts is whether it is active. Once it has run
    // out, the next step starts from the reported volume again.
    m_unreported.setSingleShot(true);
    connect(&m_held, &HeldButton::repeated, this, &Ampli::repeatVolume);
    refit();
}

void Ampli::setAmpliType(int type)
{
    if (type == m_type)
        return;
    // Has to be set before LoadSkin, because skinKey answers according to the type.
    m_type = type;
    LoadSkin();
    emit edited();
}

QString Ampli::skinKey() const
{
    return isPower() ? u"power_amplifier"_s : SoundDevice::skinKey();
}

bool Ampli::SetProp(const SkinValue &value)
{
    static constexpr SkinPart parts[] = {
        {"MY_COMMAND_BUTTON/VOLUME_UP_COMMAND/"_L1, "cmdPlus."_L1},
        {"MY_COMMAND_BUTTON/VOLUME_DOWN_COMMAND/"_L1, "cmdMinus."_L1},
        {"STDFONT/MY_COMMAND_BUTTON/VOLUME_UP_COMMAND/"_L1, "cmdPlus.Font."_L1},
        {"STDFONT/MY_COMMAND_BUTTON/VOLUME_DOWN_COMMAND/"_L1, "cmdMinus.Font."_L1},
        {"VOLUME/"_L1, "shpVolume."_L1},
    };
    // The parts of this object are tried first; what they don't take goes on to the base class.
    return SetPartProp(this, parts, value) || SoundDevice::SetProp(value);
}

QSizeF Ampli::allowedSize(const QSizeF &wanted) const
{
    // A side of 48 gives 96 by 64. From that, layout() makes a picture of 48 by 48 between two
    // buttons 24 wide, with 16 left for the bar. Without a fixed side the wanted size stands.
    const double side = StatePicture::side(TipoIMM());
    return side > 0 ? QSizeF(2 * side, side * 4 / 3) : wanted;
}

Ampli::Layout Ampli::layout() const
{
    const double button = Width() / 4;
    const double height = Height() * 3 / 4;
    const double room = Height() - height;
    // The height from the skin is cut to the room below the picture, so the bar can't reach beyond
    // the object.
    const double bar = shpVolume.Height > 0 ? std::min(shpVolume.Height, room) : room;
    return {{0, 0, button, height}, {button, 0, 2 * button, height},
        {3 * button, 0, button, height}, {0, height, Width(), bar}};
}

QString Ampli::shownText() const
{
    if (look() != Look::On)
        return SoundDevice::shownText();
    // The scale ends at 31, so volume 15 shows as 48 percent.
    const int percent = qRound(100.0 * m_volume / MaxVolume);
    return GetLangString(835).arg(percent);
}

QString Ampli::plainWhere() const
{
    // A = 3 and PF = 5 give "35"; powerWhere gives "3#3#5" for the same amplifier.
    return QString::number(Configuratore_A) % QString::number(Configuratore_PF);
}

QString Ampli::powerWhere() const
{
    return u"3#%1#%2"_s.arg(Configuratore_A).arg(Configuratore_PF);
}

void Ampli::click()
{
    // A click on the bar switches nothing. Elsewhere std::exchange uses up InhibitClick, so it
    // holds back a single click. The amplifier is switched on only from Off; from On and from
    // Unknown the command is to switch off.
    if (m_pressedAt.y() >= layout().bar.top())
        InhibitClick = false;
    else if (isOnline() && !std::exchange(InhibitClick, false))
        switchOn(look() == Look::Off, isPower());
}

void Ampli::switchOn(bool on, bool asPower)
{
    // With A = 3 and PF = 5, on is "*22*1#4#3*3#3#5##" for power and "*16*3*35##" otherwise, where
    // 13 instead of 3 means off. The form is the caller's choice: SetSetPoint takes the power form
    // whatever the type is.
    if (asPower)
        command(u"*22*%1#4#%2*%3##"_s.arg(int(on)).arg(Configuratore_A).arg(powerWhere()));
    else
        command(u"*16*%1*%2##"_s.arg(on ? 3 : 13).arg(plainWhere()));
}

void Ampli::pressVolume(int direction)
{
    if (!isOnline())
        return;
    // Stored for repeatVolume too, which gets no direction of its own while the button is held.
    m_direction = direction;
    stepVolume(isPower());
    m_held.press();
}

void Ampli::releaseVolume()
{
    m_held.release();
    InhibitClick = false;
}

void Ampli::repeatVolume()
{
    // The next step waits until the amplifier has reported the last one.
    if (!m_unreported.isActive())
        stepVolume(false);
}

void Ampli::stepVolume(bool asPower)
{
    // With 10 reported, two quick presses of "+" ask for 11 and then 12, even if no report came
    // between them. Counting from m_volume both times would ask for 11 twice.
    askFor((m_unreported.isActive() ? m_asked : m_volume) + m_direction, asPower);
}

void Ampli::askFor(int volume, bool asPower)
{
    // At 31 a further "+" ends here: nothing is sent, and m_asked and the timer stay as they were.
    if (volume < 0 || volume > MaxVolume)
        return;
    m_asked = volume;
    m_unreported.start(Patience);
    // Marks this command, so that frameReceived can tell its refusal from that of an earlier step
    // or of another command.
    m_tag = QString::number(Clock::monotonic());
    if (asPower)
        writeSetting(u"1*%1"_s.arg(volume), m_tag);
    else
        command(u"*#16*%1*#1*%2##"_s.arg(plainWhere()).arg(volume), 1, m_tag);
}

/// From now on the volume that was reported counts. A held button would go on from there.
void Ampli::endSteps()
{
    m_held.release();
    m_unreported.stop();
}

void Ampli::forgetVolume()
{
    // Ends the steps first, or a held button would go on counting from the 0 set below.
    endSteps();
    m_volume = 0;
    emit changed();
}

void Ampli::writeSetting(const QString &dimension, const QString &TAG)
{
    command("*#22*"_L1 % powerWhere() % "*#"_L1 % dimension % "##"_L1, 1, TAG);
}

int Ampli::GetSetPoint(int SetPointType) const
{
    // PowerState is also the size of m_setPoints and so no valid index; it has to be answered
    // before the array is read. Unknown numbers give 0.
    if (SetPointType == PowerState)
        return Status();
    return SetPointType >= 0 && SetPointType < PowerState ? m_setPoints[SetPointType] : 0;
}

void Ampli::SetSetPoint(int SetPointType, const QString &Value)
{
    // The values asked for aren't stored here; m_setPoints follows when the amplifier reports
    // them. Effect3D, BalanceSide, UserCurves and Curve have no case and fall through to the range
    // check, which sends nothing for them.
    const bool isOn = LeadingNumber(Value) != 0;
    switch (SetPointType) {
    case Volume:
        return askFor(LeadingInt(Value), true);
    case Treble:
        return writeSetting("2*"_L1 % Value);
    case Bass:
        return writeSetting("4*"_L1 % Value);
    case Level3D:
        return writeSetting("18*1*"_L1 % Value % "*0"_L1);
    case BalanceLevel:
        return writeSetting("17*"_L1 % Value);
    case Loudness:
        // A wish that equals the last reported value sends nothing.
        if (LeadingNumber(Value) != m_setPoints[Loudness])
            writeSetting(isOn ? u"20*1"_s : u"20*0"_s);
        return;
    case PowerState:
        return switchOn(isOn, true);
    }
    if (SetPointType < FirstBand || SetPointType > LastBand)
        return;
    QStringList bands;
    // The frame carries all eight bands, so the other seven are sent again as last reported. A
    // band that was never reported goes out as 0.
    for (int band = FirstBand; band <= LastBand; ++band)
        bands += band == SetPointType ? Value : QString::number(m_setPoints[band]);
    SetAllSetPoint(bands);
}

void Ampli::SetAllSetPoint(const QStringList &bands)
{
    // Set without waiting for a report. If the amplifier then reports curve 2, take() finds no
    // change and nothing is logged.
    m_setPoints[Curve] = NoEqualisation;
    writeSetting("21*"_L1 % bands.join(u'*'));
}

void Ampli::SetPreset(int Action, int Param1)
{
    // Param1 matters for action 2 alone: SetPreset(2, 16) sends "57#16". Other actions than 0 to 2
    // are ignored.
    const QString whats[] = {u"55"_s, u"56"_s, "57#"_L1 % QString::number(Param1)};
    if (Action >= 0 && Action < int(std::size(whats)))
        command("*22*"_L1 % whats[Action] % u'*' % powerWhere() % "##"_L1);
}

void Ampli::GetAID()
{
    ask("*#1001*"_L1 % plainWhere() % "*13##"_L1);
}

void Ampli::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    // Done even when nothing is sent: from here until the next report neither the state nor the
    // volume counts as known.
    show(Look::Unknown);
    forgetVolume();
    if (!send)
        return;
    const QString target = isPower() ? "*#22*"_L1 % powerWhere() : "*#16*"_L1 % plainWhere();
    // Bass, effect and curve (4, 18 and 19) are left out for a power amplifier; askTone asks for
    // them.
    const QList<int> dimensions = isPower() ? QList{12, 2, 20, 17, 21, 23, 1} : QList{5, 1};
    for (const int dimension : dimensions)
        request(u"%1*%2##"_s.arg(target).arg(dimension), u"DIFF"_s, step, object);
}

void Ampli::askTone()
{
    for (const int dimension : {4, 18, 19}) {
        if (isPower())
            ask(u"*#22*%1*%2##"_s.arg(powerWhere()).arg(dimension));
    }
}

void Ampli::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    // A refusal of an older step has another tag and is passed over, since a newer one is still on
    // its way.
    if (frame.isRefused() && delivery.TAG == m_tag)
        endSteps();
    if (frame.who() == u"16" && frame.where() == plainWhere()) {
        if (frame.what() == u"3" || frame.what() == u"13")
            followPower(frame.what() == u"3");
    } else if (frame.who() == u"#16" && frame.where() == plainWhere()) {
        if (frame.dimension() == u"1" && frame.count() > 4) {
            // The comparison needs the old volume, so it has to come before showVolume.
            if (LeadingInt(frame.value(0)) != m_volume)
                log(frame.value(0).toString(), u"VOL"_s, {});
            showVolume(LeadingInt(frame.value(0)));
        }
    } else if (frame.who() == u"#22" || frame.who() == u"#1022") {
        const QList<QStringView> address = frame.pieces(2);
        // The address may have one piece in front of "3#A#PF", so with A = 3 and PF = 5 both
        // "3#3#5" and "n#3#3#5" fit. Diagnostic frames are taken only in the longer form.
        if (frame.count() < 5 || address.size() > 4
            || !endsWith(address, {3, Configuratore_A, Configuratore_PF}))
            return;
        if (frame.who() == u"#22" && isPower())
            followSetting(frame);
        else if (frame.who() == u"#1022" && address.size() == 4 && frame.dimension() == u"7")
            keepDiagnostic(frame);
    }
}

void Ampli::followPower(bool isOn)
{
    const Look state = isOn ? Look::On : Look::Off;
    // Repeated reports of the same state are shown again but not logged, and they leave a running
    // step alone.
    if (state != look()) {
        m_unreported.stop(); // While it is off it ignores each step.
        log(isOn ? u"1"_s : u"0"_s, {}, isOn ? u"ON"_s : u"OFF"_s);
    }
    show(state);
}

void Ampli::showVolume(int volume)
{
    if (volume < 0 || volume > MaxVolume)
        return;
    // With 10 shown and 13 asked for, the reports 11 and 12 leave the timer running and 13 stops
    // it. If 11 stopped it, the next "+" would ask for 12 instead of 14.
    if (volume == m_asked) // Several quick steps are reported one by one.
        m_unreported.stop();
    m_volume = volume;
    emit changed();
}

bool Ampli::take(int setPoint, QStringView value)
{
    const int number = LeadingInt(value);
    // Stores the number in either case; the result tells the callers whether there is something to
    // log.
    return std::exchange(m_setPoints[setPoint], number) != number;
}

void Ampli::followSetting(const VelkFrame &frame)
{
    const QStringView value = frame.value(0);
    const QString text = value.toString();
    // The dimension may have a part behind "#": "21#2" gives 21 for the switch and 2 for
    // followBands. Without one, value(1) is empty and the part becomes 0.
    const QList<QStringView> dimension = frame.pieces(3);
    switch (dimension[0].toInt()) {
    case 1:
        take(Volume, value);
        return showVolume(m_setPoints[Volume]);
    case 2:
        if (take(Treble, value))
            log(text, u"HIGH"_s, {});
        return;
    case 4:
        if (take(Bass, value))
            log(text, u"LOW"_s, {});
        return;
    case 12:
        // Any value but "0" counts as on.
        return followPower(value != u"0");
    case 17:
        return followBalance(value);
    case 18:
        return followEffect(frame);
    case 19:
        if (take(Curve, value))
            log(text, u"CURVE"_s, logNameOfCurve(m_setPoints[Curve]));
        return;
    case 20:
        if (take(Loudness, value)) {
            const bool isOn = m_setPoints[Loudness] != 0;
            log(isOn ? u"1"_s : u"0"_s, {}, isOn ? u"LOUD ON"_s : u"LOUD OFF"_s);
        }
        return;
    case 21:
        return followBands(frame, dimension.value(1).toInt());
    case 23:
        take(UserCurves, value);
        return nameUserCurves(m_setPoints[UserCurves]);
    }
}

void Ampli::followBalance(QStringView value)
{
    // The first digit is the side and the rest the level: "13" is level 3 to the right, "03" level
    // 3 to the left. Both are taken before the test, because joining the calls with || would skip
    // the second once the first had changed.
    const bool isOtherSide = take(BalanceSide, value.left(1));
    const bool isOtherLevel = take(BalanceLevel, value.mid(1));
    const int side = m_setPoints[BalanceSide];
    if ((!isOtherSide && !isOtherLevel) || side < 0 || side > 1)
        return;
    const int level = std::abs(m_setPoints[BalanceLevel]);
    // The log has one signed number: left is negative, so "03" is logged as -3 and "13" as 3.
    log(QString::number(side == 0 ? -level : level), u"Lev"_s,
        level == 0      ? u"BALANCE L=R"_s
            : side == 0 ? u"BALANCE L>R"_s
                        : u"BALANCE R>L"_s);
}

void Ampli::followEffect(const VelkFrame &frame)
{
    // The switch and the level are two values, and both have to be there.
    if (frame.count() < 6)
        return;
    const bool isOn = LeadingInt(frame.value(0)) != 0;
    const bool isSwitched = take(Effect3D, frame.value(0));
    // While the effect is off its level is stored as 0, whatever was reported. That change alone
    // isn't logged.
    const bool isOtherLevel = take(Level3D, isOn ? frame.value(1) : u"0");
    if (isSwitched || (isOn && isOtherLevel))
        log(isOn ? frame.value(1).toString() : u"0"_s, {}, isOn ? u"3D ON"_s : u"3D OFF"_s);
}

void Ampli::followBands(const VelkFrame &frame, int part)
{
    static const QString names[] = {u"BAND1 65 Hz"_s, u"BAND2 125 Hz"_s, u"BAND3 250 Hz"_s,
        u"BAND4 500 Hz"_s, u"BAND5 1 KHz"_s, u"BAND6 2 KHz"_s, u"BAND7 4 KHz"_s, u"BAND8 8 KHz"_s};
    // All bands in one frame, or three in each of three.
    constexpr int bandsInPart = 3;
    // Part 0 starts at band 0 and holds all eight. Parts 1, 2 and 3 start at 0, 3 and 6, and the
    // last has just two bands, which is why the end is cut to 8.
    const int first = part == 0 ? 0 : (part - 1) * bandsInPart;
    if (part < 0 || part > 3)
        return;
    const int end = part == 0 ? 8 : std::min(first + bandsInPart, 8);
    // The values start at piece 4 of the frame. A frame that is too short ends the loop, and the
    // bands behind it keep their values.
    for (int band = first; band < end && 4 + band - first < frame.count(); ++band) {
        const QStringView value = frame.value(band - first);
        if (take(FirstBand + band, value))
            log(value.toString(), u"Lev"_s, names[band]);
    }
}

void Ampli::nameUserCurves(int count)
{
    for (int i = 0; i < UserCurveNames; ++i) {
        // A count of 3 names the curves 16 to 18 and empties 19 to 25, so a smaller count than
        // before takes names away again. A count above 10 names all ten.
        m_curves[FirstUserCurve - 1 + i] =
            i < count ? GetLangString(2003).replace("%1"_L1, QString::number(i + 1)) : QString();
    }
}

void Ampli::log(const QString &value, const QString &unit, const QString &state) const
{
    logActivity(u"SOUND_AMPLIFIER"_s,
        {{}, QString::number(Configuratore_A), QString::number(Configuratore_PF), {}}, value, unit,
        state);
}

void Ampli::forgetState(Loss reason)
{
    // Each reason is treated alike. m_setPoints is kept, so after the loss a setting is logged
    // only if its report differs from the last one before it.
    SoundDevice::forgetState(reason);
    forgetVolume();
}

DocumentRows Ampli::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Amplificatore", Form::Constant},
        {"index", "Index", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"configuratore_a", "Configuratore_A", Form::Number},
        {"configuratore_pf", "Configuratore_PF", Form::Number},
        {"comandabile", "Comandabile", Form::Number},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"amplitype", "AmpliType", Form::Number, DocumentRow::Selector},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
    };
    return rows;
}

const PropertyRows &Ampli::propertyRows()
{
    // Has to be static because a reference to it is returned; it is built at the first call.
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes() + Rows::fault + Rows::states,
        .configuration = Rows::gateway
            + Rows::List{{1321, "Configuratore_PF", Edit::List{ValueLists::Digit9}},
                {1320, "Configuratore_A", Edit::List{ValueLists::Digit9}},
                {1322, "Comandabile", Edit::List{{{640, 0, 2}}}},
                {1990, "AmpliType", Edit::List{{{1991, 0, 2}}}, Rows::always}},
    };
    return rows;
}
