#pragma once

#include "objects/LabelledDevice.h"

/// An appliance that is detached when the house uses too much power. Either a central unit detaches
/// it by its priority, or an actuator of its own does, which also measures it.
class ElettroDLNK : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int ActuatorType READ ActuatorType WRITE setActuatorType NOTIFY edited)
    Q_PROPERTY(int ADDCarico READ ADDCarico WRITE setADDCarico NOTIFY edited)
    Q_PROPERTY(int ActuatorVerBType MEMBER ActuatorVerBType NOTIFY edited)
    Q_PROPERTY(bool ActuatorVerBPresCentralUnit MEMBER ActuatorVerBPresCentralUnit NOTIFY edited)
    Q_PROPERTY(bool ActuatorVerBValorization MEMBER ActuatorVerBValorization NOTIFY edited)
    Q_PROPERTY(int ActuatorVerBTariff MEMBER ActuatorVerBTariff NOTIFY edited)
    Q_PROPERTY(bool Disabled MEMBER Disabled)

public:
    explicit ElettroDLNK(QObject *parent = nullptr);

    enum Type {
        Controlled, ///< By the central unit.
        Managed,    ///< By an actuator that measures.
    };
    int ActuatorType() const { return m_type; }
    void setActuatorType(int type);
    bool isManaged() const { return m_type != Controlled; }

    /// The priority, 1 to 8, or the number of the actuator, 0 to 63. Other numbers change nothing.
    int ADDCarico() const { return m_address; }
    void setADDCarico(int address);

    void propertyEdited(QStringView name, const QSizeF &sheet) override;

    int ActuatorVerBType = 1; ///< 0 basic, 1 advanced: only that one has counters.
    bool ActuatorVerBPresCentralUnit = true;
    bool ActuatorVerBValorization = true; ///< Consoles show money in place of energy.
    int ActuatorVerBTariff = 0;           ///< A tariff of the project; 0 for none.
    bool Disabled = false;                ///< It follows no frames.

    enum State { NotReported, Detached, On, Unknown, Forced, Running };
    int Status() const override { return m_state; }
    bool isKnown() const { return m_state != NotReported && m_state != Unknown; }
    int lcStatus() const; ///< 0 off, 1 on, 3 unknown.

    bool StatoForzatura() const { return m_isForced; }
    bool StatoAbilitazione() const { return m_isEnabled; }
    // Energies are watt hours; negative ones haven't been read.
    double EContatore1() const { return m_readings.counters[0].energy; }
    double EContatore2() const { return m_readings.counters[1].energy; }
    QDateTime DateContatore1() const { return m_readings.counters[0].since; }
    QDateTime DateContatore2() const { return m_readings.counters[1].since; }
    QDateTime DateUpdContatori() const { return m_readings.countersReadAt; }
    double Energia() const { return m_readings.Energia; }

    void VerStato(bool send, int &step, int object) override;
    /// The central unit tells of all its loads at once.
    StatusInquiry inquiry(BusSystem) const override
    {
        return {.alone = isManaged(), .whole = !isManaged()};
    }
    void GetAID() override;

    // Commands; false when the load can't take them or there is no gateway.
    bool Forza();
    bool ForcingActuator(int Delay);
    bool ForcingEndActuator();
    bool ResetCounter(int Counter);
    bool RefreshCounters();
    /// From now on the actuator tells what the load uses.
    bool StartAutomaticUpdate();
    bool StopAutomaticUpdate();

    void renumberTariffs(const std::function<int(int)> &newNumber) override
    {
        ActuatorVerBTariff = newNumber(ActuatorVerBTariff);
    }
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

signals:
    /// The gateway reported another state.
    void StatusChanged(int Status);

protected:
    QString skinKey() const override;
    bool takesMaskColor() const override { return !isManaged(); }
    QString diagnosticTarget() const override;
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    QStringList alarmKinds() const override { return {QStringLiteral("detached")}; }

private:
    /// What the load's own actuator has measured.
    struct Readings
    {
        struct
        {
            double energy = -1;
            QDateTime since;
        } counters[2];
        QDateTime countersReadAt;
        double Energia = -1;
    };

    QString actuator() const { return u'7' % QString::number(m_address); }
    bool hasCounters() const { return isManaged() && ActuatorVerBType == 1; }
    bool send(bool isSuited, const QString &frame);
    QString automaticUpdate(bool isUpdating) const;
    bool setAutomaticUpdate(bool isUpdating);

    void followCentralUnit(const VelkFrame &frame);
    void followActuator(const VelkFrame &frame);
    void followEnabling(const VelkFrame &frame);
    void readCounter(int counter, const VelkFrame &frame);
    void enter(State state);
    void takeReport(State state);

    int m_type = Controlled;
    int m_address = 1;
    State m_state = NotReported;
    bool m_isForced = false;
    bool m_isEnabled = true;
    Readings m_readings;
};
