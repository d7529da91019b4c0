#pragma once

#include <QPointF>
#include <QString>

class Sheet;
class SheetGeometry;

/// Puts the devices of a document of dragged elements on a sheet, from this place on. Gives what
/// the user must know: that the gateway is missing, or which kinds had no room; else nothing.
QString DropConfigElements(
    const QString &path, Sheet &sheet, const SheetGeometry &geometry, const QPointF &place);
