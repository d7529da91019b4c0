/*
 * Splits the changed meters into groups of one family and gateway, adds the project's other meters
 * of the same group, and gives them a common list. Each group is settled by itself in share, which
 * asks only if the lists differ in more than the edited records.
 */
#include "project/MeterInterfaces.h"

#include "objects/energy/Contaimpulsi.h"
#include "project/Project.h"

namespace {
using Interfaces = QList<MeterInterface>;

auto find(auto &interfaces, int address)
{
    return std::ranges::find(interfaces, address, &MeterInterface::Address);
}

/// Whether it differs from the other list only in records that were edited.
bool isSame(const Interfaces &interfaces, const Interfaces &other, const Interfaces &edited)
{
    // Equal sizes matter because only one list is walked: an extra record in the other would go
    // unnoticed.
    return interfaces.size() == other.size()
        && std::ranges::all_of(interfaces, [&](const MeterInterface &interface) {
               // A record counts as edited only when it equals one in the edited list entirely,
               // not just in its address. An address that the other list lacks is a difference
               // even then.
               const auto found = find(other, interface.Address);
               return found != other.end() && (*found == interface || edited.contains(interface));
           });
}

/// A later record takes the place of an earlier one with its address.
void join(Interfaces &interfaces, const Interfaces &later)
{
    for (const MeterInterface &interface : later) {
        const auto found = find(interfaces, interface.Address);
        if (found == interfaces.end())
            interfaces.append(interface);
        else
            *found = interface;
    }
}

/// Family and gateway; its password doesn't count.
bool belongTogether(const Contaimpulsi &a, const Contaimpulsi &b)
{
    return a.property("TariffFamilies") == b.property("TariffFamilies")
        && a.ownGateway().place() == b.ownGateway().place();
}

using Meters = QList<Contaimpulsi *>;

/// The first list that isn't empty.
Interfaces listOf(const Meters &meters)
{
    const auto meter = std::ranges::find_if(
        meters, [](const Contaimpulsi *other) { return !other->interfaces().isEmpty(); });
    return meter == meters.end() ? Interfaces() : (*meter)->interfaces();
}

// Needs at least one changed meter, since the first one's list is the starting point. Cancel
// leaves this group as it is, but groups before and after it are still handled.
void share(const Meters &changed, const Meters &others, const Interfaces &edited,
    const std::function<MeterChoice()> &ask)
{
    const Meters all = changed + others;
    Interfaces result = changed.first()->interfaces();
    const bool areSame = std::ranges::all_of(all,
        [&](const Contaimpulsi *meter) { return isSame(result, meter->interfaces(), edited); });
    const MeterChoice choice = areSame ? MeterChoice::Refresh : ask();
    if (choice == MeterChoice::Cancel)
        return;
    // When all meters of the group have changed, the first one's list is in question, so the rest
    // of them supply the old one.
    if (choice == MeterChoice::Restore)
        result = listOf(others.isEmpty() ? changed.sliced(1) : others);
    // The others come after the changed ones and win at equal addresses, so the edited records are
    // joined once more at the end. If address 3 was edited to A and another meter has B there, B
    // replaces A and then A returns.
    if (choice == MeterChoice::Join) {
        for (const Contaimpulsi *meter : all)
            join(result, meter->interfaces());
        join(result, edited);
    }
    for (Contaimpulsi *meter : choice == MeterChoice::Restore ? changed : all)
        meter->setInterfaces(result);
}
} // namespace

void SetMeterInterfaces(const Project &project, const Meters &changed, const Interfaces &edited,
    const std::function<MeterChoice()> &ask)
{
    // Each pass takes a whole group out of the list. With A and B behind one gateway and C behind
    // another, the first pass settles A and B, the second C.
    for (Meters left = changed; !left.isEmpty();) {
        Meters together{left.takeFirst()};
        Meters others;
        for (SheetObject *object : project.objects()) {
            auto *const meter = qobject_cast<Contaimpulsi *>(object);
            // removeOne tells whether the meter was among the changed ones, and also keeps it from
            // starting a group of its own.
            if (meter && meter != together.first() && belongTogether(*meter, *together.first()))
                (left.removeOne(meter) ? together : others).append(meter);
        }
        share(together, others, edited, ask);
    }
}
