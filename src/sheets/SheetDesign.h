#pragma once

#include "sheets/PasteAnchor.h"
#include "sheets/SheetSelection.h"

#include <QColor>
#include <QPoint>

#include <functional>

struct ObjectKind;

/// What the sheets share while the installer designs them, and what they tell the rest of the
/// program of his work.
class SheetDesign : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    SheetSelection selection;
    PasteAnchor pasteAnchor;

    int glCurrentTool = 0;       ///< What the next press on a sheet inserts; 0 is the pointer.
    int glCurrentSubType = 0;    ///< The variant of it, with a meaning of its own for each tool.
    bool glDesignLocked = false; ///< Nothing on the sheets can be moved or inserted.

    /// Takes up the colour of the next press on the sheet, for who set it.
    std::function<void(const QColor &colour)> pipette;

    /// Another sheet is designed, or none.
    void setSheet(Sheet *sheet);

    /// Gives the insertion tool up and says that the sheet can't take another object of the kind.
    void GestErrorInsert(const Sheet &sheet, const ObjectKind &kind);

signals:
    /// The grid point under the mouse, in pixels of the sheet.
    void mouseMoved(QPoint place);
    /// The insertion tool has done its work, or is given up.
    void pointerWanted();
    /// A click asks for the properties of the current object.
    void propertiesWanted();
    /// The document of configured devices was dropped on the sheet that is shown, here in twips.
    void devicesDropped(const QString &path, QPointF place);
};
