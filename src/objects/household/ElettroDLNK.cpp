#include "objects/household/ElettroDLNK.h"

#include "objects/PropertyRow.h"
#include "toolkit/Clock.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

ElettroDLNK::ElettroDLNK(QObject *parent) : LabelledDevice(u"Carico"_s, parent) { }

void ElettroDLNK::setActuatorType(int type)
{
    if (type == m_type)
        return;
    m_type = type;
    LoadSkin();
    emit edited();
}

void ElettroDLNK::setADDCarico(int address)
{
    const bool isAllowed =
        isManaged() ? address >= 0 && address <= 63 : address >= 1 && address <= 8;
    if (!isAllowed)
        return;
    m_address = address;
    emit edited();
}

QString ElettroDLNK::skinKey() const
{
    return isManaged() ? u"load_management"_s : LabelledDevice::skinKey();
}

int ElettroDLNK::lcStatus() const
{
    return look() == Look::Unknown ? 3 : int(look());
}

void ElettroDLNK::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    enter(Unknown);
    if (!send)
        return;
    if (isManaged())
        request("*#18*"_L1 % actuator() % "#0*71##"_L1, u"LOAD"_s, step, object);
    else
        request(u"*#3##"_s, u"LOAD"_s, step, -1);
}

QString ElettroDLNK::diagnosticTarget() const
{
    return isManaged() ? "#1018*"_L1 % actuator() : QString();
}

void ElettroDLNK::GetAID()
{
    if (isManaged())
        ask(u"*#1018*#0*13##"_s);
}

bool ElettroDLNK::send(bool isSuited, const QString &frame)
{
    if (!isSuited || !qbl()->isNetwork() || qbl()->WebServers().isEmpty())
        return false;
    command(frame);
    return true;
}

bool ElettroDLNK::Forza()
{
    return send(true, u"*3*2*#%1##"_s.arg(m_address));
}

bool ElettroDLNK::ForcingActuator(int Delay)
{
    const QString time = Delay == 0 ? QString() : QString::number(Delay);
    return send(isManaged(), u"*18*73#%1*%2#0##"_s.arg(time, actuator()));
}

bool ElettroDLNK::ForcingEndActuator()
{
    return send(isManaged(), u"*18*74*%1#0##"_s.arg(actuator()));
}

bool ElettroDLNK::ResetCounter(int Counter)
{
    return send(isManaged(), u"*18*75#%1*%2#0##"_s.arg(QString::number(Counter), actuator()));
}

bool ElettroDLNK::RefreshCounters()
{
    // A counter that isn't told anew would stand under the time of the other one.
    m_readings.Energia = std::exchange(m_readings, {}).Energia;
    return send(hasCounters(), u"*#18*%1#0*72#1##"_s.arg(actuator()))
        && send(hasCounters(), u"*#18*%1#0*72#2##"_s.arg(actuator()));
}

bool ElettroDLNK::StartAutomaticUpdate()
{
    return setAutomaticUpdate(true);
}

bool ElettroDLNK::StopAutomaticUpdate()
{
    return setAutomaticUpdate(false);
}

QString ElettroDLNK::automaticUpdate(bool isUpdating) const
{
    return u"*#18*%1#0*#1200#1*%2##"_s.arg(actuator(), isUpdating ? u"255"_s : u"0"_s);
}

bool ElettroDLNK::setAutomaticUpdate(bool isUpdating)
{
    const bool isSent = send(hasCounters(), automaticUpdate(isUpdating));
    if (isSent)
        setWished(automaticUpdate(true), isUpdating);
    return isSent;
}

void ElettroDLNK::frameReceived(const Delivery &delivery)
{
    if (Disabled)
        return;
    if (isManaged())
        followActuator(delivery.frame);
    else
        followCentralUnit(delivery.frame);
}

void ElettroDLNK::followCentralUnit(const VelkFrame &frame)
{
    static const QHash<QString, State> states{
        {u"0"_s, Detached}, {u"1"_s, On}, {u"2"_s, Forced}, {u"3"_s, Running}};
    const auto state = states.constFind(frame.what().toString());
    if (frame.who() == u"3" && state != states.cend()
        && frame.where() == QString(u'#' % QString::number(m_address)))
        takeReport(*state);
}

void ElettroDLNK::followActuator(const VelkFrame &frame)
{
    if (frame.who() == u"#1018" && LeadingNumber(frame.where()) == actuator().toInt())
        keepDiagnostic(frame);
    if (frame.who() != u"#18" || !frame.where().startsWith(QString(actuator() % u'#')))
        return;

    if (frame.dimension() == u"71")
        followEnabling(frame);
    else if (frame.dimension() == u"72#1")
        readCounter(0, frame);
    else if (frame.dimension() == u"72#2")
        readCounter(1, frame);
    else if (frame.dimension() == u"113")
        m_readings.Energia = wholeNumber(frame.value(0)).value_or(m_readings.Energia);
    else if (frame.dimension() == u"1200#1" && frame.value(0) == u"0"
        && isWished(automaticUpdate(true)))
        StartAutomaticUpdate(); // The actuator stops after a while.
}

