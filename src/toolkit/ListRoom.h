#pragma once

#include <QAbstractItemView>

/// Makes rows high enough to hit their ticks, and keeps columns apart.
inline void giveRoom(QAbstractItemView &list)
{
    list.setStyleSheet(QStringLiteral("QAbstractItemView::item { padding: 3px 8px 3px 0 }"));
}
