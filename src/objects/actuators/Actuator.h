#pragma once

#include "objects/PointDevice.h"

struct BusCall;

/// What lights and shutters have in common: a place on the bus, the groups and the room whose
/// commands they follow, and a state that the gateway is asked for.
class Actuator : public PointDevice
{
    Q_OBJECT
    Q_PROPERTY(int Status READ Status)
    Q_PROPERTY(QString PortIp READ PortIp WRITE setPortIp NOTIFY edited)
    Q_PROPERTY(int Configuratore_M MEMBER(address.M) NOTIFY edited)
    Q_PROPERTY(int Configuratore_G1 MEMBER Configuratore_G1 NOTIFY edited)
    Q_PROPERTY(int Configuratore_G2 MEMBER Configuratore_G2 NOTIFY edited)
    Q_PROPERTY(int Configuratore_G3 MEMBER Configuratore_G3 NOTIFY edited)
    Q_PROPERTY(QString Gruppi MEMBER(address.Gruppi) NOTIFY edited)
    Q_PROPERTY(bool Azionabile READ Azionabile WRITE setAzionabile NOTIFY edited)
    Q_PROPERTY(bool MonoDirezionale MEMBER MonoDirezionale NOTIFY edited)
    Q_PROPERTY(bool AllarmGUASTO MEMBER AllarmGUASTO NOTIFY edited)
    Q_PROPERTY(QString PictureGuasto MEMBER PictureGuasto NOTIFY edited)
    Q_PROPERTY(QString PictureUnknow MEMBER PictureUnknow NOTIFY edited)

public:
    static constexpr int Unknown = 3; ///< Value of the property Status.

    int Status() const { return m_status; }
    bool Azionabile() const { return m_azionabile; }
    void setAzionabile(bool operable);

    void VerStato(bool send, int &step, int object) override;
    StatusInquiry inquiry(BusSystem system) const override;
    std::optional<QString> configuration() const override { return address.identity(); }
    void joinGateway(ServerEntry &gateway) override;

signals:
    /// A command for the object was seen on the bus, even one that changes nothing.
    void ChangeStato(int state);

protected:
    /// The function is "1" for lights, "2" for shutters. The state is shown outside a run.
    Actuator(const char *who, const BusAddress::Hearing &hearing, int state, QObject *parent);

    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    /// A frame of the object's own function that is addressed to it.
    virtual void follow(const VelkFrame &frame, const BusCall &call) = 0;
    virtual void followDiagnostic(const VelkFrame &frame) { keepDiagnostic(frame); }
    /// Takes a state with all that follows from it: alarms, activity log.
    virtual void enter(int state) = 0;
    /// Takes a state in silence.
    void show(int state);

    /// Sends "*who*what*where##".
    void sendWhat(int what, int NumQueue = 1, const QString &TAG = {});
    /// The operator may send commands: on line, operable and with an address.
    bool isReady() const { return isConnected() && m_azionabile && address.isSet(); }

    /// Where the gateway keeps the rooms to ask for such devices.
    virtual QStringList &rooms(ServerEntry &gateway) const = 0;

    // Old projects have their first three groups here as well.
    int Configuratore_G1 = 0;
    int Configuratore_G2 = 0;
    int Configuratore_G3 = 0;
    bool MonoDirezionale = false; ///< It never answers, so asking must not forget its state.
    bool AllarmGUASTO = false;
    QString PictureGuasto;
    QString PictureUnknow;

private:
    const QString m_who;
    const BusAddress::Hearing m_hearing;
    const int m_stateAtRest;
    int m_status;
    bool m_azionabile = true;
};
