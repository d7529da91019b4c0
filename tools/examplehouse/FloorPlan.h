#pragma once

#include "House.h"

#include <QImage>

/// Draws the background of a sheet: the rooms of a floor with their walls, doors and windows.
QImage drawFloorPlan(const Floor &floor);
