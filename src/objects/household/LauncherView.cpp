#include "objects/household/LauncherView.h"

#include "objects/household/Launcher.h"

LauncherView::LauncherView(Launcher *launcher, QWidget *parent)
    : StatePictureView(launcher, parent), m_launcher(*launcher)
{
}

void LauncherView::refresh()
{
    setCursor(m_launcher.isActive() ? Qt::PointingHandCursor : Qt::ArrowCursor);
}
