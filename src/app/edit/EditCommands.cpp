#include "app/edit/EditCommands.h"

#include "app/MDIForm1.h"
#include "app/project/frmWait.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "editor/import/DeviceImport.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "project/Project.h"
#include "sheets/AlignSelection.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmLayer.h"
#include "sheets/frmWork.h"
#include "toolkit/PropertyGrid.h"

#include <QApplication>

using namespace Qt::StringLiterals;

namespace {
constexpr int MayDelete = 307; // A text for the user.

ObjectClipboard::Progress progressOf(frmWait &wait)
{
    return [&wait](int done, int count) { wait.progress({}, done, count); };
}
} // namespace

EditCommands::EditCommands(MDIForm1 &window)
    : QObject(&window), m_window(window), m_design(window.sheetWindows().design()),
      m_selection(m_design.selection)
{
    connect(&m_design, &SheetDesign::pointerWanted, this,
        [&window] { window.commands.ab_ToolClick(window.ab.Tools(u"btPuntatore"_s)); });
    connect(&m_design, &SheetDesign::propertiesWanted, this,
        [&window] { window.ab.Bands(u"BandToolProp"_s).setVisible(true); });
    connect(&m_design, &SheetDesign::mouseMoved, this, [&window](const QPoint &place) {
        const Band status = window.ab.Bands(u"Band13"_s);
        status.Tools(u"x"_s).setCaption("X="_L1 + QString::number(place.x()));
        status.Tools(u"y"_s).setCaption("Y="_L1 + QString::number(place.y()));
    });
    connect(&m_design, &SheetDesign::devicesDropped, this,
        [&window](const QString &path, const QPointF &place) {
            const frmWork &sheet = *window.sheetWindows().currentWindow();
            const QString message =
                DropConfigElements(path, sheet.sheet(), sheet.geometry(), place);
            if (!message.isEmpty())
                tell(message);
        });
}

QList<Commands::Row> EditCommands::rows()
{
    return arrangingRows()
        + QList<Commands::Row>{
            {u"btCopia"_s, When::Design, [this](const Tool &) { return copy(); }},
            {u"btTaglia"_s, When::Edit, [this](const Tool &) { return CutSelection(); }},
            Commands::row(u"btPaste"_s, When::Edit, [this] { PasteClipboard(); }),
            {u"btDel"_s, When::Edit, [this](const Tool &) { return DeleteSelection(); }},
            Commands::row(
                u"btInFront"_s, When::Edit, [this] { stack(&Sheet::bringToFront); },
                Selection::Kept),
            Commands::row(
                u"btBotton"_s, When::Edit, [this] { stack(&Sheet::sendToBack); }, Selection::Kept),
            Commands::row(
                u"btLayer"_s, When::Design, [this] { showLayers(); }, Selection::Kept),
        };
}

QList<Commands::Row> EditCommands::arrangingRows()
{
    struct Arranging
    {
        QString key;
        Alignment how;
        Qt::Orientations axes;
    };
    const Arranging all[] = {
        {u"btAllSinistra"_s, Alignment::Near, Qt::Horizontal},
        {u"btAllDestra"_s, Alignment::Far, Qt::Horizontal},
        {u"btAllOrizz"_s, Alignment::Middle, Qt::Horizontal},
        {u"btAllTop"_s, Alignment::Near, Qt::Vertical},
        {u"btAllBotton"_s, Alignment::Far, Qt::Vertical},
        {u"btAllVerticale"_s, Alignment::Middle, Qt::Vertical},
        {u"btCentraOrizz"_s, Alignment::Centre, Qt::Horizontal},
        {u"btCentraVert"_s, Alignment::Centre, Qt::Vertical},
        {u"btridLarghezza"_s, Alignment::Extent, Qt::Horizontal},
        {u"btRidAltezza"_s, Alignment::Extent, Qt::Vertical},
        {u"btRidAll"_s, Alignment::Extent, Qt::Horizontal | Qt::Vertical},
    };
    QList<Commands::Row> rows;
    for (const auto &[key, how, axes] : all) {
        rows.append({key, When::Edit, [this, how, axes](const Tool &) {
                         if (m_selection.current()) {
                             const frmWork &window = *m_window.sheetWindows().currentWindow();
                             AlignSelection(m_selection.objects(), *m_selection.current(), how,
                                 axes, window.visiblePart(), window.geometry());
                         }
                         return Selection::Kept;
                     }});
    }
    return rows;
}

