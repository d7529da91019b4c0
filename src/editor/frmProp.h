#pragma once

#include <QComboBox>
#include <QHash>
#include <QPointer>

class ObjectGrid;
class Project;
class Sheet;
class SheetObject;
class SheetWindows;
class Sorgente;

/// The property window: shows and changes what the installer has chosen on the sheet, and lets him
/// choose any object by its name.
class frmProp : public QWidget
{
    Q_OBJECT

public:
    explicit frmProp(SheetWindows &sheets, QWidget *parent = nullptr);

    void setProject(Project *project);
    /// Everything can be read and nothing changed.
    void setLocked(bool locked);
    /// Shows an object on its sheet, wherever that is, while the project is designed.
    void choose(const SheetObject &object);

    /// The current row has a colour, which can be taken from the sheet.
    bool isAtColour() const;
    /// The next press on the sheet does so, for what is shown now.
    void captureColour();

signals:
    void currentRowChanged();
    /// The sources of a sound system were set.
    void sourcesEdited(const Sorgente &system);

private:
    void showSheet(Sheet *sheet);
    void fillPickerSoon();
    void fillPicker();
    void showInPicker();
    void pick(int entry);
    void showObject(SheetObject *object);
    /// Shows what is marked on the sheet, else the sheet itself: nobody changes what he doesn't see
    /// chosen.
    void followSelection();

    SheetWindows &m_sheets;
    QComboBox *cmbItemText;
    ObjectGrid *LwProp;
    QPointer<Sheet> m_sheet;
    QList<SheetObject *> m_entries; ///< Of the picker; the first one is null, for the sheet.
    QHash<const QObject *, int> m_places;
    bool m_isStale = false;
};
