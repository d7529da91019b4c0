#include "sheets/frmWork.h"

#include "common/Program.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectView.h"
#include "project/Sheet.h"
#include "sheets/SheetBackground.h"
#include "sheets/design/DesignSurface.h"
#include "sheets/design/GridDots.h"
#include "toolkit/Units.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>

using namespace Qt::StringLiterals;

namespace {
/// A frame that lies close round a view and lets the mouse through.
QWidget *makeAlarmFrame(const ObjectView &view)
{
    constexpr int width = 2;
    const QRect inner = view.geometry();
    const QRect outer = inner.adjusted(-width, -width, width, width);
    auto *frame = new QWidget(view.parentWidget());
    frame->setAttribute(Qt::WA_TransparentForMouseEvents);
    frame->setGeometry(outer);
    frame->setMask(QRegion(frame->rect()) - inner.translated(-outer.topLeft()));
    frame->setPalette(QPalette(Qt::red));
    frame->setAutoFillBackground(true);
    frame->show();
    return frame;
}
} // namespace

frmWork::frmWork(Sheet &sheet, SheetDesign &design, QWidget *parent)
    : QScrollArea(parent), m_sheet(sheet)
{
    setFrameShape(QFrame::NoFrame);
    horizontalScrollBar()->setObjectName(u"HScroll"_s);
    verticalScrollBar()->setObjectName(u"VScroll"_s);

    setWidget(new QWidget);
    m_pctWork = new QWidget(widget());
    m_imgBack = new SheetBackground(m_pctWork);
    m_grid = new GridDots(m_pctWork);
    m_surface = new DesignSurface(design, *m_pctWork, widget());
    m_pctWork->setObjectName(u"pctWork"_s);
    m_pctWork->setAutoFillBackground(true);
    m_pctWork->setBackgroundRole(QPalette::Window);
    m_imgBack->setObjectName(u"imgBack"_s);
    showBackground();

    const QList<SheetObject *> &objects = sheet.objects();
    std::for_each(objects.rbegin(), objects.rend(), [this](SheetObject *o) { addView(o); });
    followMode();

    connect(&sheet, &Sheet::edited, this, &frmWork::showBackground);
    connect(&sheet, &Sheet::edited, m_surface, &DesignSurface::showMarksSoon);
    connect(&Program::mode(), &ProgramMode::changed, this, &frmWork::followMode);
    connect(&sheet, &Sheet::objectAdded, this, &frmWork::addView);
    connect(&sheet, &Sheet::objectRemoved, this,
        [this](const SheetObject *object) { delete m_views.take(object); });
    connect(&sheet, &Sheet::orderChanged, this, &frmWork::stackViews);
    connect(m_surface, &DesignSurface::dragged, this, &frmWork::scrollWithDrag);
    for (const QScrollBar *bar : {horizontalScrollBar(), verticalScrollBar()})
        connect(bar, &QScrollBar::valueChanged, m_surface, &DesignSurface::followScrolling);
}

void frmWork::setSheetSize(const QSize &pixels)
{
    widget()->setFixedSize(pixels);
    m_pctWork->resize(pixels);
    m_imgBack->resize(pixels);
    m_grid->resize(pixels);
    m_surface->resize(pixels);
}

void frmWork::MakeGrid()
{
    m_grid->update();
}

QRectF frmWork::visiblePart() const
{
    return toTwips(QRect(-widget()->pos(), viewport()->size()) & widget()->rect());
}

void frmWork::showBackground()
{
    QPalette colours;
    colours.setColor(QPalette::Window, toColour(m_sheet.BackColor));
    m_pctWork->setPalette(colours);
    viewport()->setPalette(colours);
    m_imgBack->setPicture(m_sheet.Picture, m_sheet.Stretch);
}

void frmWork::followMode()
{
    const bool isDesign = Program::mode().isDesign();
    viewport()->setBackgroundRole(isDesign ? QPalette::Mid : QPalette::Window);
    m_grid->setVisible(isDesign);
    m_surface->setVisible(!Program::mode().isRun());
    m_surface->setEnabled(isDesign);
    guardFocus(*m_pctWork);
    // A button that was used last would still hear the keyboard.
    if (!Program::mode().isRun() && m_pctWork->isAncestorOf(QApplication::focusWidget()))
        setFocus();
}

