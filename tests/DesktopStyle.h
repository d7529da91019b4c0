#pragma once

#include <QProxyStyle>

/// Has the buttons of dialogs in the order of a desktop, a QDialogButtonBox::ButtonLayout.
class DesktopStyle : public QProxyStyle
{
public:
    explicit DesktopStyle(int order) : m_order(order) { }

    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
        QStyleHintReturn *data) const override
    {
        return hint == SH_DialogButtonLayout ? m_order
                                             : QProxyStyle::styleHint(hint, option, widget, data);
    }

private:
    int m_order;
};
