#pragma once

#include "toolkit/PropertyModel.h"

#include <QSet>
#include <QTreeView>

/// Shows properties as rows of caption and value, in categories, and edits them in place. One click
/// or any key starts editing; Enter and a click elsewhere take the new value, Escape leaves the
/// old. Tab goes round the cells that can be typed into or chosen from.
class PropertyGrid : public QTreeView
{
    Q_OBJECT

public:
    explicit PropertyGrid(QWidget *parent = nullptr);

    const PropertyModel &rows() const { return m_model; }
    /// The grid stays at its current row and at its place, and closed categories stay closed. Call
    /// finishEditing() before the rows of something else.
    void setRows(const QList<PropertyModel::Category> &categories);
    void setReadOnly(bool readOnly);

    /// Null without a current row.
    const PropertyModel::Row *currentRow() const { return m_model.row(currentIndex()); }
    /// Gives the current row a value as the user does.
    void setCurrentValue(const QVariant &value);
    /// Copies the value of the current row as text, for other cells.
    void copyValue() const;
    /// Takes over what is being typed. To be called before what the rows show is saved or replaced.
    void finishEditing();

signals:
    /// The user gave the property another value.
    void edited(const QString &key, const QVariant &value);
    /// The property doesn't take what was typed.
    void refused();
    void buttonPressed(const QString &key);
    void currentRowChanged();

protected:
    using QTreeView::edit;
    bool edit(const QModelIndex &index, EditTrigger trigger, QEvent *event) override;
    bool event(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    /// What is typed at a row without a cell to type into would go on to another row.
    void keyboardSearch(const QString &) override { }
    void currentChanged(const QModelIndex &current, const QModelIndex &previous) override;
    void hideEvent(QHideEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    QModelIndex moveCursor(CursorAction action, Qt::KeyboardModifiers keys) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void openCategories();
    /// The value can be typed or chosen in its cell.
    bool isEditedInPlace(const QModelIndex &index) const;
    void startEditing(const QModelIndex &index);
    /// The field that is open, or null.
    QWidget *editor() const;
    void openWindow(const QModelIndex &index);

    PropertyModel m_model;
    QSet<QString> m_closed; ///< Captions of the categories that the user has closed.
};
