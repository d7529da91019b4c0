#pragma once

#include <QPointer>
#include <QStyledItemDelegate>

class ChoiceBox;
class QInputMethodEvent;
class QLineEdit;

/// How a cell of any list is edited. It begins with a click, a letter or a word that is composed of
/// several keys. A first click marks the value of a cell, also where the cell has opened by itself,
/// and the next one sets the cursor. What is typed is taken over when the user confirms it or goes
/// on elsewhere, and at any time between by commitData(): he goes on where he was, also after a
/// message, a dialog or another program. After a refusal the old value is marked there, whichever
/// way he left. Each kind of field says by its USER property which value was typed, invalid where
/// there is none, and the model decides whether it takes that.
class CellDelegate : public QStyledItemDelegate
{
    Q_OBJECT

public:
    explicit CellDelegate(QObject *parent = nullptr);

    void setEditorData(QWidget *editor, const QModelIndex &index) const override;
    void setModelData(
        QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const override;
    void destroyEditor(QWidget *editor, const QModelIndex &index) const override;

    /// Where Tab leads from the current one of the cells, or Shift+Tab back: to the next that can
    /// be edited, round and round.
    static QModelIndex next(QModelIndexList cells, const QModelIndex &current, bool isBack);

    /// For a cell that the user has just opened, otherwise than by F2 or a double click, with its
    /// field or null: his next click sets the cursor. Entries are offered at once.
    static void openedByUser(QWidget *editor);

    /// The user saves and goes on typing. What isn't taken may not be complete yet: it stays, and
    /// he isn't told.
    static inline bool isHalfTyped = false;
    /// For whoever follows a model and doesn't take what was typed, once the user knows why.
    static void refuse() { m_isRefused = true; }

signals:
    /// The model keeps its value.
    void refused() const;

protected:
    /// A field without entries yet.
    ChoiceBox *makeList(QWidget *parent) const;

    bool editorEvent(QEvent *event, QAbstractItemModel *model, const QStyleOptionViewItem &option,
        const QModelIndex &index) override;
    bool eventFilter(QObject *editor, QEvent *event) override;

private:
    void confirm(QWidget &editor);
    /// Unless the value is refused.
    void end(QWidget &editor, EndEditHint next);
    void goOn(QWidget &editor, const QModelIndex &index) const;
    bool compose(QWidget &editor, QInputMethodEvent &word);
    void markAtFirstClick(QLineEdit *text);
    void leave(QWidget &editor);
    void focusChanged(const QWidget *now);

    static inline bool m_isRefused = false;    ///< What was typed last in any cell.
    static inline QPointer<QWidget> m_clicked; ///< The text in which a click sets the cursor.
    mutable QWidget *m_taken = nullptr;        ///< The editor whose value the model is getting.
    QPointer<QWidget> m_left;   ///< The editor from which another program took the keyboard.
    bool m_isReplacing = false; ///< The word that is being composed takes the place of others.
    bool m_isOpening = false;   ///< The user's last key or double click may open a cell at once.
};
