#include "objects/actuators/AttLuciQBL30.h"

#include "common/Language.h"
#include "objects/BusCall.h"
#include "objects/PropertyRow.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

namespace {

constexpr BusAddress::Hearing hearing{.plainGroups = 255};

const QString onAlarm = u"on"_s;
const QString offAlarm = u"off"_s;
const QString faultAlarm = u"fault"_s;
const QString measuredAlarm = u"measured fault"_s;

bool isBetween(QStringView number, int low, int high)
{
    bool isNumber = false;
    const int value = number.toInt(&isNumber);
    return isNumber && value >= low && value <= high;
}

/// The level to which a dimmer in percent goes with one step.
int nextLevel(int level, bool up)
{
    static constexpr struct
    {
        int highest;
        int up;
        int down;
    } steps[] = {
        {4, 10, -1},
        {15, 20, 1},
        {25, 30, 10},
        {35, 40, 20},
        {45, 50, 30},
        {53, 60, 40},
        {67, 75, 50},
        {84, 100, 60},
        {100, -1, 75},
    };
    const auto *step =
        std::ranges::find_if(steps, [&](auto &each) { return level <= each.highest; });
    const int next = up ? step->up : step->down;
    return next < 0 ? level : next;
}

} // namespace

AttLuciQBL30::AttLuciQBL30(QObject *parent) : Actuator("1", hearing, Off, parent)
{
    connect(&m_steps, &HeldSteps::step, this,
        [this](const QString &TAG) { sendWhat(m_stepsDown ? 31 : 30, 2, TAG); });
}

void AttLuciQBL30::setAttMode(int mode)
{
    if (mode == m_mode)
        return;
    m_mode = mode;
    refit();
    emit edited();
}

double AttLuciQBL30::belowPicture() const
{
    return isDimmer() ? toTwips(9) : 0;
}

ShownPicture AttLuciQBL30::shownPicture() const
{
    switch (shownState()) {
    case On:
        return {PictureOn, skinFile(u"ON"_s), Look::On};
    case Off:
        return {PictureOff, skinFile(u"OFF"_s), Look::Off};
    case Faulty:
        return {PictureGuasto, skinFile(u"DAMAGE"_s), Look::Damaged};
    default:
        return {PictureUnknow, skinFile(u"UNKNOWN"_s), Look::Unknown};
    }
}

QString AttLuciQBL30::shownText() const
{
    if (hasFault())
        return GetLangString(878);
    return isDimmer() && Status() != Unknown ? levelText() : Actuator::shownText();
}

QString AttLuciQBL30::levelText() const
{
    if (Status() == Off)
        return GetLangString(836);
    return GetLangString(835).arg(m_level);
}

void AttLuciQBL30::press(const QPointF &)
{
    if (isReady() && isDimmer())
        m_steps.press();
}

void AttLuciQBL30::release(const QPointF &)
{
    if (m_steps.release())
        m_stepsDown = !m_stepsDown;
    else if (isReady())
        sendWhat(shownState() == On ? 0 : 1);
}

void AttLuciQBL30::interrupt()
{
    if (m_steps.release())
        m_stepsDown = !m_stepsDown;
}

void AttLuciQBL30::GetLifeLamp()
{
    ask("*#1*"_L1 % address.where() % "*8##"_L1);
}

void AttLuciQBL30::checkFault()
{
    if (m_fault == Fault::Measured || isInAlarm(measuredAlarm))
        GetDiagnostic();
}

void AttLuciQBL30::gatewayIdentified(const QList<int> &)
{
    // After the questions for the states, since a broken lamp may leave this one without an answer.
    if (isMaster())
        Timer::singleShot(0, this, [this] { checkFault(); });
}

void AttLuciQBL30::frameReceived(const Delivery &delivery)
{
    m_steps.answered(delivery.TAG);
    Actuator::frameReceived(delivery);
}

