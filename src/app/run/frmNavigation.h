#pragma once

#include "toolkit/Clock.h"

#include <QBoxLayout>
#include <QWidget>

#include <array>

class MDIForm1;
class MyButton;
class Presentation;

/// The floating toolbar of a run: sheet before, home sheet, next sheet, and the presentation of the
/// sheets. Held for a moment it can be moved; at an edge of the desktop it lies along it.
class frmNavigation : public QWidget
{
    Q_OBJECT

public:
    frmNavigation(MDIForm1 &window, Presentation &presentation);

    /// Shows it with the buttons that the project wants, or puts it away.
    void toggle();

protected:
    void hideEvent(QHideEvent *event) override;

private:
    enum Button { Back, Home, Next, Present };

    void showButtons();
    void ShowPresentationState(bool running);
    void restorePlace();

    void press(Qt::MouseButton button, const QPointF &at);
    void drag(const QPointF &at);
    void startMoving();
    void release();
    void dock();
    void click(int button);

    MDIForm1 &m_window;
    Presentation &m_presentation;
    QBoxLayout m_layout{QBoxLayout::LeftToRight};
    std::array<MyButton *, 4> Command1;
    QWidget *pctMove; ///< Marks the corners while it can be moved.
    Timer m_hold;
    QPointF m_start; ///< Where the button was pressed.
    bool m_isMoving = false;
    bool m_wasMoved = false; ///< The click that follows the release means nothing.
};
