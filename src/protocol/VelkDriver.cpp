#include "protocol/VelkDriver.h"

#include "protocol/VELK_Prot.h"

VelkDriver::VelkDriver(QObject *parent) : QObject(parent) { }

VelkDriver::~VelkDriver()
{
    blockSignals(true);
    CleanUpVELK();
}

int VelkDriver::Status_ACT() const
{
    return m_protocol ? m_protocol->Status_ACT() : 0;
}

bool VelkDriver::isPasswordRefused() const
{
    return m_protocol && m_protocol->isPasswordRefused();
}

void VelkDriver::InitVELK()
{
    CleanUpVELK();
    m_protocol = new VELK_Prot(*this);
    m_protocol->start();
}

void VelkDriver::CleanUpVELK()
{
    // Taken away first, since whoever hears of the end may start the driver again.
    if (VELK_Prot *protocol = std::exchange(m_protocol, nullptr)) {
        protocol->stop();
        protocol->deleteLater();
    }
}

int VelkDriver::CloseACT()
{
    return m_protocol ? m_protocol->CloseACT() : 0;
}

int VelkDriver::SendACTExtTAG(const QString &Frame, int WhichQueue, const QString &TAG)
{
    return m_protocol ? m_protocol->SendACTExtTAG(Frame, WhichQueue, TAG, ACTServiceType) : -1;
}
