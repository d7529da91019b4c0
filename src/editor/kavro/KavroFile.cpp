#include "editor/kavro/KavroFile.h"

#include "common/Windows1252.h"
#include "editor/kavro/KavroObjects.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {
constexpr qint64 largest = 64 << 20; ///< Bytes. An export of a house has some thousands.

/// Goes through the lines of an export. They are known by words that stand anywhere in them.
class Lines
{
public:
    explicit Lines(const QString &text) : m_lines(text.split(u'\n')) { }

    bool isAtEnd() const { return m_next >= m_lines.size() || m_isTooShort; }
    /// A line that must be there.
    QString take()
    {
        m_isTooShort |= m_next >= m_lines.size();
        return m_lines.value(m_next++);
    }
    bool isTooShort() const { return m_isTooShort; }

private:
    QStringList m_lines;
    qsizetype m_next = 0;
    bool m_isTooShort = false;
};

void readSection(Lines &lines, QList<KavroDevice> &devices)
{
    bool hasDevice = false; ///< The last article was accepted and can have a label.
    while (!lines.isAtEnd()) {
        const QString line = lines.take().toUpper();
        if (line.contains(u"ARTICLES")) {
            const QStringList codes = lines.take().split(u',');
            lines.take();
            const QString configuration = lines.take();
            hasDevice = false;
            for (const QString &code : codes) {
                if (!IsKavroArticle(code))
                    continue;
                devices.append({code.trimmed(), {}, configuration});
                hasDevice = true;
            }
        } else if (line.contains(u"LABEL :")) {
            // The label is never read as anything else, whatever words it holds.
            const QString label = lines.take().trimmed();
            if (hasDevice)
                devices.last().label = label;
        } else if (line.contains(u"END")) {
            return;
        }
    }
}
} // namespace

std::optional<QList<KavroDevice>> ReadKavroFile(const QString &path)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly) || file.size() > largest)
        return {};
    QString text = fromWindows1252(file.readAll());
    text.replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
    if (text.endsWith(u'\n'))
        text.chop(1);

    Lines lines(text);
    QList<KavroDevice> devices;
    bool hasHeader = false;
    while (!lines.isAtEnd()) {
        const QString line = lines.take().toUpper();
        if (line.contains(u"DXF FILE")) {
            lines.take();
            hasHeader = true;
        } else if (hasHeader && line.contains(u"NUMBER")) {
            lines.take();
            readSection(lines, devices);
        }
    }
    return lines.isTooShort() ? std::nullopt : std::optional(devices);
}
