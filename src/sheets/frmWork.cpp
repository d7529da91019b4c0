#include "sheets/frmWork.h"

#include "common/Program.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectView.h"
#include "project/Sheet.h"
#include "toolkit/Units.h"

#include <QLabel>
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

frmWork::frmWork(Sheet &sheet, QWidget *parent) : QScrollArea(parent), m_sheet(sheet)
{
    setFrameShape(QFrame::NoFrame);
    horizontalScrollBar()->setObjectName(u"HScroll"_s);
    verticalScrollBar()->setObjectName(u"VScroll"_s);

    auto *surface = new QWidget;
    surface->setObjectName(u"pctWork"_s);
    surface->setAutoFillBackground(true);
    surface->setBackgroundRole(QPalette::Window);
    setWidget(surface);
    m_imgBack = new QLabel(surface);
    m_imgBack->setObjectName(u"imgBack"_s);
    m_imgBack->setAttribute(Qt::WA_TransparentForMouseEvents);
    showBackground();

    const QList<SheetObject *> &objects = sheet.objects();
    std::for_each(objects.rbegin(), objects.rend(), [this](SheetObject *o) { addView(o); });

    connect(&sheet, &Sheet::edited, this, &frmWork::showBackground);
    connect(&Program::mode(), &ProgramMode::changed, this, &frmWork::showBackground);
    connect(&sheet, &Sheet::objectAdded, this, &frmWork::addView);
    connect(&sheet, &Sheet::objectRemoved, this,
        [this](const SheetObject *object) { delete m_views.take(object); });
    connect(&sheet, &Sheet::orderChanged, this, &frmWork::stackViews);
}

void frmWork::setSheetSize(const QSize &pixels)
{
    widget()->setFixedSize(pixels);
    showBackground();
}

void frmWork::showBackground()
{
    QPalette colours;
    colours.setColor(QPalette::Window, toColour(m_sheet.BackColor));
    widget()->setPalette(colours);
    viewport()->setPalette(colours);
    viewport()->setBackgroundRole(Program::mode().isDesign() ? QPalette::Mid : QPalette::Window);
    if (m_picture != m_sheet.Picture) {
        m_picture = m_sheet.Picture;
        m_imgBack->setPixmap(QPixmap(m_picture));
    }
    m_imgBack->setScaledContents(m_sheet.Stretch);
    m_imgBack->resize(m_sheet.Stretch ? widget()->size() : m_imgBack->pixmap().size());
}

void frmWork::addView(SheetObject *object)
{
    const ObjectKind &kind = object->kind();
    ObjectView *view = kind.maker.createView(object, widget());
    m_views.insert(object, view);
    connect(view, &ObjectView::pressed, this, &frmWork::noteRunActivity);
    connect(view, &ObjectView::released, this, &frmWork::noteRunActivity);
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

// What the objects don't take arrives here: the mouse on the empty surface.
void frmWork::mousePressEvent(QMouseEvent *)
{
    noteRunActivity();
}

void frmWork::mouseReleaseEvent(QMouseEvent *)
{
    noteRunActivity();
}
