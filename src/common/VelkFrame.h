#pragma once

#include <QList>
#include <QString>
#include <QVarLengthArray>

/// One frame of the gateways' protocol: "*1*1*11##" (who, what, where), or with a "#" before who
/// "*#4*21*0*0215##" (who, where, dimension, values). This is the only place that cuts texts into
/// frames and frames into fields.
class VelkFrame
{
public:
    VelkFrame() = default;
    /// A text of one frame; the "##" at its end may be missing.
    explicit VelkFrame(const QString &text);

    /// Every frame of a text. An unfinished last one counts, but a text without any "##" has none.
    static QList<VelkFrame> split(const QString &text);

    /// The frame as it travels, with "##".
    const QString &text() const { return m_text; }
    bool isEmpty() const { return m_fields.isEmpty(); }

    /// Number of fields, with the empty one before the first "*".
    int count() const { return int(m_fields.size()); }
    /// The field at a position, empty when there is none.
    QStringView field(int index) const;
    /// A field cut at "#".
    QList<QStringView> pieces(int index) const;

    /// "1" of a command, "#1" of a request, an answer or a dimension write.
    QStringView who() const { return field(1); }
    bool hasDimension() const { return who().startsWith(u'#'); }
    QStringView what() const { return hasDimension() ? QStringView() : field(2); }
    QStringView where() const { return field(hasDimension() ? 2 : 3); }
    /// A piece of the what field: "32" and "1" of "32#1".
    QStringView whatPiece(int piece) const;
    QStringView dimension() const { return hasDimension() ? field(3) : QStringView(); }
    /// The values behind the dimension, from 0.
    QStringView value(int index) const { return hasDimension() ? field(4 + index) : QStringView(); }

    /// Asks and changes nothing; "*#13**#0*…" writes a dimension.
    bool isRequest() const { return hasDimension() && !dimension().startsWith(u'#'); }

    bool isAccepted() const { return m_text == u"*#*1##"; }
    bool isRefused() const { return m_text == u"*#*0##"; }
    /// The last that a gateway says to a frame. What comes before it are states.
    bool endsAnswer() const { return isAccepted() || isRefused(); }

    friend bool operator==(const VelkFrame &a, const VelkFrame &b) { return a.m_text == b.m_text; }

private:
    struct Span
    {
        int start;
        int length;
    };
    QString m_text;
    QVarLengthArray<Span, 12> m_fields;
};
