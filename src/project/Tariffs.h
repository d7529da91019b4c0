#pragma once

#include "common/Language.h"

#include <QList>

/// A price per unit for one family of metered quantities.
struct Tariff
{
    int ID = 0;
    QString Description = GetLangString(2163);
    double TariffValue = 1;
    int TariffFamilies = 1;
    int TariffCurrency = 1; ///< See GetCurrencyCode().

    bool operator==(const Tariff &) const = default;
};

/// The tariffs of a project in the order in which they were added, each under its ID. A family
/// below 1 stands for all families.
class Tariffs
{
public:
    /// The tariff with that ID, or null.
    Tariff *Item(int ID);
    const Tariff *Item(int ID) const { return const_cast<Tariffs *>(this)->Item(ID); }
    int Count() const { return int(m_tariffs.size()); }

    /// Takes the place of the tariff with the same ID.
    void Add(const Tariff &tariff);
    bool Remove(int ID);
    /// The number of a tariff like this one, which is added if there is none.
    int find(Tariff tariff);

    void CopyTo(Tariffs &TariffsDest, int TariffFamilies2Copy) const;
    /// The other collection replaces a whole family here, and single tariffs of the other families.
    void UnionTo(const Tariffs &Tariffs2Union, int TariffFamilies2Union);

    auto begin() const { return m_tariffs.cbegin(); }
    auto end() const { return m_tariffs.cend(); }
    bool operator==(const Tariffs &) const = default;

private:
    QList<Tariff> m_tariffs;
};
