/*
 * Checks a whole project in three walks over its devices, which gather findings in m_issues. The
 * first takes places on the bus and finds clashes, the second applies rules to single objects and
 * counts the loads of each gateway, and the third compares masters with their clones and uses up
 * those counts. The walks share the records in m_gateways, which the first two create through
 * join() and the third only looks up through known(). Sound systems and the number of gateways
 * come last.
 */
#include "project/validation/Validation.h"

#include "common/Language.h"
#include "common/Program.h"
#include "objects/buttons/ComandoQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "objects/household/ElettroDLNK.h"
#include "project/MarkMasters.h"
#include "project/Project.h"
#include "project/RunDevices.h"
#include "project/validation/GatewayRecord.h"
#include "project/validation/SoundSystemCheck.h"
#include "project/validation/ValidationRules.h"
#include "toolkit/Members.h"

#include <QMetaProperty>

#include <map>
#include <unordered_map>

using namespace Qt::StringLiterals;

namespace {

/// A kind in its turn, with the rules that it has then.
struct KindTurn
{
    // Refers to an entry of the caller's table, which must outlive the turn.
    const CheckedKind &names;
    const ObjectKind *kind;
    QList<const ObjectRule *> objectRules;
    QList<std::pair<const CloneRule *, QMetaProperty>> cloneRules;
    QList<const ClashRule *> clashRules;
};

// A rule lists its kinds with spaces between them. They are compared word by word, so that a kind
// whose name is part of another's doesn't match. The results point into the table.
template<typename Rule> QList<const Rule *> rulesOf(const char *kind, std::span<const Rule> rules)
{
    QList<const Rule *> result;
    for (const Rule &rule : rules) {
        if (QString(rule.kinds).split(u' ').contains(QLatin1StringView(kind)))
            result.append(&rule);
    }
    return result;
}

KindTurn turnOf(const CheckedKind &names)
{
    KindTurn turn{names, ObjectKind::named(QString(names.kind)),
        rulesOf(names.kind, ValidationRules::forObjects()), {},
        rulesOf(names.kind, ValidationRules::forPlaces())};
    const QMetaObject *type = turn.kind->maker.meta;
    for (const CloneRule *rule : rulesOf(names.kind, ValidationRules::forClones()))
        turn.cloneRules.append({rule, type->property(type->indexOfProperty(rule->property))});
    return turn;
}

BusAddress addressOf(const DeviceObject &device)
{
    const auto number = [&](QStringView name) { return GetProp(&device, name)->toInt(); };
    return {.A = number(u"Configuratore_A"),
        .PL = number(u"Configuratore_PL"),
        .level = number(u"LivelloQBL"),
        .interface = number(u"AddInterFaceQBL")};
}

/// The gateways that the installer has given the device, whether or not it needs them.
QList<GatewayId> gatewaysOf(const DeviceObject &device)
{
    // Only a SendVelk button without SingleIP can have several gateways, or none if its list is
    // empty.
    const auto *button = qobject_cast<const SendVelk *>(&device);
    if (!button || button->SingleIP)
        return {device.ownGateway()};
    const QList<ServerEntry> targets = button->gateways();
    return {targets.begin(), targets.end()};
}

/// One check of a whole project.
class Validation
{
public:
    Validation(const Project &project, const ValidationProgress &progress);
    QList<ValidationIssue> run();

private:
    /// Gives the kinds their turns, sheet by sheet. Where `check` gives false, the rest of the kind
    /// on that sheet has none.
    using Check = bool (Validation::*)(DeviceObject &device, const KindTurn &turn);
    void walk(std::span<const CheckedKind> kinds, Check check);

    bool checkPlace(DeviceObject &device, const KindTurn &turn);
    bool checkGateway(DeviceObject &device, const KindTurn &turn);
    bool checkWithClones(DeviceObject &device, const KindTurn &turn);

    bool checkAlone(const CheckedObject &object, const KindTurn &turn, ObjectRule::Turn now);
    void compareClones(const DeviceObject &master, const KindTurn &turn);
    void compareLoads(const ElettroDLNK &master, GatewayRecord &gateway, int type);

    /// What is known of the gateway; null when its first object has another password.
    GatewayRecord *known(const GatewayId &gateway);
    /// Makes the object the first one of a new gateway, and tells of another password.
    GatewayRecord *join(const DeviceObject &device, const GatewayId &gateway, int type);
    void tellPassword(const DeviceObject &device, const GatewayId &gateway, int type);

