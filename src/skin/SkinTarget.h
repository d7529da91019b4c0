#pragma once

struct SkinValue;

/// Takes its look from a skin, one value at a time: a device object, a sheet, the banner.
class SkinTarget
{
public:
    virtual ~SkinTarget() = default;

    /// A value that isn't known here is ignored and gives false.
    virtual bool SetProp(const SkinValue &value) = 0;
};
