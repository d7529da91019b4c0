#include "editor/energy/EnergyTable.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "toolkit/CellDelegate.h"
#include "toolkit/ChoiceBox.h"
#include "toolkit/Numbers.h"

#include <QEvent>
#include <QHeaderView>
#include <QLineEdit>

namespace {
constexpr int LastNumber = Qt::UserRole;

/// A double click marks all that the cell holds: behind the point of a price begins another word.
class TextDelegate : public CellDelegate
{
public:
    using CellDelegate::CellDelegate;

protected:
    bool eventFilter(QObject *editor, QEvent *event) override
    {
        auto *const text = qobject_cast<QLineEdit *>(editor);
        if (!text || event->type() != QEvent::MouseButtonDblClick)
            return CellDelegate::eventFilter(editor, event);
        text->selectAll();
        return true;
    }
};

/// Shows the text of a number and offers all of them. A number without a text stays as it is.
class ChoiceDelegate : public CellDelegate
{
public:
    ChoiceDelegate(const EnergyTable::Choices &choices, QObject *parent)
        : CellDelegate(parent), m_choices(choices)
    {
    }

    QString displayText(const QVariant &value, const QLocale &) const override
    {
        for (const auto &[text, number] : m_choices) {
            if (value == number)
                return text;
        }
        return {};
    }
    QWidget *createEditor(
        QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &) const override
    {
        ChoiceBox *const list = makeList(parent);
        for (const auto &[text, number] : m_choices)
            list->addItem(text, number);
        return list;
    }

private:
    const EnergyTable::Choices m_choices;
};
} // namespace

EnergyTable::EnergyTable(const QString &name, int firstCaption, int columns, QWidget *parent)
    : QTableWidget(0, columns, parent)
{
    setObjectName(name);
    QStringList captions;
    for (int i = 0; i < columns; ++i)
        captions.append(GetLangString(firstCaption + i));
    setHorizontalHeaderLabels(captions);
    horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
    setSelectionMode(SingleSelection);
    // The marked cell would wait for a second click. What is typed meanwhile would be searched for
    // in the column, and end up in another row.
    setEditTriggers(EditTriggers(AllEditTriggers).setFlag(SelectedClicked, false));
    connect(this, &QTableWidget::pressed, this, [this](const QModelIndex &cell) {
        edit(cell, AllEditTriggers, nullptr);
        CellDelegate::openedByUser(indexWidget(cell));
    });
    setItemDelegate(new TextDelegate(this));
    connect(this, &QTableWidget::itemChanged, this, &EnergyTable::checkNumber);
}

void EnergyTable::setChoices(int column, const Choices &choices)
{
    delete itemDelegateForColumn(column);
    auto *const delegate = new ChoiceDelegate(choices, this);
    connect(delegate, &CellDelegate::refused, this,
        [] { tell(GetLangString(WrongEntry), MsgInformation); });
    setItemDelegateForColumn(column, delegate);
}

void EnergyTable::addRow(const QVariantList &values)
{
    const int row = rowCount();
    insertRow(row);
    for (int column = 0; column < columnCount(); ++column) {
        auto *const cell = new QTableWidgetItem;
        cell->setData(Qt::EditRole, values[column]);
        cell->setData(LastNumber, values[column]);
        if (m_readOnly.contains(column))
            cell->setFlags(cell->flags() & ~Qt::ItemIsEditable);
        setItem(row, column, cell);
    }
}

QModelIndex EnergyTable::moveCursor(CursorAction action, Qt::KeyboardModifiers keys)
{
    if (action != MoveNext && action != MovePrevious)
        return QTableWidget::moveCursor(action, keys);
    QModelIndexList cells;
    for (int row = 0; row < rowCount(); ++row) {
        for (int column = 0; column < columnCount(); ++column) {
            if (!isColumnHidden(column))
                cells.append(model()->index(row, column));
        }
    }
    return CellDelegate::next(cells, currentIndex(), action == MovePrevious);
}

void EnergyTable::checkNumber(QTableWidgetItem *cell)
{
    if (cell->column() != m_numbers)
        return;
    const std::optional<double> number = wholeNumber(cell->text().replace(u',', u'.'));
    {
        const QSignalBlocker blocker(this);
        if (number)
            cell->setData(LastNumber, NumText(*number));
        cell->setText(cell->data(LastNumber).toString());
    }
    if (number)
        return;
    tell(GetLangString(WrongEntry), MsgInformation);
    CellDelegate::refuse();
}

void EnergyTable::enterCell(int row, int column)
{
    setFocus();
    setCurrentCell(row, column);
    // It is open already unless it was the current one before.
    edit(currentIndex(), AllEditTriggers, nullptr);
}
