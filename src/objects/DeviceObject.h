#pragma once

#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/ServerEntry.h"
#include "objects/SheetObject.h"
#include "objects/StatusInquiry.h"

/// Begin or end of an alarm, or another event of a device that people must learn of.
struct AlarmEvent
{
    enum Phase { Starts, Ends, OverAtOnce };

    QDateTime DateALL;
    Phase phase = OverAtOnce;
    QString key; ///< No other alarm of the installation has it, in whatever run or language.
    QString DescriAllarm;
    QString place;    ///< What is in alarm, for people: "A=1 PL=5".
    QString ParamAll; ///< The same as a short value: "15".
};

/// A part of a device's address, for people: "Configurator PL", "5".
struct AddressPart
{
    QString caption;
    QString value;
};

/// An object that stands for a device of the installation: it knows its gateway, sends commands and
/// requests there and follows what the gateway reports. What all kinds of device do alike is here;
/// a kind adds its properties, its frames and its states.
class DeviceObject : public SheetObject, private FrameListener
{
    Q_OBJECT
    Q_PROPERTY(QString ServerIp READ ServerIp WRITE setServerIp NOTIFY edited)
    Q_PROPERTY(QString PwdVelk MEMBER PwdVelk NOTIFY edited)
    Q_PROPERTY(int AddressMode MEMBER AddressMode NOTIFY edited)
    Q_PROPERTY(int SystemAddress MEMBER SystemAddress NOTIFY edited)
    Q_PROPERTY(bool UPNPResolved READ UPNPResolved)
    Q_PROPERTY(QString TagString READ TagString WRITE setTagString NOTIFY edited)
    Q_PROPERTY(bool InvisibleRunTime MEMBER InvisibleRunTime NOTIFY edited)
    Q_PROPERTY(int MaskColor MEMBER MaskColor NOTIFY edited)
    Q_PROPERTY(QString Version READ Version)
    Q_PROPERTY(int IsMasterAllarm MEMBER IsMasterAllarm)
    Q_PROPERTY(bool IsAllarmed READ IsAllarmed)
    Q_PROPERTY(QString AID MEMBER(diagnostics.AID))
    Q_PROPERTY(QString Diagnostic MEMBER(diagnostics.Diagnostic))
    Q_PROPERTY(QDateTime DateDiagnostic MEMBER(diagnostics.DateDiagnostic))

public:
    explicit DeviceObject(QObject *parent = nullptr);
    ~DeviceObject() override;

    QString PwdVelk;
    int AddressMode = 0; ///< 0: the gateway at ServerIp; else the one with this SystemAddress.
    int SystemAddress = 1;
    bool InvisibleRunTime = false;
    int MaskColor = 0xC0C0C0;

    /// Among objects with the same configuration one is the master (-1), which asks for the state
    /// and raises the alarms; the others are clones (1). 0: not marked yet.
    int IsMasterAllarm = 0;
    bool isMaster() const { return IsMasterAllarm == -1; }
    bool IsAllarmed() const { return m_alarmed; }
    /// By which the event log knows such an alarm of this device, see AlarmEvent::key.
    QString alarmKey(const QString &kind) const;
    /// A run begins while some of its alarms may have gone on since an earlier one.
    virtual void resumeAlarms(const std::function<bool(const QString &key)> &goesOn);

    QString TagString() const { return m_tagString; }
    /// The installer's note on the object.
    void setTagString(const QString &text);
    /// The note; without one the label, for kinds where it is an Edit::Label.
    QString toolTip() const override;

    QString ServerIp() const { return m_serverIp; }
    /// Anything but an address of four numbers becomes "127.0.0.1", unless the program allows
    /// names.
    void setServerIp(const QString &address);
    /// The address that the network's discovery found for the system address; not a stored value.
    void SetIP4UPNP(const QString &address);
    void ResetIP4UPNP();
    bool UPNPResolved() const { return m_resolved; }
    /// Where its gateway is, for people: the system address while no IP is known for that.
    QString shownAddress() const;
    /// The gateway that the object is set to, whether or not it talks to it.
    GatewayId ownGateway() const;
    static QString Version() { return ClassQBL::Version(); }

    /// Forgets the shown state, so that the next answer paints it anew.
    void CleanUPData() { forgetState(Loss::Refresh); }

    /// Shows the state as unknown and, with `send`, asks the gateway for it, see request().
    virtual void VerStato(bool /*send*/, int & /*step*/, int /*object*/) { }
    /// Does both for an operator who wants to know it anew.
    void askAgain();

    // What a run asks of an object. The answers stand in the table of kinds; a kind whose objects
    // differ gives them itself.

    /// How the state is learned in one of the kind's systems.
    virtual StatusInquiry inquiry(BusSystem system) const;
    /// Equal in objects of one gateway that a single request serves; none: each asks for itself.
    virtual std::optional<QString> identity() const;
    /// Equal in objects of one gateway that are a master and its clones; none: it has no clones.
    virtual std::optional<QString> configuration() const;
    /// What tells the device from others of its system, as people know it.
    virtual QList<AddressPart> addressParts() const;
    /// The gateways that the object talks to; none for one that needs no gateway.
    virtual QList<ServerEntry> gateways() const;
    /// A run begins with these devices, in case the object needs to know some of them.
    virtual void runBegins(const QList<DeviceObject *> & /*devices*/) { }
    /// The run ends or pauses, and the connection closes after this.
    virtual void runEnds() { }
    /// The gateway has to answer before the connection closes.
    virtual bool awaitsAnswer() const { return false; }
    /// A run begins: tells the gateway what the object needs. Masters are marked by now.
    virtual void joinGateway(ServerEntry &) { }
    /// The gateway with this system address has been found, or lost: it has no IP then.
    virtual void gatewayFound(int address, const QString &IP);
    /// The gateway is about to be asked who it is. Until it has told, the object asks it nothing by
    /// itself.
    virtual void gatewaySilenced() { }
    /// The gateway is known and about to be asked. It accepted these of the codes in RequestKO. One
    /// that was busy may tell more later on.
    virtual void gatewayIdentified(const QList<int> & /*acceptedKO*/) { }
    /// The operator has the gateway asked again: the object forgets what it shows.
    virtual void startAfresh();
    /// The operator has switched the gateway off. Nobody would hear the end of an alarm, so it
    /// ends.
    void gatewaySwitchedOff();
    void forgetRun() override;

