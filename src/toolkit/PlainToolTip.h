#pragma once

#include <QString>

/// A text as a tooltip in which nothing counts as markup.
inline QString plainToolTip(const QString &text)
{
    return text.isEmpty() ? text : "<span>" + text.toHtmlEscaped() + "</span>";
}
