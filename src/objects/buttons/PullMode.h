#pragma once

#include <QString>

/// How a held command button acts, in place of sending its command at the click. The modes are the
/// values of the properties ISPULLDWN and ISPULLUP.
namespace PullMode {

enum Moment {
    Press,
    FirstTick, ///< Half a second after the press.
    NextTick,
    ShortRelease, ///< Before the first tick.
    Release,
};

constexpr int Channels = 4; ///< Moves the channels of a device at each tick.

/// Whether the mode goes on while the button is held.
constexpr bool repeats(int mode)
{
    return mode >= 4 && mode <= 6;
}

/// What is sent then for a stored command; often nothing.
QString text(int mode, Moment moment, const QString &command);

/// Ends what "*25*11" or "*25*12" began at the same place.
QString end(const QString &command);

} // namespace PullMode
