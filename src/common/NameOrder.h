#pragma once

#include <QCollator>

/// The order of names in lists: as people spell and count in the language of the program, "Flat 2"
/// before "Flat 10".
class NameOrder
{
public:
    NameOrder();

    bool operator()(const QString &a, const QString &b) const;

private:
    QCollator m_spelling;
};
