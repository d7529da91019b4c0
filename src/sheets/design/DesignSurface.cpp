#include "sheets/design/DesignSurface.h"

#include "objects/ObjectView.h"
#include "objects/StatePicture.h"
#include "objects/drawing/SheetLabel.h"
#include "project/Sheet.h"
#include "sheets/SheetDesign.h"
#include "sheets/design/BandGesture.h"
#include "sheets/design/GridDots.h"
#include "sheets/design/InsertGesture.h"
#include "sheets/design/LabelEditor.h"
#include "sheets/design/MoveGesture.h"
#include "sheets/design/OutlinePainter.h"
#include "sheets/design/ResizeGesture.h"
#include "toolkit/Members.h"
#include "toolkit/PlainToolTip.h"

#include <QFileInfo>
#include <QHelpEvent>
#include <QMimeData>
#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>

using namespace Qt::StringLiterals;

namespace {
constexpr int DragInterval = 50;

/// Shift, Ctrl or neither: more of them at once have no meaning.
Qt::KeyboardModifiers oneKey(Qt::KeyboardModifiers keys)
{
    keys &= Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier;
    return keys == Qt::ShiftModifier || keys == Qt::ControlModifier ? keys : Qt::NoModifier;
}

QPointF toTwips(const QPoint &pixels)
{
    return QPointF(pixels) * TwipsPerPixel;
}

/// Some devices have a size of their own, unless the installer chose otherwise.
bool isSizeable(const SheetObject &object)
{
    return object.kind().freelySized
        || GetProp(&object, u"TipoIMM").value_or(0).toInt() == StatePicture::Free;
}

} // namespace

DesignSurface::DesignSurface(SheetDesign &design, QWidget &objects, QWidget *parent)
    : QWidget(parent), m_design(design), m_objects(objects)
{
    setObjectName(u"DesignSurface"_s);
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
    setAcceptDrops(true);
    connect(&design.selection, &SheetSelection::changed, this, [this] {
        drop();
        showMarks();
    });
    connect(&m_drag, &Timer::timeout, this, [this] {
        if (m_gesture)
            emit dragged(mapFromGlobal(m_mouse), m_mouse - m_mousePress);
        else
            m_drag.stop();
    });
}

DesignSurface::~DesignSurface() = default;

SheetGeometry DesignSurface::geometry() const
{
    return SheetGeometry(size());
}

SheetObject *DesignSurface::objectAt(const QPointF &place) const
{
    if (!geometry().area().contains(place))
        return nullptr; // What sticks out isn't seen there.
    const QList<SheetObject *> &objects = m_design.selection.sheet()->objects();
    const auto found = std::find_if(objects.begin(), objects.end(), [&](const SheetObject *object) {
        return object->Visible() && Outline::of(*object).isHit(place);
    });
    return found == objects.end() ? nullptr : *found;
}

int DesignSurface::handleAt(const QPoint &pixels) const
{
    const SheetSelection &selection = m_design.selection;
    return selection.objects().size() == 1
        ? OutlinePainter::handleAt(Outline::of(*selection.current()), pixels)
        : -1;
}

/// The first row that fits decides.
std::unique_ptr<DesignGesture> DesignSurface::begin(
    const QPoint &pixels, Qt::KeyboardModifiers keys)
{
    SheetSelection &selection = m_design.selection;
    const QPointF place = toTwips(pixels);
    const bool isOnSheet = rect().contains(pixels);
    if (m_design.glDesignLocked)
        return {};
    if (m_design.pipette) {
        if (isOnSheet)
            std::exchange(m_design.pipette, nullptr)(colourAt(pixels));
        return {};
    }
    if (m_design.glCurrentTool != 0)
        return isOnSheet ? beginInsertion(place) : nullptr;
    if (const int handle = handleAt(pixels); handle >= 0) {
        SheetObject &object = *selection.current();
        if (!isSizeable(object))
            return {};
        return std::make_unique<ResizeGesture>(object, handle, geometry(), place, keys);
    }
    if (keys == Qt::ShiftModifier)
        return {};
    if (SheetObject *object = objectAt(place)) {
        m_isClick = true;
        if (keys == Qt::ControlModifier) {
            selection.toggle({object});
            return {};
        }
        if (!selection.contains(object))
            selection.select(object);
        return std::make_unique<MoveGesture>(selection, geometry(), place);
    }
    if (isOnSheet)
        m_design.pasteAnchor = {geometry().snap(place)};
    if (keys == Qt::NoModifier)
        selection.clear();
    return std::make_unique<BandGesture>(selection, geometry(), place, keys == Qt::ControlModifier);
}

std::unique_ptr<DesignGesture> DesignSurface::beginInsertion(const QPointF &place)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (kind.insertion.code != m_design.glCurrentTool)
            continue;
        const Sheet &sheet = *m_design.selection.sheet();
        if (sheet.isFull(kind)) {
            m_design.GestErrorInsert(sheet, kind);
            return {};
        }
        const QList<ObjectKind::Tool> &tools = kind.insertion.tools;
        const auto tool = std::find_if(tools.begin(), tools.end(),
            [this](const auto &tool) { return tool.subtype == m_design.glCurrentSubType; });
        return std::make_unique<InsertGesture>(
            m_design, kind, tool == tools.end() ? tools.first() : *tool, geometry(), place);
    }
    return {};
}

