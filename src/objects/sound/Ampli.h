#pragma once

#include "objects/PicturePart.h"
#include "objects/sound/SoundDevice.h"
#include "toolkit/ButtonLook.h"
#include "toolkit/HeldButton.h"

#include <QRectF>

#include <array>

/// An amplifier of the sound system: a click switches it, two buttons change its volume. A power
/// amplifier has tone, balance, equaliser and curves too.
class Ampli : public SoundDevice
{
    Q_OBJECT
    Q_PROPERTY(int Configuratore_A MEMBER Configuratore_A NOTIFY edited)
    Q_PROPERTY(int Configuratore_PF MEMBER Configuratore_PF NOTIFY edited)
    Q_PROPERTY(int Comandabile MEMBER Comandabile NOTIFY edited)
    Q_PROPERTY(int AmpliType READ AmpliType WRITE setAmpliType NOTIFY edited)
    // The parts by themselves, for skins.
    Q_PROPERTY(ButtonLook cmdMinus READ cmdMinus WRITE setCmdMinus)
    Q_PROPERTY(ButtonLook cmdPlus READ cmdPlus WRITE setCmdPlus)
    Q_PROPERTY(PicturePart shpVolume MEMBER shpVolume)

public:
    explicit Ampli(QObject *parent = nullptr);

    int Configuratore_A = 0;
    int Configuratore_PF = 0;
    int Comandabile = 1;       ///< Stored alone: no command looks at it.
    bool InhibitClick = false; ///< The next click belongs to a long press, so it switches nothing.
    PicturePart shpVolume;     ///< Without a height it takes all the room below the picture.

    enum Type { Plain, Power };
    int AmpliType() const { return m_type; }
    void setAmpliType(int type);

    static constexpr int MaxVolume = 31;
    int volume() const { return m_volume; }

    const ButtonLook &cmdMinus() const { return m_minus; }
    void setCmdMinus(const ButtonLook &look) { m_minus = look; }
    const ButtonLook &cmdPlus() const { return m_plus; }
    void setCmdPlus(const ButtonLook &look) { m_plus = look; }

    /// Where the parts lie, in twips.
    struct Layout
    {
        QRectF minus;
        QRectF picture;
        QRectF plus;
        QRectF bar;
    };
    Layout layout() const;
    QString shownText() const override;

    void press(const QPointF &at) override
    {
        m_pressedAt = at;
        InhibitClick = false; // The long press before may have ended beside the object.
    }
    void click() override;
    /// Presses the button "-" (-1) or "+" (1). The volume goes on by itself while it is held.
    void pressVolume(int direction);
    void releaseVolume();

    void VerStato(bool send, int &step, int object) override;
    /// One request asks for all plain amplifiers.
    StatusInquiry inquiry(BusSystem) const override { return {.alone = isPower(), .whole = true}; }
    void GetAID() override;

    // Settings, for consoles. They change when the amplifier reports it.

    enum SetPoint {
        Volume,
        Treble,
        Bass,
        Effect3D, ///< On or off.
        Level3D,
        BalanceSide, ///< 0 left, 1 right.
        BalanceLevel,
        FirstBand,
        LastBand = FirstBand + 7,
        Loudness,
        UserCurves, ///< How many there are.
        Curve,      ///< 2 to 11, of the user 16 to 25.
        PowerState, ///< The same as Status.
    };
    int GetSetPoint(int SetPointType) const;
    void SetSetPoint(int SetPointType, const QString &Value);
    /// Asks a power amplifier for those that only consoles show: bass, effect and curve.
    void askTone();
    /// The eight bands of the equaliser.
    void SetAllSetPoint(const QStringList &bands);
    /// The name of curve n is element n - 1; those without a name don't exist.
    QStringList GetCurves() const { return m_curves; }
    /// 0 and 1 step through the curves, 2 chooses the one with this number.
    void SetPreset(int Action, int Param1 = 0);

    QRectF pictureArea() const override { return layout().picture; }
    bool SetProp(const SkinValue &value) override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    QString skinKey() const override;
    QString diagnosticTarget() const override { return "#1022*" + powerWhere(); }
    QSizeF allowedSize(const QSizeF &wanted) const override;
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;

private:
    bool isPower() const { return m_type != Plain; }
    QString plainWhere() const;
    QString powerWhere() const;

    void switchOn(bool on, bool asPower);
    void writeSetting(const QString &dimension, const QString &TAG = {});
    void stepVolume(bool asPower);
    void askFor(int volume, bool asPower);
    void endSteps();
    void repeatVolume();
    void forgetVolume();

    void followPower(bool isOn);
    void showVolume(int volume);
    void followSetting(const VelkFrame &frame);
    void followBalance(QStringView value);
    void followEffect(const VelkFrame &frame);
    void followBands(const VelkFrame &frame, int part);
    void nameUserCurves(int count);
    /// Takes a reported value; true when it is another one than before.
    bool take(int setPoint, QStringView value);
    void log(const QString &value, const QString &unit, const QString &state) const;

    int m_type = Plain;
    int m_volume = 0; ///< As reported last.
    std::array<int, PowerState> m_setPoints{};
    QStringList m_curves;

    ButtonLook m_minus;
    ButtonLook m_plus;
    QPointF m_pressedAt;
    HeldButton m_held;
    int m_direction = 0;
    int m_asked = 0;    ///< The volume that was sent last.
    Timer m_unreported; ///< Runs until the amplifier has reported it.
    QString m_tag;      ///< Of the command for it.
};
