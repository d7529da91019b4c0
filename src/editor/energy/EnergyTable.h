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
    /// For the rows that are added from then on.
    void setReadOnly(const QSet<int> &columns) { m_readOnly = columns; }
    void addRow(const QVariantList &values);
    QVariant value(int row, int column) const { return item(row, column)->data(Qt::EditRole); }
    void setValue(int row, int column, const QVariant &value)
    {
        item(row, column)->setData(Qt::EditRole, value);
    }

private:
    QSet<int> m_readOnly;
};