QColor DesignSurface::colourAt(const QPoint &pixels) const
{
    const bool isDot = GridDots::isDot(pixels);
    const QPoint place = pixels + QPoint(isDot, 0);
    return m_objects.grab({place, QSize(1, 1)}).toImage().pixelColor(0, 0);
}

QColor DesignSurface::groundOf(SheetLabel &label) const
{
    if (label.BackStyle == 1)
        return toColour(label.BackColor);
    label.setVisible(false); // Its letters lie there.
    const QImage below = m_objects.grab(::toPixels(label.bounds()) & m_objects.rect()).toImage();
    label.setVisible(true);
    // A wall of the plan may run through it.
    QHash<QRgb, int> counts;
    std::pair<int, QRgb> most;
    for (int y = 0; y < below.height(); ++y) {
        for (int x = 0; x < below.width(); ++x)
            most = std::max(most, {++counts[below.pixel(x, y)], below.pixel(x, y)});
    }
    return most.second;
}

void DesignSurface::mousePressEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton)
        return;
    setFocus();
    drop();
    m_isClick = m_isDoubleClick = false;
    m_press = event->position().toPoint();
    m_mouse = m_mousePress = event->globalPosition().toPoint();
    // What begin() chooses must not end the gesture that it begins.
    auto gesture = begin(m_press, oneKey(event->modifiers()));
    m_gesture = std::move(gesture);
    m_drag.start(DragInterval);
    showPointer(m_press);
}

void DesignSurface::mouseMoveEvent(QMouseEvent *event)
{
    const QPoint pixels = event->position().toPoint();
    // Behind a message the release never arrives.
    if (m_gesture && !(event->buttons() & Qt::LeftButton))
        drop();
    if (m_gesture) {
        if (m_snapshot.isNull())
            takeSnapshot();
        m_mouse = event->globalPosition().toPoint();
        m_keys = oneKey(event->modifiers());
        followMouse();
    }
    showPointer(pixels);
    showGuides(pixels);
}

void DesignSurface::followMouse()
{
    const QPoint place = mapFromGlobal(m_mouse);
    m_gesture->follow(toTwips(place), m_keys);
    if (!geometry().snap(toTwips(place - m_press)).isNull())
        m_isClick = false;
    update();
}

void DesignSurface::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton)
        return;
    // What it changes must not end it.
    if (const auto gesture = std::move(m_gesture)) {
        gesture->finish();
        showObjects();
    }
    if (SheetObject *clicked = m_isClick ? objectAt(toTwips(m_press)) : nullptr)
        click(*clicked);
    showPointer(event->position().toPoint());
}

/// Its second press may as well begin a drag: what it means shows at the release.
void DesignSurface::mouseDoubleClickEvent(QMouseEvent *event)
{
    mousePressEvent(event);
    m_isDoubleClick = true;
}

void DesignSurface::click(SheetObject &object)
{
    if (m_isDoubleClick || !qobject_cast<const Drawing *>(&object))
        emit m_design.propertiesWanted();
    auto *const label = qobject_cast<SheetLabel *>(&object);
    if (!m_isDoubleClick || !label)
        return;
    auto *const editor = new LabelEditor(*label, groundOf(*label), this);
    // A command that takes the label out of the selection ends the writing too.
    connect(&m_design.selection, &SheetSelection::changed, editor, &LabelEditor::finish);
}

void DesignSurface::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Escape)
        return QWidget::keyPressEvent(event);
    drop();
    emit m_design.pointerWanted();
}

/// The document of the devices that are dragged: "x,path", where the first field means nothing.
static QString draggedDocument(const QMimeData &data)
{
    const QStringList fields = data.text().split(u',');
    return fields.size() == 2 && QFileInfo(fields[1]).isFile() ? fields[1] : QString();
}

void DesignSurface::dragEnterEvent(QDragEnterEvent *event)
{
    const bool isFree = !m_design.glDesignLocked && !m_design.pipette;
    if (isFree && !draggedDocument(*event->mimeData()).isEmpty())
        event->acceptProposedAction();
}

void DesignSurface::dropEvent(QDropEvent *event)
{
    event->acceptProposedAction();
    emit m_design.devicesDropped(
        draggedDocument(*event->mimeData()), event->position() * TwipsPerPixel);
}

void DesignSurface::leaveEvent(QEvent *)
{
    showGuides({});
}

bool DesignSurface::event(QEvent *event)
{
    if (event->type() == QEvent::ToolTip) {
        const auto *help = static_cast<QHelpEvent *>(event);
        const SheetObject *object = objectAt(toTwips(help->pos()));
        QToolTip::showText(help->globalPos(), object ? plainToolTip(object->toolTip()) : QString());
        return true;
    }
    // From then on the mouse's release never arrives.
    if (event->type() == QEvent::WindowBlocked || event->type() == QEvent::Hide) {
        drop();
        m_guides.reset();
    }
    return QWidget::event(event);
}

