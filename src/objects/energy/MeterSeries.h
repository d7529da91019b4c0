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

    /// 0 for what has not arrived.
    double operator[](int index) const { return m_values[size_t(index)]; }
    void set(int index, double value)
    {
        m_values[size_t(index)] = value;
        m_isEmpty = false;
    }
    bool isEmpty() const { return m_isEmpty; }

    /// Gives the total or the average of the values when the frame tells it.
    std::optional<double> take(const VelkFrame &frame, const Form &form);

private:
    std::optional<double> takeBytes(const VelkFrame &frame, const Form &form);
    double number(int firstByte, int count) const;

    std::array<double, 32> m_values = {};
    bool m_isEmpty = true;
    std::array<quint8, 64> m_bytes = {};
    std::bitset<64> m_arrived; ///< The bytes that are there.
};

/// 0 for the highest number of 32 bits, by which meters say that they have no data.
double measured(QStringView field);
