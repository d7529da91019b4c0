#pragma once

#include <QSet>
#include <QTableWidget>

/// A table whose cells are edited in place: texts, whole numbers, and numbers that stand for one of
/// several texts.
class EnergyTable : public QTableWidget
{
    Q_OBJECT

public:
    using Choices = QList<std::pair<QString, int>>;

    /// The texts of the captions follow each other.
    EnergyTable(const QString &name, int firstCaption, int columns, QWidget *parent = nullptr);

    void setChoices(int column, const Choices &choices);
    /// Comma and point both begin the decimals. What is no number is refused at once.
    void setNumbers(int column) { m_numbers = column; }
    /// For the rows that are added from then on.
    void setReadOnly(const QSet<int> &columns) { m_readOnly = columns; }
    void addRow(const QVariantList &values);
    QVariant value(int row, int column) const { return item(row, column)->data(Qt::EditRole); }
    /// Puts the keyboard into a cell.
    void enterCell(int row, int column);
    void setValue(int row, int column, const QVariant &value)
    {
        item(row, column)->setData(Qt::EditRole, value);
    }

protected:
    QModelIndex moveCursor(CursorAction action, Qt::KeyboardModifiers keys) override;

private:
    void checkNumber(QTableWidgetItem *cell);

    QSet<int> m_readOnly;
    int m_numbers = -1;
};
