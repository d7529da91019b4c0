#pragma once

#include <QFont>
#include <QObject>
#include <QPixmap>

/// What a skinned command button looks like. Objects keep one for each of their buttons, MyButton
/// shows it, and skins reach its members by name.
class ButtonLook
{
    Q_GADGET
    Q_PROPERTY(QString Caption MEMBER Caption)
    Q_PROPERTY(int CaptionAlign MEMBER CaptionAlign)
    Q_PROPERTY(int CaptionEffect MEMBER CaptionEffect)
    Q_PROPERTY(int PicturePosition MEMBER PicturePosition)
    Q_PROPERTY(int MaskColor MEMBER MaskColor)
    Q_PROPERTY(int BackColor MEMBER BackColor)
    Q_PROPERTY(int Backover MEMBER Backover)
    Q_PROPERTY(int Backdown MEMBER Backdown)
    Q_PROPERTY(int BorderColor MEMBER BorderColor)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)
    Q_PROPERTY(QFont Font MEMBER Font)
    Q_PROPERTY(int ButtonStyle MEMBER ButtonStyle)
    // Pictures can't be compared, as MEMBER would.
    Q_PROPERTY(QPixmap Picture READ picture WRITE setPicture)
    Q_PROPERTY(QPixmap DownPicture READ downPicture WRITE setDownPicture)
    Q_PROPERTY(QPixmap DisablePicture READ disablePicture WRITE setDisablePicture)

public:
    enum Effect {
        Plain,
        Shaded,
        Raised,
        Sunken,
    };

    enum Style {
        ThreeD = 0,
        Flat = 1,
        Form = 2, ///< The picture alone is the button.
        Outlined = 3,
        Blurred = 5,
    };

    QPixmap picture() const { return Picture; }
    void setPicture(const QPixmap &picture) { Picture = picture; }
    QPixmap downPicture() const { return DownPicture; }
    void setDownPicture(const QPixmap &picture) { DownPicture = picture; }
    QPixmap disablePicture() const { return DisablePicture; }
    void setDisablePicture(const QPixmap &picture) { DisablePicture = picture; }

    QString Caption;
    int CaptionAlign = 4; ///< 0 to 8: upper left corner to lower right one, row by row.
    int CaptionEffect = Plain;
    int PicturePosition = 4;  ///< Counted like CaptionAlign.
    int MaskColor = 0xFF00FF; ///< See-through in pictures without transparency of their own.
    int BackColor = 0xFFFFFF;
    int Backover = 0xFAF1E7; ///< While the mouse is over the button.
    int Backdown = -1;       ///< While it is pressed. -1: a little darker than its own colour.
    int BorderColor = -1;    ///< -1: a shade of its own colour.
    int ForeColor = 0x46382B;
    QFont Font;
    int ButtonStyle = Outlined;
    QPixmap Picture;
    QPixmap DownPicture; ///< Without one the normal picture stays.
    QPixmap DisablePicture;
};
