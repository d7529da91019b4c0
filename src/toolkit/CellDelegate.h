#pragma once

#include <QPointer>
#include <QStyledItemDelegate>

/// Edits the cells of a list, as text or with a list of choices whose data are the values. What is
/// being typed there may be taken over at any time: the user goes on where he was, also after a
/// refusal, a message, a dialog or another program.
class CellDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    explicit CellDelegate(QObject *parent = nullptr);

    void setEditorData(QWidget *editor, const QModelIndex &index) const override;
    void setModelData(
        QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const override;
    void destroyEditor(QWidget *editor, const QModelIndex &index) const override;

protected:
    bool editorEvent(QEvent *event, QAbstractItemModel *model, const QStyleOptionViewItem &option,
        const QModelIndex &index) override;
    /// Whether the user has changed the text of the field.
    static bool isTyped(const QWidget *editor);

    bool eventFilter(QObject *editor, QEvent *event) override;

private:
    void focusChanged(const QWidget *now);

    mutable QWidget *m_taken = nullptr; ///< The editor whose value the model is getting.
    QPointer<QWidget> m_left; ///< The editor from which another program took the keyboard.
};
