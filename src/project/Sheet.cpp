/*
 * Keeps the objects of a sheet in stacking order, numbers them and tells of changes by signals.
 * Unknown stored elements aren't in that list; each points to the object below it instead. So
 * whatever takes an object from its place must first call letDown(), which still needs the old
 * order. Changes to the objects end with edited(), after the more particular signal.
 */
#include "project/Sheet.h"

#include "objects/Limits.h"
#include "objects/PropertyRow.h"

Sheet::Sheet(int number, const QString &name, QObject *parent)
    : QObject(parent), m_number(number), m_Caption(name)
{
}

SheetObject *Sheet::object(const ObjectKind &kind, int Index) const
{
    const auto found = std::find_if(m_objects.begin(), m_objects.end(),
        [&](const SheetObject *o) { return o->Index == Index && &o->kind() == &kind; });
    return found == m_objects.end() ? nullptr : *found;
}

// Marks the numbers in use and takes the first gap: with 1, 2 and 4 taken it gives 3, and 0 when
// all up to the limit are taken. The search leaves out flag 0, so that an Index is its own
// position.
int Sheet::freeIndex(const ObjectKind &kind) const
{
    const QMetaObject *const type = kind.maker.meta;
    const int limit = Limits::objects(kind);
    QVarLengthArray<bool, 128> taken(limit + 1);
    std::fill(taken.begin(), taken.end(), false);
    for (const SheetObject *object : m_objects) {
        if (object->metaObject() == type && object->Index <= limit)
            taken[object->Index] = true;
    }
    const auto free = std::find(taken.begin() + 1, taken.end(), false);
    return free == taken.end() ? 0 : int(free - taken.begin());
}

bool Sheet::add(SheetObject *object)
{
    const int Index = freeIndex(object->kind());
    if (Index == 0)
        return false;
    object->Index = Index;
    object->setParent(this);
    m_objects.prepend(object);
    connect(object, &SheetObject::edited, this, &Sheet::edited);
    emit objectAdded(object);
    emit edited();
    return true;
}

void Sheet::remove(SheetObject *object)
{
    if (!m_objects.contains(object))
        return;
    letDown(object);
    m_objects.removeOne(object);
    // Receivers can still use the object here; edited() comes when it is gone.
    emit objectRemoved(object);
    delete object;
    emit edited();
}

void Sheet::bringToFront(const QList<SheetObject *> &objects)
{
    move(objects, 0);
}

void Sheet::sendToBack(const QList<SheetObject *> &objects)
{
    move(objects, m_objects.size() - 1);
}

void Sheet::move(const QList<SheetObject *> &objects, qsizetype place)
{
    // Compared at the end, since several moves can cancel each other out; then nothing is
    // signalled.
    const QList<SheetObject *> before = m_objects;
    for (SheetObject *object : objects) {
        const qsizetype from = m_objects.indexOf(object);
        if (from < 0 || from == place)
            continue;
        letDown(object);
        m_objects.move(from, place);
    }
    if (m_objects == before)
        return;
    emit orderChanged();
    emit edited();
}

void Sheet::store(StoredElement element, SheetObject *below)
{
    element.below = below;
    m_storedElements.append(element);
}

/// What lies upon the object comes to lie upon the next one below.
void Sheet::letDown(const SheetObject *object)
{
    // Past the last object value() gives null, which stands for the sheet itself.
    SheetObject *const next = m_objects.value(m_objects.indexOf(object) + 1);
    for (StoredElement &element : m_storedElements) {
        if (element.below == object)
            element.below = next;
    }
}

const PropertyRows &Sheet::propertyRows()
{
    static const PropertyRows rows{
        .identification = {},
        .coordinates = {},
        .appearance =
            Rows::List{
                {553, "BackColor", Edit::Colour()},
                {554, "Picture", Edit::Picture{556, 555}},
            },
    };
    return rows;
}
