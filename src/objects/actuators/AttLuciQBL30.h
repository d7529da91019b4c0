#pragma once

#include "objects/HeldSteps.h"
#include "objects/actuators/Actuator.h"

/// A light: a lamp that is switched, or a dimmer.
class AttLuciQBL30 : public Actuator
{
    Q_OBJECT
    Q_PROPERTY(int AttMode READ AttMode WRITE setAttMode NOTIFY edited)
    Q_PROPERTY(bool AllarmON MEMBER AllarmON NOTIFY edited)
    Q_PROPERTY(bool AllarmOFF MEMBER AllarmOFF NOTIFY edited)
    Q_PROPERTY(QString PictureOn MEMBER PictureOn NOTIFY edited)
    Q_PROPERTY(QString PictureOff MEMBER PictureOff NOTIFY edited)
    Q_PROPERTY(QString LifeLamp MEMBER LifeLamp)
    Q_PROPERTY(QDateTime DateLifeLamp MEMBER DateLifeLamp)

public:
    explicit AttLuciQBL30(QObject *parent = nullptr);

    /// Values of the property Status.
    enum State { On = 1, Off = 2, Faulty = 4 };
    /// Values of the property AttMode.
    enum Mode {
        Switch,
        TenSteps, ///< A dimmer with ten levels.
        Percent,
    };

    int AttMode() const { return m_mode; }
    void setAttMode(int mode);
    bool isDimmer() const { return m_mode == TenSteps || m_mode == Percent; }

    int level() const { return m_level; } ///< In percent.
    bool hasFault() const { return m_fault != Fault::None; }

    void GetLifeLamp();
    /// Asks for a diagnosis where only that can end a fault. Nobody else does.
    void checkFault();
    void gatewayIdentified(const QList<int> &acceptedKO) override;

    void press(const QPointF &at) override;
    void release(const QPointF &at) override;
    /// A short press does nothing then.
    void interrupt() override;

    ShownPicture shownPicture() const override;
    QString shownText() const override;
    /// How bright the dimmer is.
    QString levelText() const;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    QStringList &rooms(ServerEntry &gateway) const override { return gateway.PresAmb_CHI_1; }
    void frameReceived(const Delivery &delivery) override;
    void follow(const VelkFrame &frame, const BusCall &call) override;
    void followDiagnostic(const VelkFrame &frame) override;
    void enter(int state) override;
    void forgetState(Loss reason) override;
    QStringList alarmKinds() const override;
    double belowPicture() const override;

private:
    enum class Fault {
        None,
        Reported, ///< By the lamp's circuit; the next command that works ends it.
        Measured, ///< By a diagnostic answer; only another one ends it.
    };

    /// Status() stays "faulty" until the next report, even when the fault is over.
    int shownState() const
    {
        return Status() == Faulty && !hasFault() ? m_stateBeforeFault : Status();
    }
    void followCommand(const VelkFrame &frame, const BusCall &call);
    void followValue(const VelkFrame &frame, const BusCall &call);
    void switchTo(State state, int level);
    void stepLevel(bool up);
    void setLevel(int level);
    void setFault(Fault fault);
    void followAlarmsOfState();
    void log(int state) const;

    int m_mode = Switch;
    bool AllarmON = false;
    bool AllarmOFF = false;
    QString PictureOn;
    QString PictureOff;
    QString LifeLamp;
    QDateTime DateLifeLamp;

    int m_level = 0;
    int m_lastLevel = 100; ///< To which switching on returns.
    Fault m_fault = Fault::None;
    int m_stateBeforeFault = Off;
    HeldSteps m_steps;
    bool m_stepsDown = false; ///< Each held press dims the other way.
};
