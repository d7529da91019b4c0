#include "common/AppConfig.h"

#include "toolkit/Numbers.h"

#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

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

std::optional<int> wholeValue(QStringView text)
{
    const auto number = wholeNumber(text);
    return number ? RoundEven(*number) : std::nullopt;
}

bool isNamed(QStringView name, QLatin1StringView other)
{
    return name.compare(other, Qt::CaseInsensitive) == 0;
}

/// Reads the children of the document's element INFOSW.
class SoftwareInfoReader
{
public:
    explicit SoftwareInfoReader(const QString &document) : m_xml(document) { }

    std::optional<AppConfig> read()
    {
        if (!m_xml.readNextStartElement() || !isNamed(m_xml.name(), "INFOSW"_L1))
            return {};
        readChildren(QString());
        while (!m_xml.atEnd())
            m_xml.readNext();
        return m_xml.hasError() ? std::nullopt : std::optional(m_config);
    }

private:
    struct Text
    {
        QLatin1StringView path;
        QString AppConfig::*member;
    };
    struct Action
    {
        QLatin1StringView path;
        void (SoftwareInfoReader::*read)(
            const QXmlStreamAttributes &attributes, const QString &text);
    };
    static constexpr QLatin1StringView groups[] = {"/SWDETAILS"_L1, "/SWDETAILS/VERSION"_L1,
        "/CONFIG"_L1, "/CONFIG/FOLDERS"_L1, "/CONFIG/FUNCTIONS"_L1, "/CONFIG/LINKS"_L1};

    void readChildren(const QString &parent)
    {
        while (m_xml.readNextStartElement()) {
            const QString path = parent + u'/' + m_xml.name().toString().toUpper();
            if (std::find(std::begin(groups), std::end(groups), path) != std::end(groups))
                readChildren(path);
            else
                readElement(path);
        }
    }

    void readElement(const QString &path)
    {
        static const Text texts[] = {
            {"/SWDETAILS/NAME"_L1, &AppConfig::AppName},
            {"/SWDETAILS/ESTENDEDDESCRIPTION"_L1, &AppConfig::ESTENDEDDESCRIPTION},
            {"/SWDETAILS/VERSION/V_MAJOR"_L1, &AppConfig::V_MAJOR},
            {"/SWDETAILS/VERSION/V_MINOR"_L1, &AppConfig::V_MINOR},
            {"/SWDETAILS/VERSION/V_BUILD"_L1, &AppConfig::V_BUILD},
            {"/SWDETAILS/FILEPRJ_EXTENSION"_L1, &AppConfig::FILEPRJ_EXTENSION},
            {"/CONFIG/FOLDERS/WORKING_FOLDER"_L1, &AppConfig::WORKING_FOLDER},
            {"/CONFIG/FOLDERS/DOCS_FOLDER"_L1, &AppConfig::DOCS_FOLDER},
            {"/CONFIG/TARGET"_L1, &AppConfig::Target},
        };
        static const Action actions[] = {
            {"/CONFIG/COMPANY"_L1, &SoftwareInfoReader::readOwner<1>},
            {"/CONFIG/BRAND"_L1, &SoftwareInfoReader::readOwner<2>},
            {"/CONFIG/LINE"_L1, &SoftwareInfoReader::readOwner<3>},
            {"/CONFIG/NETADDRESSINGNAME"_L1, &SoftwareInfoReader::readNetAddressing},
            {"/CONFIG/FUNCTIONS/FUNCTION"_L1, &SoftwareInfoReader::readFunction},
            {"/CONFIG/LINKS/URL"_L1, &SoftwareInfoReader::readLink},
        };

        const QXmlStreamAttributes attributes = m_xml.attributes();
        const QString text = m_xml.readElementText(QXmlStreamReader::IncludeChildElements);
        for (const Text &row : texts) {
            if (row.path == path)
                m_config.*row.member = text;
        }
        for (const Action &row : actions) {
            if (row.path == path)
                (this->*row.read)(attributes, text);
        }
    }

    template<int entry> void readOwner(const QXmlStreamAttributes &attributes, const QString &text)
    {
        for (const QXmlStreamAttribute &attribute : attributes) {
            if (isNamed(attribute.name(), "URL"_L1))
                m_config.SetURL(entry, attribute.value().toString(), text);
        }
    }

    void readNetAddressing(const QXmlStreamAttributes &, const QString &text)
    {
        m_config.NetAddressingName = LeadingNumber(text) != 0;
    }

    void readFunction(const QXmlStreamAttributes &attributes, const QString &text)
    {
        // The order counts: what stands before ID belongs to entry 0.
        int entry = 0;
        for (const QXmlStreamAttribute &attribute : attributes) {
            const QString value = attribute.value().toString();
            if (isNamed(attribute.name(), "ID"_L1)) {
                entry = wholeValue(value).value_or(entry);
                if (const auto status = wholeValue(text))
                    m_config.SetFunctionStatus(entry, *status);
            } else if (isNamed(attribute.name(), "NAME"_L1)) {
                m_config.SetFunctionName(entry, value);
            } else if (isNamed(attribute.name(), "MAIN_REGISTRY"_L1)) {
                m_config.SetFunctionRegistry(entry, value);
            }
        }
    }

    void readLink(const QXmlStreamAttributes &attributes, const QString &text)
    {
        for (const QXmlStreamAttribute &attribute : attributes) {
            if (!isNamed(attribute.name(), "SKIN_ID_REF"_L1))
                continue;
            // The two pictures of the banner; any other number stays with the link before it.
            const auto picture = wholeValue(attribute.value());
            if (picture == 37)
                m_link = 5;
            else if (picture == 38)
                m_link = 4;
            m_config.SetURL(m_link, text, QString());
        }
    }

    QXmlStreamReader m_xml;
    AppConfig m_config;
    int m_link = 0;
};

} // namespace

bool ReadSoftwareInfo(const QString &document)
{
    const auto config = SoftwareInfoReader(document).read();
    APPConfig = config.value_or(AppConfig());
    return config.has_value();
}
