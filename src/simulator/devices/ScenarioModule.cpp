#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// Stores scenarios and runs them: "scenariomodule 15 locked=1".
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
        return {frame("0", m_isLocked ? Lock : Unlock, m_address), frame("0", m_state, m_address)};
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.who() != u"0" || command.where() != m_address)
            return;
        const int what = command.whatPiece(0).toInt();
        if (what == Learn)
            m_state = command.what().toString();
        else if (what == EndLearning)
            m_state = Ready;
        else if (what == Lock || what == Unlock)
            m_isLocked = what == Lock;
        report(command.text());
    }

    bool changeByItself() override
    {
        m_isLocked = !m_isLocked;
        report(frame("0", m_isLocked ? Lock : Unlock, m_address));
        return true;
    }

private:
    enum What { Learn = 40, EndLearning = 41, Lock = 43, Unlock = 44 };
    static inline const QString Ready = u"45"_s;

    const QString m_address;
    bool m_isLocked;
    QString m_state = Ready;
};

const DeviceKind::Entry<ScenarioModule> entry("scenariomodule", {0, 1});

} // namespace
