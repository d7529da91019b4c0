#pragma once

#include <QStyledItemDelegate>

/// Edits the cells of a list. What is being typed there may be taken over at any time: the user
/// goes on where he was, also after a refusal, a message or a dialog.
class CellDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void setEditorData(QWidget *editor, const QModelIndex &index) const override;

protected:
    /// Whether the user has changed the text of the field.
    static bool isTyped(const QWidget *editor);

    bool eventFilter(QObject *editor, QEvent *event) override;
};
