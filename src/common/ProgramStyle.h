#pragma once

#include <QProxyStyle>

/// The style of the application: the desktop's, except where that hides something or is too small.
class ProgramStyle : public QProxyStyle
{
public:
    /// Where one surface ends and the next begins is seen on every desktop.
    void polish(QPalette &colours) override;
    using QProxyStyle::polish;

    /// In a run the buttons of dialogs are as large as a finger needs.
    QSize sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &contents,
        const QWidget *widget) const override;
    int pixelMetric(
        PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override;

    /// Boxes to tick are also seen on dark desktops, …
    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
        const QWidget *widget) const override;
    /// … and so are the buttons of panes, and the one that opens the rest of a toolbar.
    QIcon standardIcon(
        StandardPixmap icon, const QStyleOption *option, const QWidget *widget) const override;
};
