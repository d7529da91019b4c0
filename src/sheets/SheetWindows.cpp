#include "sheets/SheetWindows.h"

#include "common/OtherPrograms.h"
#include "common/Program.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectView.h"
#include "objects/drawing/LinkedDrawing.h"
#include "project/Project.h"
#include "sheets/frmWork.h"

#include <QScrollBar>

/// A drag that ends with the window still needs the selection.
SheetWindows::~SheetWindows()
{
    qDeleteAll(windows());
}

void SheetWindows::setProject(Project *project)
{
    m_design.setSheet(nullptr);
    qDeleteAll(windows());
    if (m_project) {
        m_project->disconnect(this);
        m_project->settings()->disconnect(this);
        m_project->layers()->disconnect(this);
    }
    m_project = project;
    connect(project, &Project::sheetRemoved, this, &SheetWindows::removeSheet);
    connect(project, &Project::sheetAdded, this, &SheetWindows::followSheet);
    for (const Sheet *sheet : project->sheets())
        followSheet(sheet);
    connect(project->settings(), &ProjectSettings::edited, this, [this] {
        for (frmWork *window : windows())
            window->setSheetSize(sheetSize());
    });
    connect(project->layers(), &Layers::chosen, this, &SheetWindows::ApplyLayerVisibility);
    connect(&Program::mode(), &ProgramMode::changed, this, &SheetWindows::followMode,
        Qt::UniqueConnection);
    ApplyLayerVisibility();
    if (!showHomeSheet())
        showSheet(project->sheets().value(0));
}

QList<frmWork *> SheetWindows::windows() const
{
    return findChildren<frmWork *>(Qt::FindDirectChildrenOnly);
}

frmWork *SheetWindows::currentWindow() const
{
    return qobject_cast<frmWork *>(currentWidget());
}

Sheet *SheetWindows::current() const
{
    const frmWork *window = currentWindow();
    return window ? &window->sheet() : nullptr;
}

frmWork *SheetWindows::windowOf(const Sheet *sheet) const
{
    const QList<frmWork *> all = windows();
    const auto found = std::find_if(
        all.begin(), all.end(), [sheet](const frmWork *w) { return &w->sheet() == sheet; });
    return found == all.end() ? nullptr : *found;
}

frmWork *SheetWindows::makeWindow(Sheet *sheet)
{
    auto *window = new frmWork(*sheet, m_design, this);
    window->setSheetSize(sheetSize());
    connect(window, &frmWork::NoteRunActivity, this, &SheetWindows::NoteRunActivity);
    connect(window, &frmWork::objectClicked, this, &SheetWindows::objectClicked);
    connect(window, &frmWork::objectClicked, this, &SheetWindows::NoteRunActivity);
    connect(window, &frmWork::objectPressed, this, &SheetWindows::objectPressed);
    connect(window, &frmWork::objectReleased, this, &SheetWindows::objectReleased);
    connect(window, &frmWork::objectHovered, this, &SheetWindows::objectHovered);
    addWidget(window);
    return window;
}

QSize SheetWindows::sheetSize() const
{
    return {m_project->settings()->prj_w, m_project->settings()->prj_h};
}

void SheetWindows::showSheet(Sheet *sheet)
{
    if (!sheet || sheet == current())
        return;
    frmWork *window = windowOf(sheet);
    setCurrentWidget(window ? window : makeWindow(sheet));
    m_design.setSheet(sheet);
    emit sheetShown(sheet);
}

void SheetWindows::removeSheet(const Sheet *sheet)
{
    // Else the stack would turn to another window by itself, and nobody would know.
    if (current() == sheet)
        showSheet(m_project->sheets().value(0));
    delete windowOf(sheet);
}

bool SheetWindows::showHomeSheet()
{
    Sheet *home = m_project->sheetNamed(m_project->settings()->fogliodefault);
    showSheet(home);
    return home;
}

void SheetWindows::step(int sheets)
{
    const QList<Sheet *> &all = m_project->sheets();
    const qsizetype count = all.size();
    if (count > 0)
        showSheet(all[((all.indexOf(current()) + sheets) % count + count) % count]);
}

void SheetWindows::followLink(const LinkedDrawing &drawing)
{
    const QList<Sheet *> &sheets = m_project->sheets();
    switch (drawing.LinkType) {
    case LinkedDrawing::NextSheet:
        return step(1);
    case LinkedDrawing::PreviousSheet:
        return step(-1);
    case LinkedDrawing::HomeSheet:
        showHomeSheet();
        return;
    case LinkedDrawing::LastSheet:
        return showSheet(sheets.last());
    case LinkedDrawing::FirstSheet:
        return showSheet(sheets.first());
    case LinkedDrawing::OneSheet:
        return showSheet(m_project->sheet(drawing.LinkSheet()));
    case LinkedDrawing::WebPage:
        return OpenUrlInBrowser(drawing.LinkAddress);
    case LinkedDrawing::StartSlideshow:
    case LinkedDrawing::StopSlideshow:
        emit presentationRequested(drawing.LinkType == LinkedDrawing::StartSlideshow);
        return;
    case LinkedDrawing::Program:
        RunProjectProgram(drawing.LinkAddress);
        return;
    }
}

void SheetWindows::followMode()
{
    if (Program::mode().isDesign())
        m_project->layers()->endRun();
    ApplyLayerVisibility();
}

void SheetWindows::followSheet(const Sheet *sheet)
{
    connect(sheet, &Sheet::objectAdded, this, &SheetWindows::showLayerOf);
}

void SheetWindows::showLayerOf(SheetObject *object)
{
    Layers &layers = *m_project->layers();
    if (Program::mode().isDesign() && !layers.isVisible(object->WhatsThisHelpID))
        layers.setVisible(object->WhatsThisHelpID, true);
    object->setVisible(isSeen(*object));
}

bool SheetWindows::isSeen(const SheetObject &object) const
{
    const bool isDesign = Program::mode().isDesign();
    const auto *device = qobject_cast<const DeviceObject *>(&object);
    const bool isHidden = !isDesign && device && device->InvisibleRunTime;
    return !isHidden
        && (m_project->layers()->isVisible(object.WhatsThisHelpID)
            || (isDesign && object.kind().shownInDesign));
}

void SheetWindows::ApplyLayerVisibility()
{
    selection().clear();
    followLayers();
}

void SheetWindows::followLayers()
{
    for (SheetObject *object : m_project->objects())
        object->setVisible(isSeen(*object));
    selection().followLayers();
    if (Program::mode().isDesign())
        emit m_design.pointerWanted();
    emit layersApplied();
}

void SheetWindows::scrollBack()
{
    for (const frmWork *window : windows()) {
        window->horizontalScrollBar()->setValue(0);
        window->verticalScrollBar()->setValue(0);
    }
}

void SheetWindows::FlashAlarms(bool phase)
{
    for (frmWork *window : windows())
        window->FlashAlarms(phase);
}
