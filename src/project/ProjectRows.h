#pragma once

#include "project/BoundRows.h"

/// The elements of a project document outside its objects.
namespace ProjectRows {
const BoundRows &header();
const BoundRows &tooltip();
const BoundRows &functions();
const BoundRows &qbl_config();
const BoundRows &background(); ///< Of a sheet.

/// An element that tells how many objects a sheet holds of a kind that only other programs know.
struct Count
{
    const char *element;
    const char *tipo;
};
extern const std::span<const Count> otherCounts;
} // namespace ProjectRows
