#pragma once

#include <QPixmap>
#include <QVariant>

#include <optional>

class SkinTarget;
struct SkinValue;

/// Gives the target the look that the active skin has under the key, such as "//synoptic/actuator".
/// The banner's look depends on the program: "HOME" or "BUILDING".
void ApplySkinXml(const QString &key, SkinTarget *target, const QString &program = {});

/// The defaults of the key's node go to the object's own members and to those of its Font: for
/// sheets, labels, shapes and lines.
void ApplySkinDefaults(const QString &key, QObject *object);

/// Sets a member by name, "Font.Bold" too. False when there is no such kind of value; a member that
/// doesn't exist or refuses the value stays as it is.
bool SetSkinProp(QObject *object, const QString &name, const QString &value, int type);
/// Sets the member that the value names, in a part of the object such as "Font.".
bool SetSkinProp(QObject *object, const SkinValue &value, QLatin1StringView part = {});

/// What the text stands for, sizes in twips; nothing when there is no such kind of value.
std::optional<QVariant> skinValue(const QString &name, const QString &value, int type);

/// A picture of the active skin, else of the default skin, else an empty one. Its format shows in
/// its content, not in its name.
QPixmap LoadSkinPicture(const QString &fileName);
