#pragma once

#include "events/Evento.h"
#include "toolkit/Clock.h"

class EventDatabase;

/// Keeps the event log of a project. An event that can't be written, because the disk is full or
/// another program holds the database, waits with all that follow it until it can.
class Logger : public QObject
{
    Q_OBJECT

public:
    static constexpr int MostWaiting = 10'000;

    explicit Logger(EventDatabase &database);
    ~Logger() override;

    EventDatabase &database() { return m_database; }

    /// Takes the event in any case.
    void InsertEvent(const Evento &event);
    /// Those that aren't written yet, in their order.
    const QList<Evento> &waiting() const { return m_waiting; }
    /// Goes through them anew. Those for which it gives false are no longer to be written.
    void review(const std::function<bool(Evento &)> &isNews);
    /// How many are lost if the log ends now.
    int lost() const { return m_dropped + int(m_waiting.size()); }
    /// Tries at once to write all that wait; false when any are lost.
    bool writeWaiting();

signals:
    /// An event has to wait.
    void delayed();

private:
    /// Writes the first ones that wait; false when one can't be written.
    bool write(qsizetype count);
    void retry();
    static void log(const QString &text);

    EventDatabase &m_database;
    QList<Evento> m_waiting;
    int m_dropped = 0; ///< Those for which there was no room.
    Timer tmrRetry;
};
