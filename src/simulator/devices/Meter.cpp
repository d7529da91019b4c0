#include "simulator/DeviceKind.h"
#include "simulator/PowerReport.h"

#include <QMap>

using namespace Qt::StringLiterals;

namespace {

/// An energy meter: "meter 12 power=1500".
class Meter : public Device
{
public:
    explicit Meter(DeviceSettings &settings)
        : m_address(u'5' + settings.address()), m_power(settings.takeNumber(u"power"_s, 1500)),
          m_powerReport(m_address, [this] { return m_power; })
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.where() != m_address)
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1018")
            return {diagnosis(request, m_address, "78", "0003")};
        const int value = readings().value(dimension.section(u'#', 0, 0).toInt(), -1);
        return value < 0 ? QStringList() : QStringList(frame("#18", m_address, dimension, value));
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
        if (series->bytesPerValue == 0)
            reportValues(dimension, *series);
        else
            reportBytes(dimension, *series);
    }

    bool changeByItself() override
    {
        m_power = (m_power + 137) % 6000;
        report(frame("#18", m_address, 113, m_power));
        return true;
    }

private:
    struct Series
    {
        int dimension;
        int count;
        int bytesPerValue; ///< 0: a value in each frame; else the values are one stream of bytes.
        int totalBytes;    ///< Room for the total or the average behind the values.
    };
    /// By the command that asks for them.
    static inline const QMap<int, Series> AllSeries = {{52, {56, 24, 1, 2}}, {53, {57, 24, 2, 4}},
        {56, {510, 31, 2, 0}}, {57, {511, 24, 0, 1}}, {58, {512, 24, 0, 1}}, {59, {513, 31, 0, 0}},
        {510, {514, 31, 0, 0}}};

    /// Today's, this month's and a month's consumption, and the present values, by dimension.
    QMap<int, int> readings() const
    {
        return {{54, m_power * 2}, {53, m_power * 60}, {52, m_power * 55}, {113, m_power},
            {1130, m_power / 6}, {1132, m_power / 6}, {1134, m_power / 6}};
    }

    int valueAt(int index) const { return m_power / 100 + index % 7; }

    int total(int count) const
    {
        int sum = 0;
        for (int index = 1; index <= count; ++index)
            sum += valueAt(index);
        return sum;
    }

    void reportValues(const QString &dimension, const Series &series)
    {
        for (int index = 1; index <= series.count; ++index)
            report(frame("#18", m_address, dimension, index, valueAt(index)));
        if (series.totalBytes > 0)
            report(frame("#18", m_address, dimension, series.count + 1, total(series.count)));
    }

    /// The first frame carries two bytes, every other one three.
    void reportBytes(const QString &dimension, const Series &series)
    {
        QList<int> bytes;
        const auto append = [&](int value, int size) {
            for (int shift = 8 * (size - 1); shift >= 0; shift -= 8)
                bytes.append(value >> shift & 0xFF);
        };
        if (series.bytesPerValue == 1)
            bytes.append(0); // The hours count from 1.
        for (int index = 1; index <= series.count; ++index)
            append(valueAt(index), series.bytesPerValue);
        append(total(series.count), series.totalBytes);

        report(frame("#18", m_address, dimension, 1, bytes.value(0), bytes.value(1), 0));
        for (int first = 2, packet = 2; first < bytes.size(); first += 3, ++packet)
            report(frame("#18", m_address, dimension, packet, bytes.value(first),
                bytes.value(first + 1), bytes.value(first + 2)));
    }

    const QString m_address;
    int m_power;
    PowerReport m_powerReport;
};

const DeviceKind::Entry<Meter> entry("meter", {18});

} // namespace
