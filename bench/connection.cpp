/*
 * Benchmarks that drive the connection either over loopback sockets or by handing frames straight
 * to ClassQBL. In the socket cases a handler counts what arrives and sends the next frame, while
 * runUntil turns the event loop of the same thread until the count is reached. Both ends of each
 * line therefore live in the measured process. Installation holds the simulated gateways, and its
 * start() has to return before frames are sent through it.
 */
#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "simulator/SimulatedGateway.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QEventLoop>
#include <QFile>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

#include <ctime>

// - Commands through the whole connection to a simulated gateway, beside bare sockets that exchange
//   the same frames: at most twice the time.
// - A gateway's frame handed to its 50 listeners while 4,950 listen to others, beside those 50
//   alone: at most half as much again.
// - Ending listeners: the time for each must not grow with their number.
// - A hundred gateways on line: memory and idle processor use, both ends of the line included.

using namespace Qt::StringLiterals;

namespace {

constexpr int Commands = 10000;
// Sent in turn, so each command differs from the one before: the second field is 1, then 0, for
// the same light 11.
const QString frames[] = {u"*1*1*11##"_s, u"*1*0*11##"_s};

// The condition is looked at again only after events were handled, and there is no time limit. It
// must come true through an event of this thread, or the wait doesn't end.
void runUntil(const std::function<bool()> &condition)
{
    while (!condition())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

/// A light that is switched again as soon as its answer and its event have come.
void BareSockets(benchmark::State &state)
{
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    QTcpSocket commands;
    QTcpSocket monitor;
    // Clients must be connected one at a time: the pending connection taken from the server then
    // belongs to the client just passed. Waiting for both conditions matters, as
    // nextPendingConnection() returns null while none is pending.
    const auto connected = [&server](QTcpSocket &client) {
        client.connectToHost(QHostAddress::LocalHost, server.serverPort());
        runUntil([&] {
            return server.hasPendingConnections() && client.state() == QTcpSocket::ConnectedState;
        });
        // Switches off Nagle's algorithm, here and at the other end. Otherwise small frames could
        // be held back, and the delay would be measured instead of the exchange.
        client.setSocketOption(QTcpSocket::LowDelayOption, 1);
        QTcpSocket *end = server.nextPendingConnection();
        end->setSocketOption(QTcpSocket::LowDelayOption, 1);
        return end;
    };
    QTcpSocket *commandsEnd = connected(commands);
    QTcpSocket *monitorEnd = connected(monitor);
    QObject::connect(commandsEnd, &QTcpSocket::readyRead, commandsEnd, [=] {
        const QByteArray frame = commandsEnd->readAll();
        commandsEnd->write("*#*1##");
        monitorEnd->write(frame);
    });

    int heard = 0;
    // The count selects the frame: 0 gives frames[0], 2 gives frames[1], 4 gives frames[0] again.
    const auto sendNext = [&] { commands.write(frames[heard / 2 % 2].toLatin1()); };
    const auto hear = [&](QTcpSocket &socket) {
        socket.readAll();
        // An even count means that both lines have spoken. The 10,000th command leaves at 19,998,
        // and at 20,000 nothing more is sent.
        if (++heard % 2 == 0 && heard < 2 * Commands)
            sendNext();
    };
    QObject::connect(&commands, &QTcpSocket::readyRead, [&] { hear(commands); });
    QObject::connect(&monitor, &QTcpSocket::readyRead, [&] { hear(monitor); });
    for (auto _ : state) {
        heard = 0;
        sendNext();
        runUntil([&] { return heard == 2 * Commands; });
    }
}

/// The program's side with its simulated gateways on line.
class Installation
{
public:
    explicit Installation(int gateways = 1)
    {
        Program::MAXSERVER = gateways;
        installation.setTipoMedia(2);
        for (int i = 1; i <= gateways; ++i) {
            auto gateway = std::make_unique<SimulatedGateway>(u"gateway 127.0.0.%1"_s.arg(i));
            gateway->addDevice(u"light 11"_s);
            gateway->listen();
            installation.PutServerPWD(gateway->address().toString(),
                QString::number(gateway->port()), {}, {}, {}, {}, 0, 0, {});
            m_gateways.push_back(std::move(gateway));
        }
    }
    // The body runs before the members are destroyed, so the connection stops while the gateways
    // still exist.
    ~Installation()
    {
        installation.StopQBL();
        installation.DeleteServer();
    }

    void start()
    {
        installation.StartQBL();
        const auto gateways = connection->WebServers();
        runUntil([&] {
            return std::all_of(gateways.begin(), gateways.end(),
                [](const auto &gateway) { return gateway->IsOnLine; });
        });
    }

    Connector connection;
    ImpiantoQBL20 installation;

private:
    std::vector<std::unique_ptr<SimulatedGateway>> m_gateways;
};

void ThroughTheConnection(benchmark::State &state)
{
    Installation house;
    house.start();
    int heard = 0;
    const auto sendNext = [&] {
        house.connection->SendVelkCmdTAG(
            u"127.0.0.1"_s, u"20000"_s, {}, frames[heard / 2 % 2], 1, u"LAMP"_s);
    };
    // The count works as in BareSockets: the signal has to come twice for each command, or the
    // round never reaches 20,000.
    QObject::connect(house.connection.get(), &ClassQBL::RXVelkCmd, [&] {
        if (++heard % 2 == 0 && heard < 2 * Commands)
            sendNext();
    });
    for (auto _ : state) {
        heard = 0;
        sendNext();
        runUntil([&] { return heard == 2 * Commands; });
    }
}

class Listener : public FrameListener
{
public:
    virtual ~Listener() = default;
    void frameDelivered(const Delivery &delivery) override
    {
        if (delivery.frame.who() == u"1" && delivery.frame.where() == u"11")
            ++heard;
    }
    int heard = 0;
};

/// The argument is the number of gateways with 50 listeners each.
void HandRound(benchmark::State &state)
{
    ClassQBL connection;
    // Made at full size at once, since the connection is given pointers to the elements and a
    // growing vector would move them.
    std::vector<Listener> listeners(50 * state.range(0));
    for (size_t i = 0; i < listeners.size(); ++i)
        connection.listen(&listeners[i], u"127.0.0.%1"_s.arg(1 + i % state.range(0)));
    for (auto _ : state)
        connection.RX_VelkCmd(u"MON"_s, u"127.0.0.1"_s, u"20000"_s, {}, frames[0], {});
}

void EndListeners(benchmark::State &state)
{
    ClassQBL connection;
    std::vector<Listener> listeners(state.range(0));
    for (auto _ : state) {
        for (Listener &listener : listeners)
            connection.listen(&listener, u"127.0.0.1"_s);
        // An empty address ends the listening. Registering is timed along with it.
        for (Listener &listener : listeners)
            connection.listen(&listener, {});
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

double residentKiB()
{
    // The second field of statm counts resident pages, taken here as 4 KiB each: 2,500 pages give
    // 10,000 KiB. A file that can't be opened gives 0.
    QFile file(u"/proc/self/statm"_s);
    return file.open(QFile::ReadOnly) ? file.readAll().split(' ').value(1).toDouble() * 4 : 0;
}

void HundredGateways(benchmark::State &state)
{
    Installation house(100);
    // Taken when the gateways exist but aren't connected yet, so the difference covers what going
    // on line adds.
    const double before = residentKiB();
    for (auto _ : state)
        house.start();
    state.counters["KiB each"] = (residentKiB() - before) / 100;

    // std::clock() counts processor time, not elapsed time: 0.03 s used during the 3 s of waiting
    // give 1 %.
    const std::clock_t used = std::clock();
    QEventLoop idle;
    QTimer::singleShot(3000, &idle, &QEventLoop::quit);
    idle.exec();
    state.counters["idle CPU %"] = 100.0 * double(std::clock() - used) / CLOCKS_PER_SEC / 3;
}

} // namespace

BENCHMARK(BareSockets)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(5);
BENCHMARK(ThroughTheConnection)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(5);
BENCHMARK(HandRound)->Arg(1)->Arg(100);
BENCHMARK(EndListeners)->Arg(1000)->Arg(9000);
BENCHMARK(HundredGateways)->Unit(benchmark::kMillisecond)->Iterations(1);
