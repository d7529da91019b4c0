#pragma once

#include "simulator/SimulatedInstallation.h"

#include <QSocketNotifier>
#include <QTextStream>

/// Prints what the gateways hear and say, and lets whoever sits before it make them misbehave.
class Console : public QObject
{
    Q_OBJECT

public:
    explicit Console(const SimulatedInstallation &installation);

    static const QString Help;

private:
    void readInput();
    void carryOut(const QString &line);
    bool carryOut(SimulatedGateway &gateway, const QString &order, const QString &argument);

    const SimulatedInstallation &m_installation;
    QTextStream m_out;
    QSocketNotifier m_input;
    QByteArray m_pending;
};
