#pragma once

#include "toolkit/HeldButton.h"

class ConsoleFace;

/// Numbers that the operator sets with two buttons each: a date, a time, a temperature. A button
/// that is held goes on by itself. The numbers are kept here; the texts only show them.
class Adjusters : public QObject
{
    Q_OBJECT

public:
    static constexpr int InvalidTime = 1534; ///< Text: no such date, or none that can be set.

    struct Row
    {
        int label; ///< Code of the text, by which the number is known.
        int up;
        int down;
        double least;
        double greatest;
        int name; ///< Text for the tooltips of its buttons.
        double step = 1;
        bool wraps = true;                       ///< After the greatest comes the least.
        bool repeats = true;                     ///< While it is held.
        bool atRelease = false;                  ///< A tap counts when it ends, the others at once.
        QString (*text)(double value) = nullptr; ///< Else the plain number.
    };

    /// The pace of a button that is held, in milliseconds.
    Adjusters(ConsoleFace &face, const QList<Row> &rows, int pace = 100);

    enum Part { Day, Month, Year, Hour, Minute };
    /// A part of a date or a time, in two digits: "07".
    static Row part(Part part, int label, int up, int down);

    double value(int label) const { return m_values.value(label); }
    /// Moved into the range. Raises no signal.
    void setValue(int label, double value);
    /// For a range that changes, as the days of a month do.
    void setRange(int label, double least, double greatest);
    /// Writes all texts, as after LoadSkin().
    void show() const;

signals:
    /// The operator has set it.
    void changed(int label, double value);

private:
    void press(int code);
    void release();
    void step();
    void show(const Row &row) const;
    Row *rowOf(int label);

    ConsoleFace &m_face;
    QList<Row> m_rows;
    QHash<int, double> m_values; ///< By label.
    HeldButton m_held;
    int m_button = 0;     ///< The one that is held.
    bool m_isTap = false; ///< Its step is still to come.
};
