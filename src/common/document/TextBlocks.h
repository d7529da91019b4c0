#pragma once

#include <QByteArray>
#include <QIODevice>
#include <QString>
#include <QStringDecoder>

#include <optional>
#include <span>
#include <vector>

/// Decodes a document block by block, so that a large one takes little memory. Documents that
/// neither declare UTF-8 nor begin with its mark are in Windows-1252, whatever Latin-1 they
/// declare.
class TextBlocks
{
public:
    explicit TextBlocks(QIODevice &source);

    /// The next block, which begins with the unread rest of the last one and has a zero behind its
    /// end; nothing at the end of the document, or when too much of it is held. The blocks before
    /// stay as they are.
    std::optional<std::span<char16_t>> next(std::span<const char16_t> rest);
    /// Nobody looks at the blocks before the last one any more.
    void release();

private:
    QIODevice &m_source;
    std::optional<QStringDecoder> m_utf8;
    QByteArray m_bytes;
    std::vector<QString> m_blocks;
    size_t m_used = 0;
};
