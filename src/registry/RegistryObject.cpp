#include "registry/RegistryObject.h"

#include "common/Folders.h"

#include <QFile>
#include <QLocale>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

/// A new file is an empty one.
QString present(const QString &path)
{
    QFile file(path);
    if (!file.exists() && file.open(QFile::WriteOnly))
        file.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
    return path;
}

QString expanded(QString text)
{
    static const QRegularExpression variable(u"%([^%]+)%"_s);
    for (qsizetype from = 0;;) {
        const QRegularExpressionMatch match = variable.match(text, from);
        if (!match.hasMatch())
            return text;
        const QByteArray name = match.captured(1).toUtf8();
        const QString value = qEnvironmentVariable(name.constData(), match.captured(0));
        text.replace(match.capturedStart(), match.capturedLength(), value);
        from = match.capturedStart() + value.size();
    }
}

/// One, two or four bytes are a number, the lowest byte first.
QVariant numberOrBytes(const QByteArray &bytes)
{
    quint32 number = 0;
    for (qsizetype i = 0; i < std::min(bytes.size(), qsizetype(4)); ++i)
        number |= quint32(uchar(bytes[i])) << (8 * i);
    switch (bytes.size()) {
    case 1:
        return QVariant::fromValue(uchar(number));
    case 2:
        return QVariant::fromValue(qint16(number));
    case 4:
        return qint32(number);
    default:
        return bytes;
    }
}

} // namespace

QString RegistryObject::userFile()
{
    return DataFolder() + "/Registry.db"_L1;
}

RegistryObject::RegistryObject(const QString &file) : m_database(present(file))
{
    m_database.run(u"CREATE TABLE IF NOT EXISTS KEYS (id INTEGER PRIMARY KEY, parent INTEGER NOT "
                   "NULL, name TEXT NOT NULL COLLATE NOCASE, UNIQUE (parent, name))"_s);
    m_database.run(u"CREATE TABLE IF NOT EXISTS \"VALUES\" (key INTEGER NOT NULL, name TEXT NOT "
                   "NULL COLLATE NOCASE, type INTEGER NOT NULL, data, PRIMARY KEY (key, name))"_s);
}

std::optional<qint64> RegistryObject::rowOf(int handle) const
{
    if (handle < 0) // A root is its own parent row.
        return handle == -1 ? std::nullopt : std::optional<qint64>(handle);
    const auto open = m_open.constFind(handle);
    return open == m_open.cend() ? std::nullopt : std::optional(*open);
}

std::optional<qint64> RegistryObject::child(qint64 parent, const QString &name)
{
    QSqlQuery row =
        m_database.run(u"SELECT id FROM KEYS WHERE parent=? AND name=?"_s, {parent, name});
    return row.next() ? std::optional(row.value(0).toLongLong()) : std::nullopt;
}

int RegistryObject::OpenKey(
    int uKey, const QString &szSubKey, bool fMustExist, const QString &vntIndexKey)
{
    std::optional<qint64> row = rowOf(uKey);
    for (const QString &name : szSubKey.split(u'\\', Qt::SkipEmptyParts)) {
        if (!row)
            return -1;
        std::optional<qint64> below = child(*row, name);
        if (!below && !fMustExist) {
            m_database.run(u"INSERT INTO KEYS (parent, name) VALUES (?, ?)"_s, {*row, name});
            below = child(*row, name);
        }
        row = below;
    }
    if (!row)
        return -1;
    m_open.insert(++m_lastHandle, *row);
    const QString name =
        vntIndexKey.isEmpty() ? "_h"_L1 + QString::number(m_lastHandle, 16) : vntIndexKey.toLower();
    if (!m_names.contains(name))
        m_names.insert(name, m_lastHandle);
    return m_lastHandle;
}

void RegistryObject::CloseKey(int handle)
{
    m_open.remove(handle);
    m_names.remove("_h"_L1 + QString::number(handle, 16));
}

void RegistryObject::CloseKey(const QString &indexKey)
{
    m_open.remove(m_names.take(indexKey.toLower()));
}

int RegistryObject::Item(const QString &indexKey) const
{
    return m_names.value(indexKey.toLower(), -1);
}

QVariant RegistryObject::GetValue(
    int uKey, const QString &szValue, const QVariant &DefaultValue, RegistryDataTypes *lpType)
{
    QSqlQuery row = m_database.run(u"SELECT type, data FROM \"VALUES\" WHERE key=? AND name=?"_s,
        {rowOf(uKey).value_or(0), szValue});
    if (!row.next() || row.value(1).isNull()) {
        if (DefaultValue.isValid())
            SetValue(uKey, szValue, DefaultValue);
        return DefaultValue;
    }
    const auto type = RegistryDataTypes(row.value(0).toInt());
    const QVariant data = row.value(1);
    if (lpType)
        *lpType = type;
    switch (type) {
    case rdString:
        return data.toString();
    case rdExpandSZ:
        return expanded(data.toString());
    case rdBinary:
        return numberOrBytes(data.toByteArray());
    case rdDWord:
        return data.toInt();
    case rdMultiSZ: // With the two marks of its end that the platform adds.
        return GetMultiSZ(QString::fromUtf8(data.toByteArray()) + QString(2, QChar(0)));
    default:
        return QString::fromLatin1(data.toByteArray());
    }
}