void frmWork::guardFocus(QWidget &part)
{
    QWidget *const keeper = Program::mode().isRun() ? nullptr : m_surface;
    part.setFocusProxy(keeper);
    for (QWidget *inner : part.findChildren<QWidget *>())
        inner->setFocusProxy(keeper);
}

void frmWork::addView(SheetObject *object)
{
    const ObjectKind &kind = object->kind();
    ObjectView *view = kind.maker.createView(object, m_pctWork);
    guardFocus(*view);
    m_views.insert(object, view);
    connect(view, &ObjectView::pressed, this,
        [this](ObjectView *pressed, auto, auto, const QPointF &at) {
            noteRunActivity();
            if (Program::mode().isRun())
                emit objectPressed(pressed, at);
        });
    connect(view, &ObjectView::released, this, [this] {
        noteRunActivity();
        emit objectReleased();
    });
    connect(view, &ObjectView::moved, this,
        [this](ObjectView *moved, Qt::MouseButtons held, auto, const QPointF &at) {
            if (Program::mode().isRun() && !held)
                emit objectHovered(moved, at);
        });
    connect(view, &ObjectView::clicked, this, [this, object] {
        if (Program::mode().isRun())
            emit objectClicked(object);
    });
}

void frmWork::stackViews()
{
    const QList<SheetObject *> &objects = m_sheet.objects();
    std::for_each(
        objects.rbegin(), objects.rend(), [this](const SheetObject *o) { view(o)->raise(); });
}

void frmWork::FlashAlarms(bool phase)
{
    qDeleteAll(std::exchange(m_alarmFrames, {}));
    for (SheetObject *object : m_sheet.objects()) {
        auto *device = qobject_cast<DeviceObject *>(object);
        const bool isShown = phase && device && device->IsAllarmed();
        if (device && !device->Flash(isShown) && isShown && device->Visible())
            m_alarmFrames.append(makeAlarmFrame(*view(object)));
    }
}

void frmWork::noteRunActivity()
{
    if (Program::mode().isRun())
        emit NoteRunActivity();
}

/// Where a drag is held at the edge the sheet moves on, the faster the nearer.
void frmWork::scrollWithDrag(const QPoint &place, const QPoint &way)
{
    const auto ahead = [](int way) {
        constexpr int edge = 16;
        return std::abs(way) < QApplication::startDragDistance() ? 0 : way > 0 ? edge : -edge;
    };
    ensureVisible(place.x() + ahead(way.x()), place.y() + ahead(way.y()), 0, 0);
}

/// KDE's style has Qt leave out what has the role of windows.
void frmWork::paintEvent(QPaintEvent *event)
{
    const QBrush &ground = viewport()->palette().brush(viewport()->backgroundRole());
    QPainter(viewport()).fillRect(event->rect(), ground);
}

/// The design surface is as large as the sheet: Qt would scroll to its middle.
bool frmWork::focusNextPrevChild(bool next)
{
    return Program::mode().isRun() ? QScrollArea::focusNextPrevChild(next)
                                   : QWidget::focusNextPrevChild(next);
}

// What the objects don't take arrives here: the mouse on the empty surface, and in design mode the
// mouse beside the sheet, where a gesture can begin too.
void frmWork::mousePressEvent(QMouseEvent *event)
{
    noteRunActivity();
    passToSurface(*event);
}

void frmWork::mouseMoveEvent(QMouseEvent *event)
{
    passToSurface(*event);
}

void frmWork::mouseReleaseEvent(QMouseEvent *event)
{
    noteRunActivity();
    passToSurface(*event);
}

void frmWork::passToSurface(const QMouseEvent &event)
{
    if (!m_surface->isEnabled())
        return;
    QMouseEvent passed(event.type(), m_surface->mapFromGlobal(event.globalPosition()),
        event.globalPosition(), event.button(), event.buttons(), event.modifiers());
    QCoreApplication::sendEvent(m_surface, &passed);
}
