/*
 * Turns an unknown object back into lines of the document, so that it can be written again later.
 * readStoredElement() passes each child to writeLines(), which descends through the tree and
 * filters names and attributes on the way, while valueOf() chooses the encoding of each text. Only
 * the children are written, not the tag of the object itself. The type and the picture names are
 * collected alongside.
 */
#include "project/StoredElementReader.h"

#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"

#include <QFileInfo>
#include <QSet>

using namespace Qt::StringLiterals;

namespace {
/// Elements and attributes whose texts are stored as hexadecimal digits. Old files hold them as
/// they are; what is written again says that all are digits.
bool isHexText(QStringView name)
{
    static constexpr QStringView names[] = {u"caption", u"captiondown", u"captionup", u"tagstring",
        u"txtetichetta", u"url", u"weburl", u"description", u"describrand", u"descrimodel"};
    static constexpr QStringView lists[] = {
        u"ambientemm_", u"programmheat_", u"programmcold_", u"scenarioheat_", u"scenariocold_"};
    // The names must match as a whole, the lists by their beginning and descriptions by their
    // ending, all regardless of case: AmbienteMM_3 counts, CaptionX doesn't.
    return std::any_of(std::begin(names), std::end(names), [name](QStringView n) {
        return name.compare(n, Qt::CaseInsensitive) == 0;
    }) || std::any_of(std::begin(lists), std::end(lists), [name](QStringView n) {
        return name.startsWith(n, Qt::CaseInsensitive);
    }) || name.endsWith(u"_descri", Qt::CaseInsensitive);
}

QByteArray valueOf(const DocumentElement &element, QStringView name, QStringView text)
{
    // With hasHexTexts set the digits are passed on; converting them again would encode them
    // twice.
    return !element.hasHexTexts && isHexText(name) ? UnicodeToHex(text)
                                                   : DocumentLines::escaped(text);
}

bool isName(QStringView name)
{
    const auto isInName = [](QChar c) {
        // isLetterOrNumber() also accepts letters beyond ASCII, hence the limit; toLatin1() then
        // loses nothing.
        return c.unicode() < 0x80 && (c.isLetterOrNumber() || c == u'_' || c == u'-' || c == u'.');
    };
    return !name.isEmpty() && (name.front().isLetter() || name.front() == u'_')
        && std::all_of(name.begin(), name.end(), isInName);
}

/// What the forgiving reader lets pass, such as the same attribute twice, mustn't be written again.
DocumentLines::Attributes soundAttributes(const DocumentElement &element)
{
    DocumentLines::Attributes result;
    QSet<QByteArray> names;
    for (const auto &[attribute, value] : element.attributes) {
        const QByteArray name = attribute.toLatin1();
        // The first of several attributes with the same name wins.
        if (!isName(attribute) || names.contains(name))
            continue;
        names.insert(name);
        result.emplace_back(name, valueOf(element, attribute, value));
    }
    return result;
}

void writeLines(const DocumentElement &element, DocumentLines &lines)
{
    // An element with an unusable name is dropped with all that it contains.
    if (!isName(element.name))
        return;
    const QByteArray name = element.name.toLatin1();
    const DocumentLines::Attributes attributes = soundAttributes(element);

    if (!element.children.empty()) {
        lines.open(name, attributes);
        for (const DocumentElement &child : element.children)
            writeLines(child, lines);
        lines.close(name);
    } else if (element.text.isEmpty() && !attributes.isEmpty()) {
        lines.attributes(name, attributes);
    } else {
        lines.element(name, valueOf(element, element.name, element.text), attributes);
    }
}
} // namespace

StoredElement readStoredElement(
    const DocumentElement &element, const BoundRows::PictureNames &paths)
{
    StoredElement result;
    DocumentLines lines;
    for (const DocumentElement &child : element.children) {
        writeLines(child, lines);
        if (child.is("tipo"_L1))
            result.tipo = child.text.toString();
        if (!child.name.startsWith(u"picture", Qt::CaseInsensitive))
            continue;
        // The picture's line is kept above in any case; only names that resolve to a path are
        // listed, without their folder.
        if (const QString path = paths(child.text.toString()); !path.isEmpty())
            result.pictures.append(QFileInfo(path).fileName());
    }
    result.lines = lines.document();
    return result;
}
