#include "editor/import/ImportedButton.h"

#include "editor/command/CommandFields.h"
#include "editor/command/Receivers.h"
#include "editor/import/ImportedDevice.h"
#include "objects/buttons/CommandFunction.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;
using enum CommandForm::Field;
using enum StoredCommand::Option;
using Values = CommandForm::Values;

namespace {

/// The configurators of a control, in any letter case.
class Control
{
public:
    explicit Control(const ImportedDevice &device)
    {
        for (const auto &[key, value, isParameter] : device.entries) {
            QString name = key.toUpper();
            if (name == u"G1")
                name = u"G"_s;
            m_values[name] = value;
            // Half an address or half a time would do something else.
            if ((isParameter || name == u"A" || name == u"PL") && !IsNumeric(value))
                m_isSound = false;
        }
    }

    bool isSound() const { return m_isSound; }
    QString text(QStringView key) const { return m_values.value(key.toString()); }
    int operator[](QStringView key) const { return LeadingInt(text(key)); }

private:
    QMap<QString, QString> m_values;
    bool m_isSound = true;
};

/// Whom the control commands.
std::optional<Values> address(const Control &control, int type)
{
    const auto isWithin = [&control](QStringView key, int last) {
        return control[key] >= 0 && control[key] <= last;
    };
    switch (type) {
    case 0:
        if (!isWithin(u"A", 10) || !isWithin(u"PL", 15))
            return {};
        return {{{Whom, Receivers::Point}, {Number, control[u"A"] * 16 + control[u"PL"]}}};
    case 1:
        if (!isWithin(u"A", 10))
            return {};
        return {{{Whom, Receivers::Room}, {Number, control[u"A"] == 10 ? 100 : control[u"A"]}}};
    case 2:
        if (!isWithin(u"G", 255))
            return {};
        return {{{Whom, Receivers::Group}, {Number, control[u"G"]}}};
    case 3:
        return {{{Whom, Receivers::General}}};
    default:
        return {};
    }
}

/// The same with the interface behind which it is.
std::optional<Values> receiver(const Control &control, int type)
{
    std::optional<Values> values = address(control, type);
    const int interface = control[u"DEST_LEV"];
    if (!values || interface < 0 || interface > 15)
        return {};
    values->insert(Level, interface == 0 ? Receivers::PrivateRiser : Receivers::LocalBus);
    values->insert(Interface, interface);
    return values;
}

StoredCommand command(QStringView function, int kind, Values values, const Values &receiver = {})
{
    values.insert(receiver);
    return compose({CommandKind::of(CommandFunction::find(function)).at(kind), values, {}});
}

enum LightKind { Single, Double, Dimmer, Dimmer100, Timed };
enum Regulation { Never, Always, ForPoint };

struct Light
{
    int first; ///< The mode M.
    int last;
    LightKind kind;
    Values values;
    Regulation regulation = Never;
};

/// The modes that a control of lights can have.
QList<Light> lights(const Control &control)
{
    const int time = control[u"T_TIME"];
    const Values level = {{Upper, control[u"LEVEL"] + 100}, {Speed, control[u"START_S"]}};
    const Values period = {{Upper, 999}, {Hours, control[u"HOURS"]}, {Minutes, control[u"MINUTES"]},
        {Seconds, control[u"SECONDS"]}};
    const Values timed = time == 9 ? Values{{Upper, 999}, {Seconds, 2}}
        : time == 10               ? Values{{Upper, 999}, {Minutes, 10}}
                                   : Values{{Upper, time + 10}};
    return {
        {0, 0, Single, {{Upper, 9999}}, ForPoint},
        {1, 1, Timed, timed},
        {2, 2, Single, {{Upper, 9999}}, Always},
        {3, 3, Double, {{Upper, 1}, {Lower, 0}}, Always},
        {4, 4, Single, {{Upper, 9999}}, Never},
        {5, 5, Double, {{Upper, 1}, {Lower, 0}}, Never},
        {9, 9, Double, {{Upper, 1}, {Lower, 0}}, ForPoint},
        {10, 10, Single, {{Upper, 0}}},
        {11, 11, Single, {{Upper, 1}}},
        {15, 15, Single, {{Upper, 9998}}},
        {49, 57, Single, {{Upper, control[u"M"] - 47}}},
        {128, 128, Timed, period},
        {129, 130, Dimmer100, level, ForPoint},
        {131, 132, Dimmer100, level, Always},
        {133, 134, Dimmer100, level, Never},
    };
}

std::optional<StoredCommand> lightCommand(const Control &control, bool hasEvenDimmers)
{
    const int M = control[u"M"];
    const int type = control[u"ADDR_TYPE"];
    const auto whom = receiver(control, type);
    if (!whom || control.text(u"M") != QString::number(M)
        || (M > 129 && M % 2 == 0 && !hasEvenDimmers))
        return {};
    for (Light &light : lights(control)) {
        if (M < light.first || M > light.last)
            continue;
        const bool isRegulated =
            light.regulation == Always || (light.regulation == ForPoint && type == 0);
        for (const auto field : {Reg, LowReg, Cycle})
            light.values[field] = isRegulated;
        StoredCommand result = command(u"illuminazione", light.kind, light.values, *whom);
        if (light.values[Upper] == 9999) // The first click switches on.
            result.VELKCMDdwn.replace("*1*1*"_L1, "*1*0*"_L1);
        return result;
    }
    return {};
}

std::optional<StoredCommand> shutterCommand(const Control &control)
{
    const QString M = control.text(u"M");
    auto whom = receiver(control, control[u"ADDR_TYPE"]);
    if (!whom && control[u"DEST_LEV"] > 15)
        whom = address(control, control[u"ADDR_TYPE"]);
    if (!whom || (M != u"12" && M != u"13"))
        return {};
    const bool stops = M == u"13";
    return command(
        u"automazione", 1, {{Upper, stops ? 9997 : 1}, {Lower, stops ? 9996 : 2}}, *whom);
}

} // namespace

std::optional<StoredCommand> importedCommand(int kind, const ImportedDevice &device, int button)
{
    const Control control(device);
    if (!control.isSound())
        return {};
    switch (kind) {
    case 400:
    case 410:
        return lightCommand(control, kind == 400);
    case 401:
        return shutterCommand(control);
    case 403:
        if (const auto whom = receiver(control, 0)) {
            return command(u"scenari", 1,
                {{Upper, control[u"SCE_BUTT_1"]}, {Lower, control[u"SCE_BUTT_2"]},
                    {Delay, control[u"DEL_BUTTON_1"]}, {LowDelay, control[u"DEL_BUTTON_2"]}},
                *whom);
        }
        return {};
    case 404:
        if (const auto whom = receiver(control, 0)) {
            return command(u"scenari", 3,
                {{Upper, control[u"ZAD_BUTT_1"]}, {Lower, control[u"ZAD_BUTT_2"]}}, *whom);
        }
        return {};
    case 405: {
        const QString number = QString::number(button);
        constexpr int types[] = {7, 1, 2, 4};
        const int type = control[u"REG_TYPE"];
        return command(u"scenariplus", 0,
            {{Upper, 1}, {Parameter, 1}, {Whom, Receivers::Point},
                {Number, control["PPT_SCE_"_L1 + number]},
                {Delay, control["DEL_BUTTON_"_L1 + number]},
                {Types, type >= 0 && type < 4 ? types[type] : 0}});
    }
    case 406:
        return command(u"scenariplus", 2,
            {{Upper, control[u"BUTTON_2"]}, {Lower, control[u"BUTTON_1"]},
                {Device, control[u"PPT_ZAD"]}});
    default:
        return {};
    }
}
