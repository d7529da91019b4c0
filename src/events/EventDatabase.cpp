#include "events/EventDatabase.h"

#include "common/Addresses.h"
#include "common/Folders.h"
#include "common/Formats.h"
#include "events/EventSchema.h"
#include "events/EventTexts.h"
#include "toolkit/Clock.h"

#include <QFile>
#include <QUuid>

#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

/// Seconds since midnight, which programs that read the database sort by within a second.
double tick(const QDateTime &time)
{
    return time.time().msecsSinceStartOfDay() / 1000.0;
}

/// The texts as long as the database holds them. None may be null: it wouldn't equal itself there.
void fit(Evento &event)
{
    for (QString *text : {&event.DESCRI_PROGETTO, &event.DESCRI_INTERFACCIA,
             &event.ADDR_INTERFACCIA, &event.PORTA_INTERFACCIA, &event.ART_INTERFACCIA,
             &event.VER_FRW_INTERFACCIA, &event.PROVENIENZA_EVENTO, &event.DESCRI_PROVENIENZA,
             &event.DESCRI_TIPOLOGIA, &event.PARAM_EVENTO, &event.VALORE})
        *text = u""_s + text->left(50);
    event.DESCRI_EVENTO = u""_s + event.DESCRI_EVENTO.left(100);
}

} // namespace

EventDatabase::EventDatabase(const QString &path, const QString &project, enMode mode)
    : m_path(path), m_database(path, Database::Brief),
      m_project(QUuid(project).toString().toUpper()), m_mode(mode)
{
    run(u"PRAGMA synchronous=NORMAL"_s);
    // On an almost full disk a longer journal would leave no room for more than a few events.
    run(u"PRAGMA wal_autocheckpoint=100"_s).next();
    upgrade();
}

bool EventDatabase::upgrade()
{
    if (m_isReady || !UpgradeEventTables(m_database))
        return m_isReady;
    m_isReady = true;
    noteDamage(); // Where an index was refused, events can be written, but no alarms listed.
    emit alarmsReviewed();
    return true;
}

void EventDatabase::noteDamage() const
{
    if (m_database.foundDamage())
        QFile(m_path + Suspicion).open(QFile::WriteOnly);
}

bool EventDatabase::transact(const std::function<bool()> &steps)
{
    if (!upgrade() || !m_database.transact(steps)) {
        noteDamage();
        return false;
    }
    if (!std::exchange(m_isTelling, true)) {
        QMetaObject::invokeMethod(
            this,
            [this] {
                m_isTelling = false;
                secure();
                emit changed();
            },
            Qt::QueuedConnection);
    }
    return true;
}

void EventDatabase::secure() const
{
    m_disk.run([journal = m_path + "-wal"_L1] {
        QFile file(journal); // SQLite locks only others, whose locks would end with their closing.
        if (file.open(QFile::ReadOnly))
            fdatasync(file.handle());
        SyncFolderOf(journal);
    });
}

bool EventDatabase::change(const QString &statement, const QVariantList &values)
{
    const QSqlQuery query = run(statement, values);
    return query.isActive() && query.numRowsAffected() > 0;
}

bool EventDatabase::insert(Evento event)
{
    fit(event);
    event.ID_PROGETTO = m_project;
    if (QUuid(event.ID_EVENTO).isNull())
        event.ID_EVENTO = NewGUID();
    return m_isReady && transact([&] { return write(event); });
}

bool EventDatabase::write(const Evento &event)
{
    const bool isEnd = event.TIPO_EVENTO == AlarmEnds;
    QSqlQuery category =
        run(u"SELECT TRATT_EVENTO FROM ANA_CATEGORIA WHERE ID_CATEGORIA=?"_s, {event.ID_CATEGORIA});
    const bool isAlarm = !isEnd && category.next() && category.value(0).toBool();

    QString treatment;
    if (isEnd || isAlarm)
        treatment = treatmentOf(event.ID_EVENTO);
    if (isAlarm && treatment.isEmpty())
        treatment = NewGUID();
    const QString row = NewGUID();
    const int state = isEnd ? Ended : isAlarm ? StillActive : 0;
    if (!writeRow(event, row, treatment, state))
        return false;
    if (treatment.isEmpty())
        return true;
    if (!isEnd)
        return beginTreatment(treatment, row, event) && spreadState(treatment);
    QStringList ended{treatment};
    for (const QString &earlier : event.endsToo)
        ended.append(treatmentOf(earlier));
    return std::ranges::all_of(ended, [&](const QString &each) {
        return each.isEmpty() || (endTreatments(each, event) && spreadState(each));
    });
}

