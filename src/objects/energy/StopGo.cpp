#include "objects/energy/StopGo.h"

#include "common/Addresses.h"
#include "objects/PropertyRow.h"
#include "toolkit/Clock.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int status = 250;

/// The values of a breaker in the order in which they are asked for.
constexpr struct
{
    int dimension;
    int StopGo::Readings::*reading;
    int type = 0;           ///< The only type that has it; 0: all have it.
    bool isSetting = false; ///< Belongs to the state, not to the counters and measured values.
} values[] = {
    {24, &StopGo::Readings::Counter_Resetting},
    {25, &StopGo::Readings::Counter_Opening},
    {26, &StopGo::Readings::Counter_CtoCto},
    {27, &StopGo::Readings::Counter_Earth},
    {28, &StopGo::Readings::Counter_Vmax, StopGo::Adjustable},
    {29, &StopGo::Readings::Counter_Lock},
    {22, &StopGo::Readings::ValRshc},
    {23, &StopGo::Readings::ValRinsul},
    {210, &StopGo::Readings::Counter_Autotest, StopGo::SelfTesting},
    {212, &StopGo::Readings::Autotest_Frequency_Day, StopGo::SelfTesting, true},
    {214, &StopGo::Readings::Time_After_Failure_Termination_Minutes, StopGo::Adjustable, true},
    {213, &StopGo::Readings::Time_when_No_Failure, StopGo::Adjustable, true},
};

/// Binary digits; any digit but 0 counts as set.
int bitsOf(QStringView digits)
{
    int bits = 0;
    for (qsizetype bit = 0; bit < std::min<qsizetype>(digits.size(), 31); ++bit) {
        if (digits[digits.size() - 1 - bit].digitValue() > 0)
            bits |= 1 << bit;
    }
    return bits;
}

Look lookOf(int bits, bool isSelfTesting)
{
    const int causes = StopGo::EarthFault | StopGo::OverVoltage
        | (isSelfTesting ? StopGo::Damaged : StopGo::ShortCircuit);
    if (!(bits & StopGo::Open))
        return Look::On;
    if (bits & causes)
        return Look::Tripped;
    return bits & StopGo::Damaged ? Look::Damaged : Look::Off;
}

} // namespace

StopGo::StopGo(QObject *parent) : LabelledDevice(u"StopeGO"_s, parent) { }

int StopGo::number() const
{
    return JoinDigits({Configuratore_A1, Configuratore_A2, Configuratore_A3});
}

bool StopGo::hasFault() const
{
    constexpr int anyCause = 0b111110;
    return readings.StatusDevice >= 0 && (readings.StatusDevice & anyCause);
}

QString StopGo::where() const
{
    return u'1' + QString::number(number());
}

QString StopGo::diagnosticTarget() const
{
    return number() < 0 ? QString() : "#1018*"_L1 + where();
}

ShownPicture StopGo::shownPicture() const
{
    ShownPicture picture = LabelledDevice::shownPicture();
    if (look() == Look::Tripped)
        picture.ownFile = PictureBreak;
    return picture;
}

bool StopGo::act(int what)
{
    if (!canSend())
        return false;
    command(u"*18*%1*%2##"_s.arg(what).arg(where()), 1, Tag);
    return true;
}

/// For functions whose state the breaker doesn't report by itself.
bool StopGo::actAndAsk(int what)
{
    if (!act(what))
        return false;
    command(u"*#18*%1*%2##"_s.arg(where()).arg(status), 1, Tag);
    return true;
}

bool StopGo::write(int dimension, int value)
{
    if (!canSend())
        return false;
    command(u"*#18*%1*#%2*%3##"_s.arg(where()).arg(dimension).arg(value), 1, Tag);
    command(u"*#18*%1*%2##"_s.arg(where()).arg(dimension), 1, Tag);
    return true;
}

bool StopGo::SetTimeNoFailure(int TimeIn)
{
    return StopGoType == Adjustable && TimeIn >= 0 && TimeIn <= 10 && write(213, TimeIn);
}

