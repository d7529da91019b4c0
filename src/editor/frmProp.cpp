#include "editor/frmProp.h"

#include "common/Language.h"
#include "common/Program.h"
#include "editor/ObjectGrid.h"
#include "objects/ObjectKind.h"
#include "objects/drawing/SheetLine.h"
#include "objects/sound/Sorgente.h"
#include "project/Sheet.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "toolkit/Units.h"

#include <QScrollBar>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
/// Brings the beginning of an object near that of the view, where it isn't seen whole. A line only
/// counts by its beginning.
void reveal(QScrollBar &bar, int begin, int end)
{
    constexpr int margin = 16;
    const int seen = bar.value();
    if (begin < seen || end > seen + bar.pageStep())
        bar.setValue(begin - margin);
}

void reveal(const frmWork &window, const SheetObject &object)
{
    const bool isLine = qobject_cast<const SheetLine *>(&object);
    const QRectF area = object.bounds();
    reveal(*window.verticalScrollBar(), toPixels(area.top()),
        toPixels(isLine ? area.top() : area.bottom()));
    reveal(*window.horizontalScrollBar(), toPixels(area.left()),
        toPixels(isLine ? area.left() : area.right()));
}
} // namespace

frmProp::frmProp(SheetWindows &sheets, QWidget *parent)
    : QWidget(parent), m_sheets(sheets), cmbItemText(new QComboBox), LwProp(new ObjectGrid(sheets))
{
    setObjectName(u"frmProp"_s);
    cmbItemText->setObjectName(u"cmbItemText"_s);
    // Otherwise every entry would be measured.
    cmbItemText->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(2);
    layout->addWidget(cmbItemText);
    layout->addWidget(LwProp);

    connect(cmbItemText, &QComboBox::activated, this, &frmProp::pick);
    connect(LwProp, &PropertyGrid::currentRowChanged, this, &frmProp::currentRowChanged);
    connect(
        LwProp, &ObjectGrid::applied, this, [this](const QString &name, const Targets &targets) {
            if (name == "CUSTOMSOURCEMM"_L1)
                emit sourcesEdited(*qobject_cast<Sorgente *>(targets.first()));
        });
    connect(&sheets, &SheetWindows::sheetShown, this, &frmProp::showSheet);
    connect(&sheets.selection(), &SheetSelection::changed, this, &frmProp::followSelection);
    connect(&sheets, &SheetWindows::layersApplied, this, &frmProp::fillPickerSoon);
}

bool frmProp::isAtColour() const
{
    const PropertyModel::Row *const row = LwProp->currentRow();
    return row && row->editor == PropertyModel::Editor::Colour;
}

void frmProp::captureColour()
{
    if (isAtColour())
        m_sheets.design().pipette = [edit = LwProp->currentEdit()](
                                        const QColor &colour) { edit(fromColour(colour)); };
}

void frmProp::setProject(Project *project)
{
    LwProp->setProject(project);
    showSheet(m_sheets.current());
}

void frmProp::setLocked(bool locked)
{
    cmbItemText->setEnabled(!locked);
    LwProp->setReadOnly(locked);
}

void frmProp::showSheet(Sheet *sheet)
{
    if (m_sheet)
        m_sheet->disconnect(this);
    m_sheet = sheet;
    if (sheet) {
        connect(sheet, &Sheet::objectAdded, this, &frmProp::fillPickerSoon);
        connect(sheet, &Sheet::objectRemoved, this, &frmProp::fillPickerSoon);
    }
    followSelection();
    fillPicker();
}

void frmProp::fillPickerSoon()
{
    if (!std::exchange(m_isStale, true))
        QMetaObject::invokeMethod(this, &frmProp::fillPicker, Qt::QueuedConnection);
}

void frmProp::fillPicker()
{
    m_isStale = false;
    m_entries = m_sheet ? m_sheet->objects() : QList<SheetObject *>();
    m_entries.removeIf([](const SheetObject *object) { return !object->Visible(); });
    std::sort(m_entries.begin(), m_entries.end(), [](const auto *a, const auto *b) {
        return std::pair(&a->kind(), a->Index) < std::pair(&b->kind(), b->Index);
    });
    m_entries.prepend(nullptr);
    QStringList names;
    m_places.clear();
    for (const SheetObject *object : std::as_const(m_entries)) {
        m_places.insert(object, int(names.size()));
        names.append(object ? object->numberedName() : GetLangString(198));
    }
    cmbItemText->clear();
    cmbItemText->addItems(names);
    showInPicker();
}

void frmProp::showInPicker()
{
    const Targets &targets = LwProp->targets();
    const QObject *const shown = targets.value(0) == m_sheet ? nullptr : targets.value(0);
    cmbItemText->setPlaceholderText(u"(%1)"_s.arg(targets.size()));
    cmbItemText->setCurrentIndex(targets.size() > 1 ? -1 : m_places.value(shown, -1));
}

void frmProp::pick(int entry)
{
    m_sheets.design().pipette = nullptr;
    if (SheetObject *const object = m_entries.value(entry))
        showObject(object);
    else
        m_sheets.selection().clear();
}

void frmProp::showObject(SheetObject *object)
{
    m_sheets.selection().select(object);
    reveal(*m_sheets.currentWindow(), *object);
}

void frmProp::choose(const SheetObject &object)
{
    if (!cmbItemText->isEnabled() || !Program::mode().isDesign())
        return;
    Sheet *const sheet = qobject_cast<Sheet *>(object.parent());
    SheetObject *const found = sheet->object(object.kind(), object.Index);
    m_sheets.showSheet(sheet);
    if (!found->Visible())
        m_sheets.showLayerOf(found);
    showObject(found);
    // In the tree Delete means the whole sheet.
    if (!isAncestorOf(m_sheets.window()->focusWidget()))
        m_sheets.currentWindow()->setFocus();
}

void frmProp::followSelection()
{
    const SheetSelection &selection = m_sheets.selection();
    Targets targets;
    for (SheetObject *object : selection.objects() + selection.hidden())
        targets.insert(object == selection.current() ? 0 : targets.size(), object);
    if (targets.isEmpty() && selection.sheet())
        targets.append(selection.sheet());
    LwProp->setTargets(targets);
    showInPicker();
}
