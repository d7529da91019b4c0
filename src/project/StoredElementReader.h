#pragma once

#include "project/BoundRows.h"
#include "project/Sheet.h"

/// Takes an object that the program doesn't know as it stands, with the pictures that it names.
StoredElement readStoredElement(
    const DocumentElement &element, const BoundRows::PictureNames &paths);
