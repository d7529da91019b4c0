#pragma once

#include "consoles/Adjusters.h"

#include <QPointer>

class CentraleT;
class ConsolePane;

/// The window in which all zones of a heating unit get one temperature, with a unit for 4 zones
/// perhaps only for some hours.
class ManualPane : public QObject
{
public:
    explicit ManualPane(ConsolePane &pane);

    void open(CentraleT &unit);

private:
    void click(int code);
    void showTimeLimit();
    void send();

    ConsolePane &m_pane;
    Adjusters m_values;
    QPointer<CentraleT> m_unit;
    bool m_hasTimeLimit = false;
};
