#include "common/document/Parser.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {
constexpr int lookAhead = 16;  // As much as tells the kind of a tag.
constexpr int objectDepth = 3; // An object stands in a sheet, a sheet in the root.

// A block ends with a zero, which is neither a blank nor part of a name.
bool isBlank(char16_t c)
{
    return c <= u' ' && c != 0;
}

bool isInName(char16_t c)
{
    return c > u' ' && c != u'>' && c != u'/' && c != u'=' && c != u'"' && c != u'\'' && c != u'<';
}

bool startsName(char16_t c)
{
    return (c >= u'a' && c <= u'z') || (c >= u'A' && c <= u'Z') || c == u'_' || c >= 0x80;
}

template<typename Character> Character *skip(Character *position, bool (*isSkipped)(char16_t))
{
    while (isSkipped(*position))
        ++position;
    return position;
}

/// Sheet names of old documents hold quotes: the name ends at the first one that the end of the tag
/// or another attribute follows.
bool endsSheetName(const char16_t *quote)
{
    const char16_t *next = skip(quote + 1, isBlank);
    if (*next == u'>' || (*next == u'/' && next[1] == u'>'))
        return true;
    if (next == quote + 1 || !startsName(*next))
        return false;
    next = skip(skip(next, isInName), isBlank);
    return *next == u'=' && *skip(next + 1, isBlank) == u'"';
}

/// The character that a name between "&" and ";" stands for, 0 for an unknown name.
char32_t entity(QStringView name)
{
    static constexpr std::pair<QStringView, char32_t> known[] = {
        {u"amp", U'&'}, {u"lt", U'<'}, {u"gt", U'>'}, {u"quot", U'"'}, {u"apos", U'\''}};
    for (const auto &[knownName, character] : known) {
        if (name == knownName)
            return character;
    }
    if (!name.startsWith(u'#'))
        return 0;
    const bool isHex = name.startsWith(u"#x", Qt::CaseInsensitive);
    const char32_t code = name.sliced(isHex ? 2 : 1).toUInt(nullptr, isHex ? 16 : 10);
    return code <= QChar::LastValidCodePoint && !QChar::isSurrogate(code) ? code : 0;
}

/// Gives the new end of the text.
char16_t *decodeEntities(char16_t *begin, char16_t *end)
{
    char16_t *out = std::find(begin, end, u'&');
    for (char16_t *in = out; in != end;) {
        char16_t *const close = *in == u'&' ? std::find(in, std::min(end, in + 12), u';') : end;
        const char32_t character = close != end && *close == u';' ? entity({in + 1, close}) : 0;
        if (character) {
            for (const char16_t unit : QChar::fromUcs4(character))
                *out++ = unit;
            in = close + 1;
        } else {
            *out++ = *in++;
        }
    }
    return out;
}
} // namespace

bool Parser::ParseFile(const QString &path, IContentHandler *handler)
{
    if (handler)
        ContentHandler = handler;
    QFile file(path);
    return file.open(QIODevice::ReadOnly) && Parse(file);
}

bool Parser::Parse(QIODevice &document)
{
    if (!ContentHandler)
        return false;
    m_blocks.emplace(document);
    m_position = m_end = m_textBegin = m_textEnd = nullptr;
    m_depth = 0;
    m_isLastBlock = m_isBroken = m_hasRoot = Cancel = false;

    report(&IContentHandler::StartDocument);
    while (!Cancel && !m_isBroken) {
        if (m_end - m_position < lookAhead && readMore())
            continue;
        if (m_position == m_end)
            break;
        char16_t *const start = m_position;
        if (readNext())
            continue;
        m_position = start; // What stands here goes on in the next block, if there is one.
        m_isBroken = m_isBroken || m_isLastBlock;
        readMore();
    }
    if (m_isBroken || !m_hasRoot || m_depth > 0)
        return false;
    report(&IContentHandler::EndDocument);
    return !Cancel;
}

bool Parser::readMore()
{
    if (m_isLastBlock)
        return false;
    const bool hasText = m_textBegin != m_textEnd;
    char16_t *const rest = hasText ? m_textBegin : m_position;
    const qsizetype textSize = hasText ? m_textEnd - m_textBegin : 0;
    const qsizetype position = m_position - rest;

    const auto block = m_blocks->next({rest, m_end});
    m_isLastBlock = !block;
    if (!block)
        return false;
    m_textBegin = block->data();
    m_textEnd = m_textBegin + textSize;
    m_position = m_textBegin + position;
    m_end = m_textBegin + block->size();
    return true;
}

template<typename... Parameters, typename... Arguments>
void Parser::report(void (IContentHandler::*event)(Parameters...), const Arguments &...arguments)
{
    if (!Cancel)
        (ContentHandler->*event)(arguments...);
}

bool Parser::readNext()
{
    if (*m_position == u'<') {
        const char16_t next = m_position[1];
        if (startsName(next))
            return readStartTag();
        if (next == u'/')
            return readEndTag();
        if (next == u'!')
            return readSpecial();
        if (next == u'?')
            return readInstruction();
    }
    return readText();
}

bool Parser::readText()
{
    char16_t *const begin = m_position;
    m_position = std::find(begin + 1, m_end, u'<'); // A "<" that begins no tag is text.
    if (m_position == m_end && !m_isLastBlock)
        return false;
    appendText(begin, decodeEntities(begin, m_position));
    return true;
}

