#include "editor/kavro/KavroObjects.h"

#include "project/NewObject.h"
#include "project/Outline.h"
#include "project/Sheet.h"
#include "toolkit/Members.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {
struct Article
{
    const char *code;
    int channels; ///< Relays that each drive a light or, by twos with the same address, a shutter.
    QStringView array = u"AttLuciW"; ///< What it is when it has only one.
    int AttMode = 0;
    int gap = 0; ///< Places left free behind its objects.
};
constexpr Article articles[] = {
    {"C1", 1}, {"C2", 1, u"MovimentaW"}, {"C3", 1, u"AttLuciW", 1}, {"C4", 1}, {"C5", 1}, {"C6", 1},
    {"C7", 1}, {"C8", 2}, {"C9", 4, u"AttLuciW", 0, 1},
    {"C10", 0}, // Controls loads, which are no objects of their own.
};

const Article *find(const QString &code)
{
    const auto found = std::find_if(
        std::begin(articles), std::end(articles), [name = code.trimmed()](const Article &article) {
            return name.compare(QLatin1StringView(article.code), Qt::CaseInsensitive) == 0;
        });
    return found == std::end(articles) ? nullptr : found;
}

/// An object that a device becomes.
struct Made
{
    QStringView array;
    QMap<QString, int> fields;
};

QList<Made> objectsOf(const Article &article, const QString &configuration)
{
    const QStringList fields = configuration.split(u',');
    const auto value = [&](int field) { return LeadingInt(fields.value(field).section(u'=', 1)); };
    // The channels stand behind the first field; all others belong to the whole device.
    QMap<QString, int> common;
    for (int i = 0; i < fields.size(); ++i) {
        const QString key = fields[i].section(u'=', 0, 0).remove(u' ').toUpper();
        const bool isChannel = article.channels > 1 && i >= 1 && i <= article.channels;
        if (fields[i].contains(u'=') && !isChannel)
            common.insert(key == u"G" ? u"G1"_s : key, value(i));
    }
    if (article.channels == 1)
        return {{article.array, common}};
    QList<Made> objects;
    for (int channel = 1; channel <= article.channels; ++channel) {
        common[u"PL"_s] = value(channel);
        const bool isPair = channel < article.channels && value(channel) == value(channel + 1);
        objects.append({isPair ? u"MovimentaW" : u"AttLuciW", common});
        channel += isPair;
    }
    return objects;
}

void configure(SheetObject &object, const QMap<QString, int> &fields)
{
    LetProp(&object, u"Configuratore_A", fields.value(u"A"_s));
    LetProp(&object, u"Configuratore_PL", fields.value(u"PL"_s));
    QString groups;
    for (const QString &key : {u"G1"_s, u"G2"_s, u"G3"_s}) {
        if (const int group = fields.value(key); group != 0)
            groups += (groups.isEmpty() ? u"|%1|"_s : u"%1|"_s).arg(group);
    }
    LetProp(&object, u"Gruppi", groups);
}
} // namespace

bool IsKavroArticle(const QString &code)
{
    return find(code);
}

bool KavroObjects::add(const KavroDevice &device)
{
    const Article *const article = find(device.code);
    if (!article)
        return false;
    const QList<Made> made = objectsOf(*article, device.configuration);
    const int places = std::max(1, int(made.size()));
    if (m_places + places > m_end)
        return false;
    QList<SheetObject *> objects;
    for (const Made &next : made) {
        const ObjectKind &kind = *ObjectKind::named(next.array);
        const double place = 2 * m_geometry.step() * double(m_places + objects.size());
        SheetObject *const object = InsertObject(m_sheet, kind, kind.insertion.tools.first(),
            {{place, place}, {place, place}}, m_geometry);
        if (!object) {
            m_full = &kind;
            for (SheetObject *begun : std::as_const(objects))
                m_sheet.remove(begun);
            return false;
        }
        configure(*object, next.fields);
        LetProp(object, u"AttMode", article->AttMode);
        LetProp(object, u"TagString", device.label);
        objects.append(object);
    }
    m_places += places + article->gap;
    return true;
}
