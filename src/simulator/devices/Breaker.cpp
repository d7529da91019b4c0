#include "simulator/DeviceKind.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

/// A breaker that closes itself again after a fault: "breaker 12 open=1 fault=1", after an earth
/// fault.
class Breaker : public Device
{
public:
    explicit Breaker(DeviceSettings &settings)
        : m_address(u'1' + settings.address()),
          m_status((settings.takeNumber(u"open"_s, 0) != 0 ? Open : 0)
              | (settings.takeNumber(u"fault"_s, 0) != 0 ? EarthFault : 0))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.where() != m_address)
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1018")
            return {diagnosis(request, m_address, "79", "0000")};
        if (dimension == u"250")
            return {statusFrame()};
        return {frame("#18", m_address, dimension, m_values.value(dimension.toInt()))};
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() != m_address)
            return;
        if (command.hasDimension()) {
            m_values.insert(command.dimension().mid(1).toInt(), command.value(0).toInt());
            return;
        }
        if (command.whatPiece(0) == u"25")
            ++m_values[SelfTests];
        const auto change = Changes.constFind(command.whatPiece(0).toInt());
        if (change == Changes.cend())
            return;
        if ((change->bit & Open) && change->isSet != bool(m_status & Open))
            ++m_values[change->isSet ? Openings : Closings];
        m_status = change->isSet ? m_status | change->bit : m_status & ~change->bit;
        if (change->isReported)
            report(statusFrame());
    }

    bool changeByItself() override
    {
        m_status ^= Open;
        report(statusFrame());
        return true;
    }

private:
    enum Bit { Open = 1, EarthFault = 1 << 4 };
    /// Dimensions with what it has counted.
    enum Counter { Closings = 24, Openings, SelfTests = 210 };
    struct Change
    {
        int bit;
        bool isSet;
        bool isReported; ///< Otherwise it is told when somebody asks.
    };
    /// By command. The bits 6 to 8 are functions that are switched off.
    static inline const QHash<int, Change> Changes = {{21, {Open | EarthFault, false, true}},
        {22, {Open, true, true}}, {23, {1 << 6, false, true}}, {24, {1 << 6, true, true}},
        {26, {1 << 7, false, false}}, {27, {1 << 7, true, false}}, {28, {1 << 8, false, false}},
        {29, {1 << 8, true, false}}};

    QString statusFrame() const
    {
        return frame("#18", m_address, 250, u"%1"_s.arg(m_status, 13, 2, QChar(u'0')));
    }

    const QString m_address;
    int m_status;
    /// By dimension: resistances, counters and settings.
    QHash<int, int> m_values = {{22, 27}, {23, 38}, {Closings, 14}, {Openings, 14}, {26, 1},
        {27, 3}, {28, 0}, {29, 0}, {SelfTests, 6}, {212, 28}, {213, 5}, {214, 15}};
};

const DeviceKind::Entry<Breaker> entry("breaker", {18});

} // namespace