void DesignSurface::showMarksSoon()
{
    if (!std::exchange(m_isStale, true))
        QMetaObject::invokeMethod(this, &DesignSurface::showMarks, Qt::QueuedConnection);
}

/// Paints only where the marks were and will be: below lies the whole sheet.
void DesignSurface::showMarks()
{
    m_isStale = false;
    QRectF marked;
    for (const Outline &outline : m_design.selection.outlines())
        marked |= outline.bounds();
    constexpr int margin = OutlinePainter::HandleSide;
    const QRect place = ::toPixels(marked).adjusted(-margin, -margin, margin, margin);
    for (const QRect &area : {std::exchange(m_marked, place), place})
        update(area);
}

void DesignSurface::drop()
{
    if (!m_gesture)
        return;
    m_gesture.reset();
    showObjects();
}

void DesignSurface::showObjects()
{
    if (m_snapshot.isNull())
        return showMarks();
    m_snapshot = {};
    setAttribute(Qt::WA_OpaquePaintEvent, false);
    update();
}

void DesignSurface::takeSnapshot()
{
    QRect seen = visibleRegion().boundingRect();
    // At 125 % each fourth place is a whole pixel of the screen. From any other all would jump.
    const QPoint corner = mapTo(window(), seen.topLeft());
    seen.adjust(-(corner.x() % 4), -(corner.y() % 4), 0, 0);
    m_snapshotPlace = seen.topLeft();
    m_snapshot = m_objects.grab(seen);
    setAttribute(Qt::WA_OpaquePaintEvent);
}

void DesignSurface::followScrolling()
{
    m_design.pasteAnchor.VoltePaste = 0;
    if (m_snapshot.isNull())
        return;
    takeSnapshot();
    if (!m_gesture)
        return;
    followMouse();
    showGuides(mapFromGlobal(m_mouse));
}

void DesignSurface::showGuides(const std::optional<QPoint> &pixels)
{
    std::optional<QPoint> guides;
    if (pixels && !m_design.pipette) {
        const QPointF place = geometry().snap(toTwips(*pixels));
        guides = QPoint(toPixels(place.x()), toPixels(place.y()));
        emit m_design.mouseMoved(*guides);
    }
    // On a scaled screen a line covers a part of the pixel beside it too.
    for (const auto &old : {std::exchange(m_guides, guides), guides}) {
        if (old)
            update(QRegion(old->x() - 1, 0, 3, height()) + QRegion(0, old->y() - 1, width(), 3));
    }
}

void DesignSurface::showPointer(const QPoint &pixels)
{
    if (m_design.glDesignLocked)
        return setCursor(Qt::ArrowCursor);
    if (m_design.pipette)
        return setCursor(Qt::CrossCursor);
    if (m_design.glCurrentTool != 0)
        return setCursor(Qt::BlankCursor); // The guides show the place.
    if (m_gesture)
        return;
    const int handle = handleAt(pixels);
    if (handle < 0)
        return setCursor(objectAt(toTwips(pixels)) ? Qt::SizeAllCursor : Qt::ArrowCursor);
    const bool isFalling = handle == 0 || handle == 3;
    setCursor(!isSizeable(*m_design.selection.current()) ? Qt::ArrowCursor
            : isFalling                                  ? Qt::SizeFDiagCursor
                                                         : Qt::SizeBDiagCursor);
}

void DesignSurface::paintUnseen(QPainter &painter) const
{
    const Sheet *const sheet = m_design.selection.sheet();
    for (const SheetObject *object : sheet ? sheet->objects() : QList<SheetObject *>()) {
        const auto *const drawing = qobject_cast<const Drawing *>(object);
        if (!drawing || !drawing->Visible() || !drawing->isUnseen(sheet->BackColor))
            continue;
        const QRect frame = ::toPixels(drawing->bounds()).adjusted(0, 0, -1, -1);
        painter.setPen(Qt::white);
        painter.drawRect(frame);
        painter.setPen(QPen(Qt::darkGray, 1, Qt::DashLine));
        painter.drawRect(frame);
    }
}

void DesignSurface::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    if (!m_snapshot.isNull())
        painter.drawPixmap(m_snapshotPlace, m_snapshot);
    if (!isEnabled())
        return;
    paintUnseen(painter);
    if (m_guides) {
        painter.setPen(Qt::blue);
        painter.drawLine(m_guides->x(), 0, m_guides->x(), height());
        painter.drawLine(0, m_guides->y(), width(), m_guides->y());
    }
    if (m_gesture)
        return m_gesture->paint(painter);
    const QList<Outline> outlines = m_design.selection.outlines();
    OutlinePainter::paint(painter, outlines);
    if (outlines.size() == 1)
        OutlinePainter::paintHandles(painter, outlines.first());
}