QString EventDatabase::treatmentOf(const QString &ID_EVENTO)
{
    QSqlQuery known = run(u"SELECT ID_TRATT_EVENTO FROM LISTA_EVENTI WHERE ID_EVENTO=? AND "
                          "ID_TRATT_EVENTO IS NOT NULL"_s,
        {ID_EVENTO});
    return known.next() ? known.value(0).toString() : QString();
}

bool EventDatabase::writeRow(
    const Evento &event, const QString &row, const QString &treatment, int state)
{
    const QDateTime now = Clock::now();
    const std::pair<QString, QVariant> values[] = {
        {u"ID_LISTA_EVENTI"_s, row},
        {u"ID_EVENTO"_s, event.ID_EVENTO},
        {u"ID_PROGETTO"_s, event.ID_PROGETTO},
        {u"DESCRI_PROGETTO"_s, event.DESCRI_PROGETTO},
        {u"DATA_EVENTO"_s, event.DATA_EVENTO},
        {u"DATA_EVENTO_TICK"_s, tick(now)},
        {u"DESCRI_INTERFACCIA"_s, event.DESCRI_INTERFACCIA},
        {u"ADDR_INTERFACCIA"_s, event.ADDR_INTERFACCIA},
        {u"PORTA_INTERFACCIA"_s, event.PORTA_INTERFACCIA},
        {u"ART_INTERFACCIA"_s, event.ART_INTERFACCIA},
        {u"VER_FRW_INTERFACCIA"_s, event.VER_FRW_INTERFACCIA},
        {u"PROVENIENZA_EVENTO"_s, event.PROVENIENZA_EVENTO},
        {u"DESCRI_PROVENIENZA"_s, event.DESCRI_PROVENIENZA},
        {u"DESCRI_TIPOLOGIA"_s, event.DESCRI_TIPOLOGIA},
        {u"ID_CATEGORIA"_s, event.ID_CATEGORIA},
        {u"DESCRI_CATEGORIA"_s, description(u"CATEGORIA"_s, event.ID_CATEGORIA)},
        {u"DESCRI_EVENTO"_s, event.DESCRI_EVENTO},
        {u"PARAM_EVENTO"_s, event.PARAM_EVENTO},
        {u"VALORE"_s, event.VALORE},
        {u"TIPO_EVENTO"_s, event.TIPO_EVENTO},
        {u"DESCRI_TIPO_EVENTO"_s, description(u"TIPO_EVENTO"_s, event.TIPO_EVENTO)},
        {u"ID_TRATT_EVENTO"_s, treatment.isEmpty() ? QVariant() : treatment},
        {u"DATA_UPD"_s, now},
        {u"STATO_ALL_CAMPO"_s, state},
        {u"CHIAVE_ALLARME"_s, event.CHIAVE_ALLARME.isEmpty() ? QVariant() : event.CHIAVE_ALLARME},
    };
    QStringList names;
    QVariantList bound;
    for (const auto &[name, value] : values) {
        names.append(name);
        bound.append(value);
    }
    const QString marks = QString(u"?,"_s).repeated(names.size()).chopped(1);
    return change(
        u"INSERT INTO LISTA_EVENTI (%1) VALUES (%2)"_s.arg(names.join(u','), marks), bound);
}

bool EventDatabase::beginTreatment(
    const QString &treatment, const QString &row, const Evento &event)
{
    const QDateTime now = Clock::now();
    return change(
        u"INSERT INTO TRATTAMENTO_EVENTI (ID_TRATT_EVENTO, ID_LISTA_EVENTI, ID_STATO_TRATTAMENTO, "
        "DATA_INIZIO_EVENTO, DATA_INIZIO_EVENTO_TICK, DATA_INCARICO_TICK, DATA_CHIUSURA_TICK, "
        "DATA_FINE_EVENTO_TICK, DATA_FORZATURA_RESET_TICK, STATO_ULTIMO_ALL_CAMPO_VAR, DATA_UPD) "
        "VALUES (?, ?, ?, ?, ?, 0, 0, 0, 0, ?, ?)"_s,
        {treatment, row, ToBeHandled, event.DATA_EVENTO, tick(now), StillActive, now});
}

