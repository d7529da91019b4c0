#include "objects/SheetObject.h"

#include "objects/ObjectKind.h"

SheetObject::SheetObject(QObject *parent) : QObject(parent) { }
SheetObject::~SheetObject() = default;

const ObjectKind &SheetObject::kind() const
{
    return *ObjectKind::of(metaObject());
}

QString SheetObject::Name() const
{
    return kind().array;
}

void SheetObject::moveTo(const QPointF &corner)
{
    if (corner == m_bounds.topLeft())
        return;
    m_bounds.moveTo(corner);
    emit edited();
}

void SheetObject::setSize(const QSizeF &size)
{
    const QSizeF allowed = allowedSize(size);
    if (allowed == m_bounds.size())
        return;
    m_bounds.setSize(allowed);
    emit edited();
}

void SheetObject::setBounds(const QRectF &bounds)
{
    moveTo(bounds.topLeft());
    setSize(bounds.size());
}

void SheetObject::setVisible(bool visible)
{
    if (visible == m_visible)
        return;
    m_visible = visible;
    emit changed();
}

bool SheetObject::SetProp(
    const QString &, int, const QString &, const QString &, const QString &, const QString &)
{
    return false;
}
