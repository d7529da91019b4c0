#include "common/NameOrder.h"

#include "common/Language.h"

NameOrder::NameOrder() : m_spelling(LanguageLocale())
{
    m_spelling.setNumericMode(true);
}

bool NameOrder::operator()(const QString &a, const QString &b) const
{
    const int order = m_spelling.compare(a, b);
    return order != 0 ? order < 0 : a < b; // "Flat 2" and "Flat 02" have their places too.
}
