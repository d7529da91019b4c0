#pragma once

#include "common/VelkFrame.h"

#include <QObject>

#include <array>

class SendVelk;

/// What the command editor sets in a command button: its frames, and how they are sent.
struct StoredCommand
{
    Q_GADGET

public:
    /// Properties of the button by their names there.
    enum Option {
        CMD_Doppio, // The first four are flags.
        IsDimmer100,
        IsCiclicoDWN,
        IsCiclicoUP,
        ISPULLDWN,
        ISPULLUP,
        DelayActionDWN,
        DelayActionUP,
        Param1,
        Param2,
        EnableRegDWN,
        EnableRegUP,
        VediSlider,
        SeguiDimmer,
        SliderPos,
        CmdMultiIP,
        OptionCount
    };
    Q_ENUM(Option)

    StoredCommand() = default;
    explicit StoredCommand(const SendVelk &button);

    /// Assigns what differs. A script gives the button's gateways their frames.
    void storeIn(SendVelk &button) const;

    /// A command that names gateways is for buttons with several; these take nothing that follows a
    /// device or the length of a press.
    bool isFitFor(const SendVelk &button) const;
    static constexpr int Unfit = 2559; ///< Text: what the user is told then.

    /// The upper button's frame; older projects write "##" for none.
    VelkFrame upper() const { return VelkFrame(VELKCMDUp == u"##" ? QString() : VELKCMDUp); }

    int operator[](Option option) const { return options[option]; }
    int &operator[](Option option) { return options[option]; }
    bool operator==(const StoredCommand &) const = default;

    QString VELKCMDdwn;
    QString VELKCMDUp;
    std::array<int, OptionCount> options = {};
};
