#include "toolkit/BarChart.h"

#include "toolkit/FittingFont.h"
#include "toolkit/PlainToolTip.h"

#include <QHelpEvent>
#include <QLocale>
#include <QPainter>
#include <QToolTip>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int Steps = 5;
constexpr int Gap = 4;
constexpr int MostDecimals = 6;
/// On 32-bit PCs 0.003 / 5 is more than 0.0006 otherwise.
constexpr double Tolerance = 1 + 1e-9;
constexpr qsizetype MostLabels = 12; ///< With more bars every second one has a label.

} // namespace

void BarChart::setData(const Data &data)
{
    if (data == m_data)
        return;
    m_data = data;
    setAccessibleName(data.title);
    update();
}

double BarChart::step(double greatest)
{
    if (!(greatest > 0) || !std::isfinite(greatest))
        return 1.0 / Steps;
    const double least = greatest / Steps;
    const double ten = std::pow(10, std::floor(std::log10(least)));
    for (const double round : {1.0, 1.5, 2.0, 2.5, 3.0, 4.0, 5.0, 6.0, 8.0}) {
        if (least <= round * ten * Tolerance)
            return round * ten;
    }
    return 10 * ten;
}

double BarChart::greatest() const
{
    double greatest = 0;
    for (const Bar &bar : m_data.bars)
        greatest = std::max(greatest, bar.value);
    return greatest;
}

QString BarChart::label(double value) const
{
    QString pattern = AxisY.Format;
    if (pattern.isEmpty()) {
        pattern = QString::number(step(greatest()), 'f', MostDecimals);
        while (pattern.endsWith(u'0'))
            pattern.chop(1);
    }
    const auto decimals = int(pattern.section(u'.', 1).size());
    return QLocale().toString(value, 'f', std::min(decimals, MostDecimals));
}

QRectF BarChart::plot() const
{
    const QFontMetrics across(AxisX.font(*this));
    const QFontMetrics upright(AxisY.font(*this));
    const double widest = upright.horizontalAdvance(label(Steps * step(greatest())));
    const int title = QFontMetrics(TitleFont.resolve(font())).height();
    return QRectF(rect()).adjusted(
        widest + 2 * Gap, title + upright.height() / 2.0 + Gap, -Gap, -2 * across.height() - Gap);
}

QRectF BarChart::slot(const QRectF &plot, qsizetype bar) const
{
    const double width = plot.width() / double(m_data.bars.size());
    return {plot.left() + width * double(bar), plot.top(), width, plot.height()};
}

void BarChart::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    const QRectF plot = this->plot();
    painter.fillRect(plot, toColour(PlotBackColor));
    paintTitles(painter, plot);
    paintAxisY(painter, plot);
    if (!m_data.bars.isEmpty()) {
        paintAxisX(painter, plot);
        paintBars(painter, plot);
    }
}

void BarChart::paintTitles(QPainter &painter, const QRectF &plot) const
{
    const int unit = QFontMetrics(AxisY.font(*this)).horizontalAdvance(m_data.upright) + Gap;
    QFont fitting = TitleFont.resolve(font());
    FitFont(fitting, [&](const QFont &tried) {
        return QFontMetrics(tried).horizontalAdvance(m_data.title) <= width() - 2 * unit;
    });
    painter.setFont(fitting);
    painter.setPen(toColour(TitleForeColor));
    painter.drawText(rect(), Qt::AlignTop | Qt::AlignHCenter, m_data.title);
    painter.setFont(AxisY.font(*this));
    painter.setPen(toColour(AxisY.ForeColor));
    painter.drawText(rect(), Qt::AlignTop | Qt::AlignLeft, m_data.upright);
    painter.setFont(AxisX.font(*this));
    painter.setPen(toColour(AxisX.ForeColor));
    painter.drawText(QRectF(plot.left(), plot.bottom(), plot.width(), height() - plot.bottom()),
        Qt::AlignBottom | Qt::AlignHCenter, m_data.across);
}

void BarChart::paintAxisY(QPainter &painter, const QRectF &plot) const
{
    const double step = BarChart::step(greatest());
    const double half = QFontMetricsF(AxisY.font(*this)).height() / 2;
    painter.setFont(AxisY.font(*this));
    for (int i = 0; i <= Steps; ++i) {
        const double y = std::round(plot.bottom() - plot.height() * i / Steps);
        if (i > 0 && AxisY.GridWidth > 0) {
            painter.setPen(QPen(toColour(AxisY.GridColor), AxisY.GridWidth));
            painter.drawLine(QPointF(plot.left(), y), QPointF(plot.right(), y));
        }
        painter.setPen(toColour(AxisY.ForeColor));
        painter.drawText(QRectF(0, y - half, plot.left() - Gap, 2 * half),
            Qt::AlignRight | Qt::AlignVCenter, label(i * step));
    }
    painter.setPen(QPen(toColour(AxisY.Color), AxisY.Width));
    painter.drawLine(plot.topLeft(), plot.bottomLeft());
}

void BarChart::paintAxisX(QPainter &painter, const QRectF &plot) const
{
    for (qsizetype i = 0; AxisX.GridWidth > 0 && i < m_data.bars.size(); ++i) {
        const double x = std::round(slot(plot, i).center().x());
        painter.setPen(QPen(toColour(AxisX.GridColor), AxisX.GridWidth));
        painter.drawLine(QPointF(x, plot.top()), QPointF(x, plot.bottom()));
    }
    painter.setPen(QPen(toColour(AxisX.Color), AxisX.Width));
    painter.drawLine(plot.bottomLeft(), plot.bottomRight());
    painter.setFont(AxisX.font(*this));
    painter.setPen(toColour(AxisX.ForeColor));
    const qsizetype every = m_data.bars.size() > MostLabels ? 2 : 1;
    for (qsizetype i = 0; i < m_data.bars.size(); i += every) {
        const QRectF under(
            slot(plot, i).left(), plot.bottom() + Gap / 2.0, slot(plot, i).width(), 1);
        painter.drawText(
            under, Qt::AlignTop | Qt::AlignHCenter | Qt::TextDontClip, m_data.bars[i].label);
    }
}

void BarChart::paintBars(QPainter &painter, const QRectF &plot) const
{
    const double top = Steps * step(greatest());
    painter.setPen(EdgeWidth > 0 ? QPen(toColour(EdgeColor), EdgeWidth) : QPen(Qt::NoPen));
    painter.setBrush(toColour(BarColor));
    for (qsizetype i = 0; i < m_data.bars.size(); ++i) {
        QRectF bar = slot(plot, i);
        bar.adjust(bar.width() * 0.15, 0, -bar.width() * 0.15, 0);
        bar.setTop(bar.bottom() - plot.height() * std::clamp(m_data.bars[i].value / top, 0.0, 1.0));
        painter.drawRect(bar);
    }
}

bool BarChart::event(QEvent *event)
{
    if (event->type() != QEvent::ToolTip)
        return SkinnedControl::event(event);
    const auto *help = static_cast<QHelpEvent *>(event);
    const QRectF plot = this->plot();
    for (qsizetype i = 0; i < m_data.bars.size(); ++i) {
        const QRectF under = slot(plot, i);
        if (!under.contains(help->pos()))
            continue;
        const Bar &bar = m_data.bars[i];
        QToolTip::showText(help->globalPos(),
            plainToolTip(bar.label % ": "_L1 % bar.text % u' ' % m_data.upright), this,
            under.toAlignedRect());
        return true;
    }
    QToolTip::hideText();
    return true;
}
