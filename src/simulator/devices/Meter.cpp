#include "simulator/DeviceKind.h"
#include "simulator/PowerReport.h"

#include <QMap>

using namespace Qt::StringLiterals;

namespace {

/// What a household uses in each hour of a day and in each month of a year, in percent.
constexpr int hours[] = {40, 35, 30, 30, 35, 50, 100, 150, 130, 100, 90, 110, 140, 120, 90, 80, 90,
    130, 190, 210, 190, 140, 80, 40};
constexpr int months[] = {130, 125, 110, 95, 85, 80, 75, 75, 85, 100, 115, 125};

/// A meter and all that it has counted: "meter 12 power=1500" uses 1500 W, or 1500 of another unit
/// an hour, on average.
class Meter : public Device
{
public:
    explicit Meter(DeviceSettings &settings)
        : m_address(u'5' + settings.address()), m_power(settings.takeNumber(u"power"_s, 1500)),
          m_powerReport(m_address, [this] { return presentPower(); })
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.where() != m_address)
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1018")
            return {diagnosis(request, m_address, "78", "0003")};
        const std::optional<int> value = reading(dimension.split(u'#'));
        return value ? QStringList(frame("#18", m_address, dimension, *value)) : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() != m_address)
            return;
        m_powerReport.carryOut(command, report);
        const auto series = AllSeries.constFind(command.whatPiece(0).toInt());
        if (series == AllSeries.cend())
            return;
        // The period asked for ("#3#10", the tenth of March) comes back with the answer.
        const QString period = command.what().mid(command.whatPiece(0).size()).toString();
        const QString dimension = QString::number(series->dimension) + period;
        const QList<int> values =
            counted(series->content, command.whatPiece(1).toInt(), command.whatPiece(2).toInt());
        if (series->bytesPerValue == 0)
            reportValues(dimension, values);
        else
            reportBytes(dimension, *series, values);
    }

    bool changeByItself() override
    {
        ++m_changes;
        report(frame("#18", m_address, 113, presentPower()));
        return true;
    }

private:
    enum Content { HoursOfDay, HoursOfMonth, DaysOfMonth, DaysOfOldMonth };
    struct Series
    {
        int dimension;
        Content content;
        int bytesPerValue; ///< 0: a value in each frame; else the values are one stream of bytes.
        int totalBytes;    ///< Room for the total or the average behind the values.
    };
    /// By the command that asks for them.
    static inline const QMap<int, Series> AllSeries = {{52, {56, HoursOfDay, 1, 2}},
        {53, {57, HoursOfMonth, 2, 4}}, {56, {510, DaysOfMonth, 2, 0}},
        {57, {511, HoursOfDay, 0, 0}}, {58, {512, HoursOfMonth, 0, 0}},
        {59, {513, DaysOfMonth, 0, 0}}, {510, {514, DaysOfOldMonth, 0, 0}}};

    int presentPower() const { return m_power * (60 + (40 + m_changes * 37) % 80) / 100; }

    // What has been counted

    /// In an hour, from 1. One that hasn't passed yet has nothing, nor has the one that clocks
    /// leave out in spring.
    int used(const QDate &day, int hour) const
    {
        const QDateTime begin(day, QTime(hour - 1, 0));
        if (!begin.isValid() || begin.time().hour() != hour - 1
            || begin.addSecs(3600) > Clock::now())
            return 0;
        const int ofDay = int(80 + day.toJulianDay() * 17 % 41);
        return int(std::lround(
            m_power * hours[hour - 1] / 100.0 * months[day.month() - 1] / 100.0 * ofDay / 100.0));
    }
    int used(const QDate &day) const
    {
        int sum = 0;
        for (int hour = 1; hour <= 24; ++hour)
            sum += used(day, hour);
        return sum;
    }
    int usedInMonth(const QDate &first) const
    {
        int sum = 0;
        for (int day = 0; day < first.daysInMonth(); ++day)
            sum += used(first.addDays(day));
        return sum;
    }

    /// The last day with this date that has begun.
    static QDate lastOne(int month, int day)
    {
        const QDate today = Clock::now().date();
        for (int year = today.year(); year > today.year() - 8; --year) {
            if (const QDate date(year, month, day); date.isValid() && date <= today)
                return date;
        }
        return {};
    }

    /// Present values and totals, by dimension: "54" today, "53" this month, "52#26#3" a month.
    std::optional<int> reading(const QStringList &dimension) const
    {
        const QDate today = Clock::now().date();
        const QDate month(2000 + dimension.value(1).toInt(), dimension.value(2).toInt(), 1);
        switch (dimension[0].toInt()) {
        case 54:
            return used(today);
        case 53:
            return usedInMonth({today.year(), today.month(), 1});
        case 52:
            return month.isValid() ? std::optional(usedInMonth(month)) : std::nullopt;
        case 113:
        case 1130:
        case 1132:
        case 1134:
            return presentPower();
        default:
            return {};
        }
    }

    /// The values of a series, behind them the total of a day or the average day of a month.
    QList<int> counted(Content content, int month, int day) const
    {
        QDate date = lastOne(month, content == HoursOfDay ? day : 1);
        if (!date.isValid())
            return {};
        QList<int> values;
        if (content == HoursOfDay) {
            for (int hour = 1; hour <= 24; ++hour)
                values.append(used(date, hour));
            return values << used(date);
        }
        if (content == DaysOfOldMonth)
            date = date.addYears(-1);
        const qint64 days =
            std::min<qint64>(date.daysInMonth(), date.daysTo(Clock::now().date()) + 1);
        if (content == HoursOfMonth) {
            for (int hour = 1; hour <= 24; ++hour) {
                qint64 sum = 0;
                for (qint64 each = 0; each < days; ++each)
                    sum += used(date.addDays(each), hour);
                values.append(int(sum / days));
            }
            return values << int(usedInMonth(date) / days);
        }
        for (int each = 0; each < 31; ++each)
            values.append(each < days ? used(date.addDays(each)) : 0);
        return values;
    }

    // How it is told

    void reportValues(const QString &dimension, const QList<int> &values)
    {
        for (int index = 0; index < values.size(); ++index)
            report(frame("#18", m_address, dimension, index + 1, values[index]));
    }

    /// The first frame carries two bytes, every other one three.
    void reportBytes(const QString &dimension, const Series &series, QList<int> values)
    {
        QList<int> bytes;
        const auto append = [&](int value, int size) {
            const qint64 most =
                (qint64(1) << (8 * size)) - 2; // One more says that there is no data.
            for (int shift = 8 * (size - 1); shift >= 0; shift -= 8)
                bytes.append(int(std::min<qint64>(value, most) >> shift & 0xFF));
        };
        const int total = series.totalBytes > 0 && !values.isEmpty() ? values.takeLast() : 0;
        if (series.bytesPerValue == 1)
            bytes.append(0); // The hours count from 1.
        for (const int value : std::as_const(values))
            append(value, series.bytesPerValue);
        append(total, series.totalBytes);

        report(frame("#18", m_address, dimension, 1, bytes.value(0), bytes.value(1), 0));
        for (int first = 2, packet = 2; first < bytes.size(); first += 3, ++packet)
            report(frame("#18", m_address, dimension, packet, bytes.value(first),
                bytes.value(first + 1), bytes.value(first + 2)));
    }

    const QString m_address;
    const int m_power;
    int m_changes = 0;
    PowerReport m_powerReport;
};

const DeviceKind::Entry<Meter> entry("meter", {18});

} // namespace
