#include "editor/PropertyEdit.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "editor/MeterQuestion.h"
#include "objects/ServerEntry.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/energy/StopGo.h"
#include "objects/gateway/WSData.h"
#include "project/NewObject.h"
#include "project/Project.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

namespace {
void assign(QObject &target, const PropertyRow &row, const QVariant &value, const QSizeF &sheet)
{
    auto *const object = qobject_cast<SheetObject *>(&target);
    const QString name = row.name;
    if (object && std::holds_alternative<Edit::Label>(row.editor)) {
        const QString text = value.toString().isEmpty() ? DefaultLabel(*object) : value.toString();
        LetProp(object, name, text);
        LetProp(object, u"ToolTipText", text);
    } else {
        LetProp(&target, name, value);
    }
    if (object)
        object->propertyEdited(name, sheet);
}

/// A button takes the choice only when its commands can be sent so.
void setSingleIP(const Targets &targets, bool isSingle)
{
    const QString test = isSingle ? u"IsCompatibleSingleIP"_s : u"IsCompatibleMultiIP"_s;
    bool isRefused = false;
    for (QObject *target : targets) {
        if (CallMember(target, test) == true)
            LetProp(target, u"SingleIP", isSingle);
        else
            isRefused = true;
        if (isRefused && target == targets.first())
            break;
    }
    if (isRefused)
        tell(GetLangString(2560));
}

/// All objects of one gateway ask it in the same rhythm.
void shareRefreshTime(Project &project, const Targets &targets)
{
    QHash<QString, QVariant> times;
    for (const QObject *target : targets) {
        if (const auto *gateway = qobject_cast<const WSData *>(target))
            times.insert(gateway->gateways().first().identity(), gateway->property("TimeRefresh"));
    }
    for (SheetObject *object : project.objects()) {
        auto *const gateway = qobject_cast<WSData *>(object);
        const auto time =
            gateway ? times.constFind(gateway->gateways().first().identity()) : times.constEnd();
        if (time != times.constEnd() && gateway->property("TimeRefresh") != *time)
            gateway->setProperty("TimeRefresh", *time);
    }
}

/// The meters of one family behind a gateway have the same interfaces.
void shareInterfaces(Project &project, const Targets &targets)
{
    QHash<int, bool> families;
    for (QObject *target : targets) {
        auto *const meter = qobject_cast<Contaimpulsi *>(target);
        const int family = meter ? meter->property("TariffFamilies").toInt() : 0;
        if (meter && !std::exchange(families[family], true))
            SetMeterInterfaces(project, *meter, askAboutMeters);
    }
}

void checkBreaker(Project &, const Targets &targets)
{
    const auto *const breaker = qobject_cast<const StopGo *>(targets.first());
    if (breaker && (breaker->number() < 1 || breaker->number() > 127))
        tell(GetLangString(2317), MsgInformation);
}

/// What follows once all targets have their new value.
struct Consequence
{
    QStringView name;
    void (*follow)(Project &project, const Targets &targets);
};
constexpr Consequence consequences[] = {
    {u"TimeRefresh", shareRefreshTime},
    {u"ServerIp", shareInterfaces},
    {u"SystemAddress", shareInterfaces},
    {u"AddressMode", shareInterfaces},
    {u"Configuratore_A1", checkBreaker},
    {u"Configuratore_A2", checkBreaker},
    {u"Configuratore_A3", checkBreaker},
};
} // namespace

void editProperty(
    Project &project, const Targets &targets, const QString &name, const QVariant &shown)
{
    const PropertyRow *const row =
        targets.isEmpty() ? nullptr : propertyRow(*targets.first(), name);
    const auto value = row ? storedValue(*row, shown) : std::nullopt;
    if (!value)
        return;
    if (name == "SingleIP"_L1)
        return setSingleIP(targets, value->toBool());

    const ProjectSettings &settings = *project.settings();
    const QSizeF sheet(toTwips(settings.prj_w), toTwips(settings.prj_h));
    for (QObject *target : targets)
        assign(*target, *row, *value, sheet);
    for (const Consequence &consequence : consequences) {
        if (consequence.name == name)
            consequence.follow(project, targets);
    }
}
