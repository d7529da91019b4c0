#pragma once

struct SkinValue;

/// A rectangle that a skin places on an object, in percent.
struct SkinArea
{
    double left = 0;
    double top = 0;
    double width = 0;
    double height = 0;

    /// Takes the skin's values LEFT, TOP, WIDTH and HEIGHT; false for others.
    bool SetProp(const SkinValue &value);
};
