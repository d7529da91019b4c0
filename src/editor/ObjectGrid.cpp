#include "editor/ObjectGrid.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "editor/PropertyEdit.h"
#include "editor/PropertyWindows.h"
#include "editor/SharedRow.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/CellDelegate.h"

using namespace Qt::StringLiterals;

namespace {
Sheet *sheetOf(QObject *target)
{
    auto *const sheet = qobject_cast<Sheet *>(target);
    return sheet || !target ? sheet : qobject_cast<Sheet *>(target->parent());
}
} // namespace

ObjectGrid::ObjectGrid(SheetWindows &sheets, QWidget *parent)
    : PropertyGrid(parent), m_sheets(sheets)
{
    setObjectName(u"LwProp"_s);
    connect(this, &PropertyGrid::edited, this, [this](const QString &name, const QVariant &value) {
        const Targets targets = m_targets; // A question may let others be chosen meanwhile.
        apply(targets, name, value);
    });
    connect(this, &PropertyGrid::refused, this, [] { tell(GetLangString(WrongEntry)); });
    connect(this, &PropertyGrid::buttonPressed, this, &ObjectGrid::openWindow);
}

void ObjectGrid::setProject(Project *project)
{
    if (m_project) {
        m_project->disconnect(this);
        m_project->settings()->disconnect(this);
    }
    m_project = project;
    m_targets.clear();
    connect(project, &Project::sheetAdded, this, &ObjectGrid::refreshSoon);
    connect(project, &Project::sheetRenamed, this, &ObjectGrid::refreshSoon);
    connect(project, &Project::sheetRemoved, this, [this](const Sheet *sheet) {
        if (sheet == m_sheet)
            m_targets.clear();
        refreshSoon();
    });
    connect(project->settings(), &ProjectSettings::edited, this, &ObjectGrid::refreshSoon);
    refresh();
}

void ObjectGrid::setTargets(const Targets &targets)
{
    if (std::ranges::equal(targets, m_targets))
        return;
    finishEditing();
    m_targets = targets;
    if (Sheet *const sheet = sheetOf(targets.value(0)); sheet != m_sheet)
        followSheet(sheet);
    refresh();
}

void ObjectGrid::followSheet(Sheet *sheet)
{
    if (m_sheet)
        m_sheet->disconnect(this);
    m_sheet = sheet;
    if (!sheet)
        return;
    connect(sheet, &Sheet::edited, this, &ObjectGrid::refreshSoon);
    connect(sheet, &Sheet::objectRemoved, this, [this](SheetObject *object) {
        m_targets.removeOne(object);
        refreshSoon();
    });
}

void ObjectGrid::refreshSoon()
{
    if (!std::exchange(m_isStale, true))
        QMetaObject::invokeMethod(this, &ObjectGrid::refresh, Qt::QueuedConnection);
}

void ObjectGrid::refresh()
{
    m_isStale = false;
    if (m_project)
        setRows(propertyList(m_targets, *m_project));
}

std::function<void(const QVariant &value)> ObjectGrid::currentEdit()
{
    const QList<QPointer<QObject>> shown(m_targets.begin(), m_targets.end());
    return [this, shown, name = currentRow()->key](const QVariant &value) {
        if (!shown.contains(nullptr))
            apply(Targets(shown.begin(), shown.end()), name, value);
    };
}

void ObjectGrid::apply(const Targets &targets, const QString &name, const QVariant &value)
{
    if (!editProperty(*m_project, targets, name, value))
        CellDelegate::refuse();
    if (name == "WhatsThisHelpID"_L1)
        m_sheets.followLayers();
    // What the objects refused goes back to the old value.
    refreshSoon();
    emit applied(name, targets);
}

void ObjectGrid::openWindow(const QString &name)
{
    const Targets takers = SharedRow(m_targets, name, *m_project).takers();
    const PropertyWindow open =
        takers.isEmpty() ? nullptr : propertyWindow(*propertyRow(*takers.first(), name));
    if (!open || !open(*m_project, takers, name, window()))
        return;
    refreshSoon();
    emit applied(name, takers);
}
