#pragma once

#include "objects/energy/MeterInterface.h"
#include "project/Tariffs.h"

#include <QList>

// What the example house consists of.

/// An object, with the properties in which it differs from a new one.
struct Item
{
    const char *array;
    const char *caption;
    const char *properties;
};

/// A room, or another part of a plan. What belongs to it stands there in rows.
struct Area
{
    const char *name; ///< Also in the plan.
    QList<Item> items;
};

struct Floor
{
    const char *name;
    const char *plan; ///< A drawing beside this file.
    QList<Area> areas;
};

/// What stands behind an item of meters.
struct Meter
{
    const char *item;
    MeterInterface interface;
};

/// One of the sources of a sound system that plays several at once.
struct MatrixSource
{
    const char *name;
    int type; ///< See Sorgente::Type.
};

extern const QList<Floor> floors;
extern const QList<Meter> meters;
extern const QList<MatrixSource> matrixSources;
extern const QStringList matrixRooms;
extern const QList<Tariff> tariffs;
