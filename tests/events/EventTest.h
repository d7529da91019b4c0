#pragma once

#include "events/EventDatabase.h"
#include "toolkit/Clock.h"

#include <QCoreApplication>
#include <QFile>
#include <QSqlRecord>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

/// An event database as a new user has it.
class EventTest : public testing::Test
{
protected:
    static constexpr auto project = "{0F0E0D0C-0B0A-0908-0706-050403020100}"_L1;

    EventTest() : path(folder.filePath(u"events.mdb"_s))
    {
        const QString seed =
            QCoreApplication::applicationDirPath() + "/../share/quorvane/system/LogQuorvane.bck"_L1;
        EXPECT_TRUE(QFile::copy(seed, path));
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
        open(EventDatabase::ModeResidential);
    }
    void open(EventDatabase::enMode mode) { database.emplace(path, project, mode); }

    /// Takes away what later versions have added.
    void makeOld()
    {
        database.reset();
        Database old(path);
        for (const char *statement :
            {"PRAGMA journal_mode=DELETE", "DROP INDEX TRATTAMENTO_EVENTI_DATA_FINE_EVENTO",
                "ALTER TABLE LISTA_EVENTI DROP COLUMN CHIAVE_ALLARME",
                "ALTER TABLE LISTA_EVENTI DROP COLUMN DATA_EVENTO_TICK"}) {
            QSqlQuery query = old.run(QString::fromLatin1(statement));
            EXPECT_TRUE(query.isActive()) << statement << old.lastError().toStdString();
            query.next();
        }
    }

    static Evento alarm(int number, const QString &device = u"Lamp"_s)
    {
        Evento event;
        event.ID_EVENTO = u"{00000000-0000-0000-0000-%1}"_s.arg(number, 12, 10, QChar(u'0'));
        event.DATA_EVENTO = Clock::now();
        event.DESCRI_INTERFACCIA = u"Cellar"_s;
        event.DESCRI_PROVENIENZA = device;
        event.DESCRI_EVENTO = u"ON"_s;
        event.ID_CATEGORIA = AlarmEvents;
        event.TIPO_EVENTO = AlarmStarts;
        return event;
    }
    static Evento endOf(int number)
    {
        Evento event = alarm(number);
        event.TIPO_EVENTO = AlarmEnds;
        return event;
    }

    /// What a statement gives, with blanks between.
    QString rows(const QString &statement)
    {
        QStringList values;
        QSqlQuery query = database->run(statement);
        while (query.next()) {
            for (int i = 0; i < query.record().count(); ++i)
                values.append(query.value(i).toString());
        }
        return values.join(u' ');
    }
    /// What was done about the alarms and what the installation says of them, in turn.
    QString states()
    {
        return rows(u"SELECT ID_STATO_TRATTAMENTO, STATO_ULTIMO_ALL_CAMPO_VAR FROM "
                    "TRATTAMENTO_EVENTI ORDER BY rowid"_s);
    }

    /// How many alarms go on, as far as that is written.
    qsizetype countOpen()
    {
        return std::ranges::count(
            *database->alarmsWithoutEnd(), int(AlarmStarts), &Evento::TIPO_EVENTO);
    }

    QTemporaryDir folder;
    QString path;
    std::optional<EventDatabase> database;
};
