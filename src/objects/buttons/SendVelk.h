#pragma once

#include "objects/HeldSteps.h"
#include "objects/buttons/CommandButton.h"
#include "objects/buttons/GatewayScript.h"
#include "objects/buttons/PullMode.h"
#include "objects/buttons/VelkCmdRec.h"

/// A command button that sends stored frames, to its own gateway or to several.
class SendVelk : public CommandButton
{
    Q_OBJECT
    Q_PROPERTY(QString VELKCMDdwn READ VELKCMDdwn WRITE setVELKCMDdwn NOTIFY edited)
    Q_PROPERTY(QString VELKCMDUp READ VELKCMDUp WRITE setVELKCMDUp NOTIFY edited)
    Q_PROPERTY(bool IsDimmer100 READ IsDimmer100 WRITE setIsDimmer100 NOTIFY edited)
    Q_PROPERTY(bool CMD_Doppio MEMBER CMD_Doppio NOTIFY edited)
    Q_PROPERTY(int SliderPos MEMBER SliderPos NOTIFY edited)
    Q_PROPERTY(bool IsCiclicoDWN MEMBER(m_down.IsCiclico) NOTIFY edited)
    Q_PROPERTY(bool IsCiclicoUP MEMBER(m_up.IsCiclico) NOTIFY edited)
    Q_PROPERTY(bool EnableRegDWN MEMBER(m_down.EnableReg) NOTIFY edited)
    Q_PROPERTY(bool EnableRegUP MEMBER(m_up.EnableReg) NOTIFY edited)
    Q_PROPERTY(int ISPULLDWN MEMBER(m_down.ISPULL) NOTIFY edited)
    Q_PROPERTY(int ISPULLUP MEMBER(m_up.ISPULL) NOTIFY edited)
    Q_PROPERTY(int DelayActionDWN MEMBER(m_down.DelayAction) NOTIFY edited)
    Q_PROPERTY(int DelayActionUP MEMBER(m_up.DelayAction) NOTIFY edited)
    Q_PROPERTY(int Param1 MEMBER Param1 NOTIFY edited)
    Q_PROPERTY(int Param2 MEMBER Param2 NOTIFY edited)
    Q_PROPERTY(bool SingleIP MEMBER SingleIP NOTIFY edited)
    Q_PROPERTY(int CmdMultiIP READ CmdMultiIP WRITE setCmdMultiIP NOTIFY edited)
    Q_PROPERTY(
        ServerDataList lcServerData READ ServerDataGetAll WRITE ServerDataSetAll NOTIFY edited)

public:
    explicit SendVelk(QObject *parent = nullptr);

    QString VELKCMDdwn() const { return m_down.command.text(); }
    void setVELKCMDdwn(const QString &text);
    QString VELKCMDUp() const { return m_up.command.text(); }
    void setVELKCMDUp(const QString &text);
    /// The commands address dimmers in percent, not in ten steps.
    bool IsDimmer100() const { return m_isDimmer100; }
    void setIsDimmer100(bool inPercent);
    int Appearance() const override;

    bool SingleIP = true; ///< Sends to its own gateway alone.
    int CmdMultiIP() const { return m_cmdMultiIP; }
    /// 1: the command is a script that names its gateways.
    void setCmdMultiIP(int isScript);

    const ServerDataList &ServerDataGetAll() const { return m_gateways; }
    void ServerDataSetAll(const ServerDataList &gateways);
    void ServerDataSet(const std::shared_ptr<cServerData> &gateway);
    void ServerDataReset() { ServerDataSetAll({}); }
    /// The gateways of a script stay, without their frames.
    bool ResetServerMultiIPFromScript();
    /// A GatewayScript::Result. A valid script replaces the list of gateways, unless it is only
    /// checked.
    int ValidateCMDMultiIP(const QString &script, bool validateOnly);
    /// What follows a device can't be sent to several gateways.
    bool IsCompatibleMultiIP() const;
    bool IsCompatibleSingleIP() const { return m_cmdMultiIP == 0; }
    int refusal(QStringView name, const QVariant &value) const override;

    QList<ServerEntry> gateways() const override;
    void runBegins(const QList<DeviceObject *> &devices) override;
    void gatewayFound(int address, const QString &IP) override;

    void PressUp() { clickButton(Up); }

    void pressButton(Side side, Qt::MouseButton button = Qt::LeftButton) override;
    void releaseButton(Side side) override;
    void interruptButton(Side side) override;
    void clickButton(Side side) override;
    void slideTo(int percent) override;
    Levels levels() const override;
    int level() const override;
    bool isWaiting(Side side) const override { return action(side).delay.isActive(); }

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    Arrangement arrangement() const override;
    void frameReceived(const Delivery &delivery) override;
    void connectionOpened() override;
    void gatewayOnline() override { m_isOnline = true; }
    void forgetState(Loss reason) override;

private:
    static constexpr int NothingSent = -1;
    /// What one of the buttons does.
    struct Action
    {
        VelkCmdRec command;
        bool IsCiclico = false; ///< Each click sends the opposite of what the device last did.
        bool EnableReg = false; ///< Dims while it is held.
        int ISPULL = 0;         ///< See PullMode.
        int DelayAction = 0;    ///< Seconds from the press to the command.

        HeldSteps steps;
        Timer repeat;  ///< For pull modes that go on while the button is held.
        int ticks = 0; ///< Of the held button; NothingSent when its release has nothing to end.
        Timer delay;
        QString delayed; ///< The command as it was at the press.
    };
    Action &action(Side side) { return side == Up ? m_up : m_down; }
    const Action &action(Side side) const { return side == Up ? m_up : m_down; }
    void store(Action &action, const QString &text);

    bool canSend() const;
    /// Sends to the object's own gateway, or to each of its targets.
    void send(const QString &frame, const QString &TAG = {});
    /// The command of the lower button may be a script: then each target gets its own frames.
    bool isScript(const Action &action) const { return &action == &m_down && m_cmdMultiIP != 0; }
    void sendScript();
    void sendTo(const cServerData &target, const QString &frame, const QString &TAG = {});
    void sendStored(const Action &action);
    void sendPull(const Action &action, PullMode::Moment moment);
    void sendStep(Side side, const QString &TAG);
    void sendDelayed(Action &action);
    void repeat(Side side);
    void sendChannels(Side side);
    /// Ends all that a press has begun, though the button may still be held.
    void stop();

    bool hasSlider() const { return !CMD_Doppio && VediSlider; }
    bool isMeant(QStringView where) const;
    void follow(QStringView value);
    void followLevel(int percent, bool inSteps);
    /// A run has chosen the level that the command sends.
    void learnLevel(int percent);
    /// The targets with this system address are found there; an empty address forgets them.
    void placeTargets(std::optional<int> system, const QString &IP);

    Action m_up;
    Action m_down;
    bool m_isDimmer100 = false;
    bool CMD_Doppio = false;
    int SliderPos = 0; ///< 0: above the button.
    int Param1 = 0;    ///< Channels that a held button moves, one bit each; 7 is all of them.
    int Param2 = 0;    ///< By how much.
    int m_cmdMultiIP = 0;
    ServerDataList m_gateways;

    bool m_isOnline = false;
    bool m_dimsDown = false; ///< Each held press of a single button dims the other way.
    int m_level = 0;
};
