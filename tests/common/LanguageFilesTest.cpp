#include "common/Resource.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QFile>
#include <QMap>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
using Texts = QMap<QString, QString>;

/// A table as it stands in its file, with a fault for each line that the program would pass over.
Texts read(const QString &name, QStringList &faults)
{
    Texts texts;
    QFile file(QCoreApplication::applicationDirPath() + "/languages/"_L1 + name + ".tsv"_L1);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly));
    const QStringList lines = QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts);
    for (const QString &line : lines) {
        const qsizetype tab = line.indexOf(u'\t');
        const QString id = line.first(std::max<qsizetype>(tab, 0));
        if (id.isEmpty() || texts.contains(id))
            faults.append(name + ": no tab, or a number for the second time: "_L1 + line);
        texts.insert(id, line.sliced(tab + 1));
    }
    return texts;
}

QStringList placeholders(const QString &text)
{
    static const QRegularExpression placeholder(u"%\\d"_s);
    QStringList found;
    for (const QRegularExpressionMatch &match : placeholder.globalMatch(text))
        found.append(match.captured());
    found.sort();
    return found;
}
} // namespace

TEST(LanguageFiles, SayWhatEnglishSays)
{
    QStringList faults;
    for (const QString &family : {u"Dravolinex_0301"_s, u"Pastrel_0200"_s}) {
        const Texts english = read(family + "ENG"_L1, faults);
        const QStringList names = Resource::installed(family);
        EXPECT_GT(names.size(), 1) << family.toStdString();
        for (const QString &name : names) {
            const Texts texts = read(name, faults);
            for (const auto &[id, text] : texts.asKeyValueRange()) {
                if (!english.contains(id))
                    faults.append(name + ": English lacks "_L1 + id);
                else if (placeholders(text) != placeholders(english[id]))
                    faults.append(name + ": other place-holders in "_L1 + id);
            }
            for (const QString &id : english.keys()) {
                if (texts.value(id).isEmpty())
                    faults.append(name + ": nothing for "_L1 + id);
            }
        }
    }
    EXPECT_TRUE(faults.isEmpty()) << faults.join(u'\n').toStdString();
}

TEST(LanguageFiles, NameTheButtonsOfTheQuestionAboutMeters)
{
    QStringList faults;
    for (const QString &name : Resource::installed(u"Dravolinex_0301"_s)) {
        const Texts texts = read(name, faults);
        for (const QString &button : {u"2250"_s, u"2251"_s, u"2252"_s, u"2253"_s})
            EXPECT_TRUE(texts[u"2245"_s].contains(texts[button])) << qPrintable(name + button);
    }
}
