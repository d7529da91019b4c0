#pragma once

#include "common/Database.h"
#include "events/Evento.h"
#include "toolkit/FileWork.h"

#include <QObject>

/// The event database: what happened in the installation, and what the operators did about its
/// alarms. Each change is written at once and whole, so the program's end loses none, and a power
/// cut only what came in the last moment.
class EventDatabase : public QObject
{
    Q_OBJECT

public:
    /// An installation for homes has no operators: the end of an alarm closes it.
    enum enMode { ModeHome, ModeResidential };

    /// Ends the name of a file beside a database that has refused a change because of a damaged
    /// page. The next start looks through that database.
    static constexpr QLatin1StringView Suspicion{".refused"};

    EventDatabase(const QString &path, const QString &project, enMode mode);

    /// It is there, with its tables.
    bool isSound() const { return m_database.hasTable(QStringLiteral("LISTA_EVENTI")); }
    QString lastError() const { return m_database.lastError(); }
    enMode mode() const { return m_mode; }
    void setMode(enMode mode) { m_mode = mode; }
    const QString &project() const { return m_project; }

    /// Gives the database of an earlier version what it lacks. False as long as another program or
    /// a full disk is in the way; each write tries it again.
    bool upgrade();
    /// Writes an event once upgrade() has succeeded.
    bool insert(Evento event);

    /// The first event of each alarm whose end the installation hasn't told. That is
    /// AlarmForcedToEnd for one that an operator has reset. None when they can't be read now.
    std::optional<QList<Evento>> alarmsWithoutEnd();
    /// Gives the key to an alarm that was written without one.
    bool setKey(const QString &ID_EVENTO, const QString &key);
    /// An alarm isn't closed yet.
    bool hasOpenTreatment();

    // A treatment is an alarm as the operators see it, known by its row.

    enum class Result { Done, AlarmGoesOn, Failed };
    /// Takes an alarm to its next state. One that goes on in the installation can't be closed.
    Result setState(qint64 treatment, TreatmentState state, const QString &note);
    bool setNote(qint64 treatment, const QString &note);
    /// Declares an alarm over whose end was never reported. False when that can't be written.
    bool ACT_FORCE_RESET(qint64 treatment);

    QSqlQuery run(const QString &statement, const QVariantList &values = {})
    {
        return m_database.run(statement, values);
    }

signals:
    /// Something was written, whoever did it. What comes at once is told once.
    void changed();
    /// Though nothing has begun or ended, alarmsWithoutEnd() gives something else: an operator has
    /// reset an alarm, or they can be read at last.
    void alarmsReviewed();

private:
    bool write(const Evento &event);
    /// Empty when the alarm has none.
    QString treatmentOf(const QString &ID_EVENTO);
    bool writeRow(const Evento &event, const QString &row, const QString &treatment, int state);
    bool endTreatments(const QString &treatment, const Evento &event);
    bool beginTreatment(const QString &treatment, const QString &row, const Evento &event);
    /// Adds what an operator did to the events.
    bool addTreatmentEvent(qint64 treatment, EventType type);
    /// Every event of an alarm shows its state.
    bool spreadState(const QString &treatment);
    QString description(const QString &table, int id);
    bool transact(const std::function<bool()> &steps);
    /// Has the disk hold what was written, since whoever breaks in may cut the power. Nobody waits.
    void secure() const;
    /// Has the next start look through a database that has just refused a change as damaged.
    void noteDamage() const;
    /// False when the statement failed or changed nothing.
    bool change(const QString &statement, const QVariantList &values);

    const QString m_path;
    Database m_database;
    const FileWork m_disk;
    const QString m_project;
    enMode m_mode;
    bool m_isReady = false; ///< It lacks nothing, and alarms without an end can be read.
    bool m_isTelling = false;
};
