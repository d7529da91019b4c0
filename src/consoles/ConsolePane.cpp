#include "consoles/ConsolePane.h"

#include "toolkit/MyButton.h"

#include <QEvent>

ConsolePane::ConsolePane(
    const QString &name, const QString &skinKey, Side side, int slideButton, QWidget *parent)
    : ConsoleFace(name, skinKey, parent), m_side(side), m_slideButton(slideButton),
      m_inside(new QWidget(this))
{
    m_inside->setVisible(comesAndGoes());
    connect(this, &ConsoleFace::clicked, this, &ConsolePane::click);
    reset();
}

void ConsolePane::reset()
{
    setExposed(false);
    setVisible(!comesAndGoes());
}

void ConsolePane::click(int code)
{
    if (code == CloseButton)
        hide();
    else if (code == m_slideButton)
        setExposed(!m_exposed);
}

void ConsolePane::setExposed(bool exposed)
{
    if (exposed == m_exposed || comesAndGoes())
        return;
    m_exposed = exposed;
    if (!exposed)
        leave(*m_inside);
    m_inside->setVisible(exposed);
    if (exposed) {
        for (SkinnedGrid *grid : findChildren<SkinnedGrid *>())
            grid->markChosen(); // It had no size to bring it into view.
    }
    if (auto *button = has(m_slideButton) ? control<MyButton>(m_slideButton) : nullptr)
        button->setToggleValue(exposed);
    emit moved();
}

QPoint ConsolePane::offset() const
{
    if (m_offset)
        return *m_offset;
    const QPointF given = isOut() ? skin().exposed : skin().hidden;
    const bool isTakenAway = m_side == Left || (m_side == LeftWhenExposed && isOut());
    return QPointF(isTakenAway ? -given.x() : given.x(), given.y()).toPoint();
}

void ConsolePane::setOffset(const QPoint &offset)
{
    m_offset = offset;
    emit moved();
}

QWidget *ConsolePane::holderOf(int code)
{
    return code == m_slideButton && !comesAndGoes() ? this : m_inside;
}

void ConsolePane::resizeEvent(QResizeEvent *)
{
    m_inside->resize(size());
}

/// The keyboard goes along with what has just opened.
void ConsolePane::takeFocus()
{
    m_opener = window()->focusWidget();
    if (auto *const close = has(CloseButton) ? control<MyButton>(CloseButton) : nullptr) {
        close->setFocus();
        focusNextChild(); // Enter must not close it again.
    }
}

/// And goes back before Qt looks for a neighbour.
void ConsolePane::hideEvent(QHideEvent *)
{
    if (m_opener && isAncestorOf(window()->focusWidget()))
        m_opener->setFocus();
}

bool ConsolePane::event(QEvent *event)
{
    if (event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent)
        emit moved();
    if (event->type() == QEvent::ShowToParent && comesAndGoes() && isVisible())
        takeFocus();
    return ConsoleFace::event(event);
}
