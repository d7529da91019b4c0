#pragma once

#include "toolkit/TakeOverTree.h"

#include <functional>

class QMenu;

/// The sheets of a project below its name. The tree only shows them: what the user asks for, by
/// menu, key or mouse, it hands on. Sheets are known by their position, the project by -1.
class SheetTree : public TakeOverTree
{
    Q_OBJECT

public:
    enum Command {
        None = 0,
        Move = 1,
        Add = 2,
        Delete = 4,
        Rename = 8,
    };

    /// A text for the user, in every tree whose sheets can be changed.
    static constexpr int TooManySheets = 197;

    explicit SheetTree(QWidget *parent = nullptr);

    /// The name that a sheet gets; empty when what was typed can't be one.
    static QString sheetName(const QString &typed);

    /// What can be done with a sheet now; asked each time.
    std::function<int(int sheet)> commands = [](int) { return None; };

    /// Sheets of other trees can be dropped here.
    bool takesSheets = false;

    /// The marked ones are shown in bold.
    void setSheets(const QString &project, const QStringList &names, const QList<bool> &marks = {});
    int current() const { return positionOf(currentItem()); }
    /// Marks a sheet without a signal.
    void select(int sheet);
    /// Asks the user before the sheet is deleted. Another one is marked right afterwards, so the
    /// question names it.
    bool mayDelete(int sheet) const;
    /// Tells the user that what he typed is no name for this.
    void refuseName();

signals:
    void chosen(int sheet);    ///< By mouse or keyboard.
    void activated(int sheet); ///< By Enter or a double click.
    void renamed(int sheet, const QString &name);
    void moved(int sheet, int position);
    void addWanted();
    void deleteWanted(int sheet);
    /// A sheet of another tree was dropped here.
    void dropped(int sheet, int position);

protected:
    bool event(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;
    bool takes(const QTreeWidgetItem &item, const QTreeWidgetItem *upon) const override;
    void dragMoveEvent(QDragMoveEvent *event) override;

private:
    void addCommand(const char *name, int text, const QKeySequence &shortcut, Command command,
        const std::function<void()> &run);
    /// The command of the key, if the current sheet allows it.
    QAction *commandOf(const QKeyEvent &event) const;
    void moveCurrent(int positions);
    void take(const QTreeWidgetItem *item, const QTreeWidgetItem *upon);

    QTreeWidgetItem *root() const { return topLevelItem(0); }
    int positionOf(const QTreeWidgetItem *node) const;
    int count() const { return root() ? root()->childCount() : 0; }

    QMenu *mnuFogli;
};
