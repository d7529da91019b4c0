#pragma once

#include "registry/KeyedCollection.h"

#include <QVariant>

class RegistryObject;

/// How a value of the registry is kept.
enum RegistryDataTypes {
    rdNone,
    rdString,
    rdExpandSZ, ///< With variables of the environment: "%HOME%".
    rdBinary,
    rdDWord,
    rdDWordLittleEndian = rdDWord,
    rdDWordBigEndian,
    rdLink,
    rdMultiSZ, ///< Several texts.
};

/// A named value of a key. While AutoSet is on it follows the registry: it is read when it is first
/// asked for, and what is assigned is written.
class Value
{
public:
    Value(RegistryObject &registry, int key, const QString &name, RegistryDataTypes type)
        : ParentKey(key), ValueName(name), DataType(type), m_registry(registry)
    {
    }

    const int ParentKey;
    const QString ValueName; ///< Empty for the key's own value.
    const RegistryDataTypes DataType;
    bool isDefault() const { return ValueName.isEmpty(); }

    QVariant data();
    void setData(const QVariant &data);
    bool AutoSet() const { return m_autoSet; }
    void setAutoSet(bool on);

    void GetValue();
    void SetValue();
    void Clear() { m_data.clear(); }
    /// Of the data that was read last.
    int Size() const { return m_size; }
    /// "SZ", or for people "String".
    QString TypeWord(bool Friendly = false) const;

private:
    RegistryObject &m_registry;
    QVariant m_data;
    int m_size = 0;
    bool m_isLoaded = false;
    bool m_autoSet = true;
};

using Values = KeyedCollection<Value>;

/// A key of the registry.
struct Key
{
    QString KeyName; ///< Empty for a key that was made from its handle.
    int Handle = 0;
    bool HadChildrenOnEnum = false;
    std::shared_ptr<::Values> Values;
};

using Keys = KeyedCollection<Key>;
