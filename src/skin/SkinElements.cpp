#include "skin/SkinElements.h"

#include "toolkit/Numbers.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

/// Where values stand inside an element: the names on the way to them. "*" is any name, or any end
/// of one; the empty path is the element itself.
struct ValuePlace
{
    QLatin1StringView path;
    std::optional<SkinType> only = {}; ///< Values of another type are skipped.
};

/// What a node may hold. Elements and values that no row names are skipped.
struct ElementKind
{
    QList<QLatin1StringView> names;
    QList<ValuePlace> places;
};

const QList<ElementKind> &elementKinds()
{
    static const QList<ElementKind> kinds = {
        {{"TRANSPARENT_COLOR"_L1}, {{""_L1, SkinType::Code}}},
        {{"SX_PART"_L1, "MID_PART"_L1, "DX_PART"_L1, "TAB"_L1},
            {{"BACKGROUND/*"_L1}, {"OBJECT_LIST/OBJECT_*/PROPERTY_OBJECT_*/*"_L1},
                {"OBJECT_LIST/OBJECT_*/PROPERTY_OBJECT_*/*/*"_L1},
                {"OBJECT_LIST/OBJECT_*/PROPERTY_OBJECT_*/*/STDFONT/*"_L1}}},
        {{"STATUS_IMG"_L1}, {{"*"_L1, SkinType::Text}}},
        {{"ALARM_ICON"_L1, "VOLUME"_L1}, {{"*"_L1}}},
        {{"STOP_COMMAND"_L1}, {{"*"_L1}, {"SENSIBLE_AREA/*"_L1}}},
        {{"TEMPERATURE"_L1, "SPEEDAFANCOIL"_L1, "SPEED1FANCOIL"_L1, "SPEED2FANCOIL"_L1,
             "SPEED3FANCOIL"_L1, "LUX"_L1, "DESCRIPTION"_L1, "DEFAULT"_L1},
            {{"*"_L1}, {"STDFONT/*"_L1}}},
        {{"MAIN"_L1}, {{"*/*"_L1}}},
        {{"VOLUME_UP_COMMAND"_L1, "VOLUME_DOWN_COMMAND"_L1, "UP_BUTTON"_L1, "DOWN_BUTTON"_L1,
             "SLIDER"_L1},
            {{"MY_COMMAND_BUTTON/*"_L1}, {"MY_COMMAND_BUTTON/STDFONT/*"_L1}, {"GSLIDER/*"_L1},
                {"GSLIDER/STDFONT/*"_L1}}},
        {{"SHEET"_L1}, {{"BACKCOLOR"_L1, SkinType::Code}}},
    };
    return kinds;
}

class Walk
{
public:
    explicit Walk(const XmlElement &node) : m_around{node.name} { }

    void readKind(const XmlElement &element)
    {
        for (const ElementKind &kind : elementKinds()) {
            const bool found = std::any_of(kind.names.begin(), kind.names.end(),
                [&](QLatin1StringView name) { return element.matches(name); });
            if (!found)
                continue;
            if (kind.places.first().path.isEmpty())
                take(element, kind.places.first());
            else
                readInside(element, kind.places);
            return;
        }
    }

    QList<SkinValue> values;

private:
    void readInside(const XmlElement &element, const QList<ValuePlace> &places)
    {
        // The number of a banner's item counts for what follows it in the same item.
        const QScopedValueRollback item(m_objectId);
        m_around.prepend(element.name);
        for (const XmlElement &child : element.children) {
            if (child.is(u"ID_OBJECT"))
                m_objectId = LeadingInt(child.text);
            QList<ValuePlace> deeper;
            for (const ValuePlace &place : places) {
                const qsizetype slash = place.path.indexOf(u'/');
                if (!child.matches(slash < 0 ? place.path : place.path.first(slash)))
                    continue;
                if (slash < 0)
                    take(child, place);
                else
                    deeper.append({place.path.sliced(slash + 1), place.only});
            }
            if (!deeper.isEmpty())
                readInside(child, deeper);
        }
        m_around.removeFirst();
    }

    void take(const XmlElement &element, const ValuePlace &place)
    {
        const auto written = element.attribute(u"TYPE");
        const int type = written ? LeadingInt(*written) : 0;
        if (!written || (place.only && type != int(*place.only)))
            return;
        values.append({element.name, type, element.text, m_around.value(0), m_around.value(1),
            m_around.value(2), m_objectId, element.attribute(u"IMAGE").value_or(QString())});
    }

    QStringList m_around; ///< Innermost first.
    int m_objectId = 0;
};

}

QList<SkinValue> skinValues(const XmlElement &node)
{
    Walk walk(node);
    for (const XmlElement &element : node.children)
        walk.readKind(element);
    return walk.values;
}
