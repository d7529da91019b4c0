#include "common/Language.h"

#include "common/Program.h"
#include "common/Resource.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
const QString programStem = u"Dravolinex_0301"_s;

/// The libraries stay loaded for the whole run.
struct Libraries
{
    QString name = u"Dravolinex_0301ENG"_s;
    Resource english = Resource::load(name).value_or(Resource());
    Resource current;
};

Libraries &libraries()
{
    static Libraries loaded;
    return loaded;
}

/// The setting holds a whole library name or a language code.
QString chosenLibrary(const QString &stem, const QString &resClass)
{
    static const QRegularExpression harmless(u"^[A-Za-z0-9_]+$"_s);
    if (!harmless.match(resClass).hasMatch())
        return stem + "ENG"_L1;
    return resClass.startsWith(stem, Qt::CaseInsensitive) ? resClass : stem + resClass;
}

/// Windows run from left to right in every language. There a text that is read from right to left
/// would fall apart at its brackets, numbers and foreign words, unless marks hold its lines
/// together.
QString heldTogether(const QString &text)
{
    bool runsLeft = false;
    bool isMixed = false;
    for (const QChar sign : text) {
        const QChar::Direction direction = sign.direction();
        const bool isLetter = direction == QChar::DirAL || direction == QChar::DirR;
        runsLeft |= isLetter;
        isMixed |= !isLetter && direction != QChar::DirNSM && direction != QChar::DirWS;
    }
    if (!runsLeft)
        return text;
    if (!isMixed)
        return text + QChar(0x200E); // Whatever is written behind it stays there.
    constexpr QChar begin(0x2067);
    constexpr QChar end(0x2069);
    return begin + QString(text).replace(u'\n', QString(end) + u'\n' + begin) + end;
}

/// A text with its number before it when the switch for that is on.
QString textOf(Libraries &loaded, int id)
{
    Resource &library = loaded.current.contains(id) ? loaded.current : loaded.english;
    library.MakeLang = Program::ShowTextIds;
    return heldTogether(library.GetString(id).replace("\\n"_L1, "\n"_L1));
}
} // namespace

QString GetLangString(int id)
{
    QString text = textOf(libraries(), id);
    if (id == 2245 || id == 2395) // Every language writes the breaks of these two with a slash.
        text.replace("/n"_L1, "\n"_L1);
    return text;
}

QString GetLangString(const QString &stem, int id)
{
    static QHash<QString, Libraries> others;
    const QString name = stem + LangLibraryName().sliced(programStem.size());
    if (!others.contains(name)) {
        others.insert(name,
            {name, Resource::load(stem + "ENG"_L1).value_or(Resource()),
                Resource::load(name).value_or(Resource())});
    }
    return textOf(others[name], id);
}

bool LoadLangLibrary(const QString &stem, const QString &resClass, QString *error)
{
    const QString englishName = stem + "ENG"_L1;
    const QString chosenName = chosenLibrary(stem, resClass);
    const std::optional<Resource> english = Resource::load(englishName);
    const std::optional<Resource> chosen = Resource::load(chosenName);
    if (!english && !chosen) {
        if (error)
            *error = "File Locale Language "_L1 + stem + "eng.dll not found"_L1;
        return false;
    }
    libraries() = {chosen ? chosenName : englishName, english.value_or(Resource()),
        chosen.value_or(Resource())};
    return true;
}

QString LangLibraryName()
{
    return libraries().name;
}

QLocale LanguageLocale()
{
    static const QHash<QString, QString> locales{{u"ARA"_s, u"ar"_s}, {u"CHS"_s, u"zh_CN"_s},
        {u"CHT"_s, u"zh_TW"_s}, {u"FIA"_s, u"nl"_s}, {u"FRA"_s, u"fr"_s}, {u"GER"_s, u"de"_s},
        {u"GRK"_s, u"el"_s}, {u"HR"_s, u"hr"_s}, {u"HUN"_s, u"hu"_s}, {u"ITA"_s, u"it"_s},
        {u"POL"_s, u"pl"_s}, {u"POR"_s, u"pt"_s}, {u"RUS"_s, u"ru"_s}, {u"SL"_s, u"sl"_s},
        {u"SPA"_s, u"es"_s}, {u"TUR"_s, u"tr"_s}};
    const QString code = LangLibraryName().mid(programStem.size()).toUpper();
    return QLocale(locales.value(code, u"en"_s));
}

bool ListLangLibraries(const QString &prefix, QStringList &names, QStringList &displayNames)
{
    names = displayNames = {QString()};
    for (const QString &name : Resource::installed(prefix)) {
        if (const std::optional<Resource> library = Resource::load(name)) {
            names.append(name);
            displayNames.append(library->Language());
        }
    }
    return names.size() > 1;
}
