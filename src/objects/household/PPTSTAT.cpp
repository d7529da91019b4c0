#include "objects/household/PPTSTAT.h"

#include "common/Language.h"
#include "objects/PropertyRow.h"

using namespace Qt::StringLiterals;

namespace {
const QString onAlarm = u"on"_s;
const QString offAlarm = u"off"_s;
} // namespace

PPTSTAT::PPTSTAT(QObject *parent) : LabelledDevice(u"PPTSTAT"_s, parent) { }

void PPTSTAT::setNumContact(int number)
{
    if (number < 0 || number > 255)
        return;
    m_number = number;
    emit edited();
}

QString PPTSTAT::where() const
{
    return u'3' % QString::number(m_number);
}

void PPTSTAT::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    show(Look::Unknown);
    if (send && IsMasterAllarm != 1)
        request("*#25*"_L1 % where() % "##"_L1, u"ILL"_s, step, object);
}

void PPTSTAT::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.who() != u"25" || frame.where() != where())
        return;
    const bool isOn = frame.whatPiece(0) == u"32";
    if (!isOn && frame.whatPiece(0) != u"31")
        return;
    show(isOn ? Look::On : Look::Off);
    logActivity(u"PPT_STAT"_s, {{}, {}, QString::number(m_number), {}}, isOn ? u"1"_s : u"0"_s, {},
        isOn ? u"ON"_s : u"OFF"_s);
    follow(isOn, frame.whatPiece(1) == u"1");
}

QStringList PPTSTAT::alarmKinds() const
{
    return {onAlarm, offAlarm};
}

QString PPTSTAT::alarmPlace() const
{
    return u"%1=%2"_s.arg(GetLangString(1928)).arg(m_number);
}

void PPTSTAT::follow(bool isOn, bool isEvent)
{
    QList<AlarmState> alarms{{onAlarm, AllarmON && isOn}, {offAlarm, AllarmOFF && !isOn}};
    // The answer to a question begins no alarm, but ends one that is over by now.
    if (!isEvent)
        alarms.removeIf([this](const auto &each) { return each.isOn && !isInAlarm(each.kind); });
    followAlarms(alarms, isOn ? 876 : 877);
}

void PPTSTAT::forgetState(Loss reason)
{
    show(reason == Loss::Connection ? Look::Off : Look::Unknown);
}

DocumentRows PPTSTAT::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "PPTSTAT", Form::Constant},
        {"index", "Index", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"numcontact", "NumContact", Form::Number},
        {"allarmon", "AllarmON", Form::Flag},
        {"allarmoff", "AllarmOFF", Form::Flag},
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
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

const PropertyRows &PPTSTAT::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::notes()
            + Rows::List{{607, "TipoIMM", Edit::List{ValueLists::PictureSize}},
                {605, "PictureOn", Edit::Picture{604, 603}},
                {606, "PictureOff", Edit::Picture{604, 603}},
                {1230, "PictureUnknow", Edit::Picture{604, 603}}},
        .configuration =
            Rows::List{{610, "AllarmOFF", Edit::YesNo()}, {611, "AllarmON", Edit::YesNo()}}
            + Rows::gateway + Rows::List{{1925, "NumContact", Edit::Number{0, 201}}},
    };
    return rows;
}
