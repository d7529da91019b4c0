#include "app/InsertionTools.h"

#include "app/toolbar/ToolbarControl.h"
#include "objects/ObjectKind.h"
#include "sheets/SheetDesign.h"

using namespace Qt::StringLiterals;

namespace {
struct InsertionTool
{
    QString key;
    int code;
    int subType = 0; ///< Entries of a popup: their variant.
};

const QList<InsertionTool> &insertionTools()
{
    static const QList<InsertionTool> tools = [] {
        QList<InsertionTool> all{{u"btPuntatore"_s, 0}};
        for (const ObjectKind &kind : ObjectKind::all()) {
            for (const ObjectKind::Tool &tool : kind.insertion.tools)
                all.append({QString(tool.key), kind.insertion.code, tool.subtype});
        }
        return all;
    }();
    return tools;
}

/// Buttons and menu entries of one key are pressed together; an entry of a popup never is, since
/// the button above it shows the choice.
void press(ToolbarControl &ab, const QString &chosen)
{
    const Band buttons = ab.Bands(u"BandProgettazione"_s);
    for (const InsertionTool &tool : insertionTools()) {
        if (buttons.Tools(tool.key))
            ab.Tools(tool.key).setPressed(tool.key == chosen);
    }
}
} // namespace

QList<Commands::Row> insertionCommands(ToolbarControl &ab, SheetDesign &design)
{
    QList<Commands::Row> rows;
    for (const InsertionTool &tool : insertionTools()) {
        const bool isPointer = tool.code == 0;
        rows.append(Commands::row(
            tool.key, isPointer ? When::Design : When::Edit,
            [&ab, &design, &tool] {
                design.glCurrentTool = tool.code;
                design.glCurrentSubType = tool.subType;
                press(ab, tool.key);
            },
            isPointer ? Selection::Kept : Selection::Cleared));
    }
    return rows;
}
