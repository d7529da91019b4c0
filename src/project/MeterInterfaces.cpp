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

QList<Contaimpulsi *> othersOf(const Project &project, const Contaimpulsi &changed)
{
    QList<Contaimpulsi *> others;
    for (SheetObject *object : project.objects()) {
        auto *const meter = qobject_cast<Contaimpulsi *>(object);
        if (meter && meter != &changed && belongTogether(*meter, changed))
            others.append(meter);
    }
    return others;
}
} // namespace

void SetMeterInterfaces(
    const Project &project, Contaimpulsi &changed, const std::function<MeterChoice()> &ask)
{
    const QList<Contaimpulsi *> others = othersOf(project, changed);
    const Interfaces own = changed.interfaces();
    const bool isSame = std::all_of(others.begin(), others.end(),
        [&own](const auto *other) { return haveSameAddresses(other->interfaces(), own); });
    const MeterChoice choice = isSame ? MeterChoice::Refresh : ask();
    if (choice == MeterChoice::Cancel)
        return;

    Interfaces result = choice == MeterChoice::Restore ? Interfaces() : own;
    for (const Contaimpulsi *other : others) {
        if (choice == MeterChoice::Restore && result.isEmpty())
            result = other->interfaces();
        for (const MeterInterface &interface : other->interfaces()) {
            if (choice == MeterChoice::Join && !hasAddress(result, interface.Address))
                result.append(interface);
        }
    }
    changed.setInterfaces(result);
    for (Contaimpulsi *other : others) {
        if (choice != MeterChoice::Restore)
            other->setInterfaces(result);
    }
}
