#pragma once

#include "editor/command/Choices.h"
#include "editor/command/StoredCommand.h"

#include <QMap>

/// One form that commands have: what an installer chooses for it, and how that is stored.
struct CommandForm
{
    Q_GADGET

public:
    /// What can be chosen. Each choice may decide what there is to choose after it.
    enum Field {
        Upper, ///< The command; of a pair the upper button's.
        Lower,
        Parameter, ///< Of the command: a volume, or the step of a held button.
        Whom,      ///< Everyone, a room, a group, a point; or a device by its number.
        Number,
        Level,
        Interface,
        Device, ///< An address that is typed.
        Reg,    ///< Dims while the button is held.
        LowReg,
        Cycle, ///< Each click does the opposite.
        Show,  ///< A slider.
        Follow,
        Below,
        Speed, ///< In seconds, or one of the two below.
        Hours,
        Minutes,
        Seconds,
        Delay, ///< In seconds.
        LowDelay,
        Types, ///< Of devices, one bit each.
        Temp,  ///< In tenths of a degree.
        Fan,
        Swing,
        FieldCount
    };
    Q_ENUM(Field)
    using Values = QMap<Field, int>;
    enum { LastSpeed = 1000, DefaultSpeed = 1001 };

    enum Receiver {
        Nobody,
        Bus,
        Point,
        Amplifier,
        Plus,
        Video,
        Load,
        Zone,
        Central,
        Source,
        AirConditioner,
    };

    /// A stored option that tells the form from others with the same frames.
    struct Condition
    {
        StoredCommand::Option option;
        int value;
        bool isWanted = true;
    };

    ChoiceList upper;
    ChoiceList lower = {};
    ChoiceList parameter = {};
    Receiver receiver = Nobody;
    /// The frames, with fields in braces: "{Upper}", or "{Upper:2}" for at least two digits.
    /// "{Where}" is the receiver's address.
    QLatin1StringView down;
    QLatin1StringView up = {};
    QLatin1StringView alsoRead = {}; ///< How older projects wrote the DWN frame.
    QList<std::pair<StoredCommand::Option, Field>> stored = {}; ///< Fields beside the frames.
    QList<std::pair<StoredCommand::Option, int>> options = {};  ///< All others are 0.
    QList<Condition> onlyIf = {};

    /// What can be chosen for a field; empty when the form hasn't got it, or when what was chosen
    /// before leaves nothing to choose.
    ChoiceList choices(Field field, const Values &values) const;

    StoredCommand compose(const Values &values) const;
    /// Nothing for a command of another form. Its UP frame is given apart, since not every stored
    /// one counts.
    std::optional<Values> read(const StoredCommand &command, const QString &up) const;

private:
    QString fill(QLatin1StringView pattern, const Values &values) const;
    bool match(QLatin1StringView pattern, const QString &frame, const StoredCommand &command,
        Values &values) const;
    StoredCommand::Option pressMode(Field field) const;
};
