#pragma once

#include <QString>

#include <array>

/// What the program knows of itself: its name and version, its folders, the addresses it opens and
/// the outside programs it starts.
class AppConfig
{
public:
    QString AppName;
    QString ESTENDEDDESCRIPTION;
    QString V_MAJOR;
    QString V_MINOR;
    QString V_BUILD;
    QString FILEPRJ_EXTENSION; ///< Of project files, without the point.
    QString WORKING_FOLDER;
    QString DOCS_FOLDER;
    QString Target; ///< The edition, "HOME" or "BUILDING" in any letter case.
    bool isForBuildings() const
    {
        return Target.compare(QLatin1StringView("BUILDING"), Qt::CaseInsensitive) == 0;
    }
    /// A gateway's address may be any name; else it must be four numbers.
    bool NetAddressingName = false;

    // Both tables have the entries 0 to 30. Another one is ignored when set and reads as empty.

    void SetURL(int WhichURL, const QString &address, const QString &NameURL);
    void GetURL(int WhichURL, QString &address, QString &NameURL) const;

    void SetFunctionStatus(int Id_Function, int value)
    {
        set(&Function::status, Id_Function, value);
    }
    void SetFunctionName(int Id_Function, const QString &value)
    {
        set(&Function::name, Id_Function, value);
    }
    void SetFunctionRegistry(int Id_Function, const QString &value)
    {
        set(&Function::registry, Id_Function, value);
    }
    void SetFunctionPath(int Id_Function, const QString &value)
    {
        set(&Function::path, Id_Function, value);
    }
    int GetFunctionStatus(int Id_Function) const { return get(&Function::status, Id_Function); }
    QString GetFunctionName(int Id_Function) const { return get(&Function::name, Id_Function); }
    QString GetFunctionRegistry(int Id_Function) const
    {
        return get(&Function::registry, Id_Function);
    }
    QString GetFunctionPath(int Id_Function) const { return get(&Function::path, Id_Function); }

private:
    static constexpr int Entries = 31;
    static constexpr bool isEntry(int number) { return number >= 0 && number < Entries; }

    struct Url
    {
        QString address;
        QString name;
    };
    struct Function
    {
        int status = 0;
        QString name;
        QString registry;
        QString path;
    };

    template<typename T> void set(T Function::*member, int number, const T &value)
    {
        if (isEntry(number))
            m_functions[number].*member = value;
    }
    template<typename T> T get(T Function::*member, int number) const
    {
        return isEntry(number) ? m_functions[number].*member : T();
    }

    std::array<Url, Entries> m_urls;
    std::array<Function, Entries> m_functions;
};

inline AppConfig APPConfig;

/// Fills a new APPConfig from the deciphered text of "Infosw.xml". Gives false for a text that is
/// no such document; what cannot be read in a sound one is skipped.
bool ReadSoftwareInfo(const QString &document);
