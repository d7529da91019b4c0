#pragma once

#include "sheets/SheetDesign.h"

#include <QStackedWidget>

class LinkedDrawing;
class ObjectView;
class Project;
class frmWork;

/// The windows of the open project's sheets. It shows one of them; each is made when it is first
/// shown, so that a large project opens at once.
class SheetWindows : public QStackedWidget
{
    Q_OBJECT

public:
    using QStackedWidget::QStackedWidget;
    ~SheetWindows() override;

    /// Follows a project, which must live as long, and shows its home sheet, else its first one.
    void setProject(Project *project);

    SheetSelection &selection() { return m_design.selection; }
    SheetDesign &design() { return m_design; }

    /// The sheet that is shown; null in a project without sheets.
    Sheet *current() const;
    /// Its window, or null.
    frmWork *currentWindow() const;
    void showSheet(Sheet *sheet);
    /// Shows the project's main sheet; false when there is none.
    bool showHomeSheet();
    /// Shows the next sheet or, with -1, the one before; after the last comes the first.
    void step(int sheets);
    /// Does what a label, shape or picture is linked to.
    void followLink(const LinkedDrawing &drawing);

    /// Shows or hides every object as its layer says, and outside design the object itself. Nothing
    /// is chosen after it.
    void ApplyLayerVisibility();
    /// The same when objects were given another layer: what can still be seen stays chosen.
    void followLayers();
    /// What the installer adds or looks for is seen: in design mode its layer is shown if need be.
    void showLayerOf(SheetObject *object);
    /// Scrolls every sheet to its top left corner.
    void scrollBack();
    /// Lets the objects in alarm flash, see frmWork.
    void FlashAlarms(bool phase);

signals:
    void sheetShown(Sheet *sheet);
    /// Other objects are seen now.
    void layersApplied();
    void NoteRunActivity();
    /// In run mode a link starts or ends the presentation of one sheet after the other.
    void presentationRequested(bool on);
    /// In run mode, after the object has sent its frames.
    void objectClicked(SheetObject *object);
    // The same as of frmWork.
    void objectPressed(ObjectView *view, const QPointF &at);
    void objectReleased();
    void objectHovered(ObjectView *view, const QPointF &at);

private:
    QList<frmWork *> windows() const;
    frmWork *windowOf(const Sheet *sheet) const;
    frmWork *makeWindow(Sheet *sheet);
    void removeSheet(const Sheet *sheet);
    QSize sheetSize() const;
    void followMode();
    void followSheet(const Sheet *sheet);
    bool isSeen(const SheetObject &object) const;

    Project *m_project = nullptr;
    SheetDesign m_design;
};
