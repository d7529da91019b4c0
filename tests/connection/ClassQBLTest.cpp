/*
 * Delivers frames by hand to check that a string of several frames is split, that each listener
 * gets what comes from its address, and that connectors share one connection. A Listener registers
 * itself when built, collects the text of its deliveries and signs off when it ends, so the
 * connection has to outlive it.
 */
#include "connection/ClassQBL.h"

#include "connection/Connector.h"

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

class Listener : public FrameListener
{
public:
    explicit Listener(ClassQBL &connection, const QString &address = u"127.0.0.1"_s)
        : m_connection(connection)
    {
        m_connection.listen(this, address);
    }
    // Signs off, so that no later frame is handed to a destroyed listener.
    virtual ~Listener() { m_connection.listen(this, {}); }

    void frameDelivered(const Delivery &delivery) override
    {
        frames.append(delivery.frame.text());
        if (onFrame)
            onFrame();
    }

    QStringList frames;
    std::function<void()> onFrame;

private:
    ClassQBL &m_connection;
};

void deliver(ClassQBL &connection, const QString &address, const QString &frames)
{
    connection.RX_VelkCmd(u"MON"_s, address, u"20000"_s, {}, frames, {});
}

TEST(ClassQBL, DeliversFrameByFrameToListenersOfTheAddress)
{
    ClassQBL connection;
    Listener here(connection);
    Listener there(connection, u"127.0.0.2"_s);
    QStringList all;
    QObject::connect(&connection, &ClassQBL::RXVelkCmd,
        [&](const Delivery &delivery) { all.append(delivery.frame.text()); });

    deliver(connection, u"127.0.0.1"_s, u"*1*1*11##*1*0*12##"_s);
    deliver(connection, u"127.0.0.2"_s, u"*2*0*13##"_s);
    EXPECT_THAT(here.frames, ElementsAre(u"*1*1*11##"_s, u"*1*0*12##"_s));
    EXPECT_THAT(there.frames, ElementsAre(u"*2*0*13##"_s));
    EXPECT_EQ(all.size(), 3);

    // Listening again moves the listener instead of adding an address: of the next two frames it
    // gets just the second, so its count goes from 2 to 3.
    connection.listen(&here, u"127.0.0.2"_s);
    deliver(connection, u"127.0.0.1"_s, u"*1*1*11##"_s);
    deliver(connection, u"127.0.0.2"_s, u"*2*1*13##"_s);
    EXPECT_EQ(here.frames.last(), u"*2*1*13##"_s);
    EXPECT_EQ(here.frames.size(), 3);
}

TEST(ClassQBL, ListenersEndWhileAFrameIsHandedRound)
{
    ClassQBL connection;
    std::vector<std::unique_ptr<Listener>> others;
    int heard = 0;
    const auto add = [&] {
        others.push_back(std::make_unique<Listener>(connection));
        others.back()->onFrame = [&heard] { ++heard; };
    };
    add();
    add();
    Listener first(connection);
    // Ends the listeners already called and those still waiting, from inside the hand-out, and
    // registers a new one. The frame being handed round must reach neither the two behind this
    // listener nor the newcomer.
    first.onFrame = [&] {
        others.clear();
        add();
    };
    add();
    add();

    deliver(connection, u"127.0.0.1"_s, u"*1*1*11##"_s);
    EXPECT_EQ(heard, 2); // The two before it.
    deliver(connection, u"127.0.0.1"_s, u"*1*0*11##"_s);
    EXPECT_THAT(first.frames, ElementsAre(u"*1*1*11##"_s, u"*1*0*11##"_s));
}

TEST(ClassQBL, IsSharedByAllConnectors)
{
    const std::optional<Connector> first{std::in_place};
    (*first)->TipoMedia = 2;
    EXPECT_EQ(Connector()->TipoMedia, 2);
    EXPECT_EQ(Connector().get(), first->get());
}

} // namespace
