#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// Learns scenarios of lights and shutters and runs them: "scenariomodule 15 locked=1".
class ScenarioModule : public Device
{
public:
    explicit ScenarioModule(DeviceSettings &settings)
        : m_address(settings.address()), m_isLocked(settings.takeNumber(u"locked"_s, 0) != 0)
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.where() != m_address)
            return {};
        if (request.who() == u"#1001")
            return {diagnosis(request, m_address, "1234", "00000000")};
        if (request.who() != u"#0")
            return {};
        const QString state = m_learns > 0 ? u"40#%1"_s.arg(m_learns) : u"45"_s;
        return {frame("0", m_isLocked ? Lock : Unlock, m_address), frame("0", state, m_address)};
    }

    void learn(const VelkFrame &command) override
    {
        if (command.who() != u"0" && m_learns > 0)
            m_scenarios[m_learns].append(command.text());
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.who() != u"0" || command.where() != m_address)
            return;
        const int what = command.whatPiece(0).toInt();
        const int scenario = command.whatPiece(1).toInt();
        report(command.text());
        if (what == Lock || what == Unlock) {
            m_isLocked = what == Lock;
        } else if (what == Learn || what == EndLearning) {
            m_learns = what == Learn ? scenario : 0;
            m_scenarios.remove(m_learns);
        } else if (what == Erase) {
            m_scenarios.removeIf(
                [&](const auto &each) { return scenario == 0 || each.key() == scenario; });
        } else {
            for (const QString &stored : m_scenarios.value(what))
                operate(VelkFrame(stored));
        }
    }

    bool changeByItself() override
    {
        m_isLocked = !m_isLocked;
        report(frame("0", m_isLocked ? Lock : Unlock, m_address));
        return true;
    }

private:
    enum What { Learn = 40, EndLearning, Erase, Lock, Unlock };

    const QString m_address;
    bool m_isLocked;
    int m_learns = 0; ///< The scenario that it is being taught.
    QMap<int, QStringList> m_scenarios;
};

const DeviceKind::Entry<ScenarioModule> entry("scenariomodule", {0, 1, 2});

} // namespace
