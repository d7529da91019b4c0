#include "consoles/details/BalloonTimer.h"

#include "common/AppConfig.h"
#include "common/Program.h"
#include "objects/ObjectKind.h"
#include "objects/ObjectView.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "project/ProjectSettings.h"
#include "toolkit/Members.h"

#include <QCursor>
#include <QEvent>
#include <QScreen>

namespace {

constexpr int Rest = 2000;
constexpr int Second = 1000;
constexpr int SecondsUnread = 4;

bool isWanted(const ProjectSettings &settings)
{
    return Program::DebugMode || (settings.enabled && APPConfig.isForBuildings());
}

} // namespace

BalloonTimer::BalloonTimer(QWidget &mainWindow) : m_balloon(new frmBalloon(&mainWindow))
{
    mainWindow.installEventFilter(this);
    connect(&m_tick, &Timer::timeout, this, &BalloonTimer::tick);
    connect(m_balloon, &frmBalloon::touched, this, [this] { m_unread = 0; });
    connect(m_balloon, &frmBalloon::askAgain, this, &BalloonTimer::ask);
}

void BalloonTimer::SetBalloon(ObjectView *view, const QPoint &at, const ProjectSettings &settings)
{
    if (!isWanted(settings) || !view->object()->kind().details.title)
        return;
    m_at = at;
    m_unread = 0;
    if (view == m_view)
        return;
    Reset();
    m_view = view;
    m_parts = ObjectDetails::Parts::allowed(settings);
    follow(view, true);
    m_tick.start(Rest);
}

/// The object is being used, at whatever part of it. What it opens would be covered, and so would
/// its neighbours: it has to be left before there are details again.
void BalloonTimer::keepAway()
{
    m_tick.stop();
    m_balloon->hide();
}

void BalloonTimer::follow(ObjectView *view, bool on)
{
    if (on)
        connect(view, &ObjectView::pressed, this, &BalloonTimer::keepAway);
    else
        view->disconnect(this);
    for (QWidget *each = view; each && !each->isWindow(); each = each->parentWidget()) {
        if (on)
            each->installEventFilter(this);
        else
            each->removeEventFilter(this);
    }
}

void BalloonTimer::Reset()
{
    m_tick.stop();
    m_balloon->hide();
    if (m_view)
        follow(m_view, false);
    m_view = nullptr;
}

void BalloonTimer::tick()
{
    if (!m_view)
        return Reset();
    if (!m_balloon->isVisible())
        return m_tick.interval() == Rest ? open() : Reset();
    m_balloon->RefreshData(details());
    if (++m_unread >= SecondsUnread)
        Reset();
}

ObjectDetails BalloonTimer::details() const
{
    return ObjectDetails::of(*qobject_cast<DeviceObject *>(m_view->object()), m_parts);
}

void BalloonTimer::open()
{
    if (!m_view->rect().contains(m_view->mapFromGlobal(QCursor::pos())))
        return Reset();
    // Room counts where the sheet is seen, and there is nothing to see beyond the screen.
    QRect seen = m_view->screen()->geometry();
    for (const QWidget *each = m_view->parentWidget(); each; each = each->parentWidget())
        seen &= QRect(each->mapToGlobal(QPoint()), each->size());
    m_balloon->RefreshData(details());
    m_balloon->pointAt(m_view->mapToGlobal(m_at), seen);
    m_balloon->show();
    m_unread = 0;
    m_tick.start(Second);
}

void BalloonTimer::ask() const
{
    auto *device = m_view ? qobject_cast<DeviceObject *>(m_view->object()) : nullptr;
    if (auto *lamp = qobject_cast<AttLuciQBL30 *>(device)) {
        lamp->GetLifeLamp();
        lamp->checkFault();
    }
    if (device && Program::DebugMode && GetProp(device, u"ActuatorType") != 0)
        device->GetDiagnostic();
}

bool BalloonTimer::eventFilter(QObject *watched, QEvent *event)
{
    switch (event->type()) {
    case QEvent::Move: // Of what the object lies on: the sheet scrolls.
    case QEvent::Resize:
    case QEvent::Hide:
        Reset();
        break;
    case QEvent::Leave:
        if (!m_tick.isActive())
            Reset();
        break;
    case QEvent::ToolTip:
        // The details say more than the tooltip.
        return watched == m_view;
    default:
        break;
    }
    return false;
}
