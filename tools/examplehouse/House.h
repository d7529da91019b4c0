#pragma once

#include "objects/energy/MeterInterface.h"
#include "project/Tariffs.h"

#include <QList>
#include <QRect>

// What the example house consists of. All places are pixels of a sheet.

enum class Ground {
    Room,
    Terrace,
    Lawn,
    Roof,
    Panel, ///< No part of the plan: a card beside it.
};

/// A part of a sheet with a name. What belongs to it stands there in rows.
struct Area
{
    const char *name;
    QRect place;
    Ground ground = Ground::Room;
};

struct Floor
{
    const char *name;
    QList<Area> areas;
    QList<QRect> windows; ///< On a wall: their width or height is 0.
    QList<QRect> doors;   ///< The same. They open to the left or upwards.
    QList<QRect> trees;
};

/// An object in an area, with the properties in which it differs from a new one.
struct Item
{
    const char *area;
    const char *array;
    const char *caption;
    const char *properties;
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

extern const QSize sheetSize;
extern const QList<Floor> floors;
extern const QList<Item> items;
extern const QList<Meter> meters;
extern const QList<MatrixSource> matrixSources;
extern const QStringList matrixRooms;
extern const QList<Tariff> tariffs;
