#pragma once

#include "simulator/SimulatedGateway.h"

/// The gateways of a describing text. Each "gateway …" line begins one, on port 20000 unless it
/// names another, and the lines that follow are its devices.
class SimulatedInstallation
{
public:
    /// Gives what is wrong with the text and where, or nothing.
    QString read(const QString &text);

    const std::vector<std::unique_ptr<SimulatedGateway>> &gateways() const { return m_gateways; }

private:
    QString readLine(const QString &line);

    std::vector<std::unique_ptr<SimulatedGateway>> m_gateways;
};
