#include "app/project/frmDettagli.h"

#include "common/Language.h"
#include "toolkit/Units.h"

#include <QHeaderView>
#include <QStyle>
#include <QTableWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
struct Column
{
    int text; ///< 0: the column of the row's picture.
    int width;
    Qt::AlignmentFlag alignment;
};
constexpr Column columns[] = {
    {0, 500, Qt::AlignLeft},
    {147, 1500, Qt::AlignLeft},
    {148, 1500, Qt::AlignLeft},
    {149, 750, Qt::AlignRight},
    {150, 1200, Qt::AlignRight},
    {151, 4300, Qt::AlignLeft},
    {152, 2000, Qt::AlignRight},
};
} // namespace

frmDettagli::frmDettagli(QWidget *owner) : QDialog(owner), flex(new QTableWidget)
{
    setObjectName(u"frmDettagli"_s);
    setWindowTitle(GetLangString(933));
    flex->setObjectName(u"flex"_s);
    flex->setEditTriggers(QTableWidget::NoEditTriggers);
    flex->setSelectionBehavior(QTableWidget::SelectRows);
    flex->verticalHeader()->hide();
    flex->horizontalHeader()->setStretchLastSection(true);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(flex);
    InitGrid();
    resize(toPixels(12'500), toPixels(5000));
}

void frmDettagli::InitGrid()
{
    flex->clear();
    flex->setRowCount(0);
    flex->setColumnCount(int(std::size(columns)));
    for (int i = 0; i < flex->columnCount(); ++i) {
        const auto &[text, width, alignment] = columns[i];
        auto *heading = new QTableWidgetItem(text == 0 ? QString() : GetLangString(text));
        heading->setTextAlignment(alignment | Qt::AlignVCenter);
        flex->setHorizontalHeaderItem(i, heading);
        flex->setColumnWidth(i, toPixels(width));
    }
    flex->sortByColumn(-1, Qt::AscendingOrder);
    flex->setSortingEnabled(true);
}

void frmDettagli::addRow(bool isError, const QStringList &texts)
{
    // A sorted table would move the row while it is being filled.
    flex->setSortingEnabled(false);
    const int row = flex->rowCount();
    flex->insertRow(row);
    const auto icon = isError ? QStyle::SP_MessageBoxCritical : QStyle::SP_MessageBoxInformation;
    flex->setItem(row, 0, new QTableWidgetItem(style()->standardIcon(icon), QString()));
    for (int i = 1; i < flex->columnCount(); ++i) {
        auto *cell = new QTableWidgetItem(texts.value(i - 1));
        cell->setTextAlignment(columns[i].alignment | Qt::AlignVCenter);
        flex->setItem(row, i, cell);
    }
    flex->setSortingEnabled(true);
}
