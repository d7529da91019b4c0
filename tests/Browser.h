#pragma once

#include "StandIn.h"

#include <QStringList>

/// Takes the place of the user's browser.
class Browser
{
public:
    /// The addresses that it was given, as soon as there are so many.
    QStringList opened(int count) const;

private:
    StandIn m_program{QStringLiteral("xdg-open"), "printf '%s\\n' \"$1\" >>opened\n"};
};
