#include "objects/energy/MeterHistory.h"

#include "toolkit/Clock.h"
#include "toolkit/Numbers.h"

namespace {

QDate today()
{
    return Clock::now().date();
}

QDate firstOfMonth(const QDate &date)
{
    return {date.year(), date.month(), 1};
}

/// How many days or months of the same name have begun since.
int yearsSince(const QDate &date)
{
    const int years = today().year() - date.year();
    return today().addYears(-years) < date ? years - 1 : years;
}

/// Keeps when the first answer came, since a later one makes no other value newer. What was over
/// can't change any more, and is as new as its last answer.
void noteAnswer(auto &period)
{
    if (period.wasOver || !period.DateUpdate.isValid())
        period.DateUpdate = Clock::now();
}

enum Row { HoursOfDay, HoursOfMonth, DaysOfMonth };

constexpr struct
{
    int dimension;
    Row row;
    MeterSeries::Form form;
    int oldest = 0; ///< How many years ago it may have been: frames name no year.
} rows[] = {
    {56, HoursOfDay, {.count = 24, .bytesPerValue = 1, .total = 25, .bytes = 27}},
    {511, HoursOfDay, {.count = 24, .total = 25}},
    {57, HoursOfMonth, {.count = 24, .bytesPerValue = 2, .total = 48, .bytes = 52}},
    {512, HoursOfMonth, {.count = 24, .total = 25}},
    {510, DaysOfMonth, {.count = 31, .bytesPerValue = 2, .bytes = 62}},
    {513, DaysOfMonth, {.count = 31}, 1},
    {514, DaysOfMonth, {.count = 31}, 1},
};

} // namespace

void MeterHistory::beginDay(const QDate &date)
{
    const double present = date == today() ? day.V_Ist : -1;
    if (day.date != date || !day.wasOver)
        day = {.date = date, .wasOver = date < today()};
    day.V_Ist = present;
}

void MeterHistory::beginMonth(const QDate &date)
{
    const QDate first = firstOfMonth(date);
    if (month.date != first || !month.wasOver)
        month = {.date = first, .wasOver = first < firstOfMonth(today())};
    day.V_Ist = -1;
}

void MeterHistory::beginYear(const QDate &date)
{
    const QDate newest = firstOfMonth(date);
    if (year.newest != newest)
        year = {.newest = newest};
    year.DataPoints.remove(newest.month()); // It goes on.
    day.V_Ist = -1;
}

void MeterHistory::take(const VelkFrame &frame, bool isEnergy)
{
    if (frame.value(0).isEmpty())
        return;
    const QList<QStringView> pieces = frame.pieces(3);
    switch (pieces[0].toInt()) {
    case 113:
    case 1130:
    case 1132:
    case 1134:
        day.V_Ist = LeadingNumber(frame.value(0));
        break;
    case 54:
        if (day.date == today()) {
            day.V_Tot = measured(frame.value(0));
            noteAnswer(day);
        }
        break;
    case 53:
        takeMonth(firstOfMonth(today()), measured(frame.value(0)), isEnergy);
        break;
    case 52:
        takeMonth({2000 + pieces.value(1).toShort(), pieces.value(2).toInt(), 1},
            measured(frame.value(0)), isEnergy);
        break;
    default:
        takeSeries(frame);
    }
}

void MeterHistory::takeMonth(const QDate &date, double total, bool isEnergy)
{
    if (!date.isValid())
        return;
    if (date == month.date) {
        month.V_Tot = total;
        noteAnswer(month);
        if (!isEnergy && date == firstOfMonth(today()))
            month.V_Med = total / today().day();
        else if (yearsSince(date) > 0) // The meter tells only that of a newer month.
            month.V_Med = total / date.daysInMonth();
    }
    if (year.newest.isValid() && date <= year.newest && date > year.newest.addMonths(-12)) {
        year.DataPoints.insert(date.month(), total);
        if (date == year.newest || !year.DateUpdate.isValid()) // The others are over.
            year.DateUpdate = Clock::now();
    }
}

void MeterHistory::takeSeries(const VelkFrame &frame)
{
    // "56#3#10": a dimension, the month, perhaps the day.
    const QList<QStringView> pieces = frame.pieces(3);
    const int dimension = pieces[0].toInt();
    const auto *found =
        std::ranges::find_if(rows, [&](const auto &row) { return row.dimension == dimension; });
    if (found == std::end(rows))
        return;
    const QDate asked = found->row == HoursOfDay ? day.date : month.date;
    if (!asked.isValid() || yearsSince(asked) > found->oldest
        || pieces.value(1).toInt() != asked.month()
        || (found->row == HoursOfDay && pieces.value(2).toInt() != asked.day()))
        return;

    MeterSeries &series = found->row == HoursOfDay ? day.DataPoints
        : found->row == HoursOfMonth               ? month.DataPointsbyH
                                                   : month.DataPointsbyD;
    const std::optional<double> total = series.take(frame, found->form);
    if (!series.isEmpty())
        found->row == HoursOfDay ? noteAnswer(day) : noteAnswer(month);
    if (!total)
        return;
    // A day that isn't over has its total by itself, and a stream the average of whole months only.
    if (found->row == HoursOfDay && asked != today())
        day.V_Tot = *total;
    else if (found->row == HoursOfMonth
        && (found->form.bytesPerValue == 0 || asked != firstOfMonth(today())))
        month.V_Med = *total;
}
