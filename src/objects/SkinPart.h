#pragma once

#include <QLatin1StringView>

#include <span>

class QObject;
struct SkinValue;

/// A part of an object that skins change by itself, such as one of its buttons.
struct SkinPart
{
    QLatin1StringView elements; ///< Around the skin's values, innermost first, each with a "/".
    QLatin1StringView property; ///< The part in the object, with a point behind it.
};

/// Gives the skin's value to the part that it belongs to; false when it belongs to none.
bool SetPartProp(QObject *object, std::span<const SkinPart> parts, const SkinValue &value);
