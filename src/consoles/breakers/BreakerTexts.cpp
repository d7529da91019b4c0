/*
 * Turns the reported readings of a breaker into rows of translated texts, led by a row of
 * headings. Tables say which caption, reading and texts make a row and which type of breaker has
 * it, so a further row is a further entry. A reading below 0 counts as unknown and becomes
 * question marks, whatever the table.
 */
#include "consoles/breakers/BreakerTexts.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "objects/energy/StopGo.h"

#include <QLocale>

using namespace Qt::StringLiterals;

namespace {

using Readings = StopGo::Readings;

const QString unknown = u"??"_s;

/// The functions of a breaker and its voltages. What only one type has names it.
constexpr struct
{
    int caption;
    int bit;
    int whenSet;
    int whenClear;
    // 0 gives the row to every type.
    int type = 0;
} states[] = {
    {2104, StopGo::ReclosingOff, 2139, 2140},
    {2121, StopGo::SelfTestOff, 2139, 2140, StopGo::SelfTesting},
    {2133, StopGo::CheckOff, 2139, 2140, StopGo::Adjustable},
    {2105, StopGo::NoOutput, 2141, 2142},
    {2106, StopGo::NoInput, 2141, 2142},
};

constexpr struct
{
    StopGo::StatusBit bit;
    int text;
} causes[] = {
    {StopGo::ShortCircuit, 2136}, {StopGo::EarthFault, 2137}, {StopGo::OverVoltage, 2138}};

constexpr struct
{
    int caption;
    int Readings::*counter;
    int type = 0;
} counters[] = {
    {2111, &Readings::Counter_Resetting},
    {2112, &Readings::Counter_Opening},
    {2113, &Readings::Counter_CtoCto},
    {2114, &Readings::Counter_Earth},
    {2115, &Readings::Counter_Vmax, StopGo::Adjustable},
    {2116, &Readings::Counter_Lock},
    {2121, &Readings::Counter_Autotest, StopGo::SelfTesting},
};

/// Beyond what the breaker can measure it tells the least or the greatest number.
struct Resistance
{
    int caption;
    int Readings::*reading;
    // Units per step of the reading: 25 becomes 2.5 with 0.1 and 250 with 10.
    double scale;
    int text;
    int whenLeast;
    int whenGreatest;
};
constexpr Resistance resistances[] = {
    {2120, &Readings::ValRshc, 0.1, 2145, 2277, 2278},
    {2119, &Readings::ValRinsul, 10, 2279, 2281, 2280},
};

QString causeOf(int status)
{
    // The first match wins, so with several bits set the order of causes decides: a short circuit
    // comes before an earth fault.
    const auto *const cause =
        std::ranges::find_if(causes, [status](const auto &each) { return status & each.bit; });
    return cause == std::end(causes) ? QString() : GetLangString(cause->text);
}

QString measured(const Resistance &resistance, int value)
{
    constexpr int greatest = 255;
    if (value < 0)
        return unknown;
    if (value == 0 || value == greatest)
        return GetLangString(value == 0 ? resistance.whenLeast : resistance.whenGreatest);
    return GetLangString(resistance.text).arg(QLocale().toString(value * resistance.scale));
}

} // namespace

QString nameOf(const StopGo &breaker)
{
    // A breaker without a label goes by text 2100 and its number.
    return breaker.Etichetta.isEmpty()
        ? GetLangString(2100) + u' ' + QString::number(breaker.number())
        : breaker.Etichetta;
}

QList<QStringList> stateTexts(const StopGo &breaker)
{
    const int status = breaker.reported().StatusDevice;
    // Tested for its sign first, since in a negative number such as -1 the bits of the mask are
    // set and would tell of an open breaker.
    const bool isOpen = status >= 0 && (status & StopGo::Open);
    QList<QStringList> rows{{GetLangString(2099), GetLangString(2107), GetLangString(2108)}};
    rows.append({GetLangString(2099), status < 0 ? unknown : GetLangString(isOpen ? 2134 : 2135),
        isOpen ? causeOf(status) : QString()});
    for (const auto &state : states) {
        if (state.type != 0 && state.type != breaker.type())
            continue;
        // With an unknown status this choice means nothing; the next line puts question marks in
        // its place.
        const int text = status & state.bit ? state.whenSet : state.whenClear;
        rows.append({GetLangString(state.caption), status < 0 ? unknown : GetLangString(text), {}});
    }
    return rows;
}

QList<QStringList> counterTexts(const StopGo &breaker)
{
    QList<QStringList> rows{{GetLangString(2109), GetLangString(2110)}};
    for (const auto &row : counters) {
        const int count = breaker.reported().*row.counter;
        // Counters of another type are left out, while unknown ones keep their row.
        if (row.type == 0 || row.type == breaker.type())
            rows.append({GetLangString(row.caption), count < 0 ? unknown : QString::number(count)});
    }
    return rows;
}

QList<QStringList> resistanceTexts(const StopGo &breaker)
{
    QList<QStringList> rows{{GetLangString(2117), GetLangString(2118)}};
    // Both rows appear for every type of breaker.
    for (const Resistance &row : resistances)
        rows.append({GetLangString(row.caption), measured(row, breaker.reported().*row.reading)});
    return rows;
}

QString informationDate(const StopGo &breaker)
{
    const QDateTime asked = breaker.reported().DatetimeInfoUpdate;
    // Both arguments are given here too, or the text would keep its place markers.
    if (!asked.isValid())
        return GetLangString(2130).arg(unknown, unknown);
    return GetLangString(2130).arg(
        screenTime(asked.time()), QLocale().toString(asked.date(), QLocale::ShortFormat));
}
