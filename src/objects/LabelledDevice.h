#pragma once

#include "objects/PicturedDevice.h"

/// A device with a name and a picture each for on, off and unknown, as most kinds are. A kind says
/// with show() which one it shows. Some kinds call the last picture PictureUNKNOWN.
class LabelledDevice : public PicturedDevice
{
    Q_OBJECT
    Q_PROPERTY(QString Etichetta MEMBER Etichetta NOTIFY edited)
    Q_PROPERTY(QString PictureOn MEMBER PictureOn NOTIFY edited)
    Q_PROPERTY(QString PictureOff MEMBER PictureOff NOTIFY edited)
    Q_PROPERTY(QString PictureUnknow MEMBER PictureUnknow NOTIFY edited)
    Q_PROPERTY(int Status READ Status)

public:
    QString Etichetta;
    /// What operators know it by: the installer's note, without one the label.
    QString title() const { return TagString().isEmpty() ? Etichetta : TagString(); }

    /// 0 off, 1 on, 2 unknown, 3 fault, unless the kind has numbers of its own.
    virtual int Status() const { return int(m_look); }

    ShownPicture shownPicture() const override;
    QString skinPicture(QStringView property) const override;

protected:
    LabelledDevice(const QString &label, QObject *parent);

    Look look() const { return m_look; }
    void show(Look look);
    /// Shows "unknown" until the gateway is back, and "off" after the run.
    void forgetState(Loss reason) override;
    /// The skin's name for the picture of a state.
    virtual QString skinState(Look look) const;

    QString PictureUnknow;
    QString PictureGuasto; ///< Of a damaged device, for the kinds that have this property.

private:
    QString PictureOn;
    QString PictureOff;
    Look m_look = Look::Off;
};
