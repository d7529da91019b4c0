#pragma once

#include <QAbstractItemView>
#include <QProxyStyle>

/// Lets a click only mark an entry of the list that it belongs to, which Enter or a double click
/// opens. Under Plasma Qt opens it by the first click, as people expect it there of files.
class MarkingClick : public QProxyStyle
{
public:
    explicit MarkingClick(QAbstractItemView *list)
    {
        setParent(list);
        list->setStyle(this);
    }
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
        QStyleHintReturn *answer) const override
    {
        return hint == SH_ItemView_ActivateItemOnSingleClick
            ? 0
            : QProxyStyle::styleHint(hint, option, widget, answer);
    }
};
