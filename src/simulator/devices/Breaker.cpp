#include "simulator/DeviceKind.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

/// A breaker that closes itself again after a fault: "breaker 12 open=1".
class Breaker : public Device
{
public:
    explicit Breaker(DeviceSettings &settings)
        : m_address(u'1' + settings.address()),
          m_status(settings.takeNumber(u"open"_s, 0) != 0 ? Open : 0)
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
        return {frame("#18", m_address, dimension, m_values.value(dimension, u"3"_s))};
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() != m_address)
            return;
        if (command.hasDimension()) {
            m_values.insert(command.dimension().mid(1).toString(), command.value(0).toString());
            return;
        }
        const auto change = Changes.constFind(command.whatPiece(0).toInt());
        if (change == Changes.cend())
            return;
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
    static constexpr int Open = 1;
    struct Change
    {
        int bit;
        bool isSet;
        bool isReported; ///< Otherwise it is told when somebody asks.
    };
    /// By command. The bits 6 to 8 are functions that are switched off.
    static inline const QHash<int, Change> Changes = {{21, {Open, false, true}},
        {22, {Open, true, true}}, {23, {1 << 6, false, true}}, {24, {1 << 6, true, true}},
        {26, {1 << 7, false, false}}, {27, {1 << 7, true, false}}, {28, {1 << 8, false, false}},
        {29, {1 << 8, true, false}}};

    QString statusFrame() const
    {
        return frame("#18", m_address, 250, u"%1"_s.arg(m_status, 13, 2, QChar(u'0')));
    }

    const QString m_address;
    int m_status;
    QHash<QString, QString> m_values; ///< Written by dimension.
};

const DeviceKind::Entry<Breaker> entry("breaker", {18});

} // namespace
