#include "toolkit/PictureFile.h"

#include <QBuffer>
#include <QFileInfo>
#include <QImageReader>
#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

namespace {

/// Characters. Qt takes a hundred times as much memory, but not for photographs.
constexpr qint64 largestDrawing = 16 << 20;

/// A photograph within the drawing, written as text. Its bytes count, not what it is called: a
/// drawing could hold a drawing that leads on.
bool isPhotograph(QStringView address)
{
    const qsizetype comma = address.indexOf(u',');
    const bool isWithin = address.startsWith("data:image/"_L1)
        && address.first(std::max<qsizetype>(comma, 0)).endsWith(";base64"_L1);
    QByteArray bytes = QByteArray::fromBase64(address.sliced(comma + 1).toLatin1());
    QBuffer buffer(&bytes);
    buffer.open(QBuffer::ReadOnly);
    const QByteArray format = isWithin ? QImageReader::imageFormat(&buffer) : QByteArray();
    return address.lastIndexOf(u',') == comma && (format == "png" || format == "jpeg");
}

/// Whether a drawing needs no other file and not too much memory. Qt reads those that it names
/// without a look at what they are: one that names itself never ends. A reader of XML is asked,
/// since a search for a word would miss other encodings and prefixes. What is compressed is no XML.
bool standsAlone(QIODevice &drawing)
{
    QXmlStreamReader xml(&drawing);
    // As Qt draws them: drawings cut out of web pages don't declare their prefixes.
    xml.setNamespaceProcessing(false);
    qint64 photographs = 0;
    while (!xml.atEnd() && xml.characterOffset() - photographs <= largestDrawing) {
        xml.readNext();
        if (xml.isProcessingInstruction()
            && xml.processingInstructionTarget() == "xml-stylesheet"_L1)
            return false;
        if (!xml.isStartElement() || xml.name() != "image"_L1)
            continue;
        for (const QXmlStreamAttribute &attribute : xml.attributes()) {
            if (attribute.name() != "href"_L1)
                continue;
            if (!isPhotograph(attribute.value().trimmed()))
                return false;
            photographs += attribute.value().size();
        }
    }
    return xml.atEnd() && !xml.hasError();
}

} // namespace

QPixmap ReadPicture(const QString &path)
{
    QFile file(path);
    if (!QFileInfo(path).isFile() || !file.open(QFile::ReadOnly))
        return {};
    QImageReader reader(&file);
    reader.setDecideFormatFromContent(true); // The pictures of a project have no endings.
    if (reader.format().startsWith("svg") && !(standsAlone(file) && file.seek(0)))
        return {};
    return QPixmap::fromImageReader(&reader);
}
