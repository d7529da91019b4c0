#pragma once

#include <QTabBar>
#include <QTabWidget>

/// Pages with tabs. A click on a tab takes the keyboard first, as one on a button does: who has
/// typed something that is refused corrects it on its own page.
class TabPages : public QTabWidget
{
public:
    TabPages() { tabBar()->setFocusPolicy(Qt::StrongFocus); }
};
