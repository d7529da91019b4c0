#include "editor/command/StoredCommand.h"

#include "objects/buttons/SendVelk.h"
#include "toolkit/Members.h"

#include <QMetaEnum>

using namespace Qt::StringLiterals;

namespace {
QString nameOf(int option)
{
    static const QMetaEnum names = QMetaEnum::fromType<StoredCommand::Option>();
    return QString::fromLatin1(names.valueToKey(option));
}
} // namespace

StoredCommand::StoredCommand(const SendVelk &button)
    : VELKCMDdwn(button.VELKCMDdwn()), VELKCMDUp(button.VELKCMDUp())
{
    for (int option = 0; option < OptionCount; ++option)
        options[option] = GetProp(&button, nameOf(option)).value_or(0).toInt();
}

void StoredCommand::storeIn(SendVelk &button) const
{
    const StoredCommand before(button);
    if (*this == before)
        return;
    for (int option = 0; option < OptionCount; ++option) {
        if (options[option] != before.options[option])
            LetProp(&button, nameOf(option), options[option]);
    }
    if (VELKCMDdwn != before.VELKCMDdwn)
        button.setVELKCMDdwn(VELKCMDdwn);
    if (VELKCMDUp != before.VELKCMDUp)
        button.setVELKCMDUp(VELKCMDUp);

    if (options[CmdMultiIP] == 0) {
        if (!button.SingleIP)
            button.ResetServerMultiIPFromScript();
    } else if (button.ValidateCMDMultiIP(VELKCMDdwn, false) != GatewayScript::Valid) {
        // The user wants it all the same. The frames of the script before must not be sent on.
        for (const auto &gateway : button.ServerDataGetAll())
            gateway->CollVELKCMD.clear();
    }
}

bool StoredCommand::isFitFor(const SendVelk &button) const
{
    if (button.SingleIP)
        return options[CmdMultiIP] == 0;
    const auto isPlain = [this](Option delay, Option regulation, Option pull, Option cycle) {
        return !options[delay] && !options[regulation] && !options[pull] && !options[cycle];
    };
    return !options[SeguiDimmer] && isPlain(DelayActionDWN, EnableRegDWN, ISPULLDWN, IsCiclicoDWN)
        && (!options[CMD_Doppio] || isPlain(DelayActionUP, EnableRegUP, ISPULLUP, IsCiclicoUP));
}
