#pragma once

#include "objects/LabelledDevice.h"
#include "objects/climate/ProgramLabels.h"
#include "objects/climate/ThermoZone.h"
#include "toolkit/Clock.h"

#include <map>

/// The unit that regulates the temperature of a house, with its zones: one for up to 99 zones, or
/// one of several for 4 zones each.
///
/// Its commands change nothing by themselves. They send nothing before the gateway has been seen on
/// line, and nothing when a value is out of range.
class CentraleT : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int TermoType READ TermoType WRITE setTermoType NOTIFY edited)
    Q_PROPERTY(int Configuratore_ZA MEMBER Configuratore_ZA NOTIFY edited)
    Q_PROPERTY(int Configuratore_ZB MEMBER Configuratore_ZB NOTIFY edited)
    Q_PROPERTY(QString PictureGuasto MEMBER PictureGuasto NOTIFY edited)

public:
    explicit CentraleT(QObject *parent = nullptr);

    enum Type { For99Zones, For4Zones };
    int TermoType() const { return m_type; }
    void setTermoType(int type);
    /// Of a unit for 4 zones; the number of its first zone as well.
    int number() const;
    bool regulates(int zone) const;

    // The state of the unit.

    struct State
    {
        /// -1 not known. Odd ones heat, even ones cool: 1 antifreeze, 2 protection, 3, 4 off, 5, 6
        /// day of holiday, 7, 8 holidays, 9, 10 program, 11, 12 scenario, 13, 14 manual, 15, 16
        /// manual for a time.
        int CentralStatus = -1;
        double Param_Status = 0; ///< Number of the program or scenario, or the temperature.

        bool Status_Blocco_Remoto = false; ///< It takes no commands from afar.
        bool Status_Probe_OFF = false;
        bool Status_Probe_AntiFreeze = false;
        bool Status_Probe_Manual = false;
        bool Status_Battery_KO = false;
        bool Status_Fail = false;

        bool isCooling() const { return CentralStatus > 0 && CentralStatus % 2 == 0; }
    };
    const State &GetStatusCentrale() const { return m_state; }
    /// When a holiday ends.
    QDateTime Param_Date() const { return m_endOfHoliday; }
    /// Minutes left of the manual mode; nothing when it has no end or is over.
    std::optional<int> GetTimer4Man() const;

    // The zones. A run finds them anew by their probes.

    void runBegins(const QList<DeviceObject *> &devices) override;
    /// The first one with a number stays. Outdoor probes have no zone.
    void SetZona(int ZAZB, const QString &Description, int ProbeType);
    const std::map<int, ThermoZone> &GetALLZone() const { return m_zones; }
    /// Null when there is no such zone.
    const ThermoZone *GetValZona(int ZAZB) const;

    // The names of programs and scenarios, see ProgramLabels. False for an unknown type.

    bool GetPRGLabels(int TypeLabel, int NumberLabel, QString &Descri) const;
    bool SetPRGLabels(int TypeLabel, int NumberLabel, const QString &Descri);

    // Commands for one zone.

    enum ZoneMode { Automatic, Antifreeze, ThermalProtection, Off, Manual, GeneralProtection };
    void SetZoneMode(int ZAZB, int Mode, double Set_Temp = 0);
    void SetZoneFanCoilSpeed(int ZAZB, int Speed);
    void UnLockZone(int ZAZB);

    // Commands for all zones. Programs and scenarios: Mode 0 goes back to the last one, 1 heats, 2
    // cools.

    void SetAllZoneManual(double Set_Temp);
    void SetAllZoneManualWithDelay(double Set_Temp, int HH, int MM);
    void UpdateAllZone();
    void SetCentralGeneralProtection() { commandUnit(u"302"); }
    void SetCentralOFF() { commandUnit(u"303"); }
    void RunProgrammWeek(int Mode, int NumberPrg);
    void RunProgrammFestive(int Mode, int NumberPrg, const QDateTime &EvenDate);
    static constexpr int LongestHoliday = 255; ///< Days from today.
    void RunProgrammVacation(int Mode, int NumberPrg, const QDateTime &EndDate);
    void RunScenario(int Mode, int NumberPrg);

    void VerStato(bool send, int &step, int object) override;
    /// Asks for the state outside a request cycle, a moment later.
    void askSoon();
    StatusInquiry inquiry(BusSystem system) const override;
    std::optional<QString> identity() const override;
    QList<AddressPart> addressParts() const override;

    void GetAID() override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void gatewayOnline() override { show(Look::On); }
    void forgetState(Loss reason) override;
    QString skinKey() const override;
    QString diagnosticTarget() const override;

private:
    QString where() const;
    bool hasSeenGateway() const { return look() != Look::Off; }
    void send(const QString &frame);
    void commandUnit(QStringView what);
    void writeToUnit(const QString &dimensionAndValues);
    void writeEndOfHoliday(const QDateTime &end);
    void askState(int &step, int object);

    void followUnit(const VelkFrame &frame);
    void followOperation(const VelkFrame &frame);
    void followUnitValue(const VelkFrame &frame);
    void followZone(const VelkFrame &frame);
    ThermoZone *zone(QStringView number);

    int m_type = For99Zones;
    int Configuratore_ZA = 0; ///< The number of a unit for 4 zones.
    int Configuratore_ZB = 0;
    ProgramLabels m_labels;

    State m_state;
    QDateTime m_endOfHoliday;
    std::optional<qint64> m_endOfManual; ///< By Clock::monotonic(), since date and time may be set.
    std::map<int, ThermoZone> m_zones;
    Timer m_later;
};
