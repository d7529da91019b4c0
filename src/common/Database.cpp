#include "common/Database.h"

#include <QFile>
#include <QSqlRecord>
#include <QUuid>

using namespace Qt::StringLiterals;

Database::Database(const QString &path, Patience patience)
    : m_name(QUuid::createUuid().toString()),
      m_connection(QSqlDatabase::addDatabase(u"QSQLITE"_s, m_name))
{
    m_connection.setDatabaseName(path);
    m_connection.setConnectOptions(u"QSQLITE_BUSY_TIMEOUT=%1"_s.arg(int(patience)));
    if (QFile::exists(path))
        m_connection.open();
}

Database::~Database()
{
    m_connection = {};
    QSqlDatabase::removeDatabase(m_name);
}

bool Database::isSound()
{
    QSqlQuery query = run(u"PRAGMA quick_check"_s);
    return query.next() && query.value(0) == u"ok"_s;
}

bool Database::hasTable(const QString &table) const
{
    return m_connection.tables().contains(table, Qt::CaseInsensitive);
}

bool Database::hasColumn(const QString &table, const QString &column) const
{
    return m_connection.record(table).contains(column);
}

QSqlQuery Database::run(const QString &statement, const QVariantList &values)
{
    QSqlQuery query(m_connection);
    query.setForwardOnly(true); // Else it would keep every row that was read.
    if (!m_connection.isOpen())
        return query;
    const bool isPrepared = query.prepare(statement);
    for (const QVariant &value : values)
        query.addBindValue(value);
    if (!isPrepared || !query.exec()) // Executing it all the same would lose the reason.
        m_lastError = query.lastError();
    return query;
}

bool Database::foundDamage() const
{
    const QString code = m_lastError.nativeErrorCode();
    return code == "11"_L1 || code == "26"_L1;
}

bool Database::transact(const std::function<bool()> &steps)
{
    // At once for writing: a transaction that began by reading can't go on when another writes.
    if (!run(u"BEGIN IMMEDIATE"_s).isActive())
        return false;
    if (steps() && run(u"COMMIT"_s).isActive())
        return true;
    run(u"ROLLBACK"_s);
    return false;
}
