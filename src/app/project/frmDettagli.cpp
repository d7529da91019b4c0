#include "app/project/frmDettagli.h"

#include "common/Language.h"
#include "common/NameOrder.h"
#include "common/ToolIcon.h"
#include "common/WindowPos.h"
#include "objects/DeviceObject.h"
#include "toolkit/MarkingClick.h"
#include "toolkit/Units.h"

#include <QHeaderView>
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
    {148, 2300, Qt::AlignLeft},
    {149, 750, Qt::AlignRight},
    {150, 1200, Qt::AlignLeft},
    {151, 4300, Qt::AlignLeft},
    {152, 2000, Qt::AlignLeft},
};
constexpr int DescriptionColumn = 5;

/// A text among the others of its column.
class TextCell : public QTableWidgetItem
{
public:
    explicit TextCell(const NameOrder &order) : m_order(order) { }

    bool operator<(const QTableWidgetItem &other) const override
    {
        return m_order(text(), other.text());
    }

private:
    const NameOrder &m_order;
};
} // namespace

frmDettagli::frmDettagli(QWidget *owner) : QDialog(owner), flex(new QTableWidget)
{
    setObjectName(u"frmDettagli"_s);
    setWindowTitle(GetLangString(933));
    flex->setObjectName(u"flex"_s);
    new MarkingClick(flex);
    flex->setEditTriggers(QTableWidget::NoEditTriggers);
    flex->setSelectionBehavior(QTableWidget::SelectRows);
    flex->verticalHeader()->hide();
    flex->verticalHeader()->setSectionResizeMode(QHeaderView::ResizeToContents); // Texts wrap.
    connect(flex, &QTableWidget::itemActivated, this, [this](const QTableWidgetItem *cell) {
        const int issue = flex->item(cell->row(), 0)->data(Qt::UserRole).toInt();
        if (const DeviceObject *const device = m_issues[issue].device)
            emit chosen(*device);
    });
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(flex);
    resize(WithinScreen(*this, {900, 333}));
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
        const int needed = flex->horizontalHeader()->sectionSizeHint(i);
        flex->setColumnWidth(i, std::max(toPixels(width), needed));
    }
    flex->horizontalHeader()->setSectionResizeMode(DescriptionColumn, QHeaderView::Stretch);
}

void frmDettagli::ShowDetailsGrid(const QList<ValidationIssue> &issues)
{
    // A sorted table would move a row while it is being filled.
    flex->setSortingEnabled(false);
    InitGrid();
    m_issues = issues;
    for (const ValidationIssue &issue : issues)
        addRow(issue);
    flex->sortByColumn(0, Qt::AscendingOrder);
    flex->setSortingEnabled(true);
    // Nobody has to look for what keeps the project from running.
    const auto warnings =
        std::ranges::count(issues, ValidationIssue::Warning, &ValidationIssue::severity);
    flex->selectRow(warnings < issues.size() ? int(warnings) : 0);
    flex->scrollTo(flex->currentIndex(), QTableWidget::PositionAtTop);
}

void frmDettagli::addRow(const ValidationIssue &issue)
{
    const int row = flex->rowCount();
    flex->insertRow(row);
    const bool isError = issue.severity == ValidationIssue::Error;
    const QIcon icon = toolIcon(isError ? u"messageError"_s : u"messageWarning"_s);
    // Blanks can't be seen, but put the pictures in order.
    const QString order(issue.severity, u' ');
    flex->setItem(row, 0, new QTableWidgetItem(icon, order));
    flex->item(row, 0)->setData(Qt::UserRole, row); // Sorting moves the row.

    // The index is a number, so that 10 comes after 9.
    const QVariant index = issue.ObjectIndex > 0 ? issue.ObjectIndex : QVariant();
    const QVariant cells[] = {issue.SheetCaption, issue.ObjectType, index, issue.Reference,
        issue.Description, issue.Detail};
    int column = 0;
    for (const QVariant &value : cells) {
        const bool isText = value.typeId() == QMetaType::QString;
        auto *cell = isText ? new TextCell(m_order) : new QTableWidgetItem;
        cell->setData(Qt::DisplayRole, value);
        cell->setTextAlignment(columns[++column].alignment | Qt::AlignVCenter);
        flex->setItem(row, column, cell);
    }
    const bool isDark = palette().base().color().lightness() < 128;
    flex->item(row, 3)->setForeground(isDark ? QColor(255, 130, 130) : QColor(200, 0, 0));
    flex->item(row, 4)->setForeground(isDark ? QColor(110, 220, 110) : QColor(0, 110, 0));
}
