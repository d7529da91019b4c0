#include "consoles/details/ObjectDetails.h"

#include "common/AppConfig.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/Program.h"
#include "objects/ObjectKind.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/climate/Sonda.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"
#include "project/ProjectSettings.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

namespace {

using Row = ObjectDetails::Row;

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

/// The caption of a list stands in its first row alone.
QList<Row> configuration(const DeviceObject &device)
{
    QList<Row> rows;
    QString last;
    for (const auto &[caption, value] : device.addressParts())
        rows.append({std::exchange(last, caption) == caption ? QString() : caption, value});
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
            {GetLangString(2583), known(date.isValid() ? screenMoment(date) : QString())}};
    }
    const auto *probe = qobject_cast<const Sonda *>(&device);
    if (probe && number(device, "ProbeType") == 0 && number(device, "Configuratore_MOD") != 1)
        return {{GetLangString(2569), modality(probe->T_Offset())}};
    return {};
}

QList<Row> diagnostic(const DeviceObject &device)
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
    } else if (device.kind().details.hasDiagnostic && GetProp(&device, u"ActuatorType") != 0) {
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
    const char *const title = device.kind().details.title;
    if (!title)
        return details;
    const auto add = [&](int heading, const QList<Row> &rows) {
        if (!rows.isEmpty())
            details.rows += Row{GetLangString(heading), {}, true};
        details.rows += rows;
        return !rows.isEmpty();
    };
    if (parts.description)
        details.title = text(device, title);
    if (parts.configuration)
        add(2522, configuration(device));
    if (parts.gateway)
        add(2582, {gateway(device)});
    if (parts.information && add(2523, information(device)))
        details.canAsk = qobject_cast<const AttLuciQBL30 *>(&device);
    if (parts.diagnostic && add(2570, diagnostic(device)))
        details.canAsk = true;
    return details;
}
