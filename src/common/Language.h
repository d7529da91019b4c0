#pragma once

#include <QLocale>
#include <QStringList>

// The texts that people read, by number, in the language of the program.

/// The text of the current language, else the English one, else "NOSTRING".
QString GetLangString(int id);
/// The same for a part of the program that has numbers of its own: "Pastrel_0200" is the event
/// window.
QString GetLangString(const QString &stem, int id);

/// Loads the library that the setting RESCLASS names, by its whole name or by its language code
/// alone, else the English one. The stem is "Dravolinex_0301". Without any library it gives false
/// and an error text; English needs no call.
bool LoadLangLibrary(const QString &stem, const QString &resClass, QString *error = nullptr);
/// The library in use, for example "Dravolinex_0301ENG".
QString LangLibraryName();
/// Where that language is spoken; numbers and dates follow the user's own locale instead.
QLocale LanguageLocale();

/// The installed libraries: their names and what their languages are called. Both lists begin with
/// an empty element, as the language menu numbers its entries from 1.
bool ListLangLibraries(const QString &prefix, QStringList &names, QStringList &displayNames);
