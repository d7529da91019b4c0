#pragma once

#include <QRect>
#include <QString>

class QWidget;

// Windows keep their places for each project. The section is the window's name, for windows with
// copies followed by "_" and the number of the slot.
//
// Each stores its place in setVisible(), before it goes. On a slow disk that takes a while, and who
// clicks once more meanwhile must not hit what lies below.

/// The corner where the window was last. An edge that was never stored stays as it is; what would
/// reach beyond the screen is moved back.
QPoint ReadWindowPos(const QRect &window, const QString &section);
void SaveWindowPos(const QPoint &corner, const QString &section);

/// The wished size of a new window, as far as its screen has room for it and its frame.
QSize WithinScreen(const QWidget &window, const QSize &wished);

/// The same rectangle on the screen that is nearest to its middle. Of one that is too large the
/// upper left corner is seen.
QRect OntoScreen(const QRect &window);

/// The same for one without a frame, which can be dragged until its other end is seen.
QRect OverScreen(const QRect &window);

/// As OntoScreen(), but on the screen that is nearest to this point.
QRect OntoScreen(QRect window, const QPoint &point);
