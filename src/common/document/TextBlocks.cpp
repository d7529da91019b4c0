#include "common/document/TextBlocks.h"

#include "common/Windows1252.h"

#include <numeric>

namespace {
constexpr qsizetype blockSize = 128 * 1024;
/// What may be held at a time. An object takes some thousand characters; a hostile one could take
/// all memory, since its elements need far more than their texts.
constexpr qsizetype maxHeld = 8 * 1024 * 1024;
}

TextBlocks::TextBlocks(QIODevice &source) : m_source(source)
{
    const QByteArray start = source.peek(200).toLower();
    const QByteArray declaration = start.left(start.indexOf("?>"));
    if (start.startsWith("\xEF\xBB\xBF")
        || (declaration.startsWith("<?xml") && declaration.contains("utf-8")))
        m_utf8.emplace(QStringDecoder::Utf8);
}

std::optional<std::span<char16_t>> TextBlocks::next(std::span<const char16_t> rest)
{
    const auto held = std::span(m_blocks).first(m_used);
    if (std::accumulate(held.begin(), held.end(), qsizetype(0),
            [](qsizetype sum, const QString &block) { return sum + block.size(); })
        > maxHeld)
        return {};
    // A rest that fills whole blocks doubles them: something long stands there.
    m_bytes.resize(std::max(blockSize, qsizetype(rest.size())));
    const qint64 size = m_source.read(m_bytes.data(), m_bytes.size());
    if (size <= 0)
        return {};
    const QByteArrayView bytes(m_bytes.constData(), size);

    if (m_used == m_blocks.size())
        m_blocks.emplace_back();
    QString &block = m_blocks[m_used++];
    const qsizetype space = m_utf8 ? m_utf8->requiredSpace(size) : size;
    block.resize(qsizetype(rest.size()) + space);
    QChar *end = std::copy(rest.begin(), rest.end(), block.data());
    end = m_utf8 ? m_utf8->appendToBuffer(end, bytes) : decodeWindows1252(bytes, end);
    *end = u'\0';
    return std::span(reinterpret_cast<char16_t *>(block.data()), end - block.data());
}

void TextBlocks::release()
{
    if (m_used > 1) {
        std::swap(m_blocks.front(), m_blocks[m_used - 1]);
        m_used = 1;
    }
}