    const Project &m_project;
    const ValidationProgress &m_progress;
    // Must stay declared before m_clones, which is initialised from it; members are initialised in
    // the order of declaration.
    const RunDevices m_devices;
    int m_count = 0;
    int m_done = 0;
    const Clones m_clones;
    std::map<std::pair<int, const ObjectKind *>, QList<DeviceObject *>> m_groups; ///< By sheet.
    // Pointers to records stay valid while more gateways are added, as std::unordered_map doesn't
    // move its elements.
    std::unordered_map<QString, GatewayRecord> m_gateways; ///< By their places.
    QList<ValidationIssue> m_issues;
    QString m_action;
};

Validation::Validation(const Project &project, const ValidationProgress &progress)
    : m_project(project), m_progress(progress), m_devices(project), m_clones(MarkMasters(m_devices))
{
    for (DeviceObject *device : m_devices.all()) {
        ++m_count;
        // The cast relies on Sheet::add(), which makes the sheet the parent of its objects.
        const int sheet = static_cast<const Sheet *>(device->parent())->number();
        // Each group keeps the order of m_devices, so walk() meets the objects of a kind by Index.
        m_groups[{sheet, &device->kind()}].append(device);
    }
}

QList<ValidationIssue> Validation::run()
{
    // One walk for each kind: the first kind goes through all sheets before the second begins, so
    // its places are taken everywhere by then. The walks below go through all their kinds on one
    // sheet before the next.
    for (const CheckedKind &kind : ValidationRules::kindsOnAllSheets())
        walk({&kind, 1}, &Validation::checkPlace);
    walk(ValidationRules::kindsBySheet(), &Validation::checkGateway);
    // Must follow the walk above, which counts the loads that compareLoads() takes off again.
    walk(ValidationRules::kindsWithClones(), &Validation::checkWithClones);
    m_issues += CheckSoundSystems(m_devices);
    if (std::ssize(m_gateways) > Program::MAXSERVER)
        m_issues.append({.ObjectType = GetLangString(1589), .Description = GetLangString(1588)});
    return m_issues;
}

void Validation::walk(std::span<const CheckedKind> kinds, Check check)
{
    std::vector<KindTurn> turns;
    std::ranges::transform(kinds, std::back_inserter(turns), turnOf);
    QList<Sheet *> sheets = m_project.sheets();
    std::ranges::sort(sheets, {}, &Sheet::number);
    for (const Sheet *sheet : std::as_const(sheets)) {
        for (const KindTurn &turn : turns) {
            const auto group = m_groups.find({sheet->number(), turn.kind});
            if (group == m_groups.end())
                continue;
            // Without a text of its own the kind goes on under the previous one.
            if (turn.names.action != 0)
                m_action = GetLangString(turn.names.action);
            for (DeviceObject *device : group->second) {
                if (!(this->*check)(*device, turn))
                    break;
            }
            // The whole group counts even after an early end, so the progress doesn't fall behind.
            // An object counts at each walk that meets it; the total allows for two, so 10 devices
            // give 20.
            m_done += int(group->second.size());
            if (m_progress)
                m_progress(m_action, m_done, 2 * m_count);
        }
    }
}

// Places are only compared among objects that have the gateway's recorded password; the others are
// told of and take no place. The result is true in each case, so a clash never ends the kind.
bool Validation::checkPlace(DeviceObject &device, const KindTurn &turn)
{
    const GatewayId id = device.ownGateway();
    GatewayRecord *gateway = join(device, id, turn.names.type);
    if (!gateway)
        return true;
    const BusAddress address = addressOf(device);
    for (const ClashRule *rule : turn.clashRules) {
        // Gateways with a system address have never been looked at here.
        const DeviceObject *holder =
            id.IP.isEmpty() ? nullptr : gateway->holder(rule->holder, address);
        if (holder)
            m_issues.append(ValidationIssue::about(device, turn.names.type, rule->text,
                u"A=%1 PL=%2"_s.arg(address.A).arg(address.PL), holder));
    }
    // Only now, or the device could find itself as holder. Where a rule sets a kind against
    // itself, the second and third device with one address both name the first.
    gateway->takePlace(device, address);
    return true;
}

bool Validation::checkGateway(DeviceObject &device, const KindTurn &turn)
{
    checkAlone({device, nullptr, m_project}, turn, ObjectRule::BeforeGateway);
    GatewayRecord *gateway = nullptr;
    // Each gateway is joined, but the rules and the count of loads get only the last one's record.
    // It is null if that has another password or the list is empty.
    for (const GatewayId &id : gatewaysOf(device))
        gateway = join(device, id, turn.names.type);
    const auto *load = qobject_cast<const ElettroDLNK *>(&device);
    if (load && gateway)
        ++gateway->loads[load->ActuatorType()];
    return checkAlone({device, gateway, m_project}, turn, ObjectRule::AtGateway);
}

bool Validation::checkWithClones(DeviceObject &device, const KindTurn &turn)
{
    compareClones(device, turn);
    const GatewayId id = device.ownGateway();
    GatewayRecord *gateway = known(id);
    const auto *load = qobject_cast<const ElettroDLNK *>(&device);
    if (load && gateway && load->isMaster())
        compareLoads(*load, *gateway, turn.names.type);
    if (!gateway && qobject_cast<const ComandoQBL30 *>(&device))
        tellPassword(device, id, turn.names.type); // Of these buttons it is told in both turns.
    return checkAlone({device, gateway, m_project}, turn, ObjectRule::WithClones);
}

bool Validation::checkAlone(const CheckedObject &object, const KindTurn &turn, ObjectRule::Turn now)
{
    for (const ObjectRule *rule : turn.objectRules) {
        if (rule->turn != now || !rule->isBroken(object))
            continue;
        m_issues.append(ValidationIssue::about(
            object.device, turn.names.type, rule->text, rule->detail.of(object.device)));
        m_issues.last().severity = rule->severity;
        // The remaining rules are dropped for this object too. After the two later turns of the
        // rules, walk() then skips the rest of the group.
        if (rule->endsKind)
            return false;
    }
    return true;
}

void Validation::compareClones(const DeviceObject &master, const KindTurn &turn)
{
    for (const DeviceObject *clone : m_clones.value(&master)) {
        for (const auto &[rule, property] : turn.cloneRules) {
            if (property.read(clone) == property.read(&master)
                || (rule->counts && !rule->counts(*clone, master)))
                continue;
            m_issues.append(ValidationIssue::about(
                *clone, turn.names.type, rule->text, rule->detail.of(*clone), &master));
            m_issues.last().severity = rule->severity;
        }
    }
}

/// A gateway manages loads of one type. The finding names the first load of a type and no other.
void Validation::compareLoads(const ElettroDLNK &master, GatewayRecord &gateway, int type)
{
    // The master and its clones are met now, so what remains are loads still to come. With a
    // master and a clone of type 1 and a single load of type 2, the counts 2 and 1 become 0 and 1,
    // which gives a finding; at the load of type 2 nothing is left of type 1, so there is no
    // second one.
    --gateway.loads[master.ActuatorType()];
    for (const DeviceObject *clone : m_clones.value(&master))
        --gateway.loads[static_cast<const ElettroDLNK *>(clone)->ActuatorType()];
    for (const auto &[otherType, count] : gateway.loads.asKeyValueRange()) {
        if (otherType == master.ActuatorType() || count <= 0)
            continue;
        ValidationIssue issue =
            ValidationIssue::about(master, type, 2313, GetLangString(2314), &master);
        issue.SheetCaption.clear();
        issue.ObjectIndex = 0;
        m_issues.append(issue);
    }
}

GatewayRecord *Validation::known(const GatewayId &gateway)
{
    const auto record = m_gateways.find(gateway.place());
    const bool isKnown = record != m_gateways.end() && record->second.PwdVelk == gateway.PwdVelk;
    return isKnown ? &record->second : nullptr;
}

GatewayRecord *Validation::join(const DeviceObject &device, const GatewayId &gateway, int type)
{
    // Leaves an existing record alone, so the first object's password stays the measure for later
    // ones. After this known() can only fail because of another password.
    m_gateways.try_emplace(gateway.place(), gateway.PwdVelk);
    GatewayRecord *record = known(gateway);
    if (!record)
        tellPassword(device, gateway, type);
    return record;
}

void Validation::tellPassword(const DeviceObject &device, const GatewayId &gateway, int type)
{
    // One asterisk for each character, so the message shows the length but not the password.
    const QString hidden(gateway.PwdVelk.size(), u'*');
    m_issues.append(ValidationIssue::about(device, type, 455, GetLangString(458) + hidden));
}

} // namespace

QList<ValidationIssue> ValidateConfiguration(
    const Project &project, const ValidationProgress &progress)
{
    return Validation(project, progress).run();
}

QList<ValidationIssue> ValidateEditedSource(const Project &project, const Sorgente &source)
{
    // Runs without the three walks, so places, gateways and clones aren't looked at.
    return CheckSoundSystems(RunDevices(project), &source);
}
