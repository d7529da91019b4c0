#pragma once

#include "consoles/Adjusters.h"

#include <QPointer>

class ConsolePane;
class ElettroDLNK;
class Project;
struct Tariff;

/// The window of one load with an actuator of its own: force it for a while, see what it uses, read
/// and reset its counters. While it is open, the load tells by itself what it uses.
class LoadDetails : public QObject
{
public:
    LoadDetails(ConsolePane &pane, const Project &project);

    void open(ElettroDLNK &load);
    void close();
    /// Null when it is closed.
    const ElettroDLNK *load() const { return m_load; }
    void skinLoaded() { m_time.show(); }
    void refresh();

private:
    void click(int code);
    /// Asks first.
    void resetCounter(int button);
    /// Null where values are energy.
    const Tariff *tariff() const;
    void showForcing();
    void showConsumption();

    ConsolePane &m_pane;
    const Project &m_project;
    Adjusters m_time;
    QPointer<ElettroDLNK> m_load;
    bool m_asMoney = false;
};
