#pragma once

#include <QString>

/// The text that a command button stores, and what it says when it is a single command. A click can
/// then send the value that is next in place of the stored one: the opposite of what the device was
/// seen to do, or the level of a slider.
class VelkCmdRec
{
public:
    VelkCmdRec() = default;
    /// For dimmers in percent the value of a light's command is a level from 0 to 100, else it is
    /// the command's own.
    explicit VelkCmdRec(const QString &text, bool inPercent = false);

    const QString &text() const { return m_text; }
    /// Each frame of the text.
    QStringList frames() const;

    QString Who;
    QString Where;   ///< With level and interface.
    QString What;    ///< What the next click sends; empty when the text isn't a single command.
    QString AltWhat; ///< What follows once the device has done that.
    QString Speed;   ///< Of a dimmer.
    bool IsDimension = false; ///< The text sets a dimmer to a percentage.

    bool isLight() const { return Who == u"1" && !What.isEmpty(); }
    /// Whether a level can take the place of the value.
    bool takesLevel() const { return isLight() && IsDimension == m_inPercent; }
    int level() const; ///< What in percent.
    /// The text switches a light off; no level is chosen for it yet.
    bool isOff() const { return m_isOff; }

    /// The command with its next value.
    QString frame() const;
    /// The same, but a dimmer goes off at its speed.
    QString frameAtSpeed() const;

    /// The light was seen to obey this value, so the next click does the opposite.
    void obeyed(QStringView what);
    /// The light was seen at this level: the next click switches it off, and the one after that on
    /// again. Only a level that was told in percent is restored by commands in ten steps.
    void dimmed(int percent, bool inSteps);
    /// Makes the level the next value and the stored one.
    void setLevel(int percent);

private:
    void readCommand(const QString &what);

    QString m_text;
    bool m_inPercent = false;
    bool m_isOff = false;
};
