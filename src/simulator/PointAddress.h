#pragma once

#include <QString>
#include <QStringList>

/// The address of a light or a shutter: room and point ("15", "0112", "1005"), perhaps on a bus of
/// its own ("15#4#05"), and the groups it belongs to.
class PointAddress
{
public:
    PointAddress(const QString &text, const QString &groups);

    const QString &text() const { return m_text; }
    /// Whether a frame's address means this point: itself, its room, one of its groups, or all
    /// ("0").
    bool isCoveredBy(const QString &where) const;
    /// Whether a frame's address means a room, a group or all.
    static bool isCall(const QString &where);

private:
    QString m_text;
    QString m_bus;
    int m_room = -1;
    QStringList m_groups;
};
