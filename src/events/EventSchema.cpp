#include "events/EventSchema.h"

#include "common/Database.h"

using namespace Qt::StringLiterals;

namespace {

const QString eventTable = u"LISTA_EVENTI"_s;
const QString treatmentTable = u"TRATTAMENTO_EVENTI"_s;

/// Columns that came with a later version, and what old rows have in them.
struct LaterColumn
{
    QString table;
    QString name;
    QString definition = u"DOUBLE DEFAULT 0"_s;
};
const QList<LaterColumn> &laterColumns()
{
    static const QList<LaterColumn> columns{
        {treatmentTable, u"DATA_INIZIO_EVENTO_TICK"_s},
        {treatmentTable, u"DATA_INCARICO_TICK"_s},
        {treatmentTable, u"DATA_CHIUSURA_TICK"_s},
        {treatmentTable, u"DATA_FINE_EVENTO_TICK"_s},
        {treatmentTable, u"DATA_FORZATURA_RESET_TICK"_s},
        {eventTable, u"DATA_EVENTO_TICK"_s},
        {eventTable, u"CHIAVE_ALLARME"_s, u"TEXT"_s},
    };
    return columns;
}

} // namespace

bool UpgradeEventTables(Database &database)
{
    // Nothing is read before it has the right to write: another program is waited for only once.
    const bool isUpgraded = database.transact([&database] {
        for (const auto &[table, column, definition] : laterColumns()) {
            const QString statement = u"ALTER TABLE %1 ADD COLUMN %2 %3"_s;
            if (!database.hasColumn(table, column)
                && !database.run(statement.arg(table, column, definition)).isActive())
                return false;
        }
        return true;
    });
    if (!isUpgraded)
        return false;
    // These only make it faster. A damaged page may refuse them, and would undo the columns too.
    for (const QString &column :
        {u"STATO_ULTIMO_ALL_CAMPO_VAR"_s, u"ID_STATO_TRATTAMENTO"_s, u"DATA_FINE_EVENTO"_s})
        database.run(u"CREATE INDEX IF NOT EXISTS %1_%2 ON %1 (%2)"_s.arg(treatmentTable, column));
    // Writes then neither wait for a reader nor for the disk, and survive the program's end.
    database.run(u"PRAGMA journal_mode=WAL"_s).next();
    return true;
}