    /// Shows or hides the object's own sign of an alarm; false for one without, which gets a frame.
    virtual bool Flash(bool /*visible*/) { return false; }

    // What the device tells of itself arrives later in AID and Diagnostic.
    virtual void GetAID();
    virtual void GetDiagnostic();

    void LoadSkin() override;

    bool SetProp(const SkinValue &value) override;

signals:
    void RaiseAllarm(const AlarmEvent &event);
    /// Somebody else has changed devices of the object's gateway, perhaps any of them.
    void gatewayProgrammed();

protected:
    /// Why the shown state no longer counts.
    enum class Loss {
        Refresh,    ///< It is about to be asked for again.
        Gateway,    ///< The object's gateway went off line, or all did in a pause.
        Connection, ///< The run is over.
    };

    virtual void frameReceived(const Delivery &delivery) = 0;
    /// Resets the run-time values and takes the look "unknown" or "off".
    virtual void forgetState(Loss) { }
    /// The connection was opened: Online with True.
    virtual void connectionOpened() { }
    /// The object's own gateway came on line.
    virtual void gatewayOnline() { }
    /// Element of the skin, for kinds whose variants look different.
    virtual QString skinKey() const;
    /// Whether the skin may choose the transparent colour of the object's pictures.
    virtual bool takesMaskColor() const { return true; }

    /// The whole connection is open; a single gateway may still be away.
    bool isConnected() const { return m_connected; }
    ClassQBL *qbl() const { return m_connector.get(); }

    /// Sends a command to the object's gateway.
    void command(const QString &frame, int NumQueue = 1, const QString &TAG = {});
    /// Sends a status request of a request cycle: counts it in `step` and tags it
    /// "key,step,object", by which the cycle knows the answer. A negative step is neither counted
    /// nor tagged; a negative object is left out.
    void request(const QString &frame, const QString &key, int &step, int object);
    /// Sends a request outside such a cycle; false when the medium takes none.
    bool ask(const QString &frame);

    /// For a command by which the device tells something as long as somebody watches. That is a
    /// wish and no reading: it outlives every loss of these, and is sent again when the gateway is
    /// back or asked anew.
    void setWished(const QString &frame, bool wished);
    bool isWished(const QString &frame) const { return m_wishes.contains(frame); }

    /// Something that can be wrong with the object, and whether it is. The kind of alarm is a name
    /// that stays: it is a part of the alarm's key.
    struct AlarmState
    {
        QString kind;
        bool isOn = false;
    };
    /// Tells which of these alarms have begun or ended. What the object doesn't know now, such as
    /// all while its gateway is away, it leaves out: such an alarm goes on. Only a master tells of
    /// alarms, and only while the connection is open.
    void followAlarms(const QList<AlarmState> &alarms, int text);
    bool isInAlarm(const QString &kind) const { return m_alarms.value(kind).isOn; }
    /// The kinds that followAlarms() is told of. Others outlive a gateway that is switched off.
    virtual QStringList alarmKinds() const { return {}; }
    /// Tells of an event, be the object a master or not. One without a place is the whole object's.
    void raiseAlarm(AlarmEvent::Phase phase, const QString &kind, const QString &description,
        const QString &place = {}, const QString &parameter = {});
    /// The address in one line, and in one word, as the event log has them.
    virtual QString alarmPlace() const;
    virtual QString alarmParameter() const { return addressParts().value(0).value; }
    void setAlarmed(bool alarmed);

    /// Writes the object's line into the activity log. The address has four texts.
    void logActivity(const QString &record, const QStringList &address, const QString &value,
        const QString &unit, const QString &state) const;

    struct Diagnostics
    {
        QString AID;
        QString Diagnostic;
        QDateTime DateDiagnostic; ///< Of the last question or answer.
    };
    Diagnostics diagnostics;
    /// Who and where of the diagnostic requests: "#1001*15". Empty for kinds without them.
    virtual QString diagnosticTarget() const { return {}; }
    /// Keeps the answer to a diagnostic request.
    void keepDiagnostic(const VelkFrame &frame);

    // For the kinds that have the property PortIp.
    QString PortIp() const { return m_portIp; }
    void setPortIp(const QString &port);

private:
    void frameDelivered(const Delivery &delivery) final { frameReceived(delivery); }
    void onOnline(bool online);
    void onGatewayState(
        int systemAddress, const QString &address, const QString &password, int online);
    void listenTo(const QString &address);
    void lose(Loss reason);
    void repeatWishes();

    Connector m_connector;
    QString m_tagString;
    QString m_serverIp;
    QString m_portIp = QStringLiteral("20000");
    QSet<QString> m_wishes;
    bool m_resolved = false;
    bool m_connected = false;
    bool m_alarmed = false;

    struct KnownAlarm
    {
        bool isOn = false;
        bool isTold = false; ///< Since the connection was opened.
    };
    QHash<QString, KnownAlarm> m_alarms; ///< By kind.
};
