#include "protocol/FrameReader.h"

std::optional<QString> FrameReader::next()
{
    while (!m_isBroken) {
        const qsizetype end = m_pending.indexOf("##");
        const qsizetype size = end < 0 ? m_pending.size() : end + 2;
        const auto isPrintable = [](char c) { return c >= ' ' && c <= '~'; };
        m_isBroken = size > MaxFrame
            || !std::all_of(m_pending.cbegin(), m_pending.cbegin() + size, isPrintable);
        if (m_isBroken || end < 0)
            break;
        const QString text = QString::fromLatin1(m_pending.constData(), size);
        m_pending.remove(0, size);
        // Whatever stands before a frame's first "*" is noise.
        if (const qsizetype start = text.indexOf(u'*'); start >= 0)
            return text.mid(start);
    }
    return std::nullopt;
}