void AttLuciQBL30::follow(const VelkFrame &frame, const BusCall &call)
{
    if (frame.hasDimension())
        followValue(frame, call);
    else
        followCommand(frame, call);
}

void AttLuciQBL30::followCommand(const VelkFrame &frame, const BusCall &call)
{
    const QList<QStringView> what = frame.pieces(2);
    bool isNumber = false;
    const int code = what[0].toInt(&isNumber);
    if (!isNumber)
        return;
    if (code == 19) {
        if (m_fault != Fault::Reported)
            setFault(Fault::Reported);
        return;
    }
    // A lamp that reports a fault doesn't follow the others.
    const bool isAlone = call.whom == BusCall::Point;
    if (m_fault == Fault::Reported
        && (call.whom == BusCall::Everyone || call.whom == BusCall::Room))
        return;

    const auto parameters = what.size() - 1;
    const bool isPlain =
        parameters == 0 || (!isAlone && parameters == 1 && isBetween(what[1], 0, 255));
    const bool isStep = !isAlone
        && (parameters == 0
            || (parameters == 2 && isBetween(what[1], 1, 100) && isBetween(what[2], 0, 255)));
    const bool isTimed =
        !isAlone && parameters == 0 && ((code >= 11 && code <= 18) || (code >= 20 && code <= 29));

    if (code == 0 && isPlain)
        switchTo(Off, 0);
    else if ((code == 1 && isPlain) || isTimed)
        switchTo(On, m_lastLevel);
    else if (code >= 2 && code <= 10 && isPlain)
        setLevel(code * 10);
    else if ((code == 30 || code == 31) && isStep && isDimmer())
        stepLevel(code == 30);
}

void AttLuciQBL30::followValue(const VelkFrame &frame, const BusCall &call)
{
    if (frame.count() < 5)
        return;
    if (frame.dimension() == u"8") {
        LifeLamp = frame.value(0).toString();
        DateLifeLamp = Clock::now();
        return;
    }
    const bool isLevel = frame.dimension() == u"1" || frame.dimension() == u"#1";
    const QList<QStringView> value = frame.pieces(4);
    if (!isLevel || m_mode == TenSteps || !isBetween(value[0], 100, 200)
        || (call.whom != BusCall::Point && value.size() > 1))
        return;
    setLevel(value[0].toInt() - 100);
}

void AttLuciQBL30::stepLevel(bool up)
{
    if (m_mode == Percent) {
        setLevel(nextLevel(m_level, up));
        return;
    }
    const int level = std::clamp(m_level + (up ? 10 : -10), 0, 100);
    if (level >= 20)
        m_lastLevel = level;
    switchTo(On, level);
}

void AttLuciQBL30::setLevel(int level)
{
    // A lamp that is only switched may hang at an actuator that dims.
    if (level > 0 && !isDimmer())
        level = 100;
    m_lastLevel = level > 0 ? level : 100;
    switchTo(level > 0 ? On : Off, level);
}

void AttLuciQBL30::switchTo(State state, int level)
{
    emit ChangeStato(state);
    m_level = level;
    enter(state);
    emit changed();
    log(state);
}

void AttLuciQBL30::enter(int state)
{
    if (state != Status()) {
        m_stateBeforeFault = Status();
        show(state);
        if (state != Faulty && m_fault == Fault::Reported)
            m_fault = Fault::None;
    }
    followAlarmsOfState();
}

void AttLuciQBL30::setFault(Fault fault)
{
    m_fault = fault;
    if (hasFault())
        enter(Faulty);
    else
        followAlarmsOfState();
    emit changed();
    log(Faulty);
}

QStringList AttLuciQBL30::alarmKinds() const
{
    return {onAlarm, offAlarm, faultAlarm, measuredAlarm};
}

void AttLuciQBL30::followAlarmsOfState()
{
    const int state = Status();
    if (state == On || state == Off) {
        followAlarms({{onAlarm, AllarmON && state == On}, {offAlarm, AllarmOFF && state == Off}},
            state == On ? 876 : 877);
    }
    const bool isFaulty = m_fault == Fault::Reported;
    if (state != Unknown)
        followAlarms({{faultAlarm, AllarmGUASTO && isFaulty}}, isFaulty ? 878 : 2541);
}

