#pragma once

#include <QString>

#include <ostream>

/// A failing test shows the text itself, not its characters one by one.
inline void PrintTo(const QString &text, std::ostream *out)
{
    *out << '"' << text.toStdString() << '"';
}
