#pragma once

#include <QList>

#include <functional>

class Contaimpulsi;
class Project;

/// What happens to meters that should have the same interfaces, and haven't.
enum class MeterChoice {
    Restore, ///< The changed ones take those of the others.
    Refresh, ///< The others take those of the changed one.
    Join,    ///< All take all of them.
    Cancel,
};

/// The meters of one family behind a gateway have one list of interfaces. To be called when the
/// gateway or the interfaces of some of them were changed. Asks only when their addresses differ,
/// once for each family and gateway.
void SetMeterInterfaces(const Project &project, const QList<Contaimpulsi *> &changed,
    const std::function<MeterChoice()> &ask);
