#pragma once

#include <span>

class QString;
class SheetObject;

/// How a property is written in a project document.
enum class Form {
    Constant, ///< Always the text in `property`.
    Number,
    Decimal,
    Flag,
    Text,
    Hex,     ///< A text of any characters, in hexadecimal digits.
    Picture, ///< The path of a file that is packed with the project.
    Group,   ///< A list inside the object, with a reader and a writer of its own.
};

/// One element of an object in the project document. Each kind of object keeps its rows beside its
/// class, in the order in which they are written.
struct DocumentRow
{
    enum Mark {
        None = 0,
        ReadOnly = 1, ///< Old files have it; it is never written.
        Selector = 2, ///< Chooses the object's variant, so it is applied before all others.
    };

    const char *element; ///< Exact name; reading ignores its letter case.
    const char *property;
    Form form;
    int marks = None;
};

using DocumentRows = std::span<const DocumentRow>;