/// From the bottom up, and the current object last.
void EditCommands::stack(void (Sheet::*move)(const QList<SheetObject *> &))
{
    SheetObject *const current = m_selection.current();
    if (!current)
        return;
    QList<SheetObject *> objects;
    for (SheetObject *object : m_selection.sheet()->objects()) {
        if (object != current && m_selection.contains(object))
            objects.prepend(object);
    }
    (m_selection.sheet()->*move)(objects << current);
}

/// An object can be copied as soon as it is described. The value that was typed last is copied as
/// text, for other cells.
Selection EditCommands::copy()
{
    if (const auto *const grid = qobject_cast<PropertyGrid *>(QApplication::focusWidget()))
        grid->copyValue();
    if (!CopySelection())
        return Selection::Kept;
    enterSheet(); // It is pasted there.
    return Selection::Cleared;
}

/// Gives the keyboard to the sheet, also from a pane that floats.
frmWork &EditCommands::enterSheet()
{
    frmWork &view = *m_window.sheetWindows().currentWindow();
    m_window.activateWindow();
    view.setFocus();
    return view;
}

bool EditCommands::CopySelection()
{
    const QList<SheetObject *> &objects = m_selection.objects();
    if (objects.isEmpty())
        return false;
    QString failure;
    {
        frmWait wait(GetLangString(1364), &m_window, frmWait::Long);
        failure =
            m_clipboard.copy(*m_window.project(), *m_selection.sheet(), objects, progressOf(wait));
    }
    if (!failure.isEmpty()) {
        tell(failure, MsgError);
        return false;
    }
    m_design.pasteAnchor = {};
    return true;
}

Selection EditCommands::CutSelection()
{
    if (!CopySelection())
        return Selection::Kept;
    removeSelection(1364);
    return Selection::Cleared;
}

void EditCommands::PasteClipboard()
{
    if (m_clipboard.isEmpty() || !m_selection.sheet())
        return;
    Sheet &sheet = *m_selection.sheet();
    // In the tree, where the sheet was chosen, Delete means all of it.
    const frmWork &view = enterSheet();
    const SheetGeometry geometry = view.geometry();
    const QPointF corner =
        m_design.pasteAnchor.next(geometry.snap(view.visiblePart().topLeft()), geometry.step());
    ObjectClipboard::Pasted pasted;
    {
        frmWait wait(GetLangString(1365), &m_window, frmWait::Long);
        pasted = m_clipboard.paste(*m_window.project(), sheet, corner, progressOf(wait));
    }
    if (!pasted.failure.isEmpty())
        return tell(pasted.failure, MsgError);
    if (const QList<IrModel> models = ModelsOf(pasted.objects); !models.isEmpty())
        IrModelLibrary().MergeIrSplitModels(models);
    if (pasted.full)
        m_design.GestErrorInsert(sheet, *pasted.full);
}

Selection EditCommands::DeleteSelection()
{
    if (m_selection.objects().isEmpty() || !ask(GetLangString(MayDelete)))
        return Selection::Kept;
    removeSelection(1366);
    return Selection::Cleared;
}

void EditCommands::removeSelection(int text)
{
    const QList<SheetObject *> objects = m_selection.objects();
    Sheet &sheet = *m_selection.sheet();
    m_selection.clear();
    frmWait wait(GetLangString(text), &m_window, frmWait::Long);
    for (qsizetype i = 0; i < objects.size(); ++i) {
        wait.progress({}, int(i), int(objects.size()));
        sheet.remove(objects[i]);
    }
}

void EditCommands::showLayers()
{
    frmLayer(*m_window.project()->layers(), &m_window).exec();
}
