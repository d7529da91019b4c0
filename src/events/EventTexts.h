#pragma once

#include "common/Language.h"

constexpr int DatabaseNotOpen = 143; ///< What both windows say when it can't be written.

/// A text of the event log and its window, which have numbers of their own.
inline QString EventText(int id)
{
    return GetLangString(QStringLiteral("Pastrel_0200"), id);
}
