#include "toolkit/PictureFile.h"

#include <QBuffer>
#include <QFileInfo>
#include <QImageReader>
#include <QScopeGuard>
#include <QXmlStreamReader>

#include <cmath>
#include <optional>

using namespace Qt::StringLiterals;

namespace {

/// Characters. Qt takes a hundred times as much memory, but not for photographs.
constexpr qint64 largestDrawing = 16 << 20;

/// A large sheet of paper that is scanned finely has 70 million.
constexpr qint64 mostPixels = 128 << 20;
/// A drawing has none itself, and in millimetres it can be as large as the house.
constexpr qint64 mostDrawnPixels = 32 << 20;

qint64 pixelsOf(const QSize &size)
{
    return qint64(size.width()) * size.height();
}

/// The size of a photograph within the drawing, written as text. Its bytes count, not what it is
/// called: a drawing could hold a drawing that leads on.
std::optional<QSize> photographSize(QStringView address)
{
    const qsizetype comma = address.indexOf(u',');
    const bool isWithin = address.startsWith("data:image/"_L1)
        && address.first(std::max<qsizetype>(comma, 0)).endsWith(";base64"_L1);
    QByteArray bytes = QByteArray::fromBase64(address.sliced(comma + 1).toLatin1());
    QBuffer buffer(&bytes);
    buffer.open(QBuffer::ReadOnly);
    QImageReader reader(&buffer);
    const QByteArray format = isWithin ? reader.format() : QByteArray();
    if (address.lastIndexOf(u',') != comma || (format != "png" && format != "jpeg"))
        return {};
    return reader.size();
}

/// Whether a drawing needs no other file and not too much memory. Qt 6.4 reads those that it
/// names without a look at what they are: one that names itself never ends. A reader of XML is
/// asked, since a search for a word would miss other encodings and prefixes. What is compressed is
/// no XML.
bool standsAlone(QIODevice &drawing)
{
    QXmlStreamReader xml(&drawing);
    // As Qt draws them: drawings cut out of web pages don't declare their prefixes.
    xml.setNamespaceProcessing(false);
    qint64 photographs = 0;
    qint64 pixels = 0; // Of all photographs.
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
            const std::optional<QSize> size = photographSize(attribute.value().trimmed());
            pixels += pixelsOf(size.value_or(QSize()));
            if (!size || pixels > mostPixels)
                return false;
            photographs += attribute.value().size();
        }
    }
    return xml.atEnd() && !xml.hasError();
}

} // namespace

QPixmap ReadPicture(const QString &path, const QSize &size)
{
    QFile file(path);
    if (!QFileInfo(path).isFile() || !file.open(QFile::ReadOnly))
        return {};
    QImageReader reader(&file);
    reader.setDecideFormatFromContent(true); // The pictures of a project have no endings.
    const bool isDrawing = reader.format().startsWith("svg");
    if (isDrawing && !(standsAlone(file) && file.seek(0)))
        return {};

    // What cameras send has to do with Qt's own limit.
    const auto reset = qScopeGuard(
        [usual = QImageReader::allocationLimit()] { QImageReader::setAllocationLimit(usual); });
    QImageReader::setAllocationLimit((mostPixels * 4) >> 20); // In megabytes.
    reader.setAutoTransform(true);
    const QSize own = reader.size();
    if (isDrawing) {
        const double excess = double(pixelsOf(own)) / mostDrawnPixels;
        reader.setScaledSize(!size.isEmpty() ? size : own / std::sqrt(std::max(1.0, excess)));
    } else if (pixelsOf(own) > mostPixels) {
        return {}; // Also read smaller it could take all memory.
    } else if (!size.isEmpty() && reader.format() == "jpeg") {
        const bool isOnItsSide = reader.transformation() & QImageIOHandler::TransformationRotate90;
        reader.setScaledSize((isOnItsSide ? size.transposed() : size).boundedTo(own));
    }
    const QPixmap picture = QPixmap::fromImageReader(&reader);
    // Other readers make a scan smaller without grey.
    return size.isEmpty() ? picture : ShrinkPicture(picture, size);
}

QPixmap ShrinkPicture(const QPixmap &picture, const QSize &size)
{
    if (picture.isNull())
        return {};
    return picture.scaled(
        size.boundedTo(picture.size()), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QPixmap FitPicture(const QPixmap &picture, const QSize &room, double pixelRatio)
{
    const QSize size = picture.deviceIndependentSize().toSize();
    if (size.boundedTo(room) == size)
        return picture;
    QPixmap fitting =
        picture.scaled(room * pixelRatio, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    fitting.setDevicePixelRatio(pixelRatio);
    return fitting;
}
