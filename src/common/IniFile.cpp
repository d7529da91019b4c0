#include "common/IniFile.h"

#include "common/Folders.h"
#include "common/Windows1252.h"

#include <QFile>
#include <QStringDecoder>
#include <QStringList>

using namespace Qt::StringLiterals;

namespace {

bool isSame(QStringView a, QStringView b)
{
    return a.trimmed().compare(b.trimmed(), Qt::CaseInsensitive) == 0;
}

/// Where a key stands among the lines, or where it belongs.
struct Place
{
    qsizetype key = -1;
    qsizetype sectionEnd = -1; ///< Behind the last line with text of the first such section.
};

Place find(const QStringList &lines, QStringView section, QStringView key)
{
    Place place;
    bool inSection = false;
    bool inFirst = false;
    for (qsizetype i = 0; i < lines.size(); ++i) {
        const QStringView line = QStringView(lines.at(i)).trimmed();
        if (line.startsWith(u'[')) {
            inSection = isSame(line.mid(1, line.indexOf(u']') - 1), section);
            inFirst = inSection && place.sectionEnd < 0;
        } else if (inSection && !line.startsWith(u';') && line.contains(u'=')
            && isSame(line.first(line.indexOf(u'=')), key)) {
            place.key = i;
            return place;
        }
        if (inFirst && !line.isEmpty())
            place.sectionEnd = i + 1;
    }
    return place;
}

/// Empty for a file that isn't there, nothing for one that cannot be read.
std::optional<QString> readText(const QString &path)
{
    QFile file(path);
    if (!file.exists())
        return QString();
    if (!file.open(QFile::ReadOnly))
        return {};
    const QByteArray bytes = file.readAll();
    if (file.error() != QFile::NoError)
        return {};
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString text = utf8(bytes);
    return utf8.hasError() ? fromWindows1252(bytes) : text;
}

QString quoted(const QString &value)
{
    const bool isPlain =
        value == value.trimmed() && !value.startsWith(u'"') && !value.endsWith(u'"');
    return isPlain ? value : u'"' + value + u'"';
}

}

QString ReadIniText(
    const QString &text, const QString &section, const QString &key, const QString &defaultValue)
{
    const QStringList lines = text.split(u'\n');
    const Place place = find(lines, section, key);
    if (place.key < 0)
        return defaultValue;
    const QString line = lines.at(place.key);
    const QString value = line.sliced(line.indexOf(u'=') + 1).trimmed();
    const bool isQuoted = value.size() >= 2 && value.startsWith(u'"') && value.endsWith(u'"');
    return isQuoted ? value.sliced(1).chopped(1) : value;
}

QString ReadIni(
    const QString &file, const QString &section, const QString &key, const QString &defaultValue)
{
    return ReadIniText(readText(file).value_or(QString()), section, key, defaultValue);
}

bool WriteIni(const QString &file, const QString &section, const QString &key, const QString &value)
{
    const auto text = readText(file);
    const QString written = section + key + value;
    if (!text || written.contains(u'\n') || written.contains(u'\r'))
        return false;
    const QString lineEnd = text->contains("\r\n"_L1) ? u"\r"_s : QString();
    const QString line = key + u'=' + quoted(value) + lineEnd;

    QStringList lines = text->split(u'\n');
    const Place place = find(lines, section, key);
    if (place.key >= 0) {
        if (lines[place.key] == line)
            return true;
        lines[place.key] = line;
    } else if (place.sectionEnd >= 0) {
        lines.insert(place.sectionEnd, line);
    } else {
        if (lines.last().isEmpty())
            lines.removeLast();
        lines << u'[' + section + u']' + lineEnd << line << QString();
    }
    return ReplaceFile(file, lines.join(u'\n').toUtf8());
}
