#include "toolkit/Members.h"

#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

#include <QFont>
#include <QMetaMethod>
#include <QMetaProperty>
#include <QVarLengthArray>

#include <unordered_map>

using namespace Qt::StringLiterals;

/// The members of a QFont, which has no properties of its own. It adds names and no data, so a font
/// can be taken for one.
class FontMembers : public QFont
{
    Q_GADGET
    Q_PROPERTY(QString Name READ family WRITE setFamily)
    Q_PROPERTY(double Size READ pointSizeF WRITE setSize)
    Q_PROPERTY(bool Bold READ bold WRITE setBold)
    Q_PROPERTY(bool Italic READ italic WRITE setItalic)
    Q_PROPERTY(bool Underline READ underline WRITE setUnderline)
    Q_PROPERTY(bool Strikethru READ strikeOut WRITE setStrikeOut)

public:
    /// Files may hold sizes with which no text could ever be laid out.
    void setSize(double points)
    {
        if (points > 0)
            setPointSizeF(std::min(points, 1000.0));
    }
};

namespace {

/// Compares names without regard to case. They are identifiers, so only a to z have two cases.
struct AnyCase
{
    using is_transparent = void;

    static char16_t fold(QChar c)
    {
        return c >= u'A' && c <= u'Z' ? c.unicode() + 32 : c.unicode();
    }

    size_t operator()(QStringView name) const
    {
        size_t hash = 0;
        for (const QChar c : name)
            hash = hash * 31 + (c.unicode() | 0x20); // Equal for both cases of a letter.
        return hash;
    }

    bool operator()(QStringView a, QStringView b) const
    {
        return std::equal(a.begin(), a.end(), b.begin(), b.end(),
            [](QChar x, QChar y) { return fold(x) == fold(y); });
    }
};

template<typename T> using ByName = std::unordered_map<QString, T, AnyCase, AnyCase>;

/// What a class offers, found once for all its objects.
struct ClassMembers
{
    explicit ClassMembers(const QMetaObject &type)
    {
        // From the last to the first, so that a class hides what its base calls the same.
        for (int i = type.propertyCount() - 1; i >= 0; --i) {
            const QMetaProperty property = type.property(i);
            properties.try_emplace(QString::fromLatin1(property.name()), property);
        }
        for (int i = type.methodCount() - 1; i >= 0; --i) {
            const QMetaMethod method = type.method(i);
            if (method.methodType() != QMetaMethod::Signal)
                methods[QString::fromLatin1(method.name())].append(method);
        }
    }

    const QMetaProperty *property(QStringView name) const
    {
        const auto found = properties.find(name);
        return found == properties.end() ? nullptr : &found->second;
    }

    /// The method with the fewest parameters that takes so many arguments.
    const QMetaMethod *method(QStringView name, qsizetype arguments) const
    {
        const auto found = methods.find(name);
        if (found == methods.end())
            return nullptr;
        const QMetaMethod *best = nullptr;
        for (const QMetaMethod &method : found->second) {
            if (method.parameterCount() >= arguments
                && (!best || method.parameterCount() < best->parameterCount()))
                best = &method;
        }
        return best;
    }

    ByName<QMetaProperty> properties;
    ByName<QList<QMetaMethod>> methods;
};

const ClassMembers &membersOf(const QMetaObject *type)
{
    static std::unordered_map<const QMetaObject *, ClassMembers> classes;
    return classes.try_emplace(type, *type).first->second;
}

bool isNumber(QMetaType type)
{
    switch (type.id()) {
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::Double:
    case QMetaType::Long:
    case QMetaType::Short:
    case QMetaType::Char:
    case QMetaType::ULong:
    case QMetaType::UShort:
    case QMetaType::UChar:
    case QMetaType::Float:
    case QMetaType::SChar:
        return true;
    default:
        return type.flags() & QMetaType::IsEnumeration;
    }
}

/// A truth value counts as -1 or 0, a text only when the whole of it is a number.
std::optional<double> toNumber(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::Bool:
        return value.toBool() ? -1 : 0;
    case QMetaType::QString:
        return wholeNumber(value.toString());
    case QMetaType::QColor:
        return fromColour(value.value<QColor>());
    default:
        return isNumber(value.metaType()) ? std::optional(value.toDouble()) : std::nullopt;
    }
}

std::optional<QVariant> toFlag(const QVariant &value)
{
    if (value.typeId() == QMetaType::QString) {
        const QString text = value.toString().trimmed();
        if (text.compare("true"_L1, Qt::CaseInsensitive) == 0)
            return true;
        if (text.compare("false"_L1, Qt::CaseInsensitive) == 0)
            return false;
    }
    const auto number = toNumber(value);
    return number ? std::optional<QVariant>(*number != 0) : std::nullopt;
}

std::optional<QVariant> toText(const QVariant &value)
{
    if (value.typeId() == QMetaType::Bool)
        return value.toBool() ? u"True"_s : u"False"_s;
    if (const auto number = toNumber(value))
        return NumText(*number);
    return value.canConvert<QString>() ? std::optional<QVariant>(value.toString()) : std::nullopt;
}

std::optional<QVariant> toNumberOf(QMetaType type, const QVariant &value)
{
    const auto number = toNumber(value);
    if (!number)
        return {};
    if (type.id() == QMetaType::Double)
        return *number;
    if (type.id() == QMetaType::Float)
        return float(*number);
    const auto whole = RoundEven(*number);
    QVariant result = whole.value_or(0);
    // A smaller type may not hold the number.
    if (!whole || !result.convert(type) || result.toLongLong() != *whole)
        return {};
    return result;
}

