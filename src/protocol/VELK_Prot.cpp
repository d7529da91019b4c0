#include "protocol/VELK_Prot.h"

#include "common/VelkFrame.h"
#include "protocol/VelkDriver.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int ReopenPause = 5000;
constexpr int WrongPasswordPause = 60000;

} // namespace

VELK_Prot::VELK_Prot(VelkDriver &driver)
    : m_driver(driver),
      m_access({driver.RemoteHost, driver.RemotePort, driver.PwdVelk, driver.mayMove}),
      m_log(driver.PathLog, driver.RemoteHost), m_monitor(m_access, m_log),
      m_commands(m_access, m_log)
{
    m_log.isOn = driver.Logging;
    m_reopen.setSingleShot(true);
    connect(&m_log, &ProtocolLog::written, &driver, &VelkDriver::LoggingMessage);
    connect(&m_reopen, &Timer::timeout, this, &VELK_Prot::start);
    connect(&m_monitor, &GatewaySession::opened, this, [this] {
        m_isPasswordRefused = false;
        setOnLine(true);
    });
    connect(&m_monitor, &GatewaySession::frameReceived, this, [this](const QString &frame) {
        emit m_driver.RxFrameMON(frame, m_access.host, m_access.port, m_access.password);
    });
    connect(&m_monitor, &GatewaySession::ended, this, &VELK_Prot::monitorEnded);
    connect(&m_commands, &CommandSession::connected, this, [this] {
        // Another gateway may have the address by now, and must get no command. If it's still this
        // one, that shows soon.
        if (m_access.mayMove && m_monitor.isPeerSilent())
            m_commands.postpone();
    });
    connect(&m_commands, &CommandSession::answered, this, &VELK_Prot::answered);
    connect(&m_commands, &CommandSession::failed, this, &VELK_Prot::failed);
    connect(&m_commands, &CommandSession::passwordRefused, this, &VELK_Prot::passwordRefused);
    // What happened meanwhile wasn't heard, and the system would go on repeating what was sent
    // before.
    connect(&Sleep::instance(), &Sleep::ended, this, &VELK_Prot::lose);
}

void VELK_Prot::start()
{
    m_monitor.open(u"M"_s);
}

void VELK_Prot::stop()
{
    m_commands.disconnect(this);
    m_reopen.stop();
    m_monitor.close();
    m_commands.finish();
    setOnLine(false);
    m_log.disconnect(&m_driver);
}

int VELK_Prot::CloseACT()
{
    const int wasOpen = Status_ACT();
    m_commands.close();
    return wasOpen;
}

int VELK_Prot::SendACTExtTAG(
    const QString &Frame, int WhichQueue, const QString &TAG, int ServiceType)
{
    const QList<VelkFrame> frames = VelkFrame::split(Frame);
    for (const VelkFrame &frame : frames)
        m_commands.queue({frame.text(), TAG, WhichQueue, ServiceType});
    return frames.isEmpty() ? -1 : 0;
}

void VELK_Prot::lose()
{
    if (m_monitor.isClosed())
        return;
    m_monitor.close();
    monitorEnded(GatewaySession::End::Lost);
}

void VELK_Prot::monitorEnded(GatewaySession::End reason)
{
    m_isPasswordRefused = reason == GatewaySession::End::WrongPassword;
    m_reopen.start(m_isPasswordRefused ? WrongPasswordPause : ReopenPause);
    if (m_isPasswordRefused)
        passwordRefused();
    else
        setOnLine(false);
}

void VELK_Prot::setOnLine(bool isOnLine)
{
    if (m_isOnLine == isOnLine)
        return;
    m_isOnLine = isOnLine;
    m_commands.setOnLine(isOnLine);
    emit m_driver.ChangeStatus(isOnLine, isOnLine, Status_ACT());
}

void VELK_Prot::answered(const OutgoingFrame &sent, const QString &received, bool isRefused)
{
    if (sent.tag.isEmpty())
        emit m_driver.RxFrameACT(
            sent.text, received, m_access.host, m_access.port, m_access.password);
    else
        emit m_driver.RxFrameACTTAG(!isRefused, sent.text, received, m_access.host, m_access.port,
            m_access.password, sent.tag);
}

void VELK_Prot::failed(const OutgoingFrame &frame)
{
    m_log.write(u"ACT"_s, "given up ", frame.text);
    const int code = frame.wasSent ? NoAnswer : NotSent;
    if (frame.tag.isEmpty())
        emit m_driver.ErrorVelk(code, frame.text, m_access.host, m_access.password);
    else
        emit m_driver.ErrorVelkTAG(code, frame.text, m_access.host, m_access.password, frame.tag);
}

void VELK_Prot::passwordRefused()
{
    emit m_driver.ErrorVelk(WrongPassword, {}, m_access.host, m_access.password);
}
