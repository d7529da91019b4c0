#include "editor/ObjectTree.h"

#include "common/Language.h"
#include "common/NameOrder.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "objects/buttons/SendVelk.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"
#include "project/Project.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

namespace {
/// Objects of a kind that the installer counts together. The first row that fits is the object's.
struct Family
{
    const char *array;
    int caption;      ///< Text.
    const char *icon; ///< Of the tool that inserts them.
    const char *property = nullptr;
    int value = 0;
    bool hasPoint = false; ///< Its room and point tell it from the others.
};
constexpr Family families[] = {
    {"AttLuciW", 172, "btAttuatoreQBL", nullptr, 0, true},
    {"MovimentaW", 173, "btMovimentatore", nullptr, 0, true},
    {"ComandoW", 174, "btCommandQBL", nullptr, 0, true},
    {"pctCameraW", 175, "btCamera"},
    {"pctWsW", 176, "btOrologio"},
    {"CentraleAILNK", 177, "btAi"},
    {"ElettroDLNK", 2410, "btElettroVerB", "ActuatorType", 1},
    {"ElettroDLNK", 178, "btElettroVerA"},
    {"PPTSTATW", 1921, "btPPTSTAT"},
    {"SendVelkW", 1237, "btCustom"},
    {"SondaW", 2411, "Btexternal", "ProbeType", 1},
    {"SondaW", 1282, "Btprobe"},
    {"CentraleTW", 2413, "btCentr4Termo", "TermoType", 1},
    {"CentraleTW", 2412, "btCentrTermo"},
    {"SorgenteW", 2415, "Btmulti", "SystemType", 1},
    {"SorgenteW", 2414, "Btmono"},
    {"AmpliW", 2409, "BtamplPot", "AmpliType", 1},
    {"AmpliW", 1288, "Btpampl"},
    {"VelkClockW", 1606, "btclock"},
    {"LuxmetroW", 1916, "btLux", "ShowPresence", false, true},
    {"LuxmetroW", 1917, "btPres", "ShowLux", false, true},
    {"LuxmetroW", 1915, "btLuxPres", nullptr, 0, true},
    {"ModScenariW", 1981, "btModScenari"},
    {"StopeGOW", 2102, "btSG"},
    {"IrSplitW", 2416, "btIrSplit"},
    {"LMZoneW", 2502, "btLMZone"},
    {"ContaImpulsiW", 2167, "btContaGas", "TariffFamilies", 2},
    {"ContaImpulsiW", 2169, "btContaCalore", "TariffFamilies", 3},
    {"ContaImpulsiW", 2171, "btContaAcqua", "TariffFamilies", 4},
    {"ContaImpulsiW", 2173, "btContaDHW", "TariffFamilies", 5},
    {"ContaImpulsiW", 2165, "btContaElett"},
};

const Family *familyOf(const DeviceObject &object)
{
    const char *const array = object.kind().array;
    const auto found =
        std::find_if(std::begin(families), std::end(families), [&](const Family &family) {
            return qstrcmp(family.array, array) == 0
                && (!family.property || object.property(family.property) == family.value);
        });
    return found == std::end(families) ? nullptr : found;
}

QString pointOf(const DeviceObject &object)
{
    constexpr const char *rooms[] = {"OFF", "GEN", "GR", "AMB", "AUX"}; // From 11 on.
    const int room = object.property("Configuratore_A").toInt();
    const QString name =
        room >= 11 && room <= 15 ? QString(rooms[room - 11]) : QString::number(room);
    return u" A=%1 PL=%2"_s.arg(name, object.property("Configuratore_PL").toString());
}

QList<GatewayId> gatewaysOf(const DeviceObject &object)
{
    const auto *const button = qobject_cast<const SendVelk *>(&object);
    // Also of one whose gateways are still to be chosen, which would be gone.
    if (!button || button->SingleIP || button->ServerDataGetAll().isEmpty())
        return {object.ownGateway()};
    QList<GatewayId> gateways;
    for (const auto &gateway : button->ServerDataGetAll()) {
        if (gateway->FromScript == 0)
            gateways.append(gateway->gateway());
    }
    return gateways;
}

/// 10.0.0.9 comes before 10.0.0.10, and system addresses come last.
auto order(const ObjectTree::Gateway &gateway)
{
    const GatewayId &id = gateway.id;
    QString place;
    for (const QString &part : id.IP.split(u'.'))
        place += part.rightJustified(3, u'0') + u'.';
    return id.AddressMode == 0 ? std::tuple(0, place, id.PwdVelk)
                               : std::tuple(id.SystemAddress, QString(), id.PwdVelk);
}

/// The entry for which `isIt` holds, or a new one at the end.
template<typename Entry> Entry &entry(QList<Entry> &list, auto isIt, const Entry &added)
{
    const auto found = std::find_if(list.begin(), list.end(), isIt);
    return found == list.end() ? list.emplace_back(added) : *found;
}

void countParts(ObjectTree::Count &count, const DeviceObject &object)
{
    if (const auto *meter = qobject_cast<const Contaimpulsi *>(&object)) {
        count.partText = 2318;
        count.parts += meter->GetInterfaceNumber();
    }
    const auto *const source = qobject_cast<const Sorgente *>(&object);
    for (int i = 1; source && source->SystemType() == 1 && i <= Sorgente::MaxSorgentiMM; ++i) {
        count.partText = 2319;
        count.parts += source->GetMMSource(i)->Enabled;
    }
}
} // namespace

QString ObjectTree::Count::text() const
{
    if (partText == 0)
        return QString::number(objects);
    QString part = GetLangString(partText).replace("%1"_L1, QString::number(parts));
    if (!part.startsWith(u'('))
        part.prepend(u'(');
    return u"%1 %2"_s.arg(objects).arg(part);
}

ObjectTree::ObjectTree(const Project &project)
{
    for (const Sheet *sheet : project.sheets()) {
        for (SheetObject *object : sheet->objects()) {
            if (auto *device = qobject_cast<DeviceObject *>(object))
                add(*device, *sheet);
        }
    }
    std::ranges::sort(gateways, {}, order);
    for (Gateway &gateway : gateways) {
        for (Group &group : gateway.sheets) {
            std::ranges::stable_sort(group.objects, NameOrder(), &Node::text);
        }
    }
}

void ObjectTree::add(DeviceObject &object, const Sheet &sheet)
{
    const Family *const family = familyOf(object);
    if (!family)
        return;
    const QString caption = GetLangString(family->caption);
    Count &count = entry(
        counts, [&](const Count &c) { return c.icon == family->icon; },
        Count{caption, family->icon});
    ++count.objects;
    countParts(count, object);

    const Node node{&object, family->hasPoint ? caption + pointOf(object) : caption, family->icon};
    for (const GatewayId &id : gatewaysOf(object)) {
        Gateway &gateway = entry(
            gateways, [&](const Gateway &g) { return g.id.identity() == id.identity(); },
            Gateway{id, {}});
        Group &group = entry(
            gateway.sheets, [&](const Group &g) { return g.sheet == &sheet; }, Group{&sheet, {}});
        entry(
            group.objects, [&](const Node &n) { return n.object == &object; }, node);
    }
}