bool EventDatabase::endTreatments(const QString &treatment, const Evento &event)
{
    const QDateTime now = Clock::now();
    // An alarm that was forced to end stays so.
    QString closing;
    QVariantList values{
        event.DATA_EVENTO, tick(now), now, StillActive, m_mode == ModeHome ? ForcedToEnd : Ended};
    if (m_mode == ModeHome) {
        closing = u", ID_STATO_TRATTAMENTO=?, DATA_INCARICO=?, DATA_INCARICO_TICK=?, "
                  "DATA_CHIUSURA=?, DATA_CHIUSURA_TICK=?"_s;
        values << Closed << event.DATA_EVENTO << tick(now) << event.DATA_EVENTO << tick(now);
    }
    return run(u"UPDATE TRATTAMENTO_EVENTI SET DATA_FINE_EVENTO=?, DATA_FINE_EVENTO_TICK=?, "
               "DATA_UPD=?, STATO_ULTIMO_ALL_CAMPO_VAR=CASE STATO_ULTIMO_ALL_CAMPO_VAR WHEN ? THEN "
               "? ELSE STATO_ULTIMO_ALL_CAMPO_VAR END"_s
            + closing + u" WHERE ID_TRATT_EVENTO=? AND DATA_FINE_EVENTO IS NULL"_s,
        values << treatment)
        .isActive();
}

bool EventDatabase::spreadState(const QString &treatment)
{
    return change(u"UPDATE LISTA_EVENTI SET STATO_ULTIMO_TRATT_VAR=(SELECT ID_STATO_TRATTAMENTO "
                  "FROM TRATTAMENTO_EVENTI WHERE ID_TRATT_EVENTO=? ORDER BY rowid DESC) WHERE "
                  "ID_TRATT_EVENTO=?"_s,
        {treatment, treatment});
}

QString EventDatabase::description(const QString &table, int id)
{
    QSqlQuery query = run(u"SELECT DESCRI FROM ANA_%1 WHERE ID_%1=?"_s.arg(table), {id});
    if (!query.next())
        return {};
    // A number is the one of a text.
    const QString text = query.value(0).toString();
    const int number = text.toInt();
    return (number > 0 ? EventText(number) : text).left(50);
}

std::optional<QList<Evento>> EventDatabase::alarmsWithoutEnd()
{
    // Of all events few are such alarms, so CROSS has the database begin with these.
    QSqlQuery query =
        run(u"SELECT L.ID_EVENTO, L.CHIAVE_ALLARME, L.ADDR_INTERFACCIA, L.PROVENIENZA_EVENTO, "
            "L.DESCRI_PROVENIENZA, L.DESCRI_TIPOLOGIA, L.PARAM_EVENTO, L.DESCRI_EVENTO, "
            "T.STATO_ULTIMO_ALL_CAMPO_VAR FROM TRATTAMENTO_EVENTI T CROSS JOIN LISTA_EVENTI L "
            "USING (ID_LISTA_EVENTI) WHERE T.DATA_FINE_EVENTO IS NULL AND "
            "+T.STATO_ULTIMO_ALL_CAMPO_VAR<>? AND L.ID_PROGETTO=? ORDER BY T.rowid"_s,
            {Ended, m_project});
    // A damaged page may hide them for good.
    if (!query.isActive() && !m_database.foundDamage()) {
        m_isReady = false; // So that the next write says when they can be read.
        return {};
    }
    QList<Evento> alarms;
    while (query.next()) {
        Evento &alarm = alarms.emplaceBack();
        int column = 0;
        for (QString Evento::*text :
            {&Evento::ID_EVENTO, &Evento::CHIAVE_ALLARME, &Evento::ADDR_INTERFACCIA,
                &Evento::PROVENIENZA_EVENTO, &Evento::DESCRI_PROVENIENZA, &Evento::DESCRI_TIPOLOGIA,
                &Evento::PARAM_EVENTO, &Evento::DESCRI_EVENTO})
            alarm.*text = query.value(column++).toString();
        // Earlier versions kept zeros in these. Other texts are people's own.
        for (QString *const text : {&alarm.CHIAVE_ALLARME, &alarm.ADDR_INTERFACCIA})
            *text = withoutZeros(*text);
        const bool goesOn = query.value(column).toInt() == StillActive;
        alarm.TIPO_EVENTO = goesOn ? AlarmStarts : AlarmForcedToEnd;
    }
    return alarms;
}

bool EventDatabase::setKey(const QString &ID_EVENTO, const QString &key)
{
    return transact([&] {
        return change(
            u"UPDATE LISTA_EVENTI SET CHIAVE_ALLARME=? WHERE ID_EVENTO=?"_s, {key, ID_EVENTO});
    });
}

bool EventDatabase::hasOpenTreatment()
{
    return run(u"SELECT 1 FROM TRATTAMENTO_EVENTI T JOIN LISTA_EVENTI L USING (ID_LISTA_EVENTI) "
               "WHERE T.ID_STATO_TRATTAMENTO IN (?, ?) AND L.ID_PROGETTO=? LIMIT 1"_s,
        {ToBeHandled, InCharge, m_project})
        .next();
}

