#pragma once

#include "skin/SkinValue.h"

/// Takes its look from a skin, one value at a time: a device object, a sheet, the banner.
class SkinTarget
{
public:
    virtual ~SkinTarget() = default;

    /// One value of the skin. `type` is its kind (1 text … 8 number with a decimal comma, see
    /// SkinType), `value` its text as written. The other three name the elements around it,
    /// innermost first, up to the object's own element. Names keep their letter case, so compare
    /// them without regard to it. A value that isn't known here is ignored and gives false.
    virtual bool SetProp(const QString &name, int type, const QString &value, const QString &parent,
        const QString &grandparent, const QString &greatGrandparent) = 0;

    /// For the banner, whose items are told apart by number.
    virtual void setSkinValue(const SkinValue &value)
    {
        SetProp(value.name, value.type, value.text, value.parent, value.grandparent,
            value.greatGrandparent);
    }
};
