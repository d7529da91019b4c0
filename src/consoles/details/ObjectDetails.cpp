#include "consoles/details/ObjectDetails.h"

#include "common/AppConfig.h"
#include "common/Language.h"
#include "common/Program.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/climate/Sonda.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"
#include "project/ProjectSettings.h"
#include "toolkit/Members.h"

#include <QLocale>

using namespace Qt::StringLiterals;

namespace {

using Row = ObjectDetails::Row;

/// A line of the configuration: a text and the member behind it.
struct Member
{
    int text;
    const char *name;
};

const QList<Member> point = {{2514, "Configuratore_A"}, {2515, "Configuratore_PL"}};
const QList<Member> module = {{2516, "Configuratore_M"}};
const QList<Member> groups = {{2517, "Gruppi"}};
const QList<Member> level = {{2518, "LivelloQBL"}, {2519, "AddInterFaceQBL"}};
const QList<Member> zone = {{2530, "Configuratore_ZA"}, {2531, "Configuratore_ZB"}};

/// What is shown of a class.
const struct Kind
{
    const char *name;
    const char *title; ///< The member that holds it.
    QList<Member> configuration;
    bool hasDiagnostic = false;
} kinds[] = {
    {"AttLuciQBL30", "TagString", point + module + groups + level, true},
    {"MovimentatoreQBL30", "TagString", point + module + groups + level, true},
    {"Luxmetro", "TagString", point + groups + level, true},
    {"ModScenari", "Etichetta", point + level, true},
    {"LMZone", "TagString", {{2536, "Configuratore_Z"}}},
    {"Sonda", "Etichetta",
        zone + QList<Member>{{2533, "Configuratore_SLA"}, {2534, "Configuratore_MOD"}}, true},
    {"CentraleT", "Etichetta", zone, true},
    {"IrSplit", "TagString", zone + QList<Member>{{2532, "Configuratore_N"}}},
    {"Ampli", "TagString", {{2514, "Configuratore_A"}, {2535, "Configuratore_PF"}}, true},
    {"Sorgente", "TagString", {{2575, "Canale"}}, true},
    {"ElettroDLNK", "Etichetta", {{2537, "ADDCarico"}}, true},
    {"Contaimpulsi", "TagString", {}, true},
    {"StopGo", "TagString",
        {{2527, "Configuratore_A1"}, {2528, "Configuratore_A2"}, {2529, "Configuratore_A3"}}, true},
    {"CameraLNK", "Etichetta", {{2526, "ADDTelecamera"}}},
    {"PPTSTAT", "Etichetta", {{2525, "NumContact"}}},
    {"WSData", "TagString", {}},
    {"CentraleAILNK", "Etichetta", {}},
    {"VelkClock", "TagString", {}},
    {"SendVelk", "TagString", {}},
};

const Kind *kindOf(const DeviceObject &device)
{
    const QLatin1StringView name(device.metaObject()->className());
    const auto found =
        std::ranges::find_if(kinds, [&](const Kind &kind) { return name == kind.name; });
    return found == std::end(kinds) ? nullptr : &*found;
}

QVariant value(const DeviceObject &device, const char *member)
{
    return GetProp(&device, QString::fromLatin1(member)).value_or(QVariant());
}

QString text(const DeviceObject &device, const char *member)
{
    return value(device, member).toString();
}

int number(const DeviceObject &device, const char *member)
{
    return value(device, member).toInt();
}

QString known(const QString &value)
{
    return value.isEmpty() ? u"-"_s : value;
}

/// The caption stands in the first row of a list alone.
QString firstCaption(const QList<Row> &rows, int text)
{
    return rows.isEmpty() ? GetLangString(text) : QString();
}

QList<Row> configuration(const DeviceObject &device, const Kind &kind)
{
    QList<Row> rows;
    const auto *source = qobject_cast<const Sorgente *>(&device);
    if (source && source->SystemType() == 1) {
        for (int k = 1; k <= Sorgente::MaxSorgentiMM; ++k) {
            const MMSource &each = *source->GetMMSource(k);
            if (each.Enabled)
                rows.append({firstCaption(rows, 2575), u"%1 %2"_s.arg(k).arg(each.Descri)});
        }
        return rows;
    }
    if (const auto *meter = qobject_cast<const Contaimpulsi *>(&device)) {
        for (int k = 1; k <= meter->GetInterfaceNumber(); ++k) {
            const MeterInterface &each = *meter->GetInterface(k);
            rows.append(
                {firstCaption(rows, 2574), u"%1 %2"_s.arg(each.Address).arg(each.Description)});
        }
        return rows;
    }
    const auto *probe = qobject_cast<const Sonda *>(&device);
    if (probe && number(device, "ProbeType") == 1)
        return {{GetLangString(2532), text(device, "Configuratore_ZA")}};
    if (kind.name == "CentraleT"_L1 && number(device, "TermoType") == 0)
        return {};
    for (const Member &member : kind.configuration) {
        QString value = text(device, member.name);
        if (member.name == "Gruppi"_L1)
            value = value.split(u'|', Qt::SkipEmptyParts).join(u',');
        constexpr int behindInterface = 4;
        if (member.name != "AddInterFaceQBL"_L1 || number(device, "LivelloQBL") == behindInterface)
            rows.append({GetLangString(member.text), value});
    }
    return rows;
}

Row gateway(const DeviceObject &device)
{
    if (GetProp(&device, u"SingleIP") == false)
        return {GetLangString(2520), GetLangString(2586)};
    return device.AddressMode == 0
        ? Row{GetLangString(2520), device.ServerIp()}
        : Row{GetLangString(2521), QString::number(device.SystemAddress)};
}

/// How a probe's own knob is set.
QString modality(int offset)
{
    constexpr int off = 4;
    constexpr int protection = 5;
    if (offset == 0)
        return u"-"_s;
    if (offset >= 1 && offset <= 3)
        return QString::number(offset);
    if (offset >= 11 && offset <= 13)
        return QString::number(10 - offset);
    if (offset == off || offset == protection)
        return GetLangString(offset == off ? 2571 : 1481);
    return u"????"_s;
}

QList<Row> information(const DeviceObject &device)
{
    if (qobject_cast<const AttLuciQBL30 *>(&device)) {
        const QString life = text(device, "LifeLamp");
        const QDateTime date = value(device, "DateLifeLamp").toDateTime();
        return {{GetLangString(2524), life.isEmpty() ? u"????"_s : life},
            {GetLangString(2583), known(QLocale().toString(date, QLocale::ShortFormat))}};
    }
    const auto *probe = qobject_cast<const Sonda *>(&device);
    if (probe && number(device, "ProbeType") == 0 && number(device, "Configuratore_MOD") != 1)
        return {{GetLangString(2569), modality(probe->T_Offset())}};
    return {};
}

QList<Row> diagnostic(const DeviceObject &device, const Kind &kind)
{
    QList<Row> rows;
    const auto *source = qobject_cast<const Sorgente *>(&device);
    const auto *meter = qobject_cast<const Contaimpulsi *>(&device);
    if (source && source->SystemType() == 1) {
        for (int k = 1; k <= Sorgente::MaxSorgentiMM; ++k) {
            const MMSource &each = *source->GetMMSource(k);
            if (each.Enabled)
                rows.append({u"%1 %2"_s.arg(GetLangString(2575)).arg(k), known(each.Diagnostic)});
        }
    } else if (meter) {
        for (int k = 1; k <= meter->GetInterfaceNumber(); ++k) {
            const MeterInterface &each = *meter->GetInterface(k);
            rows.append({u"%1 %2"_s.arg(each.Address).arg(each.Description),
                known(meter->GetDiagnosticValue(k))});
        }
    } else if (kind.hasDiagnostic && GetProp(&device, u"ActuatorType") != 0) {
        rows.append({GetLangString(2568), known(text(device, "Diagnostic"))});
    }
    return rows;
}

} // namespace

ObjectDetails::Parts ObjectDetails::Parts::allowed(const ProjectSettings &settings)
{
    const bool all = Program::DebugMode;
    const bool some = settings.enabled && APPConfig.isForBuildings();
    return {all || (some && settings.description), all || (some && settings.configuration),
        all || (some && settings.gateway), all || (some && settings.information), all};
}

ObjectDetails ObjectDetails::of(const DeviceObject &device, const Parts &parts)
{
    ObjectDetails details;
    const Kind *kind = kindOf(device);
    if (!kind)
        return details;
    const auto add = [&](int heading, const QList<Row> &rows) {
        if (!rows.isEmpty())
            details.rows += Row{GetLangString(heading), {}, true};
        details.rows += rows;
        return !rows.isEmpty();
    };
    if (parts.description)
        details.title = text(device, kind->title);
    if (parts.configuration)
        add(2522, configuration(device, *kind));
    if (parts.gateway)
        add(2582, {gateway(device)});
    if (parts.information && add(2523, information(device)))
        details.canAsk = qobject_cast<const AttLuciQBL30 *>(&device);
    if (parts.diagnostic && add(2570, diagnostic(device, *kind)))
        details.canAsk = true;
    return details;
}