void AttLuciQBL30::followDiagnostic(const VelkFrame &frame)
{
    const QStringView bits = frame.pieces(4).value(0);
    if ((frame.dimension() == u"7" || frame.dimension() == u"11") && bits.size() >= 7) {
        const bool isSound = bits[5].isDigit() && bits[5] != u'0';
        if (!isSound && !hasFault())
            setFault(Fault::Measured);
        else if (isSound && hasFault())
            setFault(Fault::None);
        const bool isFaulty = m_fault == Fault::Measured;
        followAlarms({{measuredAlarm, AllarmGUASTO && isFaulty}}, isFaulty ? 878 : 2541);
    }
    keepDiagnostic(frame);
}

void AttLuciQBL30::forgetState(Loss reason)
{
    if (reason != Loss::Refresh) {
        m_steps.interrupt();
        LifeLamp.clear();
        DateLifeLamp = {};
    }
    if (reason == Loss::Connection) {
        m_fault = Fault::None;
        m_level = 0;
    }
    Actuator::forgetState(reason);
}

void AttLuciQBL30::log(int state) const
{
    const auto write = [this](const QString &value, const QString &unit, const QString &word) {
        logActivity(u"DIMMING"_s, address.logFields(), value, unit, word);
    };
    if (state == Faulty)
        write(u"-1"_s, {}, u"ERROR"_s);
    else if (state == Off)
        write(u"0"_s, {}, u"OFF"_s);
    else if (isDimmer())
        write(QString::number(m_level), u"%"_s, u"ON"_s);
    else
        write(u"100"_s, {}, u"ON"_s);
}

DocumentRows AttLuciQBL30::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Attuatore", Form::Constant},
        {"index", "Index", Form::Number},
        {"Configuratore_A", "Configuratore_A", Form::Number},
        {"Configuratore_G1", "Configuratore_G1", Form::Number},
        {"Configuratore_G2", "Configuratore_G2", Form::Number},
        {"Configuratore_G3", "Configuratore_G3", Form::Number},
        {"gruppi", "Gruppi", Form::Text},
        {"Configuratore_M", "Configuratore_M", Form::Number},
        {"Configuratore_PL", "Configuratore_PL", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"attmode", "AttMode", Form::Number},
        {"allarmon", "AllarmON", Form::Flag},
        {"allarmoff", "AllarmOFF", Form::Flag},
        {"allarmguasto", "AllarmGUASTO", Form::Flag},
        {"azionabile", "Azionabile", Form::Flag},
        {"width", "Width", Form::Decimal},
        {"monodirezionale", "MonoDirezionale", Form::Flag},
        {"layer", "WhatsThisHelpID", Form::Number},
        {"levelqbl", "LivelloQBL", Form::Number},
        {"addinterfaceqbl", "AddInterFaceQBL", Form::Number},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

const PropertyRows &AttLuciQBL30::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes(601)
            + Rows::List{{605, "PictureOn", Edit::Picture{604, 603}},
                {606, "PictureOff", Edit::Picture{604, 603}},
                {1230, "PictureUnknow", Edit::Picture{604, 603}},
                {607, "TipoIMM", Edit::List{ValueLists::PictureSize}},
                {608, "MaskColor", Edit::Colour()}},
        .configuration =
            Rows::List{{609, "AllarmGUASTO", Edit::YesNo()}, {610, "AllarmOFF", Edit::YesNo()},
                {611, "AllarmON", Edit::YesNo()}, {612, "Azionabile", Edit::YesNo()},
                {613, "AttMode", Edit::List{ValueLists::ActuatorKind}},
                {614, "MonoDirezionale", Edit::YesNo{615, 616}}}
            + Rows::level + Rows::gateway + Rows::actuator,
    };
    return rows;
}