bool RegistryObject::write(
    int uKey, const QString &name, RegistryDataTypes type, const QVariant &data)
{
    const std::optional<qint64> row = rowOf(uKey);
    return row
        && m_database
               .run(u"INSERT OR REPLACE INTO \"VALUES\" (key, name, type, data) VALUES (?, ?, ?, "
                    "?)"_s,
                   {*row, name.isNull() ? u""_s : name, int(type), data})
               .isActive();
}

bool RegistryObject::SetValue(int uKey, const QString &szValue, const QVariant &vData)
{
    const auto byte = [&](int number) {
        return write(uKey, szValue, rdBinary, QByteArray(1, char(number)));
    };
    switch (vData.typeId()) {
    case QMetaType::QStringList:
        return write(uKey, szValue, rdMultiSZ, ToMultiSZ(vData.toStringList()).toUtf8());
    case QMetaType::QString:
        return write(uKey, szValue, rdString, vData);
    case QMetaType::Bool:
        return byte(vData.toBool());
    case QMetaType::UChar:
    case QMetaType::Short:
    case QMetaType::Int: {
        const int number = vData.toInt();
        return number >= 0 && number <= 255 ? byte(number) : write(uKey, szValue, rdDWord, number);
    }
    case QMetaType::Float:
    case QMetaType::Double:
        return write(uKey, szValue, rdString, QLocale().toString(vData.toDouble(), 'g', 15));
    case QMetaType::QDate:
    case QMetaType::QDateTime:
        return write(
            uKey, szValue, rdString, QLocale().toString(vData.toDateTime(), QLocale::ShortFormat));
    default:
        return true;
    }
}

void RegistryObject::DeleteValue(int uKey, const QString &szValue)
{
    m_database.run(
        u"DELETE FROM \"VALUES\" WHERE key=? AND name=?"_s, {rowOf(uKey).value_or(0), szValue});
}

void RegistryObject::DeleteKey(int uKey, const QString &szSubKey)
{
    const int handle = OpenKey(uKey, szSubKey, true);
    const std::optional<qint64> row = rowOf(handle);
    CloseKey(handle);
    if (!row || m_database.run(u"SELECT 1 FROM KEYS WHERE parent=?"_s, {*row}).next())
        return;
    m_database.run(u"DELETE FROM \"VALUES\" WHERE key=?"_s, {*row});
    m_database.run(u"DELETE FROM KEYS WHERE id=?"_s, {*row});
}

QStringList RegistryObject::GetMultiSZ(const QString &vData)
{
    return vData.split(QChar(0));
}

QString RegistryObject::ToMultiSZ(const QStringList &vData)
{
    QString text;
    for (const QString &each : vData)
        text += each + QChar(0);
    return text + QChar(0);
}

Key RegistryObject::GetKeyObject(int uKey, bool fEnumValues)
{
    return {{}, uKey, false, fEnumValues ? std::make_shared<Values>(EnumValues(uKey)) : nullptr};
}

Keys RegistryObject::EnumKeys(int uKey)
{
    Keys keys;
    QSqlQuery row = m_database.run(u"SELECT name, EXISTS (SELECT 1 FROM KEYS below WHERE "
                                   "below.parent=KEYS.id) FROM KEYS WHERE parent=? ORDER BY id"_s,
        {rowOf(uKey).value_or(0)});
    while (row.next()) {
        const auto key = std::make_shared<Key>();
        key->KeyName = row.value(0).toString();
        key->HadChildrenOnEnum = row.value(1).toBool();
        keys.Add(key);
        emit KeyEnumerated(key->KeyName, key->HadChildrenOnEnum);
        if (std::exchange(m_isAborted, false))
            break;
    }
    return keys;
}

Values RegistryObject::EnumValues(int uKey)
{
    Values values;
    const auto add = [&](const QString &name, RegistryDataTypes type) {
        const auto value = std::make_shared<Value>(*this, uKey, name, type);
        value->GetValue();
        values.Add(value, name.isEmpty() ? u"(default)"_s : name);
        emit ValueEnumerated(*value);
    };
    RegistryDataTypes type = rdString;
    GetValue(uKey, u""_s, {}, &type);
    add({}, type == rdNone ? rdString : type);
    QSqlQuery row = m_database.run(
        u"SELECT name, type FROM \"VALUES\" WHERE key=? AND name<>'' ORDER BY rowid"_s,
        {rowOf(uKey).value_or(0)});
    while (row.next()) {
        add(row.value(0).toString(), RegistryDataTypes(row.value(1).toInt()));
        if (std::exchange(m_isAborted, false))
            break;
    }
    return values;
}
