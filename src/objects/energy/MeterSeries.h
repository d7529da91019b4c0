#pragma once

#include "common/VelkFrame.h"

#include <array>
#include <bitset>
#include <optional>

/// A row of measured values that a meter sends in many frames. They may come in any order and more
/// than once.
class MeterSeries
{
public:
    /// How the frames of a dimension carry the values.
    struct Form
    {
        int count;             ///< The values are numbered up to this one.
        int bytesPerValue = 0; ///< 0: a number in each frame; else all are one stream of bytes.
        int total = 0;         ///< Number or first byte of what stands behind them; 0 for nothing.
        int bytes = 0;         ///< Length of the stream.
    };

    MeterSeries() { m_values.fill(-1); }

    /// -1 for what has not arrived, or only in part.
    double operator[](int index) const { return m_values[size_t(index)]; }
    bool isEmpty() const { return std::ranges::max(m_values) < 0; }

    /// Gives the total or the average of the values when the frame tells it.
    std::optional<double> take(const VelkFrame &frame, const Form &form);

private:
    std::optional<double> takeBytes(const VelkFrame &frame, const Form &form);
    double number(int firstByte, int count) const;

    std::array<double, 32> m_values;
    std::array<quint8, 64> m_bytes = {};
    std::bitset<64> m_arrived; ///< The bytes that are there.
};

/// 0 for the highest number of 32 bits, by which meters say that they have no data.
double measured(QStringView field);
