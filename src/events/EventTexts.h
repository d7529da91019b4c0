#pragma once

#include "common/Language.h"

/// A text of the event log and its window, which have numbers of their own.
inline QString EventText(int id)
{
    return GetLangString(QStringLiteral("Pastrel_0200"), id);
}
