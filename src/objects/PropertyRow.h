#pragma once

#include "objects/ValueLists.h"

#include <limits>
#include <variant>

class QObject;

/// How a property is shown and changed.
namespace Edit {
struct Nothing
{
};
/// A place on the sheet, in pixels.
struct Place
{
    Qt::Orientation axis;
};
/// A width or a height, in pixels.
struct Extent
{
    Qt::Orientation axis;
};
/// The end of a line, which lies on a point of the grid.
struct LineEnd
{
    Qt::Orientation axis;
};
struct Number
{
    int least;
    int greatest;
};
struct Text
{
    int length = std::numeric_limits<int>::max();
    const char *characters = ""; ///< Those allowed, such as "0-9"; none: all.
    bool isPassword = false;
    bool isCut = false; ///< A longer text is shown only so far.
    /// Where it is stored otherwise than it is read.
    QString (*textOf)(const QObject &object) = nullptr;
};
/// Where a gateway is: its IP address or, if the program takes them, its name.
struct Address
{
};
/// A command. It may name gateways with their passwords, which aren't shown.
struct Command
{
};
/// A device's name, which is its tooltip when there is no note. It is never empty: a text takes its
/// place, with the numbers of sheet and object where there may be several.
struct Label
{
    int length;
};
struct List
{
    ValueList values;
};
/// A choice of what the project has.
enum class OfProject { Layers, Sheets, Tariffs };
struct YesNo
{
    int no = 537; ///< Text.
    int yes = 538;
};
struct Colour
{
};
struct Font
{
};
/// The path of a picture, of which is shown only whether there is one.
struct Picture
{
    int none; ///< Text.
    int chosen;
};
/// Groups as a device has them, "|2|5|".
struct Groups
{
};
/// Several values at once in a window of their own. The row is no property.
struct Window
{
    int text = 2059;
    int (*textOf)(const QObject &object) = nullptr; ///< Where the text tells what is set.
};

using Any = std::variant<Nothing, Place, Extent, LineEnd, Number, Text, Address, Command, Label,
    List, OfProject, YesNo, Colour, Font, Picture, Groups, Window>;
} // namespace Edit

/// One property as the installer sees it.
struct PropertyRow
{
    using Condition = bool (*)(const QObject &object);

    int caption;      ///< Text.
    const char *name; ///< Of the property, as for GetProp(); of an Edit::Window its own.
    Edit::Any editor = Edit::Nothing();
    Condition isLocked = nullptr;
    Condition isShown = nullptr; ///< For rows of which an object has one or another.
    const char *suffix = "";     ///< Behind the caption.
};

/// Rows that many kinds of object have in common.
namespace Rows {
using List = QList<PropertyRow>;

extern const List object;
extern const List place;
extern const List size;
extern const List invisible;
extern const List fault;
extern const List pictures; ///< For on, off and unknown, and their size.
extern const List states;   ///< The same with the colour that is transparent.
extern const List switched; ///< These, and the label, of devices that are switched off and on.
extern const List gateway;
extern const List level;
extern const List actuator; ///< What an actuator hears.
extern const List link;

List notes(int caption = 529);
List label(int length, bool isCut = false);
List linkedSheet(int caption);
/// The look of a button, with the texts of the rows that differ.
List buttonLook(int pictureUp, int backColorUp, const List &captions = {});

inline bool always(const QObject &)
{
    return true;
}
} // namespace Rows

/// What the property windows show of a kind of object, under four headings. Each kind keeps its
/// rows beside its class. What depends on other properties is a condition, since all rows are read
/// anew after each change.
struct PropertyRows
{
    Rows::List identification = Rows::object;
    Rows::List coordinates = Rows::place;
    Rows::List appearance;
    Rows::List configuration = {};
};
