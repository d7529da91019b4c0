#pragma once

#include "project/BoundRows.h"

/// The elements of a project document outside its objects.
namespace ProjectRows {
const BoundRows &header();
const BoundRows &tooltip();
const BoundRows &functions();
const BoundRows &qbl_config();
const BoundRows &background(); ///< Of a sheet.

/// An element that tells how many objects of a kind a sheet holds.
struct Count
{
    const char *element;
    const char *tipo;
};
extern const std::span<const Count> counts;
} // namespace ProjectRows