EventDatabase::Result EventDatabase::setState(
    qint64 treatment, TreatmentState state, const QString &note)
{
    const QDateTime now = Clock::now();
    const QString column = state == InCharge ? u"DATA_INCARICO"_s : u"DATA_CHIUSURA"_s;
    const bool isDone = transact([&] {
        return change(u"UPDATE TRATTAMENTO_EVENTI SET NOTA=?, ID_STATO_TRATTAMENTO=?, %1=?, "
                      "%1_TICK=?, DATA_UPD=? WHERE rowid=? AND (?<>? OR "
                      "STATO_ULTIMO_ALL_CAMPO_VAR<>?)"_s.arg(column),
                   {note, state, now, tick(now), now, treatment, state, Closed, StillActive})
            && addTreatmentEvent(treatment, state == InCharge ? AlarmTakenInCharge : AlarmClosed);
    });
    if (isDone)
        return Result::Done;
    const bool goesOn = run(u"SELECT 1 FROM TRATTAMENTO_EVENTI WHERE rowid=? AND "
                            "STATO_ULTIMO_ALL_CAMPO_VAR=?"_s,
        {treatment, StillActive})
                            .next();
    return goesOn && state == Closed ? Result::AlarmGoesOn : Result::Failed;
}

bool EventDatabase::setNote(qint64 treatment, const QString &note)
{
    return transact([&] {
        return change(u"UPDATE TRATTAMENTO_EVENTI SET NOTA=?, DATA_UPD=? WHERE rowid=?"_s,
            {note, Clock::now(), treatment});
    });
}

bool EventDatabase::ACT_FORCE_RESET(qint64 treatment)
{
    const QDateTime now = Clock::now();
    const bool isDone = transact([&] {
        const QSqlQuery reset = run(
            u"UPDATE TRATTAMENTO_EVENTI SET DATA_FORZATURA_RESET=?, DATA_FORZATURA_RESET_TICK=?, "
            "STATO_ULTIMO_ALL_CAMPO_VAR=?, DATA_UPD=? WHERE rowid=? AND "
            "STATO_ULTIMO_ALL_CAMPO_VAR=?"_s,
            {now, tick(now), ForcedToEnd, now, treatment, StillActive});
        const bool isOver = reset.isActive() && reset.numRowsAffected() == 0;
        return isOver || (reset.isActive() && addTreatmentEvent(treatment, AlarmForcedToEnd));
    });
    if (isDone)
        emit alarmsReviewed();
    return isDone;
}

bool EventDatabase::addTreatmentEvent(qint64 treatment, EventType type)
{
    const QDateTime now = Clock::now();
    const bool isForced = type == AlarmForcedToEnd;
    const bool isAdded = change(
        u"INSERT INTO LISTA_EVENTI (ID_LISTA_EVENTI, DATA_EVENTO, DATA_EVENTO_TICK, DATA_UPD, "
        "PROVENIENZA_EVENTO, DESCRI_PROVENIENZA, DESCRI_TIPOLOGIA, ID_CATEGORIA, DESCRI_CATEGORIA, "
        "TIPO_EVENTO, DESCRI_TIPO_EVENTO, STATO_ALL_CAMPO, PARAM_EVENTO, VALORE, ID_TRATT_EVENTO, "
        "ID_EVENTO, ID_PROGETTO, DESCRI_PROGETTO, DESCRI_INTERFACCIA, ADDR_INTERFACCIA, "
        "PORTA_INTERFACCIA, ART_INTERFACCIA, VER_FRW_INTERFACCIA, DESCRI_EVENTO) "
        "SELECT ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, '', '', T.ID_TRATT_EVENTO, L.ID_EVENTO, "
        "L.ID_PROGETTO, L.DESCRI_PROGETTO, L.DESCRI_INTERFACCIA, L.ADDR_INTERFACCIA, "
        "L.PORTA_INTERFACCIA, L.ART_INTERFACCIA, L.VER_FRW_INTERFACCIA, L.DESCRI_EVENTO "
        "FROM TRATTAMENTO_EVENTI T JOIN LISTA_EVENTI L USING (ID_LISTA_EVENTI) WHERE T.rowid=?"_s,
        {NewGUID(), now, tick(now), now, EventText(128), EventText(isForced ? 128 : 129),
            EventText(130), TreatmentEvents, description(u"CATEGORIA"_s, TreatmentEvents), type,
            description(u"TIPO_EVENTO"_s, type), isForced ? ForcedToEnd : 0, treatment});
    QSqlQuery row =
        run(u"SELECT ID_TRATT_EVENTO FROM TRATTAMENTO_EVENTI WHERE rowid=?"_s, {treatment});
    return isAdded && row.next() && spreadState(row.value(0).toString());
}
