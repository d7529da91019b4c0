#include "consoles/energy/EnergyPeriod.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

namespace {

QDate firstOfMonth(const QDate &date)
{
    return date.addDays(1 - date.day());
}

} // namespace

void EnergyPeriod::setView(Contaimpulsi::View view)
{
    m_view = view;
    m_date = Clock::now().date();
}

bool EnergyPeriod::setDate(const QDate &date)
{
    const QDate today = Clock::now().date();
    const QDate thisMonth = firstOfMonth(today);
    const bool isKnown = m_view == Contaimpulsi::DayView
        ? date <= today && date >= thisMonth.addMonths(1 - m_months)
        : m_view == Contaimpulsi::MonthView && firstOfMonth(date) <= thisMonth
            && firstOfMonth(date) >= thisMonth.addMonths(-m_months);
    if (isKnown)
        m_date = date;
    return isKnown;
}

void EnergyPeriod::step(int periods)
{
    setDate(m_view == Contaimpulsi::DayView ? m_date.addDays(periods) : m_date.addMonths(periods));
}

QString EnergyPeriod::text() const
{
    if (m_view == Contaimpulsi::YearView)
        return GetLangString(2236);
    return screenDate(
        m_date.startOfDay(), m_view == Contaimpulsi::DayView ? u"dd/MM/yy"_s : u"MM/yy"_s);
}
