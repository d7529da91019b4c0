#pragma once

#include "toolkit/SkinnedControl.h"

#include <QFont>

/// How a chart draws an axis, its labels and the lines across the plot that belong to them.
struct ChartAxis
{
    Q_GADGET
    Q_PROPERTY(int Color MEMBER Color)
    Q_PROPERTY(int Width MEMBER Width)
    Q_PROPERTY(int GridColor MEMBER GridColor)
    Q_PROPERTY(int GridWidth MEMBER GridWidth)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)
    Q_PROPERTY(QFont Font MEMBER Font)
    Q_PROPERTY(QString Format MEMBER Format)

public:
    int Color = 0x8D8176;
    int Width = 1;
    int GridColor = 0xE6E0DA;
    int GridWidth = 0; ///< 0: no lines.
    int ForeColor = 0x5C4E42;
    QFont Font = {};     ///< What it leaves open comes from the chart.
    QString Format = {}; ///< "0.00" for two decimals; empty for as many as the labels need.

    bool operator==(const ChartAxis &) const = default;
    QFont font(const QWidget &chart) const { return Font.resolve(chart.font()); }
};

/// One row of bars with a title, two axes and the value of each bar as its tooltip. The upright
/// axis begins at 0.
class BarChart : public SkinnedControl
{
    Q_OBJECT
    Q_PROPERTY(QFont Font READ font WRITE setFont)
    Q_PROPERTY(int TitleForeColor MEMBER TitleForeColor)
    Q_PROPERTY(QFont TitleFont MEMBER TitleFont)
    Q_PROPERTY(int PlotBackColor MEMBER PlotBackColor)
    Q_PROPERTY(int BarColor MEMBER BarColor)
    Q_PROPERTY(int EdgeColor MEMBER EdgeColor)
    Q_PROPERTY(int EdgeWidth MEMBER EdgeWidth)
    Q_PROPERTY(ChartAxis AxisX MEMBER AxisX)
    Q_PROPERTY(ChartAxis AxisY MEMBER AxisY)

public:
    struct Bar
    {
        QString label;
        double value = 0;
        QString text = {}; ///< The value as people read it.

        bool operator==(const Bar &) const = default;
    };
    struct Data
    {
        QString title;
        QString across;  ///< What the bars stand for: "Hours".
        QString upright; ///< The unit of their values.
        QList<Bar> bars;

        bool operator==(const Data &) const = default;
    };

    using SkinnedControl::SkinnedControl;

    const Data &data() const { return m_data; }
    /// Paints anew only when something differs.
    void setData(const Data &data);

    /// A round number, five times of which leave room for the greatest value.
    static double step(double greatest);

    QSize sizeHint() const override { return {400, 200}; }

    int TitleForeColor = 0x46382B;
    QFont TitleFont;
    int PlotBackColor = 0xFFFFFF;
    int BarColor = 0xE07F2F;
    int EdgeColor = 0x8A5A20;
    int EdgeWidth = 0;
    ChartAxis AxisX;
    ChartAxis AxisY{.Color = 0xE6E0DA, .GridWidth = 1};

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    double greatest() const;
    /// Where the bars stand, between the titles and labels.
    QRectF plot() const;
    /// The room of a bar, from the axis to the top.
    QRectF slot(const QRectF &plot, qsizetype bar) const;
    QString label(double value) const;

    void paintTitles(QPainter &painter, const QRectF &plot) const;
    void paintAxisY(QPainter &painter, const QRectF &plot) const;
    void paintAxisX(QPainter &painter, const QRectF &plot) const;
    void paintBars(QPainter &painter, const QRectF &plot) const;

    Data m_data;
};
