#include "skin/SkinDescription.h"

#include "skin/SkinElements.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int NewestFormat = 5;

/// An element may be there several times, each time for another program.
bool isFor(const XmlElement &element, const QString &program)
{
    const auto target = element.attribute(u"TARGET");
    return !target || program.isEmpty() || target->compare(program, Qt::CaseInsensitive) == 0;
}

/// The first element in document order that lies at the end of the path of names.
const XmlElement *follow(
    const XmlElement &element, const QStringList &path, const QString &program = {})
{
    if (path.isEmpty())
        return &element;
    for (const XmlElement &child : element.children) {
        if (child.name != path.first() || !isFor(child, program))
            continue;
        if (const XmlElement *found = follow(child, path.sliced(1), program))
            return found;
    }
    return nullptr;
}

/// The same, with the path beginning anywhere in the document.
const XmlElement *search(
    const XmlElement &element, const QStringList &path, const QString &program = {})
{
    if (element.name == path.first()) {
        if (const XmlElement *found = follow(element, path.sliced(1), program))
            return found;
    }
    for (const XmlElement &child : element.children) {
        if (const XmlElement *found = search(child, path, program))
            return found;
    }
    return nullptr;
}

/// Of several elements with the same name the last one counts.
const XmlElement *lastChild(const std::optional<XmlElement> &document, QStringView name)
{
    const XmlElement *found = nullptr;
    if (document) {
        for (const XmlElement &child : document->children) {
            if (child.is(name))
                found = &child;
        }
    }
    return found;
}

bool isKnownFormat(const QString &version)
{
    const QStringList numbers = version.split(u'.');
    const double major = LeadingNumber(numbers.first());
    return major < NewestFormat || (major == NewestFormat && LeadingNumber(numbers.value(1)) >= 0);
}

}

SkinDescription::SkinDescription(const QString &path) : m_document(XmlElement::load(path))
{
    if (m_document && m_document->name != "QUORVANE_SKIN"_L1)
        m_document.reset();
}

const QList<SkinValue> &SkinDescription::values(const QString &key, const QString &program)
{
    const auto known = m_values.constFind(key);
    if (known != m_values.cend())
        return *known;
    const XmlElement *found = node(key, program);
    return *m_values.insert(key, found ? skinValues(*found) : QList<SkinValue>());
}

const std::optional<WindowSkin> &SkinDescription::window(const QString &key, const QString &program)
{
    const auto known = m_windows.constFind(key);
    return known != m_windows.cend() ? *known
                                     : *m_windows.insert(key, WindowSkin::read(node(key, program)));
}

const XmlElement *SkinDescription::node(const QString &key, const QString &program) const
{
    const QStringList path = key.split(u'/', Qt::SkipEmptyParts);
    if (!m_document || path.isEmpty())
        return nullptr;
    if (key.compare("//synoptic/banner"_L1, Qt::CaseInsensitive) != 0)
        return search(*m_document, path, program);
    if (!search(*m_document, path))
        return nullptr;
    for (const XmlElement &banner : search(*m_document, {u"synoptic"_s})->children) {
        const auto target = banner.attribute(u"TARGET");
        if (banner.is(u"BANNER") && target && target->compare(program, Qt::CaseInsensitive) == 0)
            return &banner;
    }
    return nullptr;
}

QString SkinDescription::name() const
{
    const XmlElement *name = lastChild(m_document, u"NAME");
    return name ? name->text : QString();
}

bool SkinDescription::fits() const
{
    const XmlElement *version = lastChild(m_document, u"VERSION");
    return version && isKnownFormat(version->text);
}

bool CheckSkinVersion(const QString &path, QString &skinName)
{
    const SkinDescription description(path);
    if (const QString name = description.name(); !name.isEmpty())
        skinName = name;
    return description.fits();
}
