#include "objects/actuators/Actuator.h"

#include "objects/BusCall.h"

using namespace Qt::StringLiterals;

Actuator::Actuator(const char *who, const BusAddress::Hearing &hearing, int state, QObject *parent)
    : PointDevice(parent), m_who(who), m_hearing(hearing), m_stateAtRest(state), m_status(state)
{
}

void Actuator::setAzionabile(bool operable)
{
    if (operable == m_azionabile)
        return;
    m_azionabile = operable;
    refit();
    emit edited();
}

void Actuator::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork() || !isMaster())
        return;
    forgetState(Loss::Refresh);
    if (send)
        request("*#"_L1 % m_who % u'*' % address.where() % "##"_L1, u"PP"_s, step, object);
}

void Actuator::forgetState(Loss reason)
{
    if (reason == Loss::Connection)
        show(m_stateAtRest);
    else if (reason == Loss::Gateway || !MonoDirezionale)
        enter(Unknown);
}

StatusInquiry Actuator::inquiry(BusSystem system) const
{
    if (system == BusSystem::PP)
        return {.alone = isMaster() && m_status == Unknown};
    return PicturedDevice::inquiry(system);
}

void Actuator::joinGateway(ServerEntry &gateway)
{
    const QString room = QString::number(address.A) % address.suffix();
    QStringList &known = rooms(gateway);
    if (address.M == 0 && !known.contains(room))
        known.append(room);
}

void Actuator::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    const bool isDiagnostic = frame.who() == u"#1001";
    const QStringView who = frame.hasDimension() ? frame.who().mid(1) : frame.who();
    if (frame.count() < 4 || (who != m_who && !isDiagnostic))
        return;
    const BusCall call(frame.where());
    if (!address.hears(call, m_hearing))
        return;
    if (isDiagnostic)
        followDiagnostic(frame);
    else
        follow(frame, call);
}

void Actuator::show(int state)
{
    m_status = state;
    emit changed();
}

void Actuator::sendWhat(int what, int NumQueue, const QString &TAG)
{
    command(u"*%1*%2*%3##"_s.arg(m_who).arg(what).arg(address.where()), NumQueue, TAG);
}
