#include "app/run/StatusRequests.h"

#include "common/Language.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "project/Sheet.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

struct System
{
    int name = 0; ///< Number of its text.
    int who = 0;  ///< The function that one request asks as a whole.
};
constexpr System systems[] = {
    {}, {1979}, {1859, 1}, {1861, 5}, {1862, 16}, {1863}, {1864, 3}, {2096}, {1865}};

} // namespace

bool TryAddIdentity(Identities &identities, int number, const DeviceObject *object)
{
    const std::optional<QString> own = object ? object->identity() : std::nullopt;
    if (!own)
        return false;
    const QString identity =
        object->Name() % u'|' % object->ServerIp() % u'|' % object->PwdVelk % u'|' % *own;
    if (identities.contains(identity))
        return false;
    identities.insert(identity, number);
    return true;
}

QList<int> GetNumSYS(const QList<DeviceObject *> &devices)
{
    std::map<BusSystem, int> sheets; // The first sheet on which each system is met.
    for (const DeviceObject *device : devices) {
        const auto *sheet = qobject_cast<const Sheet *>(device->parent());
        for (const BusSystem system : device->kind().run.systems)
            sheets.try_emplace(system, sheet ? sheet->number() : 0);
    }
    // A walk over the sheets ends when it has met every system but single points.
    const auto isMetBefore = [&](const auto &other) {
        return other.first == BusSystem::SS || other.second < sheets[BusSystem::PP];
    };
    if (sheets.size() == 8 && std::all_of(sheets.begin(), std::prev(sheets.end()), isMetBefore))
        sheets.erase(BusSystem::PP);

    // Scenario modules come first and single points last, wherever they are.
    if (sheets.contains(BusSystem::SS))
        sheets[BusSystem::SS] = std::numeric_limits<int>::min();
    if (sheets.contains(BusSystem::PP))
        sheets[BusSystem::PP] = std::numeric_limits<int>::max();

    QList<std::pair<int, int>> order;
    for (const auto &[system, sheet] : sheets)
        order.append({sheet, int(system)});
    std::ranges::sort(order);
    QList<int> codes;
    for (const auto &[sheet, code] : std::as_const(order))
        codes.append(code);
    return codes;
}

QString NameOfSystem(BusSystem system)
{
    return GetLangString(systems[int(system)].name);
}

int UpdStatoQBL_LAN(const WebServer &gateway, const QList<DeviceObject *> &devices,
    BusSystem system, ImpiantoQBL20 &installation, int &lastQuestion)
{
    bool whole = false;
    QList<std::pair<int, DeviceObject *>> asked;
    for (DeviceObject *device : devices) {
        if (!device->kind().run.systems.contains(system))
            continue;
        const StatusInquiry inquiry = device->inquiry(system);
        whole |= inquiry.whole;
        if (inquiry.alone)
            asked.append({inquiry.turn, device});
    }
    std::ranges::stable_sort(asked, {}, &std::pair<int, DeviceObject *>::first);

    Identities identities;
    int NumOBJ = 0;
    for (const auto &[turn, device] : std::as_const(asked)) {
        if (!device->identity() || TryAddIdentity(identities, NumOBJ + 1, device))
            device->VerStato(true, lastQuestion, ++NumOBJ);
    }
    if (whole) {
        installation.VerStatoSystemSingle(
            systems[int(system)].who, gateway.IP, gateway.PwdVelk, lastQuestion, NumOBJ);
    }
    return NumOBJ;
}
