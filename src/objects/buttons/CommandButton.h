#pragma once

#include "objects/DeviceObject.h"
#include "objects/buttons/SliderLook.h"
#include "toolkit/ButtonLook.h"

#include <QRectF>

struct BusCall;

/// What the command buttons of a sheet have in common: one button or a pair, perhaps with a slider
/// that chooses the level of a dimmer. A kind says what they send.
class CommandButton : public DeviceObject
{
    Q_OBJECT
    Q_PROPERTY(QString CaptionUp MEMBER(m_up.Caption) NOTIFY edited)
    Q_PROPERTY(QString CaptionDown MEMBER(m_down.Caption) NOTIFY edited)
    Q_PROPERTY(int BackColorUp MEMBER(m_up.BackColor) NOTIFY edited)
    Q_PROPERTY(int BackColorDown MEMBER(m_down.BackColor) NOTIFY edited)
    Q_PROPERTY(QString PictureUp MEMBER PictureUp NOTIFY edited)
    Q_PROPERTY(QString PictureDown MEMBER PictureDown NOTIFY edited)
    Q_PROPERTY(int Appearance READ Appearance WRITE setAppearance NOTIFY edited)
    Q_PROPERTY(int CaptionAlign READ CaptionAlign WRITE setCaptionAlign NOTIFY edited)
    Q_PROPERTY(int CaptionEffect READ CaptionEffect WRITE setCaptionEffect NOTIFY edited)
    Q_PROPERTY(int PicturePosition READ PicturePosition WRITE setPicturePosition NOTIFY edited)
    Q_PROPERTY(int Backover READ Backover WRITE setBackover NOTIFY edited)
    Q_PROPERTY(int ForeColor READ ForeColor WRITE setForeColor NOTIFY edited)
    Q_PROPERTY(QFont Font READ Font WRITE setFont NOTIFY edited)
    Q_PROPERTY(int FontCharset MEMBER FontCharset NOTIFY edited)
    Q_PROPERTY(bool VediSlider MEMBER VediSlider NOTIFY edited)
    Q_PROPERTY(bool SeguiDimmer MEMBER SeguiDimmer NOTIFY edited)
    Q_PROPERTY(int SliderHeight READ SliderHeight WRITE setSliderHeight NOTIFY edited)
    Q_PROPERTY(int PercSliderHeight READ PercSliderHeight WRITE setPercSliderHeight NOTIFY edited)
    // The parts by themselves, for skins.
    Q_PROPERTY(ButtonLook CmdUp READ CmdUp WRITE setCmdUp)
    Q_PROPERTY(ButtonLook CmdDown READ CmdDown WRITE setCmdDown)
    Q_PROPERTY(SliderLook sld1 READ sld1 WRITE setSld1)

public:
    enum Side {
        Up,
        Down, ///< The only button when there is one.
    };

    explicit CommandButton(QObject *parent = nullptr);

    QString PictureUp; ///< The installer's picture file, in place of the skin's.
    QString PictureDown;
    int FontCharset = 0;
    bool VediSlider = true;
    bool SeguiDimmer = true; ///< The next click sends the level that the dimmer was seen to take.

    /// 10 and 2 both are the style "Form".
    virtual int Appearance() const { return m_down.ButtonStyle; }
    void setAppearance(int style) { setBoth(&ButtonLook::ButtonStyle, style == 10 ? 2 : style); }
    int CaptionAlign() const { return m_down.CaptionAlign; }
    void setCaptionAlign(int place) { setBoth(&ButtonLook::CaptionAlign, place); }
    int CaptionEffect() const { return m_down.CaptionEffect; }
    void setCaptionEffect(int effect) { setBoth(&ButtonLook::CaptionEffect, effect); }
    int PicturePosition() const { return m_down.PicturePosition; }
    void setPicturePosition(int place) { setBoth(&ButtonLook::PicturePosition, place); }
    int Backover() const { return m_down.Backover; }
    void setBackover(int colour) { setBoth(&ButtonLook::Backover, colour); }
    int ForeColor() const { return m_down.ForeColor; }
    void setForeColor(int colour) { setBoth(&ButtonLook::ForeColor, colour); }
    QFont Font() const { return m_down.Font; }
    void setFont(const QFont &font) { setBoth(&ButtonLook::Font, font); }

    int SliderHeight() const { return m_slider.SliderHeight(); }
    void setSliderHeight(int twips);
    int PercSliderHeight() const { return m_slider.PercSliderHeight(); }
    void setPercSliderHeight(int percent);

    const ButtonLook &CmdUp() const { return m_up; }
    void setCmdUp(const ButtonLook &look) { m_up = look; }
    const ButtonLook &CmdDown() const { return m_down; }
    void setCmdDown(const ButtonLook &look) { m_down = look; }
    const SliderLook &sld1() const { return m_slider; }
    void setSld1(const SliderLook &look) { m_slider = look; }

    /// Where the parts lie, in twips; empty when they aren't shown.
    struct Layout
    {
        QRectF up = {};
        QRectF down = {};
        QRectF slider = {};
    };
    Layout layout() const;

    // What the operator does with the parts. A press always gets its release; a click follows when
    // the mouse is still on the button.
    virtual void pressButton(Side side, Qt::MouseButton button = Qt::LeftButton) = 0;
    virtual void releaseButton(Side side) = 0;
    /// Comes before a release for which nobody let go.
    virtual void interruptButton(Side) { }
    virtual void clickButton(Side side) = 0;
    /// Chooses the level that the next click sends; nothing is sent yet.
    virtual void slideTo(int percent) = 0;

    /// In percent.
    struct Levels
    {
        int least = 20;
        int greatest = 100;
        int step = 10;
    };
    virtual Levels levels() const { return {}; }
    virtual int level() const = 0; ///< Where the slider stands.
    bool isSliderEnabled() const;
    /// Where the slider stands, for buttons that have one.
    QString shownText() const override;
    /// The button was pressed, and what it does is still to come.
    virtual bool isWaiting(Side) const { return false; }

    bool SetProp(const SkinValue &value) override;

signals:
    /// The operator used a button that can't send what it is set to.
    void Error(int code, const QString &message);

protected:
    enum class Arrangement {
        OneButton,
        TwoButtons,
        SliderAbove,
        SliderBelow,
    };
    virtual Arrangement arrangement() const = 0;

    /// Whether a call to everyone or to a room concerns the device at this address.
    static bool isCalledTogether(const BusCall &call, QStringView where);

    void connectionOpened() override { emit changed(); }
    void forgetState(Loss reason) override;

private:
    template<typename T> void setBoth(T ButtonLook::*member, const T &value)
    {
        m_up.*member = m_down.*member = value;
        emit edited();
    }

    ButtonLook m_up;
    ButtonLook m_down;
    SliderLook m_slider;
};
