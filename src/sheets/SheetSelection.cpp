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
            QList<SheetObject *> left = m_objects;
            if (left.removeOne(object) || m_hidden.contains(object))
                set(left, currentOf(left));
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
    set(chosen, currentOf(chosen));
}

void SheetSelection::followLayers()
{
    QList<SheetObject *> seen;
    QList<SheetObject *> hidden;
    for (SheetObject *object : m_objects + m_hidden)
        (object->Visible() ? seen : hidden).append(object);
    set(seen, currentOf(seen), hidden);
}

SheetObject *SheetSelection::currentOf(const QList<SheetObject *> &objects) const
{
    return objects.contains(m_current) ? m_current : objects.value(0);
}

void SheetSelection::set(
    const QList<SheetObject *> &objects, SheetObject *current, const QList<SheetObject *> &hidden)
{
    if (std::ranges::equal(objects, m_objects) && current == m_current
        && std::ranges::equal(hidden, m_hidden))
        return;
    m_objects = objects;
    m_current = current;
    m_hidden = hidden;
    emit changed();
}
