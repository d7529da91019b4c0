#pragma once

#include <QStringList>

/// A gateway as the objects of the project name it, and what they need it to be asked for.
struct ServerEntry
{
    QString IP;   ///< Empty with a system address.
    QString Port; ///< Empty when no object names one.
    QString PwdVelk;
    QString Etichetta;
    QStringList PresAmb_CHI_1 = {QString()}; ///< Rooms with lights, behind an empty element.
    QStringList PresAmb_CHI_2 = {QString()}; ///< Rooms with shutters.
    int AddressMode = 0;                     ///< 0 by IP, 1 by system address.
    int SystemAddress = 0;
    QList<int> RequestKO; ///< Codes of kinds that only some gateways know.

    /// Equal for one gateway. An address with two passwords means two of them.
    QString identity() const
    {
        return (AddressMode == 0 ? IP : QString::number(SystemAddress)) + u'|' + PwdVelk;
    }
};
