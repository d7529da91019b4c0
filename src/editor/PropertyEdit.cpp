#include "editor/PropertyEdit.h"

#include "common/Addresses.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/OtherPrograms.h"
#include "common/ProgramSettings.h"
#include "editor/GatewayChange.h"
#include "editor/MeterQuestion.h"
#include "editor/SharedRow.h"
#include "objects/ServerEntry.h"
#include "objects/drawing/LinkedDrawing.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/energy/StopGo.h"
#include "objects/gateway/WSData.h"
#include "project/NewObject.h"
#include "project/Project.h"
#include "project/SheetGeometry.h"
#include "toolkit/CellDelegate.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int WrongBreaker = 2317; // A text for the user.

/// What the property gets for the value that its row shows; nothing when the row refuses it.
struct StoredValue
{
    using Result = std::optional<QVariant>;

    QObject &target;
    const QString &name;
    const QVariant &shown;
    const SheetGeometry &sheet;

    double twips() const { return shown.toDouble() * TwipsPerPixel; }

    /// Beyond the edge of the sheet an object couldn't be seen: it lies at the edge.
    Result operator()(Edit::Place place) const
    {
        const auto &object = *qobject_cast<const SheetObject *>(&target);
        const double room = place.axis == Qt::Horizontal ? sheet.area().width() - object.Width()
                                                         : sheet.area().height() - object.Height();
        return std::clamp(twips(), 0.0, std::max(room, 0.0));
    }
    Result operator()(Edit::Extent) const { return twips(); }
    Result operator()(Edit::LineEnd) const
    {
        return shown.toInt() % ProgramSettings::GridWidth == 0 ? Result(twips()) : std::nullopt;
    }
    Result operator()(Edit::Address) const
    {
        GatewayId typed;
        typed.IP = typedAddress(shown.toString());
        return isValidPlace(typed) ? Result(typed.IP) : std::nullopt;
    }
    Result operator()(const Edit::Label &) const
    {
        const bool isEmpty = shown.toString().isEmpty();
        return isEmpty ? DefaultLabel(*qobject_cast<const SheetObject *>(&target)) : shown;
    }
    /// Several objects keep what they have of their own fonts.
    Result operator()(Edit::Font) const
    {
        const auto chosen = shown.value<QFont>();
        const auto own = GetProp(&target, name)->value<QFont>();
        QFont font = chosen.resolve(own);
        font.setResolveMask(chosen.resolveMask() | own.resolveMask());
        return font;
    }
    Result operator()(const auto &) const { return shown; }
};

void assign(
    QObject &target, const PropertyRow &row, const QVariant &value, const SheetGeometry &sheet)
{
    auto *const object = qobject_cast<SheetObject *>(&target);
    const QSizeF size = object ? object->bounds().size() : QSizeF();
    const QString name = row.name;
    const std::optional<QVariant> before = GetProp(&target, name);
    LetProp(&target, name, value);
    // Of several objects some may have had the value, and what goes along with it. A file that is
    // chosen again may have another picture by now.
    const bool isFile = std::holds_alternative<Edit::Picture>(row.editor);
    if (!object || (!isFile && GetProp(&target, name) == before))
        return;
    object->propertyEdited(name, sheet.area().size());
    // One that has sized itself must not stick out. Who types a size wants that and no other place.
    const bool isTyped = std::holds_alternative<Edit::Extent>(row.editor)
        || std::holds_alternative<Edit::LineEnd>(row.editor);
    if (!isTyped && object->bounds().size() != size)
        object->moveTo(sheet.cornerInside(object->bounds()));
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
    QList<Contaimpulsi *> meters;
    for (QObject *target : targets) {
        if (auto *const meter = qobject_cast<Contaimpulsi *>(target))
            meters.append(meter);
    }
    SetMeterInterfaces(project, meters, {}, askAboutMeters);
}

void checkBreakers(Project &, const Targets &targets)
{
    const bool isWrong = std::ranges::any_of(targets, [](const QObject *target) {
        const auto *const breaker = qobject_cast<const StopGo *>(target);
        return breaker && (breaker->number() < 1 || breaker->number() > 127);
    });
    if (isWrong)
        tell(GetLangString(WrongBreaker), MsgInformation);
}

/// Who types a command himself needn't be asked whether it may run.
void acceptPrograms(Project &, const Targets &targets)
{
    for (const QObject *target : targets) {
        const auto *const drawing = qobject_cast<const LinkedDrawing *>(target);
        if (drawing && drawing->LinkType == LinkedDrawing::Program)
            AcceptProgram(drawing->LinkAddress);
    }
}

/// What follows once all that take the value have it.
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
    {u"LinkAddress", acceptPrograms},
    {u"Configuratore_A1", checkBreakers},
    {u"Configuratore_A2", checkBreakers},
    {u"Configuratore_A3", checkBreakers},
};
} // namespace

bool editProperty(
    Project &project, const Targets &targets, const QString &name, const QVariant &shown)
{
    const ProjectSettings &settings = *project.settings();
    const SheetGeometry sheet({settings.prj_w, settings.prj_h});
    Targets changed;
    int refusal = 0;
    const auto give = [&](QObject &taker, const PropertyRow &row, const QVariant &value) {
        const auto stored = std::visit(StoredValue{taker, name, value, sheet}, row.editor);
        const auto *const object = qobject_cast<const SheetObject *>(&taker);
        if (const int reason = object ? object->refusal(name, value) : 0) {
            refusal = reason;
        } else if (stored) {
            assign(taker, row, *stored, sheet);
            changed.append(&taker);
        } else {
            refusal = WrongEntry;
        }
    };
    SharedRow(targets, name, project).give(shown, give);
    if (refusal != 0 && !CellDelegate::isHalfTyped)
        tell(GetLangString(refusal));
    for (const Consequence &consequence : consequences) {
        if (consequence.name == name)
            consequence.follow(project, changed);
    }
    return refusal == 0;
}
