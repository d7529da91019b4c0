#include "simulator/PowerReport.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int Interval = 5000;
}

PowerReport::PowerReport(const QString &where, std::function<int()> power)
    : m_where(where), m_power(std::move(power))
{
    QObject::connect(&m_timer, &Timer::timeout, &m_timer, [this] { tell(); });
}

void PowerReport::carryOut(
    const VelkFrame &command, const std::function<void(const QString &)> &report)
{
    if (command.dimension() != u"#1200#1")
        return;
    m_report = report;
    const int minutes = command.value(0).toInt();
    m_end = Clock::monotonic() + minutes * 60'000LL;
    m_timer.start(Interval);
    tell();
}

void PowerReport::tell()
{
    if (Clock::monotonic() < m_end) {
        m_report(u"*#18*%1*113*%2##"_s.arg(m_where, QString::number(m_power())));
        return;
    }
    m_timer.stop();
    m_report(u"*#18*%1*1200#1*0##"_s.arg(m_where));
}
