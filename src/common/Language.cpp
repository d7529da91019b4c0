#include "common/Language.h"

#include "common/Program.h"
#include "common/Resource.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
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
} // namespace

QString GetLangString(int id)
{
    Libraries &loaded = libraries();
    Resource &library = loaded.current.contains(id) ? loaded.current : loaded.english;
    library.MakeLang = Program::ShowTextIds;
    QString text = library.GetString(id);
    text.replace("\\n"_L1, "\n"_L1);
    if (id == 2245 || id == 2395) // Every language writes the breaks of these two with a slash.
        text.replace("/n"_L1, "\n"_L1);
    return text;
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
