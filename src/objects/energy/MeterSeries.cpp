#include "objects/energy/MeterSeries.h"

#include "toolkit/Numbers.h"

double measured(QStringView field)
{
    const double value = LeadingNumber(field);
    return value == 4294967295.0 ? 0 : value;
}

std::optional<double> MeterSeries::take(const VelkFrame &frame, const Form &form)
{
    if (form.bytesPerValue > 0)
        return takeBytes(frame, form);
    bool isNumber = false;
    const int index = frame.value(0).toInt(&isNumber);
    if (!isNumber || index < 0 || index > std::max(form.count, form.total)
        || frame.value(1).isEmpty())
        return {};
    const double value = measured(frame.value(1));
    m_values[size_t(index)] = value;
    return form.total > 0 && index == form.total ? std::optional(value) : std::nullopt;
}

/// The first frame brings two bytes of the stream, every other one three.
std::optional<double> MeterSeries::takeBytes(const VelkFrame &frame, const Form &form)
{
    const int packet = frame.value(0).toInt();
    if (packet < 1 || packet > int(m_bytes.size()))
        return {};
    const int first = packet == 1 ? 0 : 3 * packet - 4;
    const int end = std::min(packet == 1 ? 2 : first + 3, form.bytes);
    if (first >= end || frame.value(end - first).isEmpty())
        return {};
    for (int byte = first; byte < end; ++byte) {
        m_bytes[size_t(byte)] = quint8(std::clamp(frame.value(1 + byte - first).toInt(), 0, 255));
        m_arrived.set(size_t(byte));
    }

    const int size = form.bytesPerValue;
    for (int index = 1; index <= form.count; ++index)
        m_values[size_t(index)] = number(size == 1 ? index : size * (index - 1), size);
    if (form.total == 0 || end <= form.total)
        return {};
    const double total = number(form.total, form.bytes - form.total);
    return total < 0 ? std::nullopt : std::optional(total);
}

/// -1 while a byte is missing. The highest number of so many bytes means that there is no data.
double MeterSeries::number(int firstByte, int count) const
{
    quint64 value = 0;
    for (int byte = firstByte; byte < firstByte + count; ++byte) {
        if (!m_arrived.test(size_t(byte)))
            return -1;
        value = value << 8 | m_bytes[size_t(byte)];
    }
    return value == (quint64(1) << (8 * count)) - 1 ? 0 : double(value);
}
