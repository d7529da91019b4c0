/*
 * Steps three settings of a breaker, each with a label and two buttons. An entry of settings and
 * the SteppedValue at the same index in m_values belong together, so both need the same length and
 * order. Clicks count on from the value in view, else from the reported one.
 */
#include "consoles/breakers/BreakerSettings.h"

#include "consoles/ConsoleFace.h"
#include "objects/energy/StopGo.h"

using namespace Qt::StringLiterals;

namespace {

constexpr struct
{
    int label;
    int up;
    int down;
    int StopGo::Readings::*reading;
    bool (StopGo::*send)(int value);
    int least;
    int greatest;
    bool isSentAtOnce = false; ///< Too.
} settings[] = {
    {164, 26, 27, &StopGo::Readings::Autotest_Frequency_Day, &StopGo::SetFrequncyAutoTest, 10, 30,
        true},
    {167, 28, 29, &StopGo::Readings::Time_when_No_Failure, &StopGo::SetTimeNoFailure, 0, 10},
    {169, 24, 25, &StopGo::Readings::Time_After_Failure_Termination_Minutes,
        &StopGo::SetTimeAfterFailureTermination, 10, 30},
};

} // namespace

void BreakerSettings::setBreaker(StopGo *breaker)
{
    finish();
    m_breaker = breaker;
}

void BreakerSettings::finish()
{
    for (SteppedValue &value : m_values)
        value.finish();
}

void BreakerSettings::click(int code)
{
    const auto *const setting = std::ranges::find_if(
        settings, [code](const auto &each) { return each.up == code || each.down == code; });
    if (setting == std::end(settings) || !m_breaker)
        return;
    const int reported = m_breaker->reported().*setting->reading;
    SteppedValue &value = m_values[setting - settings];
    const int shown = int(value.inView().value_or(reported));
    const int wanted =
        std::clamp(shown + (code == setting->up ? 1 : -1), setting->least, setting->greatest);
    // Nothing to step from while the reading is unknown (below 0), and nothing to send at a limit:
    // with 30 as the greatest, a step up from 30 stays 30.
    if (reported < 0 || wanted == shown)
        return;
    value.set(wanted, [breaker = m_breaker, send = setting->send](double last) {
        if (breaker)
            (breaker->*send)(int(last));
    });
    // Two steps from 10 thus send 11 and 12 at once, and 12 again a second after the last.
    if (setting->isSentAtOnce)
        (m_breaker->*setting->send)(wanted);
}

void BreakerSettings::refresh()
{
    for (int i = 0; i < int(m_values.size()); ++i) {
        const int reported = m_breaker ? m_breaker->reported().*settings[i].reading : -1;
        m_face.setCaption(settings[i].label,
            reported < 0 ? u"??"_s : QString::number(m_values[i].inView().value_or(reported)));
    }
}
