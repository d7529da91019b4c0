#pragma once

#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>
#include <QVariantList>

/// One of the program's database files, open as long as this lives. Queries end before it.
class Database
{
public:
    /// Milliseconds to wait for another program that holds the database. The user waits too.
    enum Patience { Brief = 50, Long = 5000 };

    /// Never makes a new file.
    explicit Database(const QString &path, Patience patience = Long);
    ~Database();
    Q_DISABLE_COPY_MOVE(Database)

    /// Every page is in place; a copy cut short is not sound.
    bool isSound();
    bool hasTable(const QString &table) const;
    bool hasColumn(const QString &table, const QString &column) const;

    /// Runs a statement with its values. What the query gives is read with next(); it isn't active
    /// when the statement failed.
    QSqlQuery run(const QString &statement, const QVariantList &values = {});
    /// What went wrong last, for a log.
    QString lastError() const { return m_lastError.text(); }
    /// That was a damaged page, or the file is no database.
    bool foundDamage() const;
    /// Does all the steps or, when one gives false, none.
    bool transact(const std::function<bool()> &steps);

private:
    QString m_name;
    QSqlDatabase m_connection;
    QSqlError m_lastError;
};
