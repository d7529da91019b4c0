#include "simulator/DeviceKind.h"
#include "simulator/PowerReport.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

namespace {

/// An appliance whose actuator also measures it: "managedload 12 power=850".
class ManagedLoad : public Device
{
public:
    explicit ManagedLoad(DeviceSettings &settings)
        : m_address(u"7%1#0"_s.arg(settings.address())),
          m_power(settings.takeNumber(u"power"_s, 850)),
          m_powerReport(m_address, [this] { return isRunning() ? m_power : 0; })
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString where = request.where().toString();
        if (where != m_address && where + "#0"_L1 != m_address && where != u"#0")
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1018")
            return {diagnosis(request, m_address, "77", "0110")};
        if (dimension == u"71")
            return {stateFrame()};
        return dimension.startsWith(u"72#") ? QStringList(counterFrame(dimension)) : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() != m_address)
            return;
        const QStringView what = command.whatPiece(0);
        if (what == u"73" || what == u"74") {
            m_isForced = what == u"73";
            report(stateFrame());
        } else if (what == u"75") {
            const int counter = command.whatPiece(1).toInt();
            m_counters[counter == 2] = {0, Clock::now()};
            report(counterFrame(u"72#%1"_s.arg(counter)));
        } else {
            m_powerReport.carryOut(command, report);
        }
    }

    bool changeByItself() override
    {
        m_isDetached = !m_isDetached;
        report(stateFrame());
        return true;
    }

private:
    struct Counter
    {
        int energy;
        QDateTime since;
    };

    bool isRunning() const { return !m_isDetached || m_isForced; }

    QString stateFrame() const
    {
        return frame("#18", m_address, 71, int(!isRunning()), int(m_isForced), 0, 0, 0, 0);
    }

    QString counterFrame(const QString &dimension) const
    {
        const Counter &counter = m_counters[dimension.endsWith(u'2')];
        return frame(
            "#18", m_address, dimension, counter.energy, counter.since.toString(u"d*M*yyyy*h*m"_s));
    }

    const QString m_address;
    const int m_power;
    PowerReport m_powerReport;
    bool m_isDetached = false;
    bool m_isForced = false;
    Counter m_counters[2] = {
        {12'500, Clock::now().addDays(-3)}, {486'300, Clock::now().addDays(-90)}};
};

const DeviceKind::Entry<ManagedLoad> entry("managedload", {18});

} // namespace
