#pragma once

#include "common/Database.h"
#include "registry/Value.h"

#include <QObject>

/// A registry of the program's own, in one file: keys below keys, each with named values. Other
/// programs that want to be found write into it where they are.
class RegistryObject : public QObject
{
    Q_OBJECT

public:
    enum StandardRegistryKeys {
        HKeyClassesRoot = int(0x80000000),
        HKeyCurrentUser,
        HKeyLocalMachine,
        HKeyUsers,
        HKeyCurrentConfig = int(0x80000005),
    };

    /// The file is made when it isn't there.
    explicit RegistryObject(const QString &file = userFile());

    /// Opens a key below another one, "SOFTWARE\NAME", and makes it unless it must be there. Gives
    /// its handle, or -1. An index key is another name for the handle.
    int OpenKey(int uKey, const QString &szSubKey, bool fMustExist = false,
        const QString &vntIndexKey = {});
    void CloseKey(int handle);
    void CloseKey(const QString &indexKey);
    /// The handle with this index key, or -1.
    int Item(const QString &indexKey) const;
    int Count() const { return int(m_names.size()); }

    /// Without the value an invalid one, or the default, which is written then.
    QVariant GetValue(int uKey, const QString &szValue, const QVariant &DefaultValue = {},
        RegistryDataTypes *lpType = nullptr);
    /// Small numbers become a byte, others a DWord; what can't be kept changes nothing.
    bool SetValue(int uKey, const QString &szValue, const QVariant &vData);
    void DeleteValue(int uKey, const QString &szValue);
    /// Only a key without others below it.
    void DeleteKey(int uKey, const QString &szSubKey);

    static QStringList GetMultiSZ(const QString &vData);
    static QString ToMultiSZ(const QStringList &vData);

    Key GetKeyObject(int uKey, bool fEnumValues = false);
    Keys EnumKeys(int uKey);
    /// The key's own value comes first.
    Values EnumValues(int uKey);
    /// Ends an enumeration after the present item.
    void AbortEnum() { m_isAborted = true; }

signals:
    void KeyEnumerated(const QString &RegKey, bool HasChildren);
    void ValueEnumerated(Value &value);

private:
    static QString userFile();
    /// The row of an open key or of a root.
    std::optional<qint64> rowOf(int handle) const;
    std::optional<qint64> child(qint64 parent, const QString &name);
    bool write(int uKey, const QString &name, RegistryDataTypes type, const QVariant &data);

    Database m_database;
    QMap<int, qint64> m_open;   ///< Rows by handle.
    QMap<QString, int> m_names; ///< Handles by index key, in small letters.
    int m_lastHandle = 0;
    bool m_isAborted = false;
};
