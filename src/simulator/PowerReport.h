#pragma once

#include "simulator/Device.h"
#include "toolkit/Clock.h"

/// The measured power that meters and loads tell by themselves for as long as somebody has asked
/// for it ("*#18*512*#1200#1*255##").
class PowerReport
{
public:
    PowerReport(const QString &where, std::function<int()> power);

    /// Starts or stops the reports when the command says so.
    void carryOut(const VelkFrame &command, const std::function<void(const QString &)> &report);

private:
    void tell();

    const QString m_where;
    const std::function<int()> m_power;
    std::function<void(const QString &)> m_report;
    qint64 m_end = 0;
    Timer m_timer;
};
