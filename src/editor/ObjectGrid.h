#pragma once

#include "editor/PropertyList.h"
#include "toolkit/PropertyGrid.h"

#include <QPointer>

#include <functional>

class Sheet;
class SheetWindows;

/// Shows the properties of objects, or of a sheet, and gives them what the installer changes there.
/// It follows every change that is made elsewhere.
class ObjectGrid : public PropertyGrid
{
    Q_OBJECT

public:
    explicit ObjectGrid(SheetWindows &sheets, QWidget *parent = nullptr);

    /// Nothing is shown then.
    void setProject(Project *project);
    const Targets &targets() const { return m_targets; }
    /// They belong to one sheet. What is still being typed goes to the ones before.
    void setTargets(const Targets &targets);

    /// Gives a value to the current row, and to what is shown now, whatever is shown by then.
    std::function<void(const QVariant &value)> currentEdit();

signals:
    /// The installer has changed the property of these.
    void applied(const QString &name, const Targets &targets);

private:
    void followSheet(Sheet *sheet);
    /// Makes the rows anew, once for all changes that are made together.
    void refreshSoon();
    void refresh();
    void apply(const Targets &targets, const QString &name, const QVariant &value);
    void openWindow(const QString &name);

    SheetWindows &m_sheets;
    Project *m_project = nullptr;
    Targets m_targets;
    QPointer<Sheet> m_sheet; ///< Theirs.
    bool m_isStale = false;
};
