#pragma once

#include <span>

class QString;
class SheetObject;
struct DocumentElement;
class DocumentLines;

/// How a property is written in a project document.
enum class Form {
    Constant, ///< Always the text in `property`.
    Number,
    Decimal,
    Flag, ///< 1 or 0, also for a number that stands for yes and no.
    Text,
    Hex,     ///< A text of any characters, in hexadecimal digits.
    Lines,   ///< As Hex, with "\n" for each line break.
    Picture, ///< The path of a file that is packed with the project.
    Group,   ///< A list inside the object, with a reader and a writer of its own.
};

/// Reads and writes the elements of a list inside an object.
struct DocumentGroup
{
    void (*write)(const SheetObject &object, DocumentLines &lines);
    /// Gets each element whose name begins with that of the row, one after the other.
    void (*read)(SheetObject &object, const DocumentElement &element);
};

/// One element of an object in the project document. Each kind of object keeps its rows beside its
/// class, in the order in which they are written. The first one is the constant "tipo".
///
/// Reading sets every row of an element's name, so a second row that is only read can give the
/// value to a second property. What old files need of every kind is done by the reader: notes that
/// are tooltips too, sizes beyond the sheet, codes of old button styles.
struct DocumentRow
{
    enum Mark {
        None = 0,
        ReadOnly = 1, ///< Old files have it; it is never written.
        Selector = 2, ///< Chooses the object's variant, so it is applied before all others.
    };

    const char *element;  ///< Exact name; reading ignores its letter case.
    const char *property; ///< Name as for GetProp(), such as "Font.Bold".
    Form form;
    int marks = None;
    const DocumentGroup *group = nullptr;
};

using DocumentRows = std::span<const DocumentRow>;
