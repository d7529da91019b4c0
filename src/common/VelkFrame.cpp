#include "common/VelkFrame.h"

using namespace Qt::StringLiterals;

VelkFrame::VelkFrame(const QString &text) : m_text(text)
{
    if (text.isEmpty())
        return;
    if (!text.endsWith(u"##"))
        m_text += "##"_L1;
    const int end = int(m_text.size()) - 2;
    int start = 0;
    for (int i = 0; i <= end; ++i) {
        if (i == end || m_text.at(i) == u'*') {
            m_fields.append({start, i - start});
            start = i + 1;
        }
    }
}

QList<VelkFrame> VelkFrame::split(const QString &text)
{
    if (!text.contains(u"##"))
        return {};
    QList<VelkFrame> frames;
    for (const QString &part : text.split("##"_L1, Qt::SkipEmptyParts))
        frames.append(VelkFrame(part + "##"_L1));
    return frames;
}

QStringView VelkFrame::field(int index) const
{
    if (index < 0 || index >= m_fields.size())
        return {};
    const Span span = m_fields.at(index);
    return QStringView(m_text).mid(span.start, span.length);
}

QList<QStringView> VelkFrame::pieces(int index) const
{
    return field(index).split(u'#');
}

QStringView VelkFrame::whatPiece(int piece) const
{
    return what().split(u'#').value(piece);
}
