#include "sheets/SheetSelection.h"

#include "project/Outline.h"
#include "project/Sheet.h"

QList<Outline> SheetSelection::outlines() const
{
    QList<Outline> result;
    for (const SheetObject *object : m_objects) {
        if (object == m_current)
            result.prepend(Outline::of(*object));
        else
            result.append(Outline::of(*object));
    }
    return result;
}

void SheetSelection::setSheet(Sheet *sheet)
{
    if (m_sheet)
        m_sheet->disconnect(this);
    m_sheet = sheet;
    if (sheet) {
        connect(sheet, &Sheet::objectRemoved, this, [this](SheetObject *object) {
            if (contains(object))
                toggle({object});
        });
        connect(sheet, &QObject::destroyed, this, [this] {
            m_sheet = nullptr;
            clear();
        });
    }
    clear();
}

void SheetSelection::select(const QList<SheetObject *> &objects)
{
    set(objects, objects.value(0));
}

void SheetSelection::selectSheet()
{
    set({}, nullptr, true);
}

void SheetSelection::clear()
{
    set({}, nullptr);
}

void SheetSelection::toggle(const QList<SheetObject *> &objects)
{
    QList<SheetObject *> chosen = m_objects;
    for (SheetObject *object : objects) {
        if (!chosen.removeOne(object))
            chosen.append(object);
    }
    set(chosen, chosen.contains(m_current) ? m_current : chosen.value(0));
}

void SheetSelection::set(const QList<SheetObject *> &objects, SheetObject *current, bool isSheet)
{
    if (std::ranges::equal(objects, m_objects) && current == m_current && isSheet == m_isSheet)
        return;
    m_objects = objects;
    m_current = current;
    m_isSheet = isSheet;
    emit changed();
}
