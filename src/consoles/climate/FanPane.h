#pragma once

#include "consoles/RefreshHold.h"

#include <QPointer>

class CentraleT;
class ConsolePane;

/// The window with the speeds of one zone's fan.
class FanPane : public QObject
{
public:
    explicit FanPane(ConsolePane &pane);

    void open(CentraleT &unit, int zone);
    void refresh();

private:
    void click(int code);
    void show(int speed);

    ConsolePane &m_pane;
    QPointer<CentraleT> m_unit;
    int m_zone = 0;
    int m_speed = -1; ///< As it is shown.
    RefreshHold m_hold;
};
