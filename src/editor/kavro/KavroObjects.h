#pragma once

#include "editor/kavro/KavroFile.h"
#include "project/SheetGeometry.h"

class Sheet;
struct ObjectKind;

/// Whether devices of the article can be brought over. Letter case and blanks around it don't
/// count.
bool IsKavroArticle(const QString &code);

/// Makes lights and shutters of devices on a sheet, each a little below the one before.
class KavroObjects
{
public:
    KavroObjects(Sheet &sheet, const SheetGeometry &geometry) : m_sheet(sheet), m_geometry(geometry)
    {
    }

    /// Makes room for as many again, behind those before.
    void goOn()
    {
        m_end = m_places + AtOnce;
        m_full = nullptr;
    }
    /// False when the device has to wait, whole: there is room for so many at once, or the sheet is
    /// full.
    bool add(const KavroDevice &device);
    /// The kind of which the sheet can take no more, or null.
    const ObjectKind *full() const { return m_full; }

private:
    static constexpr int AtOnce = 41;

    Sheet &m_sheet;
    SheetGeometry m_geometry;
    int m_places = 0; ///< Taken up so far.
    int m_end = AtOnce;
    const ObjectKind *m_full = nullptr;
};
