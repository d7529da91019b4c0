#include "common/Resource.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>

using namespace Qt::StringLiterals;

namespace {
QDir libraryFolder()
{
    return QDir(QCoreApplication::applicationDirPath() + "/languages"_L1);
}
} // namespace

std::optional<Resource> Resource::load(const QString &name)
{
    // The language menu and old settings spell the same library in different letter cases.
    const QStringList files = libraryFolder().entryList({name + ".tsv"_L1}, QDir::Files);
    if (files.isEmpty())
        return {};
    QFile file(libraryFolder().filePath(files.constFirst()));
    if (!file.open(QIODevice::ReadOnly))
        return {};

    Resource library;
    const QString table = QString::fromUtf8(file.readAll());
    for (QStringView line : QStringView(table).split(u'\n')) {
        if (line.endsWith(u'\r'))
            line.chop(1);
        const qsizetype tab = line.indexOf(u'\t');
        if (tab > 0)
            library.readLine(line.first(tab), line.sliced(tab + 1).toString());
    }
    if (library.m_language.isEmpty())
        return {};
    return library;
}

void Resource::readLine(QStringView key, const QString &text)
{
    if (const int id = key.toInt()) {
        m_texts.insert(id, text);
    } else if (key == "Language"_L1) {
        m_language = text;
    } else if (key == "Version"_L1) {
        const QStringList numbers = text.split(u'.');
        for (int i = 0; i < 3; ++i)
            m_version[i] = numbers.value(i).toInt();
    }
}

QStringList Resource::installed(const QString &prefix)
{
    QStringList names = libraryFolder().entryList({prefix + "*.tsv"_L1}, QDir::Files, QDir::Name);
    for (QString &name : names)
        name.chop(4);
    return names;
}

QString Resource::GetString(int id) const
{
    const QString text = m_texts.value(id, u"NOSTRING"_s);
    return MakeLang ? QString::number(id) + u'-' + text : text;
}

QString Resource::Version() const
{
    return u"%1.%2.%3"_s.arg(m_version[0]).arg(m_version[1]).arg(m_version[2]);
}
