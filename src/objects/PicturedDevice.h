#pragma once

#include "objects/DeviceObject.h"
#include "objects/PictureSource.h"
#include "objects/StatePicture.h"

/// A device that shows its state as a picture in one of the skin's sizes or in a free one. A kind
/// adds the picture properties of its states and shownPicture().
class PicturedDevice : public DeviceObject, public PictureSource
{
    Q_OBJECT
    Q_PROPERTY(int TipoIMM READ TipoIMM WRITE setTipoIMM NOTIFY edited)

public:
    explicit PicturedDevice(QObject *parent = nullptr);

    int TipoIMM() const { return m_TipoIMM; }
    void setTipoIMM(int size);

    QRectF pictureArea() const override;
    /// The state of the picture; a kind that shows more says that.
    QString shownText() const override;
    QString skinPicture(QStringView property) const override;
    void LoadSkin() override;

    bool SetProp(const SkinValue &value) override;

protected:
    /// The skin's picture for a state such as "ON".
    QString skinFile(const QString &state) const { return m_picture.file(state, m_TipoIMM); }
    QSizeF allowedSize(const QSizeF &wanted) const override;
    /// Height in twips that the object needs below its picture.
    virtual double belowPicture() const { return 0; }

private:
    StatePicture m_picture;
    int m_TipoIMM = StatePicture::Small;
};
