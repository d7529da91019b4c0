#pragma once

#include "common/XmlElement.h"
#include "skin/SkinValue.h"

#include <QList>

/// All values of one node of a skin description, wherever in it they may stand.
QList<SkinValue> skinValues(const XmlElement &node);
