#pragma once

#include "objects/LabelledDevice.h"

/// A breaker that closes again by itself after a fault.
///
/// Its commands are true when they went out; what they bring about, the breaker reports.
class StopGo : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int Configuratore_A1 MEMBER Configuratore_A1 NOTIFY edited)
    Q_PROPERTY(int Configuratore_A2 MEMBER Configuratore_A2 NOTIFY edited)
    Q_PROPERTY(int Configuratore_A3 MEMBER Configuratore_A3 NOTIFY edited)
    Q_PROPERTY(int StopGoType MEMBER StopGoType NOTIFY edited)
    Q_PROPERTY(QString PictureUNKNOWN MEMBER PictureUnknow NOTIFY edited)
    Q_PROPERTY(QString PictureBreak MEMBER PictureBreak NOTIFY edited)
    Q_PROPERTY(QString PictureGuasto MEMBER PictureGuasto NOTIFY edited)

public:
    explicit StopGo(QObject *parent = nullptr);

    /// Values of the property StopGoType.
    enum Type {
        Basic = 1,
        SelfTesting,
        Adjustable, ///< Its recovery times can be set.
    };

    /// What StatusDevice is made of.
    enum StatusBit {
        Open = 1 << 0,
        Damaged = 1 << 2,
        ShortCircuit = 1 << 3,
        EarthFault = 1 << 4,
        OverVoltage = 1 << 5,
        SelfTestOff = 1 << 6,
        ReclosingOff = 1 << 7,
        CheckOff = 1 << 8,
        WaitsToClose = 1 << 9,
        OpenForHours = 1 << 10, ///< For less than a day.
        NoOutput = 1 << 11,     ///< Voltage.
        NoInput = 1 << 12,
    };

    /// What the breaker has told; -1 for what it hasn't.
    struct Readings
    {
        int StatusDevice = -1; ///< See StatusBit.
        int Time_when_No_Failure = -1;
        int Time_After_Failure_Termination_Minutes = -1;
        int Autotest_Frequency_Day = -1;
        int Counter_Resetting = -1;
        int Counter_Opening = -1;
        int Counter_CtoCto = -1; ///< Short circuits.
        int Counter_Earth = -1;
        int Counter_Vmax = -1;
        int Counter_Lock = -1;
        int ValRshc = -1;   ///< Short-circuit resistance in tenths of an ohm.
        int ValRinsul = -1; ///< Insulation in tens of kiloohms.
        int Counter_Autotest = -1;
        QDateTime DatetimeInfoUpdate; ///< When UpdateInfo() last asked.
    };

    Type type() const { return Type(StopGoType); }
    const Readings &reported() const { return readings; }
    /// It tells of a cause, whether it is open or not.
    bool hasFault() const;

    /// Its number on the bus; -1 when its configurators give none.
    int number() const;

    bool CloseDevice() { return act(21); }
    bool OpenDevice() { return act(22); }
    bool EnabledAutoTest() { return act(23); }
    bool DisabledAutoTest() { return act(24); }
    bool ExecuteAutoTest() { return act(25); }
    bool EnabledAutoClose() { return actAndAsk(26); }
    bool DisabledAutoClose() { return actAndAsk(27); }
    bool EnabledCheck() { return actAndAsk(28); }
    bool DisabledCheck() { return actAndAsk(29); }

    // Times: only for the type that has them and in their range.
    bool SetTimeNoFailure(int TimeIn);               ///< 0 to 10.
    bool SetTimeAfterFailureTermination(int TimeIn); ///< 10 to 30 minutes.
    bool SetFrequncyAutoTest(int TimeIn);            ///< Every 10 to 30 days.

    /// Asks for all counters and measured values.
    void UpdateInfo();
    void VerStato(bool send, int &step, int object) override;

    ShownPicture shownPicture() const override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

signals:
    /// It shows another state.
    void StatusChanged();

protected:
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    QString diagnosticTarget() const override;

private:
    QString where() const;
    bool canSend() const { return qbl()->isNetwork() && number() >= 0; }
    bool act(int what);
    bool actAndAsk(int what);
    bool write(int dimension, int value);
    void followStatus(QStringView bits);
    bool enter(Look state);

    int Configuratore_A1 = 0;
    int Configuratore_A2 = 0;
    int Configuratore_A3 = 0;
    int StopGoType = Basic;
    QString PictureBreak;

    Readings readings;
};
