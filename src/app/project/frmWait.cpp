#include "app/project/frmWait.h"

#include "common/Language.h"

#include <QApplication>
#include <QLabel>
#include <QProgressBar>
#include <QPushButton>
#include <QVBoxLayout>
#include <QWindow>

using namespace Qt::StringLiterals;

namespace {
constexpr int untilTakenForDead = 4000; ///< Desktops offer to end a program that is deaf for 5 s.
}

frmWait::frmWait(const QString &text, QWidget *owner, Patience patience)
    : QDialog(owner), lblMain(new QLabel(text)), lblAction(new QLabel), pbr1(new QProgressBar),
      cmdCancel(new QPushButton(GetLangString(995))), m_patience(patience),
      m_started(Clock::monotonic())
{
    setObjectName(u"frmWait"_s);
    setWindowTitle(GetLangString(994));
    setWindowModality(Qt::ApplicationModal);
    cmdCancel->setObjectName(u"cmdCancel"_s);
    cmdCancel->hide();
    // The window may come while the user is typing: a blank or Enter cancels nothing.
    cmdCancel->setFocusPolicy(Qt::NoFocus);
    cmdCancel->setAutoDefault(false);
    lblAction->setObjectName(u"lblAction"_s);
    pbr1->setRange(0, 0);
    QFont large = lblMain->font();
    large.setPointSizeF(large.pointSizeF() * 1.2);
    lblMain->setFont(large);
    lblAction->setMinimumWidth(fontMetrics().averageCharWidth() * 60);

    auto *bar = new QHBoxLayout;
    bar->addWidget(pbr1, 1);
    bar->addWidget(cmdCancel);
    auto *layout = new QVBoxLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(lblMain);
    layout->addWidget(lblAction);
    layout->addLayout(bar);

    connect(cmdCancel, &QPushButton::clicked, this, &frmWait::reject);
    tmrWait.setSingleShot(true);
    connect(&tmrWait, &Timer::timeout, this, &QDialog::accept);
    // Where windows are drawn during the wait, a click into another one overtakes what was typed
    // before, which would go there. Once this window is up that lands nowhere.
    const auto comeUp = [this, first = QGuiApplication::focusWindow()](const QWindow *now) {
        if (now && now != first && Clock::monotonic() - m_started >= untilTakenForDead)
            m_patience = Short;
    };
    connect(qApp, &QGuiApplication::focusWindowChanged, this, comeUp);
    QApplication::setOverrideCursor(Qt::WaitCursor);
}

frmWait::~frmWait()
{
    QApplication::restoreOverrideCursor();
}

void frmWait::allowCancel()
{
    cmdCancel->show();
}

bool frmWait::progress(const QString &action, int done, int count)
{
    const qint64 waited = Clock::monotonic() - m_started;
    if (waited >= m_patience) {
        lblAction->setText(fontMetrics().elidedText(action, Qt::ElideMiddle, lblAction->width()));
        pbr1->setRange(0, count);
        pbr1->setValue(done);
        show();
        QApplication::processEvents();
    } else if (waited >= untilTakenForDead) {
        drawWindows();
    }
    return !m_isCancelled;
}

/// Keys and clicks wait, but a click still brings another window to the front, which would get what
/// was typed before it. So this isn't for the whole wait.
void frmWait::drawWindows()
{
    QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
}

void frmWait::startCountdown(const QString &action, int milliseconds)
{
    lblAction->setText(action);
    show();
    tmrWait.start(milliseconds);
}

void frmWait::reject()
{
    if (tmrWait.isActive()) {
        tmrWait.stop();
        QDialog::reject();
    } else if (!cmdCancel->isHidden()) {
        // The operation ends the window when it has come to a stop.
        m_isCancelled = true;
        cmdCancel->setEnabled(false);
    }
}
