#pragma once

#include "app/run/FloatingTool.h"

#include <QBoxLayout>

#include <array>

class MDIForm1;
class Presentation;

/// The floating toolbar of a run: sheet before, home sheet, next sheet, and the presentation of the
/// sheets. Held for a moment it can be moved; at an edge of the desktop it lies along it.
class frmNavigation : public FloatingTool
{
    Q_OBJECT

public:
    frmNavigation(MDIForm1 &window, Presentation &presentation);

    /// Shows it with the buttons that the project wants, or puts it away.
    void toggle();

protected:
    void click(MyButton &button) override;
    /// At an edge it turns along it.
    void moved() override;

private:
    enum Button { Back, Home, Next, Present };

    void showButtons();
    void ShowPresentationState(bool running);

    MDIForm1 &m_window;
    Presentation &m_presentation;
    QBoxLayout m_layout{QBoxLayout::LeftToRight};
    std::array<MyButton *, 4> Command1;
};
