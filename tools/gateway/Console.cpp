#include "Console.h"

#include "toolkit/Clock.h"

#include <QCoreApplication>
#include <QMap>

#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

const QMap<QString, Behaviour> Behaviours = {{u"normal"_s, Behaviour::Normal},
    {u"full"_s, Behaviour::Full}, {u"refuse"_s, Behaviour::Refusing},
    {u"silent"_s, Behaviour::Silent}, {u"slow"_s, Behaviour::Slow},
    {u"trickle"_s, Behaviour::Trickling}, {u"leave"_s, Behaviour::Leaving}};

QString nameOf(const SimulatedGateway &gateway)
{
    return gateway.address().toString() + u':' + QString::number(gateway.port());
}

} // namespace

const QString Console::Help =
    uR"(Orders while it runs, for every gateway or after an address for one:
  normal           answer as a sound gateway does
  full             have no session free
  refuse           refuse every frame
  silent           say nothing at all
  slow             answer after a second
  trickle          send single bytes
  leave            end a command session after each answer
  drop             cut all sessions
  rubbish          send what is no frame
  off, on          switch the gateway off and on
  event FRAME      tell an event of the installation
  activity N       let something happen N times a second
  quit
Example: 127.0.0.2 event *1*1*11##)"_s;

Console::Console(const SimulatedInstallation &installation)
    : m_installation(installation), m_out(stdout), m_input(STDIN_FILENO, QSocketNotifier::Read)
{
    for (const auto &gateway : installation.gateways()) {
        const QString name = nameOf(*gateway);
        connect(gateway.get(), &SimulatedGateway::told, this,
            [this, name](const QString &session, const QString &event) {
                m_out << Clock::now().toString(u"hh:mm:ss.zzz") << "  " << name << "  " << session
                      << "  " << event << Qt::endl;
            });
        m_out << name << " is on" << Qt::endl;
    }
    connect(&m_input, &QSocketNotifier::activated, this, &Console::readInput);
}

void Console::readInput()
{
    std::array<char, 4096> buffer;
    const ssize_t size = ::read(STDIN_FILENO, buffer.data(), buffer.size());
    if (size <= 0) {
        m_input.setEnabled(false);
        return;
    }
    m_pending.append(buffer.data(), size);
    while (const qsizetype end = m_pending.indexOf('\n') + 1) {
        carryOut(QString::fromUtf8(m_pending.left(end)).simplified());
        m_pending.remove(0, end);
    }
}

void Console::carryOut(const QString &line)
{
    const QHostAddress address(line.section(u' ', 0, 0));
    const QString order = line.section(u' ', address.isNull() ? 0 : 1);
    if (order == u"quit")
        return QCoreApplication::quit();
    bool isKnown = false;
    for (const auto &gateway : m_installation.gateways()) {
        if (address.isNull() || address == gateway->address())
            isKnown = carryOut(*gateway, order.section(u' ', 0, 0), order.section(u' ', 1));
    }
    if (!isKnown && !line.isEmpty())
        m_out << Help << Qt::endl;
}

bool Console::carryOut(SimulatedGateway &gateway, const QString &order, const QString &argument)
{
    if (const auto behaviour = Behaviours.constFind(order); behaviour != Behaviours.cend())
        gateway.behaviour = *behaviour;
    else if (order == u"drop")
        gateway.dropSessions();
    else if (order == u"rubbish")
        gateway.sendRaw("\x01\xFFrubbish##*##");
    else if (order == u"off")
        gateway.close();
    else if (order == u"on")
        gateway.listen();
    else if (order == u"event")
        gateway.report(argument);
    else if (order == u"activity")
        gateway.setActivity(argument.toInt());
    else
        return false;
    return true;
}
