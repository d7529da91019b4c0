#include "objects/buttons/CommandFunction.h"

#include "common/AppConfig.h"
#include "common/VelkFrame.h"

using namespace Qt::StringLiterals;

const QList<CommandFunction> &CommandFunction::all()
{
    static const QList<CommandFunction> functions = {
        {"illuminazione"_L1, 1367, 1367, {"1"_L1, "#1"_L1}},
        {"automazione"_L1, 1368, 1368, {"2"_L1}},
        {"scenari"_L1, 1369, 1369, {"0"_L1, "15"_L1}},
        {"scenariplus"_L1, 1895, 1895, {"25"_L1}},
        {"videocontrollo"_L1, 1547, 1572, {"6"_L1}, true},
        {"carichi"_L1, 1549, 1571, {"3"_L1}, true},
        {"termoregolazione"_L1, 1548, 1570, {"4"_L1, "#4"_L1}, true, 2284},
        {"diffusione"_L1, 1370, 1370, {"16"_L1, "#16"_L1}, true},
        {"custom"_L1, 1371, 1371, {}},
    };
    return functions;
}

const CommandFunction *CommandFunction::find(QStringView key)
{
    const auto found = std::find_if(all().begin(), all().end(),
        [key](const CommandFunction &function) { return function.key == key; });
    return found == all().end() ? nullptr : &*found;
}

const CommandFunction &CommandFunction::of(const QString &command, int Param1)
{
    const VelkFrame frame(command);
    const bool isOneFrame = VelkFrame::split(command).size() < 2 && !command.contains(u'@');
    if (!isOneFrame || !frame.field(0).isEmpty())
        return all().last();
    QStringView who = frame.who();
    if (Param1 == 1 && (who == u"0" || who == u"15"))
        who = u"4";
    const auto found = std::find_if(all().begin(), all().end() - 1,
        [who](const CommandFunction &function) { return function.who.contains(who); });
    return *found;
}

bool CommandFunction::isOffered() const
{
    return !isForHomes || !APPConfig.isForBuildings();
}
