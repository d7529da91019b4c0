#include "toolkit/HeldKeyFilter.h"

#include <QCoreApplication>
#include <QPushButton>

namespace {
/// As long as it is held, Enter would answer one question after the other, and Escape close each
/// window that comes to light.
bool answersAgain(const QObject *watched, const QEvent *event)
{
    if (event->type() != QEvent::KeyPress || !watched->isWidgetType())
        return false;
    const auto &key = *static_cast<const QKeyEvent *>(event);
    static const QList<int> answers = {Qt::Key_Return, Qt::Key_Enter, Qt::Key_Escape};
    return key.isAutoRepeat() && answers.contains(key.key())
        && (static_cast<const QWidget *>(watched)->isWindow()
            || qobject_cast<const QPushButton *>(watched));
}
} // namespace

HeldKeyFilter::HeldKeyFilter(QObject *parent) : QObject(parent)
{
    m_wait.setSingleShot(true);
    connect(&m_wait, &Timer::timeout, this, &HeldKeyFilter::passRelease);
}

bool HeldKeyFilter::eventFilter(QObject *watched, QEvent *event)
{
    if (!watched->isWindowType())
        return answersAgain(watched, event);
    if (!event->spontaneous()) // It comes from here.
        return false;
    switch (event->type()) {
    case QEvent::KeyRelease:
        return holdBack(watched, *static_cast<QKeyEvent *>(event));
    case QEvent::ShortcutOverride:
    case QEvent::KeyPress:
        return correct(watched, *static_cast<QKeyEvent *>(event));
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin:
    case QEvent::FocusAboutToChange:
        passRelease();
        return false;
    default:
        return false;
    }
}

bool HeldKeyFilter::holdBack(QObject *window, const QKeyEvent &release)
{
    passRelease();
    if (release.isAutoRepeat())
        return false;
    constexpr int untilItsPress = 20; // It takes up to 5 where all processors are busy.
    m_release.reset(release.clone());
    m_window = window;
    m_wait.start(untilItsPress);
    return true;
}

bool HeldKeyFilter::correct(QObject *window, QKeyEvent &press)
{
    if (!m_release || m_release->key() != press.key()
        || m_release->timestamp() != press.timestamp()) {
        passRelease();
        return false;
    }
    if (press.type() == QEvent::ShortcutOverride) {
        press.accept(); // Qt looks for shortcuts again when it gets the press from here.
        return true;
    }
    m_release.reset();
    m_wait.stop();
    QKeyEvent repeated(press.type(), press.key(), press.modifiers(), press.nativeScanCode(),
        press.nativeVirtualKey(), press.nativeModifiers(), press.text(), true, press.count());
    repeated.setTimestamp(press.timestamp());
    QCoreApplication::sendEvent(window, &repeated);
    return true;
}

void HeldKeyFilter::passRelease()
{
    m_wait.stop();
    const auto release = std::exchange(m_release, nullptr);
    if (release && m_window)
        QCoreApplication::sendEvent(m_window, release.get());
}
