/*
 * Keeps tariffs in a plain list that is searched from the start, with the ID as key. Add()
 * replaces in place, so the order survives.
 */
#include "project/Tariffs.h"

namespace {
auto isOfFamily(int family)
{
    return [family](const Tariff &tariff) { return family < 1 || tariff.TariffFamilies == family; };
}
} // namespace

// The pointer leads into the list, so it holds only until tariffs are added or removed.
Tariff *Tariffs::Item(int ID)
{
    const auto found = std::find_if(
        m_tariffs.begin(), m_tariffs.end(), [ID](const Tariff &t) { return t.ID == ID; });
    return found == m_tariffs.end() ? nullptr : &*found;
}

void Tariffs::Add(const Tariff &tariff)
{
    if (Tariff *const same = Item(tariff.ID))
        *same = tariff;
    else
        m_tariffs.append(tariff);
}

bool Tariffs::Remove(int ID)
{
    return m_tariffs.removeIf([ID](const Tariff &t) { return t.ID == ID; }) > 0;
}

int Tariffs::find(Tariff tariff)
{
    int free = 1;
    for (const Tariff &own : std::as_const(m_tariffs)) {
        // With the ID made equal, the comparison covers all other fields.
        tariff.ID = own.ID;
        if (own == tariff)
            return own.ID;
        // One above the highest ID, with gaps left alone: 1, 2 and 5 give 6.
        free = std::max(free, own.ID + 1);
    }
    tariff.ID = free;
    m_tariffs.append(tariff);
    return free;
}

void Tariffs::CopyTo(Tariffs &TariffsDest, int TariffFamilies2Copy) const
{
    // Filled apart first, so that the destination may be this collection itself.
    Tariffs copy;
    std::copy_if(m_tariffs.begin(), m_tariffs.end(), std::back_inserter(copy.m_tariffs),
        isOfFamily(TariffFamilies2Copy));
    TariffsDest = copy;
}

void Tariffs::UnionTo(const Tariffs &Tariffs2Union, int TariffFamilies2Union)
{
    const Tariffs added = Tariffs2Union; // It may be this collection itself.
    m_tariffs.removeIf(isOfFamily(TariffFamilies2Union));
    for (const Tariff &tariff : added)
        Add(tariff);
}
