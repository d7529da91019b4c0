#pragma once

#include <QString>

/// Takes its look from a skin, one value at a time: a device object, a sheet, the banner.
class SkinTarget
{
public:
    virtual ~SkinTarget() = default;

    /// One value of the skin. `type` is its kind (1 text … 8 number with a decimal comma), `value` its
    /// text as written. The other three name the elements around it, innermost first; the last one is
    /// empty except inside buttons, sliders and the banner. Names keep their letter case, so compare
    /// them without regard to it. A value that isn't known here is ignored and gives false.
    virtual bool SetProp(const QString &name, int type, const QString &value, const QString &parent,
                         const QString &grandparent, const QString &greatGrandparent) = 0;
};