bool StopGo::SetTimeAfterFailureTermination(int TimeIn)
{
    return StopGoType == Adjustable && TimeIn >= 10 && TimeIn <= 30 && write(214, TimeIn);
}

bool StopGo::SetFrequncyAutoTest(int TimeIn)
{
    return StopGoType == SelfTesting && TimeIn >= 10 && TimeIn <= 30 && write(212, TimeIn);
}

void StopGo::UpdateInfo()
{
    if (!canSend())
        return;
    const auto askFor = [this](int dimension) {
        command(u"*#18*%1*%2##"_s.arg(where()).arg(dimension), 3, Tag);
    };
    for (const auto &value : values) {
        if (!value.isSetting && (value.type == 0 || value.type == StopGoType))
            askFor(value.dimension);
    }
    askFor(status);
    readings.DatetimeInfoUpdate = Clock::now();
}

void StopGo::VerStato(bool send, int &step, int object)
{
    if (!send || !canSend())
        return;
    const auto askFor = [&](int dimension) {
        request(u"*#18*%1*%2##"_s.arg(where()).arg(dimension), u"GE"_s, step, object);
    };
    askFor(status);
    for (const auto &value : values) {
        if (value.isSetting && value.type == StopGoType)
            askFor(value.dimension);
    }
}

void StopGo::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    const bool isDiagnostic = frame.who() == u"#1018";
    if ((!isDiagnostic && frame.who() != u"#18") || frame.count() < 5 || frame.where() != where())
        return;
    if (isDiagnostic) {
        keepDiagnostic(frame);
        return;
    }
    const int dimension = frame.dimension().toInt();
    if (dimension == status) {
        followStatus(frame.value(0));
        return;
    }
    for (const auto &value : values) {
        if (value.dimension == dimension)
            readings.*value.reading = RoundEven(LeadingNumber(frame.value(0))).value_or(-1);
    }
}

void StopGo::followStatus(QStringView bits)
{
    if (bits.isEmpty())
        return;
    readings.StatusDevice = bitsOf(bits);
    const bool isNew = enter(lookOf(readings.StatusDevice, StopGoType == SelfTesting));
    if (!isNew || (look() != Look::On && look() != Look::Off))
        return;
    const bool isOn = look() == Look::On;
    logActivity(u"RAVA&ZI"_s,
        {QString::number(Configuratore_A1), QString::number(Configuratore_A2),
            QString::number(Configuratore_A3), {}},
        isOn ? u"1"_s : u"0"_s, {}, isOn ? u"ON"_s : u"OFF"_s);
}

/// False when it is shown already.
bool StopGo::enter(Look state)
{
    if (state == look())
        return false;
    show(state);
    emit StatusChanged();
    return true;
}

void StopGo::forgetState(Loss reason)
{
    if (reason == Loss::Refresh) {
        readings.StatusDevice = -1;
        for (const auto &value : values) {
            if (value.isSetting)
                readings.*value.reading = -1;
        }
        return;
    }
    readings = {};
    enter(reason == Loss::Gateway ? Look::Unknown : Look::Off);
}

DocumentRows StopGo::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "StopeGo", Form::Constant},
        {"index", "Index", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"Configuratore_A1", "Configuratore_A1", Form::Number},
        {"Configuratore_A2", "Configuratore_A2", Form::Number},
        {"Configuratore_A3", "Configuratore_A3", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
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
        {"StopGoType", "StopGoType", Form::Number},
        {"pictureunknown", "PictureUNKNOWN", Form::Picture},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"picturebreak", "PictureBreak", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
    };
    return rows;
}

const PropertyRows &StopGo::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{2091, "PictureBreak", Edit::Picture{604, 603}},
                {624, "PictureGuasto", Edit::Picture{626, 625}}}
            + Rows::switched,
        .configuration = Rows::gateway
            + Rows::List{{2088, "Configuratore_A3", Edit::List{ValueLists::Addr9}},
                {2087, "Configuratore_A2", Edit::List{ValueLists::Addr9}},
                {2086, "Configuratore_A1", Edit::List{{{702, 0, 2}}}},
                {2092, "StopGoType", Edit::List{{{2093, 1, 3}}}}},
    };
    return rows;
}
