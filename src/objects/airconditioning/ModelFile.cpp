#include "objects/airconditioning/ModelFile.h"

#include "common/Folders.h"
#include "common/XmlElement.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "toolkit/FileWork.h"

#include <QFileInfo>
#include <QTemporaryDir>
#include <QUuid>
#include <QXmlStreamWriter>

using namespace Qt::StringLiterals;

namespace {

/// Every model file is encrypted with it. Part of the format; it protects nothing.
const QString Password = u"qarvelm"_s;

constexpr auto Version = "1.0"_L1;

/// The members by their names in files, in the order in which they are written.
constexpr cIrSplitConfig::Column attributes[] = {
    {"Enabled", &cIrSplitConfig::IsEnabled},
    {"HalfDegree", &cIrSplitConfig::HalfDegree},
    {"TempAvailable", &cIrSplitConfig::TemperatureSetpoint},
    {"HighTemp", &cIrSplitConfig::HighestTemperature, true},
    {"LowTemp", &cIrSplitConfig::LowestTemperature, true},
    {"FanAutoAvailable", &cIrSplitConfig::FanAutoAvailable},
    {"FanHighSpeedAvailable", &cIrSplitConfig::FanHighSpeedAvailable},
    {"FanSilentAvailable", &cIrSplitConfig::FanSilentAvailable},
    {"FanSlowSpeedAvailable", &cIrSplitConfig::FanSlowAvailable},
    {"FanMediumAvailable", &cIrSplitConfig::FanMediumAvailable},
    {"SwingAvailable", &cIrSplitConfig::SwingAvailable},
};

QString withoutBraces(QString GUID)
{
    return GUID.remove(u'{').remove(u'}');
}

/// Reads one model of a document. What it can't understand is told in `error`.
class ModelReader
{
public:
    ModelReader(const XmlElement &element, IrModelLibrary &library)
    {
        model.DESCRI = element.attribute(u"Name").value_or(QString());
        for (const XmlElement &child : element.children) {
            if (child.is(u"Brand"))
                readBrand(element, child, library);
            else if (child.is(u"ModeCaps") && !model.ID_BRAND.isEmpty())
                std::ranges::for_each(child.children, [this](const auto &each) { readMode(each); });
        }
    }

    IrModel model; ///< Without modes when there is nothing to take over.
    QString error;

private:
    /// With braces, as the library has it.
    QString identityOf(const XmlElement &element)
    {
        const QString GUID = element.attribute(u"Guid").value_or(QString());
        if (QUuid(GUID).isNull())
            error = u"%1 Guid=\"%2\""_s.arg(element.name, GUID);
        return u'{' + withoutBraces(GUID) + u'}';
    }

    int numberIn(const XmlElement::Attribute &attribute)
    {
        bool isNumber = false;
        const int number = attribute.value.toInt(&isNumber);
        if (!isNumber)
            error = u"%1=\"%2\""_s.arg(attribute.name, attribute.value);
        return number;
    }

    void readBrand(const XmlElement &element, const XmlElement &brand, IrModelLibrary &library)
    {
        model.DescriBrand = brand.attribute(u"Name").value_or(QString());
        if (model.DESCRI.isEmpty() || model.DescriBrand.isEmpty())
            return;
        model.ID_MODEL = identityOf(element);
        model.ID_BRAND = identityOf(brand);
        m_known = library.model(model.ID_MODEL).value_or(IrModel()).modes;
    }

    void readMode(const XmlElement &element)
    {
        std::optional<int> number;
        cIrSplitConfig mode;
        for (const XmlElement::Attribute &attribute : element.attributes) {
            const auto is = [&](const char *name) {
                return attribute.name.compare(QLatin1StringView(name), Qt::CaseInsensitive) == 0;
            };
            const auto column = std::ranges::find_if(
                attributes, [&](const cIrSplitConfig::Column &each) { return is(each.name); });
            if (is("Id")) {
                number = numberIn(attribute);
                mode = m_known.value(*number);
            } else if (column != std::end(attributes) && !number) {
                error = attribute.name + u" < Id"_s; // It has no mode to belong to.
            } else if (column != std::end(attributes)) {
                mode.set(*column, numberIn(attribute));
            }
        }
        using enum cIrSplitConfig::Mode;
        if (number && QList<int>{Heating, Cooling, Fan, Dry, Automatic}.contains(*number))
            model.modes.insert(*number, mode);
    }

    QMap<int, cIrSplitConfig> m_known; ///< What a file leaves out stays as it is.
};

} // namespace

QByteArray ModelFile::documentOf(const IrModel &model)
{
    QByteArray document;
    QXmlStreamWriter xml(&document);
    xml.writeStartDocument(u"1.0"_s, true);
    xml.writeStartElement(u"Export"_s);
    xml.writeAttribute(u"Version"_s, Version);
    xml.writeStartElement(u"Model"_s);
    xml.writeAttribute(u"Guid"_s, withoutBraces(model.ID_MODEL));
    xml.writeAttribute(u"Name"_s, model.DESCRI);
    xml.writeEmptyElement(u"Brand"_s);
    xml.writeAttribute(u"Name"_s, model.DescriBrand);
    xml.writeAttribute(u"Guid"_s, withoutBraces(model.ID_BRAND));
    xml.writeStartElement(u"ModeCaps"_s);
    for (const auto &[number, mode] : model.modes.asKeyValueRange()) {
        xml.writeEmptyElement(u"ModeCap"_s);
        xml.writeAttribute(u"Id"_s, QString::number(number));
        for (const auto &attribute : attributes)
            xml.writeAttribute(
                QString::fromLatin1(attribute.name), QString::number(mode.*attribute.value));
    }
    xml.writeEndDocument();
    return document;
}

Zip::Result ModelFile::write(const IrModel &model, const QString &path)
{
    const QTemporaryDir folder;
    const QString document = folder.filePath(QFileInfo(path).completeBaseName() + ".xml"_L1);
    const QString archive = folder.filePath(u"archive"_s);
    QFile file(document);
    if (!file.open(QFile::WriteOnly | QFile::Unbuffered) || !WriteWhole(file, documentOf(model)))
        return {Zip::Error::NotWritable, file.errorString(), {}};
    file.close();
    Zip::Result result = Zip::pack(archive, {document}, Password);
    if (result)
        result = Zip::publish(archive, path, Password);
    if (result)
        FileWork().run([path] { SyncFolderOf(path); }); // It may be on a stick.
    return result;
}

Zip::Result ModelFile::read(const QString &path, QByteArray &document)
{
    const QTemporaryDir folder;
    const Zip::Result unpacked = Zip::unpack(path, folder, Password);
    QFile file(folder.filePath(unpacked.files.value(0)));
    if (unpacked && !unpacked.files.isEmpty() && file.open(QFile::ReadOnly))
        document = file.read(XmlElement::LargestDocument);
    return unpacked;
}

ModelFile::Import ModelFile::import(const QByteArray &document, IrModelLibrary &library)
{
    Import result;
    const std::optional<XmlElement> root = XmlElement::parse(document);
    if (!root || !root->is(u"Export") || root->attribute(u"Version") != Version)
        return result;
    for (const XmlElement &element : root->children) {
        if (!element.is(u"Model"))
            continue;
        const ModelReader reader(element, library);
        result.error = reader.error;
        if (result.error.isEmpty() && reader.model.modes.isEmpty())
            continue;
        if (result.error.isEmpty() && !library.import(reader.model))
            result.error = reader.model.DESCRI;
        if (!result.error.isEmpty())
            break;
        result.lastModel = reader.model.ID_MODEL;
    }
    return result;
}
