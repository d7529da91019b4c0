#include "editor/airconditioning/ModeGrid.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "toolkit/CellDelegate.h"

#include <QHeaderView>
#include <QSignalBlocker>

#include <numeric>

using namespace Qt::StringLiterals;

namespace {

constexpr struct
{
    int caption; ///< Text.
    int cIrSplitConfig::*value;
    bool isTemperature = false; ///< Else a flag.
} columns[] = {
    {2328, &cIrSplitConfig::IsEnabled},
    {2338, &cIrSplitConfig::TemperatureSetpoint},
    {2329, &cIrSplitConfig::HalfDegree},
    {2330, &cIrSplitConfig::LowestTemperature, true},
    {2331, &cIrSplitConfig::HighestTemperature, true},
    {2332, &cIrSplitConfig::FanAutoAvailable},
    {2333, &cIrSplitConfig::FanSlowAvailable},
    {2334, &cIrSplitConfig::FanMediumAvailable},
    {2335, &cIrSplitConfig::FanHighSpeedAvailable},
    {2336, &cIrSplitConfig::FanSilentAvailable},
    {2337, &cIrSplitConfig::SwingAvailable},
};

constexpr std::pair<int, int> modeTexts[] = {{cIrSplitConfig::Heating, 2339},
    {cIrSplitConfig::Cooling, 2340}, {cIrSplitConfig::Fan, 2341}, {cIrSplitConfig::Dry, 2342},
    {cIrSplitConfig::Automatic, 2343}};

QString nameOf(int mode)
{
    const auto found = std::ranges::find(modeTexts, mode, &std::pair<int, int>::first);
    return found == std::end(modeTexts) ? QString::number(mode) : GetLangString(found->second);
}

} // namespace

ModeGrid::ModeGrid(QWidget *parent) : QTableWidget(0, 1 + int(std::size(columns)), parent)
{
    QStringList captions{GetLangString(2327)};
    for (const auto &column : columns)
        captions.append(GetLangString(column.caption));
    setHorizontalHeaderLabels(captions);
    horizontalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    horizontalHeader()->setDefaultAlignment(Qt::Alignment(Qt::AlignCenter | Qt::TextWordWrap));
    horizontalHeader()->setFixedHeight(fontMetrics().height() * 5 / 2);
    for (const auto &[mode, text] : modeTexts)
        captions[0] += u' ' + GetLangString(text);
    for (const QString &caption : std::as_const(captions)) {
        int widest = 0;
        for (const QString &word : caption.split(u' '))
            widest = std::max(widest, fontMetrics().horizontalAdvance(word));
        m_needed.append(widest + 10);
        setColumnWidth(int(m_needed.size()) - 1, m_needed.last());
    }
    setSizeAdjustPolicy(AdjustToContents);
    verticalHeader()->hide();
    setSelectionMode(SingleSelection);
    setItemDelegate(new CellDelegate(this));
    connect(this, &QTableWidget::itemChanged, this, &ModeGrid::takeOver);
}

void ModeGrid::setModes(const QMap<int, cIrSplitConfig> &modes, bool isReadOnly)
{
    const QSignalBlocker blocker(this);
    m_modes = modes;
    setRowCount(0);
    for (const int mode : modes.keys())
        addRow(mode, isReadOnly);
    setCurrentCell(0, 1);
}

void ModeGrid::resizeEvent(QResizeEvent *event)
{
    QTableWidget::resizeEvent(event);
    const int needed = std::accumulate(m_needed.begin(), m_needed.end(), 0);
    const int spare = std::max(0, viewport()->width() - needed);
    const int count = columnCount();
    for (int column = 0; column < count; ++column)
        setColumnWidth(
            column, m_needed[column] + spare * (column + 1) / count - spare * column / count);
}

void ModeGrid::addRow(int mode, bool isReadOnly)
{
    const int row = rowCount();
    insertRow(row);
    auto *const name = new QTableWidgetItem(nameOf(mode));
    name->setData(Qt::UserRole, mode);
    name->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable);
    setItem(row, 0, name);
    for (int column = 1; column < columnCount(); ++column) {
        auto *const cell = new QTableWidgetItem;
        const bool isTemperature = columns[column - 1].isTemperature;
        Qt::ItemFlags flags = Qt::ItemIsSelectable;
        if (!isReadOnly)
            flags |=
                Qt::ItemIsEnabled | (isTemperature ? Qt::ItemIsEditable : Qt::ItemIsUserCheckable);
        cell->setFlags(flags);
        setItem(row, column, cell);
        showCell(*cell);
    }
}

void ModeGrid::showCell(QTableWidgetItem &cell)
{
    const QSignalBlocker blocker(this);
    const auto &column = columns[cell.column() - 1];
    const int value = m_modes.value(item(cell.row(), 0)->data(Qt::UserRole).toInt()).*column.value;
    if (column.isTemperature)
        cell.setText(QString::number(value));
    else
        cell.setCheckState(value != 0 ? Qt::Checked : Qt::Unchecked);
}

void ModeGrid::takeOver(QTableWidgetItem *cell)
{
    const int mode = item(cell->row(), 0)->data(Qt::UserRole).toInt();
    const auto &column = columns[cell->column() - 1];
    bool isNumber = true;
    const int value =
        column.isTemperature ? cell->text().toInt(&isNumber) : cell->checkState() == Qt::Checked;
    if (isNumber && m_modes[mode].*column.value != value) {
        m_modes[mode].*column.value = value;
        emit edited(mode, m_modes[mode]);
    }
    showCell(*cell);
    if (isNumber)
        return;
    tell(GetLangString(WrongEntry), MsgInformation);
    CellDelegate::refuse();
}