std::optional<QVariant> convert(const QVariant &value, QMetaType type)
{
    if (value.metaType() == type || type.id() == QMetaType::QVariant)
        return value;
    if (type.id() == QMetaType::Bool)
        return toFlag(value);
    if (type.id() == QMetaType::QString)
        return toText(value);
    if (isNumber(type))
        return toNumberOf(type, value);
    if (type.id() == QMetaType::QColor) {
        const auto number = toNumberOf(QMetaType::fromType<int>(), value);
        return number ? std::optional<QVariant>(toColour(number->toInt())) : std::nullopt;
    }
    QVariant result = value;
    return result.convert(type) ? std::optional(result) : std::nullopt;
}

/// What has members: an object, or a value that lies in a QVariant.
class Holder
{
public:
    explicit Holder(QObject *object)
        : m_object(object), m_type(object ? object->metaObject() : nullptr)
    {
    }
    explicit Holder(QVariant &value)
    {
        const QMetaType type = value.metaType();
        if (type.flags() & QMetaType::PointerToQObject) {
            *this = Holder(value.value<QObject *>());
            return;
        }
        m_value = value.data();
        if (type.id() == QMetaType::QFont)
            m_type = &FontMembers::staticMetaObject;
        else if (type.flags() & QMetaType::IsGadget)
            m_type = type.metaObject();
    }

    bool isObject() const { return m_object; }
    const QMetaProperty *property(QStringView name) const
    {
        return m_type ? membersOf(m_type).property(name) : nullptr;
    }
    QVariant read(const QMetaProperty &property) const
    {
        return m_object ? property.read(m_object) : property.readOnGadget(m_value);
    }
    bool write(const QMetaProperty &property, const QVariant &value) const
    {
        return m_object ? property.write(m_object, value) : property.writeOnGadget(m_value, value);
    }

private:
    QObject *m_object = nullptr;
    void *m_value = nullptr;
    const QMetaObject *m_type = nullptr;
};

/// "Font.Bold" is the member "Bold" of the member "Font".
struct Path
{
    explicit Path(QStringView name)
    {
        const qsizetype point = name.indexOf(u'.');
        first = point < 0 ? name : name.first(point);
        rest = point < 0 ? QStringView() : name.sliced(point + 1);
    }

    QStringView first;
    QStringView rest; ///< Null without a point; what follows a point at the end is empty.
};

std::optional<QVariant> read(const Holder &holder, QStringView name)
{
    const Path path(name);
    const QMetaProperty *property = holder.property(path.first);
    if (!property)
        return {};
    QVariant value = holder.read(*property);
    return path.rest.isNull() ? value : read(Holder(value), path.rest);
}

bool write(const Holder &holder, QStringView name, const QVariant &value)
{
    const Path path(name);
    const QMetaProperty *property = holder.property(path.first);
    if (!property)
        return false;
    if (path.rest.isNull()) {
        if (value.metaType() == property->metaType())
            return holder.write(*property, value);
        const auto converted = convert(value, property->metaType());
        return converted && holder.write(*property, *converted);
    }
    QVariant inner = holder.read(*property);
    const Holder innerHolder(inner);
    return write(innerHolder, path.rest, value)
        && (innerHolder.isObject() || holder.write(*property, inner));
}

std::optional<QVariant> call(
    QObject *object, const QMetaMethod &method, const QVariantList &arguments)
{
    const QMetaType resultType = method.returnMetaType();
    const bool isVariant = resultType.id() == QMetaType::QVariant;
    QVariant result =
        isVariant || resultType.id() == QMetaType::Void ? QVariant() : QVariant(resultType);

    // The values must stay where they are, since the call gets their addresses.
    QVariantList values(method.parameterCount());
    QVarLengthArray<void *, 10> addresses{isVariant ? &result : result.data()};
    for (int i = 0; i < values.size(); ++i) {
        const QMetaType type = method.parameterMetaType(i);
        const auto value = i < arguments.size() ? convert(arguments.at(i), type) : QVariant(type);
        if (!value || !type.isValid())
            return {};
        values[i] = *value;
        addresses.append(type.id() == QMetaType::QVariant ? &values[i] : values[i].data());
    }
    QMetaObject::metacall(
        object, QMetaObject::InvokeMetaMethod, method.methodIndex(), addresses.data());
    return result;
}

}

std::optional<QVariant> GetProp(
    const QObject *object, QStringView name, const QVariantList &indexes)
{
    auto *holder = const_cast<QObject *>(object);
    return indexes.isEmpty() ? read(Holder(holder), name) : CallMember(holder, name, indexes);
}

bool LetProp(QObject *object, QStringView name, const QVariant &value, const QVariantList &indexes)
{
    if (indexes.isEmpty())
        return write(Holder(object), name, value);
    QString setter = name.toString();
    setter.insert(setter.lastIndexOf(u'.') + 1, "set"_L1);
    return CallMember(object, setter, indexes + QVariantList{value}).has_value();
}

std::optional<QVariant> CallMember(QObject *object, QStringView name, const QVariantList &arguments)
{
    if (const qsizetype point = name.lastIndexOf(u'.'); point >= 0) {
        const auto owner = GetProp(object, name.first(point));
        return owner ? CallMember(owner->value<QObject *>(), name.sliced(point + 1), arguments)
                     : std::nullopt;
    }
    const QMetaMethod *method =
        object ? membersOf(object->metaObject()).method(name, arguments.size()) : nullptr;
    return method ? call(object, *method, arguments) : std::nullopt;
}

#include "Members.moc"
