#pragma once

#include "toolkit/Units.h"

#include <QWidget>

/// A control that skins place and change by name. Places and sizes are twips.
class SkinnedControl : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(double Left READ Left WRITE setLeft)
    Q_PROPERTY(double Top READ Top WRITE setTop)
    Q_PROPERTY(double Width READ Width WRITE setWidth)
    Q_PROPERTY(double Height READ Height WRITE setHeight)
    Q_PROPERTY(bool Enabled READ isEnabled WRITE setEnabled)
    Q_PROPERTY(bool Visible READ isShown WRITE setVisible)
    Q_PROPERTY(QString ToolTipText READ toolTip WRITE setToolTip)
    Q_PROPERTY(QString Tag MEMBER Tag)
    Q_PROPERTY(int WhatsThisHelpID MEMBER WhatsThisHelpID)

public:
    using QWidget::QWidget;

    double Left() const { return toTwips(x()); }
    double Top() const { return toTwips(y()); }
    double Width() const { return toTwips(width()); }
    double Height() const { return toTwips(height()); }
    void setLeft(double twips) { move(toPixels(twips), y()); }
    void setTop(double twips) { move(x(), toPixels(twips)); }
    void setWidth(double twips) { resize(toPixels(twips), height()); }
    void setHeight(double twips) { resize(width(), toPixels(twips)); }
    /// Also true while only the window around it is hidden.
    bool isShown() const { return !isHidden(); }
    /// The keyboard works it, and not another widget that keeps the focus for it.
    bool isFocused() const { return hasFocus() && !focusProxy(); }

    QString Tag;
    // By this number the windows find their controls: a code, and an index where several share one.
    static constexpr int CodeStep = 10'000;
    int WhatsThisHelpID = 0;
    int code() const { return WhatsThisHelpID / CodeStep; }
    int index() const { return WhatsThisHelpID % CodeStep; }
};
