#pragma once

#include "events/EventDatabase.h"

/// Keeps the event log of a run.
class Logger : public QObject
{
    Q_OBJECT

public:
    Logger(const QString &path, const QString &project, EventDatabase::enMode mode);
    ~Logger() override;

    bool isReady() { return m_database.isSound(); }
    EventDatabase &database() { return m_database; }

    /// Writes the event at once. One that can't be written is lost and gives false.
    bool InsertEvent(const Evento &event);

signals:
    /// The first event couldn't be written.
    void failed();

private:
    static void log(const QString &text);

    EventDatabase m_database;
    bool m_hasFailed = false;
};