/// Comments and CDATA don't split a text, so what follows them moves up to what stands before.
void Parser::appendText(char16_t *begin, char16_t *end)
{
    if (m_textBegin == m_textEnd) {
        m_textBegin = std::find_if(begin, end, [](char16_t c) { return c > u' '; });
        m_textEnd = end;
    } else {
        m_textEnd = std::copy(begin, end, m_textEnd);
    }
}

void Parser::reportText()
{
    if (m_textBegin != m_textEnd && m_depth > 0) {
        m_isEmptyElement = false;
        report(&IContentHandler::Characters, QStringView(m_textBegin, m_textEnd));
    }
    m_textBegin = m_textEnd;
}

/// What stands between two marks, the first of which is here; the reader then stands behind it.
std::optional<QStringView> Parser::take(QStringView open, QStringView close)
{
    const QStringView rest(m_position, m_end);
    const qsizetype end = rest.indexOf(close, open.size());
    if (end < 0)
        return {};
    m_position += end + close.size();
    return rest.first(end).sliced(open.size());
}

bool Parser::readSpecial()
{
    const QStringView rest(m_position, m_end);
    if (rest.startsWith(u"<!--")) {
        const auto comment = take(u"<!--", u"-->");
        if (comment)
            report(&IContentHandler::Comment, *comment);
        return comment.has_value();
    }
    if (rest.startsWith(u"<![CDATA[")) {
        const auto text = take(u"<![CDATA[", u"]]>");
        if (text)
            appendText(m_position - 3 - text->size(), m_position - 3);
        return text.has_value();
    }
    return skipDocumentType();
}

bool Parser::skipDocumentType()
{
    int depth = 0;
    while (m_position < m_end) {
        const char16_t c = *m_position++;
        depth += int(c == u'[') - int(c == u']');
        if (c == u'>' && depth == 0)
            return true;
    }
    return false;
}

bool Parser::readInstruction()
{
    const auto instruction = take(u"<?", u"?>");
    if (!instruction)
        return false;
    const auto *nameEnd = std::find_if(
        instruction->begin(), instruction->end(), [](QChar c) { return isBlank(c.unicode()); });
    const QStringView target(instruction->begin(), nameEnd);
    if (target != u"xml")
        report(&IContentHandler::ProcessingInstruction, target,
            QStringView(nameEnd, instruction->end()).trimmed());
    return true;
}

QStringView Parser::takeName()
{
    const char16_t *const begin = m_position;
    m_position = skip(m_position, isInName);
    return {begin, m_position};
}

bool Parser::readStartTag()
{
    reportText();
    ++m_position;
    const QStringView name = takeName();
    m_attributes.m_items.clear();
    if (*m_position != u'>') {
        const bool isSheet = name.compare(u"layer", Qt::CaseInsensitive) == 0;
        while (readAttribute(isSheet)) { }
    }
    const bool isWhole = *m_position == u'/';
    if (m_position[isWhole] != u'>') {
        m_isBroken = m_end - m_position >= 2;
        return false;
    }
    m_position += isWhole ? 2 : 1;
    m_isBroken = m_depth == int(m_open.size()) || (m_depth == 0 && m_hasRoot);
    if (m_isBroken)
        return false;

    if (m_depth < objectDepth)
        m_blocks->release();
    decodeAttributes();
    m_open[m_depth++].setUnicode(name.data(), name.size());
    m_hasRoot = m_isEmptyElement = true;
    report(&IContentHandler::StartElement, name, m_attributes);
    if (isWhole)
        endElement();
    return true;
}

bool Parser::readAttribute(bool isSheet)
{
    m_position = skip(m_position, isBlank);
    const QStringView name = takeName();
    if (name.isEmpty())
        return false;
    char16_t *const equals = skip(m_position, isBlank);
    if (*equals != u'=') {
        m_attributes.m_items.append({name, {}});
        return true;
    }

    char16_t *begin = skip(equals + 1, isBlank);
    char16_t *end = nullptr;
    if (const char16_t quote = *begin; quote == u'"' || quote == u'\'') {
        ++begin;
        const bool isSheetName = isSheet && name.compare(u"nome", Qt::CaseInsensitive) == 0;
        end = std::find(begin, m_end, quote);
        while (isSheetName && end != m_end && !endsSheetName(end))
            end = std::find(end + 1, m_end, quote);
        m_position = end == m_end ? m_end : end + 1;
    } else {
        end = m_position = skip(begin, isInName);
    }
    m_attributes.m_items.append({name, {begin, end}});
    return true;
}

/// Only in a complete tag: one that the block cuts off is read again.
void Parser::decodeAttributes()
{
    for (AttributeItem &item : m_attributes.m_items) {
        auto *const begin = const_cast<char16_t *>(item.Value.utf16());
        item.Value = {begin, decodeEntities(begin, begin + item.Value.size())};
    }
}

bool Parser::readEndTag()
{
    reportText();
    m_position += 2;
    const QStringView name = takeName();
    m_position = std::find(m_position, m_end, u'>');
    if (m_position == m_end)
        return false;
    ++m_position;

    // It also ends the elements inside that lack an end tag of their own.
    int depth = m_depth;
    while (depth > 0 && name != m_open[depth - 1]
        && name.compare(m_open[depth - 1], Qt::CaseInsensitive) != 0)
        --depth;
    while (depth > 0 && m_depth >= depth)
        endElement();
    return true;
}

void Parser::endElement()
{
    if (m_isEmptyElement)
        report(&IContentHandler::EmptyElement);
    report(&IContentHandler::EndElement, m_open[m_depth - 1]);
    --m_depth;
    m_isEmptyElement = false;
}
