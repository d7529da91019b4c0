#pragma once

#include <QDateTime>
#include <QString>

// Numbers that the event database holds.

enum EventCategory { AlarmEvents = 1, InformationEvents, TreatmentEvents };

enum EventType {
    SingleEvent,
    AlarmStarts,
    AlarmEnds,
    AlarmTakenInCharge,
    AlarmClosed,
    AlarmForcedToEnd,
};

/// What the operators have done about an alarm.
enum TreatmentState { ToBeHandled = 1, InCharge, Closed };

/// What the installation says of an alarm.
enum FieldState { StillActive = 1, Ended, ForcedToEnd };

/// Something that happened in the installation, as it is handed to the event log.
struct Evento
{
    QString ID_EVENTO; ///< Equal in the start and the end of an alarm.
    QString ID_PROGETTO;
    QString DESCRI_PROGETTO;
    QDateTime DATA_EVENTO;
    // The gateway that told of it.
    QString DESCRI_INTERFACCIA;
    QString ADDR_INTERFACCIA;
    QString PORTA_INTERFACCIA;
    QString ART_INTERFACCIA;
    QString VER_FRW_INTERFACCIA;
    // Where it happened: the device's address, its name, the kind of system.
    QString PROVENIENZA_EVENTO;
    QString DESCRI_PROVENIENZA;
    QString DESCRI_TIPOLOGIA;
    int ID_CATEGORIA = InformationEvents;
    QString DESCRI_EVENTO;
    QString PARAM_EVENTO;
    QString VALORE;
    int TIPO_EVENTO = SingleEvent;
    /// What tells an alarm from all others: its gateway, its device, what is wrong there. It holds
    /// no text that people may change.
    QString CHIAVE_ALLARME;
    /// The end of an alarm is also that of earlier ones, which operators have reset.
    QStringList endsToo;
};
