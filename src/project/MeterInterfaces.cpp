#include "project/MeterInterfaces.h"

#include "objects/energy/Contaimpulsi.h"
#include "project/Project.h"

namespace {
using Interfaces = QList<MeterInterface>;

bool hasAddress(const Interfaces &interfaces, int address)
{
    return std::any_of(interfaces.begin(), interfaces.end(),
        [address](const MeterInterface &interface) { return interface.Address == address; });
}

bool haveSameAddresses(const Interfaces &a, const Interfaces &b)
{
    return a.size() == b.size() && std::all_of(a.begin(), a.end(), [&b](const auto &interface) {
        return hasAddress(b, interface.Address);
    });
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

void share(const Meters &changed, const Meters &others, const std::function<MeterChoice()> &ask)
{
    const Meters all = changed + others;
    Interfaces result = changed.first()->interfaces();
    const bool isSame = std::ranges::all_of(all, [&result](const Contaimpulsi *meter) {
        return haveSameAddresses(meter->interfaces(), result);
    });
    const MeterChoice choice = isSame ? MeterChoice::Refresh : ask();
    if (choice == MeterChoice::Cancel)
        return;
    if (choice == MeterChoice::Restore)
        result = listOf(others.isEmpty() ? changed.sliced(1) : others);
    for (const Contaimpulsi *meter : choice == MeterChoice::Join ? all : Meters()) {
        for (const MeterInterface &interface : meter->interfaces()) {
            if (!hasAddress(result, interface.Address))
                result.append(interface);
        }
    }
    for (Contaimpulsi *meter : choice == MeterChoice::Restore ? changed : all)
        meter->setInterfaces(result);
}
} // namespace

void SetMeterInterfaces(
    const Project &project, const Meters &changed, const std::function<MeterChoice()> &ask)
{
    for (Meters left = changed; !left.isEmpty();) {
        Meters together{left.takeFirst()};
        Meters others;
        for (SheetObject *object : project.objects()) {
            auto *const meter = qobject_cast<Contaimpulsi *>(object);
            if (meter && meter != together.first() && belongTogether(*meter, *together.first()))
                (left.removeOne(meter) ? together : others).append(meter);
        }
        share(together, others, ask);
    }
}
