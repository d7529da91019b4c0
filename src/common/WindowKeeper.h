#pragma once

#include <QObject>

class QScreen;
class QWidget;

/// Shows a window, also one that is open already: it may be minimised, below others or dragged off
/// the screen.
void ShowInFront(QWidget &window);
/// The same for one that the user asks for: it gets the keyboard.
void ShowWithKeyboard(QWidget &window);

/// Brings windows back that lie beyond the screens: all that are open when the screens change, and
/// each that is shown again, which doesn't stay minimised either. Desktops that restore a session
/// don't take one for another. One for the whole program.
class WindowKeeper : public QObject
{
    Q_OBJECT

public:
    explicit WindowKeeper(QObject *parent = nullptr);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void follow(QScreen *screen);
    void bringAll() const;
};
