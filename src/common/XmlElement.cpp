#include "common/XmlElement.h"

#include <QFile>
#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

namespace {

constexpr int DeepestElement = 100;

XmlElement readElement(QXmlStreamReader &xml, int depth)
{
    XmlElement element;
    element.name = xml.qualifiedName().toString();
    for (const QXmlStreamAttribute &attribute : xml.attributes())
        element.attributes.push_back(
            {attribute.qualifiedName().toString(), attribute.value().toString()});
    if (depth > DeepestElement)
        xml.raiseError(u"Elements nested too deeply."_s);
    while (!xml.atEnd()) {
        const auto token = xml.readNext();
        if (token == QXmlStreamReader::StartElement)
            element.children.push_back(readElement(xml, depth + 1));
        else if (token == QXmlStreamReader::Characters)
            element.text += xml.text();
        else if (token == QXmlStreamReader::EndElement)
            break;
    }
    element.text = element.text.trimmed();
    return element;
}

}

std::optional<XmlElement> XmlElement::load(const QString &path, QString *error)
{
    QFile file(path);
    if (file.open(QIODevice::ReadOnly) && file.size() <= LargestDocument)
        return parse(file.readAll(), error);
    if (error)
        *error = file.isOpen() ? u"The file is too large."_s : file.errorString();
    return {};
}

std::optional<XmlElement> XmlElement::parse(const QByteArray &document, QString *error)
{
    QXmlStreamReader xml(document);
    xml.setNamespaceProcessing(false);
    std::optional<XmlElement> root;
    while (!xml.atEnd()) {
        const auto token = xml.readNext();
        if (token == QXmlStreamReader::DTD && !xml.entityDeclarations().isEmpty())
            xml.raiseError(u"The document declares entities."_s);
        else if (token == QXmlStreamReader::StartElement)
            root = readElement(xml, 1);
    }
    if (!xml.hasError())
        return root;
    if (error)
        *error = u"Line %1: %2"_s.arg(xml.lineNumber()).arg(xml.errorString());
    return {};
}

bool XmlElement::matches(QLatin1StringView pattern) const
{
    return pattern.endsWith(u'*') ? name.startsWith(pattern.chopped(1), Qt::CaseInsensitive)
                                  : name.compare(pattern, Qt::CaseInsensitive) == 0;
}

std::optional<QString> XmlElement::attribute(QStringView wanted) const
{
    for (const Attribute &attribute : attributes) {
        if (attribute.name.compare(wanted, Qt::CaseInsensitive) == 0)
            return attribute.value;
    }
    return {};
}
