#pragma once

#include "sheets/PasteAnchor.h"
#include "sheets/SheetSelection.h"

#include <QPoint>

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

    /// Gives the insertion tool up and says that the sheet can't take another object of the kind.
    void GestErrorInsert(const Sheet &sheet, const ObjectKind &kind);

signals:
    /// The grid point under the mouse, in pixels of the sheet.
    void mouseMoved(QPoint place);
    /// The insertion tool has done its work, or is given up.
    void pointerWanted();
    /// A click asks for the properties of the current object.
    void propertiesWanted();
    void colourCaptured(const QColor &colour);
    /// The document of configured devices was dropped on the sheet that is shown, here in twips.
    void devicesDropped(const QString &path, QPointF place);
};
