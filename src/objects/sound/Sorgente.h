#pragma once

#include "objects/sound/SoundDevice.h"
#include "objects/sound/Tuner.h"

#include <array>
#include <optional>

/// One source of a matrix, which may play in several rooms.
struct MMSource
{
    // What the installer sets.
    bool Enabled = false;
    QString Descri;
    int TypeSource = 2; ///< See Sorgente::Type.

    // What the source reports.
    Tuner tuner{.band = 1}; ///< Bands count from 1 here: FM, AM LW, AM MW, AM SW.
    int RoomMask = 0;       ///< Bit 0 is room 1.
    int State = 0;
    int NumRadioChannels = 0;
    QString Diagnostic;
};

/// A source of the sound system: a radio tuner or an input; or the matrix of a system that plays
/// several sources in several rooms.
class Sorgente : public SoundDevice
{
    Q_OBJECT
    Q_PROPERTY(int SystemType READ SystemType WRITE setSystemType NOTIFY edited)
    Q_PROPERTY(int Canale MEMBER Canale NOTIFY edited)
    Q_PROPERTY(int TipoSorgente MEMBER TipoSorgente NOTIFY edited)
    Q_PROPERTY(bool Disabled MEMBER Disabled)

public:
    explicit Sorgente(QObject *parent = nullptr);

    int SystemType() const { return m_type; } ///< 0 one source, else a matrix.
    void setSystemType(int type);
    bool isMatrix() const { return m_type != 0; }

    int Canale = 1; ///< Number of the source, 1 to 9.
    enum Type { Radio = 1, Input };
    int TipoSorgente = Input;
    bool Disabled = false; ///< Another object asks for the same source.

    // The tuner of a single source.
    const Tuner &tuner() const { return m_tuner; }
    double Freq() const { return m_tuner.megahertz(); }
    int Channel() const { return m_tuner.station; }
    QString RDS_TEXT() const { return m_tuner.text; }
    /// The source that was switched on last in the whole system.
    int NumSourceActive() const { return m_activeSource; }
    int NumRadioChannels() const { return m_numRadioChannels; } ///< Kind of tuner: 0, 1 or 2.

    // The matrix. Sources and rooms count from 1; others give nothing and change nothing.
    static constexpr int MaxSorgentiMM = 4;
    static constexpr int MaxAmbientiMM = 8;
    const MMSource *GetMMSource(int IdSource) const;
    bool SetMMSource(int IdSource, bool EnabledSource, const QString &DescriSource, int TypeSource);
    std::optional<QString> GetMMAmbiente(int IdAmbiente) const;
    bool SetMMAmbiente(int IdAmbiente, const QString &DescriAmbiente);

    // Commands. `NumSourceMM` chooses a source of the matrix; a single source ignores it. They send
    // nothing while the gateway is off line.
    enum Direction { Up = 1, Down };
    enum Mode { Step = 1, Search };
    void ChangeSourse(); ///< Switches to the system's next source.
    void SetSource();    ///< Switches a single source on.
    void ONSourceMM(int NumSourceMM);
    void UpdateFreq(int NumSourceMM = 0);
    void ScanFreq(int Direction, int Mode, int NumSourceMM = 0);
    void ChangeStation(int Direction, int NumSourceMM = 0);
    void SetStation(int Numstation, int NumSourceMM = 0);
    void SaveFreq(int NumberChannel, int NumSourceMM = 0);
    void UpdateAmb();       ///< Asks which source plays in which room.
    void askActiveSource(); ///< Asks single sources which of them plays.
    void SetMMAmb(int NumSourceMM, int AmbienteMM);

    void GetDiagnostic() override;
    void VerStato(bool send, int &step, int object) override;
    /// A gateway has one matrix.
    std::optional<QString> identity() const override;
    std::optional<QString> configuration() const override { return identity(); }
    QList<AddressPart> addressParts() const override;
    void joinGateway(ServerEntry &) override { Disabled = !isMaster(); }

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    QString skinKey() const override;
    void connectionOpened() override;
    void gatewayOnline() override;
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;

private:
    bool isTuner() const { return TipoSorgente == Radio; }
    QString plainWhere() const { return QString::number(100 + Canale); }
    /// A source's number in frames of the matrix, which single sources understand too.
    QString matrixWhere(int NumSourceMM) const;
    MMSource *source(int IdSource);
    /// The tuner that a command is for; null while it can't be sent.
    Tuner *tunerFor(int NumSourceMM);
    void sendWhat(const char *matrixWhat, const char *plainWhat, int NumSourceMM);

    void followSwitch(const VelkFrame &frame);
    void followPlain(const VelkFrame &frame);
    void followMatrix(const VelkFrame &frame);
    /// What the matrix tells of one of its sources.
    void followValue(int number, const VelkFrame &frame);
    void followDiagnostic(const VelkFrame &frame);
    void giveRoom(int room, int IdSource);

    int m_type = 0;
    Tuner m_tuner;
    int m_activeSource = 0;
    int m_numRadioChannels = 0;
    std::array<MMSource, MaxSorgentiMM> m_sources;
    std::array<QString, MaxAmbientiMM> m_rooms;
};
