#pragma once

#include <QString>

/// How the text of a skin value is read.
enum class SkinType {
    Text = 1,
    Number = 2, ///< Named Width or Height: pixels.
    Flag = 3,
    Code = 4, ///< A colour, an index, a size in twips.
    Picture = 5,
    HorizontalPixels = 6,
    VerticalPixels = 7,
    Decimal = 8, ///< A comma stands for the point.
};

/// One value of the skin description, with the names of the elements around it: the innermost is
/// the parent, the outermost the object's own.
struct SkinValue
{
    QString name;
    int type = 0; ///< As written: a skin can hold numbers that are no SkinType.
    QString text;
    QString parent = {};
    QString grandparent = {};
    QString greatGrandparent = {};
    int objectId = 0;   ///< The item of the banner that it belongs to.
    QString image = {}; ///< The part of the banner that a position counts from.
    bool isOwn = true;  ///< Else the skin leaves it out, and it is the default skin's.

    // Skins write names in any letter case.
    bool is(QLatin1StringView wanted) const { return isSame(name, wanted); }
    bool isIn(QLatin1StringView element) const { return isSame(parent, element); }
    bool isIn(QLatin1StringView element, QLatin1StringView around) const
    {
        return isIn(element) && isSame(grandparent, around);
    }

private:
    static bool isSame(const QString &name, QLatin1StringView wanted)
    {
        return name.compare(wanted, Qt::CaseInsensitive) == 0;
    }
};
