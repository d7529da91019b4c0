#pragma once

#include "objects/LabelledDevice.h"
#include "objects/PicturePart.h"

/// A temperature probe: of a zone, perhaps with the speed of its fan, or outdoors.
class Sonda : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int ProbeType MEMBER ProbeType NOTIFY edited)
    Q_PROPERTY(int Configuratore_ZA MEMBER Configuratore_ZA NOTIFY edited)
    Q_PROPERTY(int Configuratore_ZB MEMBER Configuratore_ZB NOTIFY edited)
    Q_PROPERTY(int Configuratore_MOD MEMBER Configuratore_MOD NOTIFY edited)
    Q_PROPERTY(int Configuratore_SLA MEMBER Configuratore_SLA NOTIFY edited)
    Q_PROPERTY(QFont Font MEMBER(lblTemp.Font) NOTIFY edited)
    Q_PROPERTY(int FontCharset MEMBER FontCharset NOTIFY edited)
    Q_PROPERTY(QString PictureGuasto MEMBER PictureGuasto NOTIFY edited)
    // What stands on the picture, for skins.
    Q_PROPERTY(PicturePart lblTemp MEMBER lblTemp)
    Q_PROPERTY(PicturePart lblFAN MEMBER lblFAN)
    Q_PROPERTY(PicturePart shpFan1 MEMBER(shpFan[0]))
    Q_PROPERTY(PicturePart shpFan2 MEMBER(shpFan[1]))
    Q_PROPERTY(PicturePart shpFan3 MEMBER(shpFan[2]))

public:
    explicit Sonda(QObject *parent = nullptr);

    int Configuratore_ZA = 0; ///< The zone, or the number of an outdoor probe.
    int Configuratore_ZB = 0;
    int Configuratore_MOD = 0;
    int Configuratore_SLA = 0;

    /// Values of the property ProbeType.
    enum Type { Normal, External, FanCoil };
    int ProbeType = Normal;
    bool isExternal() const { return ProbeType == External; }
    bool hasFan() const { return ProbeType == FanCoil; }
    /// A further probe in a zone. It measures; the zone listens to its master.
    bool isSlave() const { return Configuratore_MOD == 1; }
    int zone() const;

    enum State { Off, On, Unknown, Faulty };

    // All temperatures are in degrees Celsius, as reported.
    double T_Measure() const { return m_readings.T_Measure; }
    double T_SetPoint() const { return m_readings.T_SetPoint; }
    double T_SetPoint_OffSet() const { return m_readings.T_SetPoint_OffSet; }
    int T_Offset() const { return m_readings.T_Offset; } ///< See ThermoZone.
    int T_Mode() const { return m_readings.T_Mode; }
    int FAN_Mode() const { return m_readings.FAN_Mode; } ///< 0 automatic, 1 to 3; -1 not known.
    /// The temperature for the screen, with question marks while it isn't known.
    QString caption() const;
    QString shownText() const override;

    PicturePart lblTemp;
    PicturePart lblFAN;    ///< For the automatic speed.
    PicturePart shpFan[3]; ///< A bar for each speed.

    void VerStato(bool send, int &step, int object) override;
    /// All slaves of a zone answer one request.
    std::optional<QString> identity() const override;
    /// A zone's probes are clones, whether or not they drive a fan. An outdoor one is another.
    std::optional<QString> configuration() const override;
    QList<AddressPart> addressParts() const override;

    bool SetProp(const SkinValue &value) override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    QString diagnosticTarget() const override;
    QString skinState(Look look) const override;

private:
    QString zoneNumber() const { return QString::number(zone()); }
    QString probeNumber() const;
    QString externalNumber() const;
    QString stateRequest() const;

    void followZone(const VelkFrame &frame);
    void takeTemperature(QStringView field);
    void log() const;

    int FontCharset = 0;

    struct Readings
    {
        bool isMeasured = false;
        double T_Measure = 0;
        double T_SetPoint = 0;
        double T_SetPoint_OffSet = 0;
        int T_Offset = 0;
        int T_Mode = 1;
        int FAN_Mode = -1;
    };
    Readings m_readings;
};
