#pragma once

#include <QStringList>

struct BusCall;

/// Groups as people write them, "2,5", for "|2|5|".
QString BarListToComma(const QString &list);
QString CommaListToBar(const QString &list);

/// Where a device sits on the bus and what it belongs to there. Its members are properties of the
/// object: Q_PROPERTY(int Configuratore_A MEMBER (address.A) NOTIFY edited).
struct BusAddress
{
    static constexpr int PrivateRiser = 3;    ///< The level of devices that need no suffix.
    static constexpr int BehindInterface = 4; ///< The one where an interface tells them apart.

    /// How kinds differ in what they hear.
    struct Hearing
    {
        bool pointsWithoutRoom = true; ///< "00" calls them together.
        /// Behind an interface, calls that name no level are for others, but for those to everyone
        /// and to the groups up to this one; -1: all are.
        int plainGroups = 9;
    };

    int A = 0; ///< The room, 1 to 10.
    int PL = 0;
    int M = 0;           ///< Not 0: deaf to calls to everyone and to the room.
    QString Gruppi = {}; ///< Groups 2 and 5 are "|2|5|".
    int level = PrivateRiser;
    int interface = 0;

    bool isSet() const { return A != 0 || PL != 0; }

    /// "15"; "0112" with a point above 9, "1005" in room 10.
    QString point() const;
    /// "#4#02" behind an interface, else nothing.
    QString suffix() const;
    QString where() const { return point() + suffix(); }

    /// Equal for the same place on the bus; the interface counts behind one alone.
    QString identity() const;

    /// Its four texts in the activity log.
    QStringList logFields() const;

    bool hears(const BusCall &call, const Hearing &hearing) const;
    /// The part of hears() that looks at level and interface alone.
    bool isOnLevel(const BusCall &call, int plainGroups) const;
};
