#pragma once

#include "connection/GatewayId.h"

#include <QStringList>

/// A gateway as the objects of the project name it, and what they need it to be asked for.
struct ServerEntry : GatewayId
{
    QString Port = {}; ///< Empty when no object names one.
    QString Etichetta = {};
    QStringList PresAmb_CHI_1 = {QString()}; ///< Rooms with lights, behind an empty element.
    QStringList PresAmb_CHI_2 = {QString()}; ///< Rooms with shutters.
    QList<int> RequestKO = {};               ///< Codes of kinds that only some gateways know.
};