void ElettroDLNK::followEnabling(const VelkFrame &frame)
{
    if (frame.count() < 10)
        return;
    if (frame.value(0) == u"0" || frame.value(0) == u"1") {
        m_isEnabled = frame.value(0) == u"0";
        takeReport(m_isEnabled ? On : Detached);
    }
    if (frame.value(1) == u"0" || frame.value(1) == u"1")
        m_isForced = frame.value(1) == u"1";
}

void ElettroDLNK::readCounter(int counter, const VelkFrame &frame)
{
    if (frame.count() < 10)
        return;
    auto &[energy, since] = m_readings.counters[counter];
    energy = wholeNumber(frame.value(0)).value_or(energy);
    const auto part = [&](int index) { return frame.value(index).toInt(); };
    const QDateTime start({part(3), part(2), part(1)}, {part(4), part(5)});
    if (start.isValid())
        since = start;
    m_readings.countersReadAt = Clock::now();
}

void ElettroDLNK::enter(State state)
{
    m_state = state;
    const bool isOff = state == Detached || state == NotReported;
    show(state == Unknown ? Look::Unknown : isOff ? Look::Off : Look::On);
}

void ElettroDLNK::takeReport(State state)
{
    if (state == m_state)
        return;
    enter(state);
    emit StatusChanged(state);
    const bool isDetached = state == Detached;
    followAlarms({{alarmKinds().first(), isDetached}}, isDetached ? 877 : 876);
}

void ElettroDLNK::forgetState(Loss reason)
{
    m_readings = {};
    if (reason != Loss::Gateway) {
        m_isForced = false;
        m_isEnabled = true;
    }
    if (reason != Loss::Refresh)
        enter(reason == Loss::Gateway ? Unknown : NotReported);
}

void ElettroDLNK::propertyEdited(QStringView name, const QSizeF &)
{
    // Only a central unit can do without the actuator's counters.
    if (name == u"ActuatorVerBPresCentralUnit" && !ActuatorVerBPresCentralUnit && isManaged())
        ActuatorVerBType = 1;
}

DocumentRows ElettroDLNK::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "caricocontrollato", Form::Constant},
        {"index", "Index", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"actuatortype", "ActuatorType", Form::Number, DocumentRow::Selector},
        {"tagstring", "TagString", Form::Hex},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"addcarico", "ADDCarico", Form::Number},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"width", "Width", Form::Decimal},
        {"height", "Height", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"actuatorverbtype", "ActuatorVerBType", Form::Number},
        {"actuatorverbprescentralunit", "ActuatorVerBPresCentralUnit", Form::Flag},
        {"actuatorverbvalorization", "ActuatorVerBValorization", Form::Flag},
        {"actuatorverbtariff", "ActuatorVerBTariff", Form::Number},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

namespace {
bool isDetachedByUnit(const QObject &o)
{
    return o.property("ActuatorType") == ElettroDLNK::Controlled;
}
bool isBasic(const QObject &o)
{
    return o.property("ActuatorVerBType") == 0;
}
bool hasCentralUnit(const QObject &o)
{
    return o.property("ActuatorVerBPresCentralUnit") == true;
}
bool isDetachedByActuator(const QObject &o)
{
    return !isDetachedByUnit(o);
}
bool hasFixedMode(const QObject &o)
{
    return isDetachedByUnit(o) || !hasCentralUnit(o);
}
bool hasNoCounters(const QObject &o)
{
    return isDetachedByUnit(o) || isBasic(o);
}
bool hasNoTariff(const QObject &o)
{
    return isDetachedByUnit(o) || (hasCentralUnit(o) && isBasic(o));
}
} // namespace

const PropertyRows &ElettroDLNK::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{530, "Etichetta", Edit::Label{20}}} + Rows::states,
        .configuration = Rows::gateway
            + Rows::List{{2301, "CUSTOMTARIFFE", Edit::Window(), hasNoCounters},
                {2300, "ActuatorVerBTariff", Edit::OfProject::Tariffs, hasNoTariff},
                {2299, "ActuatorVerBValorization", Edit::YesNo(), hasNoCounters},
                {2296, "ActuatorVerBType", Edit::List{{{2297, 0, 2}}}, hasFixedMode},
                {2295, "ActuatorVerBPresCentralUnit", Edit::YesNo(), isDetachedByUnit},
                {533, "ADDCarico", Edit::Number{1, 8}, nullptr, isDetachedByUnit},
                {533, "ADDCarico", Edit::Number{0, 63}, nullptr, isDetachedByActuator}},
    };
    return rows;
}
