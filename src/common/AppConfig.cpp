#include "common/AppConfig.h"

#include "common/XmlElement.h"
#include "toolkit/Numbers.h"

void AppConfig::SetURL(int WhichURL, const QString &address, const QString &NameURL)
{
    if (isEntry(WhichURL))
        m_urls[WhichURL] = {address, NameURL};
}

void AppConfig::GetURL(int WhichURL, QString &address, QString &NameURL) const
{
    const Url url = isEntry(WhichURL) ? m_urls[WhichURL] : Url();
    address = url.address;
    NameURL = url.name;
}

namespace {
struct Text
{
    QStringView path;
    QString AppConfig::*member;
};
constexpr Text texts[] = {
    {u"SWDETAILS/NAME", &AppConfig::AppName},
    {u"SWDETAILS/ESTENDEDDESCRIPTION", &AppConfig::ESTENDEDDESCRIPTION},
    {u"SWDETAILS/VERSION/V_MAJOR", &AppConfig::V_MAJOR},
    {u"SWDETAILS/VERSION/V_MINOR", &AppConfig::V_MINOR},
    {u"SWDETAILS/VERSION/V_BUILD", &AppConfig::V_BUILD},
    {u"SWDETAILS/FILEPRJ_EXTENSION", &AppConfig::FILEPRJ_EXTENSION},
    {u"CONFIG/FOLDERS/WORKING_FOLDER", &AppConfig::WORKING_FOLDER},
    {u"CONFIG/FOLDERS/DOCS_FOLDER", &AppConfig::DOCS_FOLDER},
    {u"CONFIG/TARGET", &AppConfig::Target},
};

/// Who stands behind the program; the first has the first entry of the addresses.
constexpr QStringView owners[] = {u"CONFIG/COMPANY", u"CONFIG/BRAND", u"CONFIG/LINE"};

/// Every element at the end of a path, in the order of the document.
QList<const XmlElement *> elementsAt(const XmlElement &parent, QStringView path)
{
    const qsizetype end = path.indexOf(u'/');
    QList<const XmlElement *> found;
    for (const XmlElement &child : parent.children) {
        if (end < 0 && child.is(path))
            found.append(&child);
        else if (end >= 0 && child.is(path.first(end)))
            found += elementsAt(child, path.sliced(end + 1));
    }
    return found;
}

std::optional<int> wholeValue(QStringView text)
{
    const auto number = wholeNumber(text);
    return number ? RoundEven(*number) : std::nullopt;
}

void readFunctions(const XmlElement &document, AppConfig &config)
{
    for (const XmlElement *function : elementsAt(document, u"CONFIG/FUNCTIONS/FUNCTION")) {
        const int entry = wholeValue(function->attribute(u"ID").value_or(QString())).value_or(0);
        if (const auto status = wholeValue(function->text))
            config.SetFunctionStatus(entry, *status);
        if (const auto name = function->attribute(u"NAME"))
            config.SetFunctionName(entry, *name);
        if (const auto registry = function->attribute(u"MAIN_REGISTRY"))
            config.SetFunctionRegistry(entry, *registry);
    }
}

void readLinks(const XmlElement &document, AppConfig &config)
{
    int entry = 0;
    for (const XmlElement *link : elementsAt(document, u"CONFIG/LINKS/URL")) {
        const auto picture = link->attribute(u"SKIN_ID_REF");
        if (!picture)
            continue;
        // The two pictures of the banner; any other number stays with the link before it.
        if (wholeValue(*picture) == 37)
            entry = 5;
        else if (wholeValue(*picture) == 38)
            entry = 4;
        config.SetURL(entry, link->text, QString());
    }
}
} // namespace

bool ReadSoftwareInfo(const QString &document)
{
    APPConfig = {};
    const auto root = XmlElement::parse(document.toUtf8());
    if (!root || !root->is(u"INFOSW"))
        return false;
    for (const auto &[path, member] : texts) {
        for (const XmlElement *element : elementsAt(*root, path))
            APPConfig.*member = element->text;
    }
    for (int owner = 0; owner < int(std::size(owners)); ++owner) {
        for (const XmlElement *element : elementsAt(*root, owners[owner])) {
            if (const auto address = element->attribute(u"URL"))
                APPConfig.SetURL(owner + 1, *address, element->text);
        }
    }
    for (const XmlElement *element : elementsAt(*root, u"CONFIG/NETADDRESSINGNAME"))
        APPConfig.NetAddressingName = LeadingNumber(element->text) != 0;
    readFunctions(*root, APPConfig);
    readLinks(*root, APPConfig);
    return true;
}
