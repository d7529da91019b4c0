#include "common/document/DocumentLines.h"

#include "common/document/HexText.h"
#include "toolkit/Numbers.h"

namespace {
constexpr QByteArrayView lineEnd = "\r\n";

bool isPlain(char32_t c)
{
    return (c >= 0x20 && c < 0x7F && c != U'&' && c != U'<' && c != U'>' && c != U'"' && c != U'\'')
        || (c >= 0xA0 && c <= 0xFF);
}

/// XML has no way to write the others.
bool isAllowed(char32_t c)
{
    return c >= 0x20 ? !QChar::isSurrogate(c) && c != 0xFFFE && c != 0xFFFF
                     : c == U'\t' || c == U'\n' || c == U'\r';
}

QByteArrayView entity(char32_t c)
{
    switch (c) {
    case U'&':
        return "&amp;";
    case U'<':
        return "&lt;";
    case U'>':
        return "&gt;";
    case U'"':
        return "&quot;";
    case U'\'':
        return "&apos;";
    default:
        return {};
    }
}
} // namespace

QByteArray DocumentLines::escaped(QStringView text)
{
    if (std::all_of(text.begin(), text.end(), [](QChar c) { return isPlain(c.unicode()); }))
        return text.toLatin1();
    QByteArray result;
    for (const char32_t c : text.toUcs4()) {
        if (isPlain(c))
            result += char(c);
        else if (const QByteArrayView name = entity(c); !name.isEmpty())
            result += name;
        else if (isAllowed(c))
            result += "&#" + QByteArray::number(uint(c)) + ';';
    }
    return result;
}

QByteArray DocumentLines::decimal(double value)
{
    const int whole = int(std::clamp(value, -1e9, 1e9));
    return whole == value ? QByteArray::number(whole) : NumText(value).toLatin1();
}

void DocumentLines::startTag(QByteArrayView name, const Attributes &attributes)
{
    (m_document += '<') += name;
    for (const auto &[attribute, value] : attributes)
        ((((m_document += ' ') += attribute) += "=\"") += value) += '"';
}

void DocumentLines::open(QByteArrayView name, const Attributes &attributes)
{
    startTag(name, attributes);
    (m_document += '>') += lineEnd;
}

void DocumentLines::close(QByteArrayView name)
{
    (((m_document += "</") += name) += '>') += lineEnd;
}

void DocumentLines::attributes(QByteArrayView name, const Attributes &attributes)
{
    startTag(name, attributes);
    m_document += " >";
    close(name);
}

void DocumentLines::element(QByteArrayView name, QByteArrayView value, const Attributes &attributes)
{
    startTag(name, attributes);
    (m_document += '>') += value;
    close(name);
}

void DocumentLines::text(QByteArrayView name, QStringView value)
{
    element(name, escaped(value));
}

void DocumentLines::hex(QByteArrayView name, QStringView value)
{
    element(name, UnicodeToHex(value));
}

void DocumentLines::number(QByteArrayView name, int value, const Attributes &attributes)
{
    element(name, QByteArray::number(value), attributes);
}

void DocumentLines::decimal(QByteArrayView name, double value)
{
    element(name, decimal(value));
}
