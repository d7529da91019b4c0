#pragma once

#include <QList>

#include <functional>

class Contaimpulsi;
class Project;
struct MeterInterface;

/// What happens to meters that should have the same interfaces, and haven't.
enum class MeterChoice {
    Restore, ///< The changed ones take those of the others.
    Refresh, ///< The others take those of the changed one.
    Join,    ///< All take all of them.
    Cancel,
};

/// The meters of one family behind a gateway have one list of interfaces. To be called when some of
/// them have come to another gateway, or when records of one were edited: only these replace what
/// others have. Asks when their lists differ in anything else, once for each family and gateway.
void SetMeterInterfaces(const Project &project, const QList<Contaimpulsi *> &changed,
    const QList<MeterInterface> &edited, const std::function<MeterChoice()> &ask);
