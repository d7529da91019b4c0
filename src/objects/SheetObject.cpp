#include "objects/SheetObject.h"

#include "common/Language.h"
#include "objects/ObjectKind.h"

#include <QMetaProperty>
#include <QSignalBlocker>

using namespace Qt::StringLiterals;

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

QString SheetObject::numberedName() const
{
    return u"%1 -%2-"_s.arg(GetLangString(kind().picker)).arg(Index);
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

void SheetObject::changeSkin()
{
    StoredValues stored;
    QList<QMetaProperty> looks;
    const QMetaObject &type = *metaObject();
    for (int i = 0; i < type.propertyCount(); ++i) {
        const QMetaProperty property = type.property(i);
        if (property.notifySignal().name() == "edited")
            stored.insert(i, property.read(this));
        else if (property.isWritable() && property.metaType().flags() & QMetaType::IsGadget)
            looks.append(property);
    }
    {
        const QSignalBlocker quiet(this);
        for (const QMetaProperty &look : std::as_const(looks))
            look.write(this, QVariant(look.metaType())); // The new skin may not name all of it.
        LoadSkin();
    }
    putBack(stored);
}

void SheetObject::keepOwn(const char *property)
{
    const int index = metaObject()->indexOfProperty(property);
    if (!m_own.contains(index))
        m_own.insert(index, metaObject()->property(index).read(this));
}

void SheetObject::setRunning(bool isRunning)
{
    if (!isRunning && !m_own.isEmpty())
        putBack(std::exchange(m_own, {}));
}

void SheetObject::putBack(const StoredValues &values)
{
    {
        const QSignalBlocker quiet(this); // Nothing was edited.
        for (const auto &[index, value] : values.asKeyValueRange()) {
            const QMetaProperty property = metaObject()->property(index);
            if (property.read(this) != value)
                property.write(this, value);
        }
    }
    emit changed();
}

bool SheetObject::SetProp(const SkinValue &)
{
    return false;
}
