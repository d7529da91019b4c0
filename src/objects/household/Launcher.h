#pragma once

#include "objects/PictureSource.h"
#include "objects/SheetObject.h"
#include "objects/StatePicture.h"

/// A picture that opens a web address: a camera that isn't the installation's.
class Launcher : public SheetObject, public PictureSource
{
    Q_OBJECT
    Q_PROPERTY(QString Etichetta MEMBER Etichetta NOTIFY edited)
    Q_PROPERTY(QString ToolTipText MEMBER ToolTipText NOTIFY edited)
    Q_PROPERTY(QString TagString MEMBER ToolTipText NOTIFY edited)
    Q_PROPERTY(QString URL MEMBER URL NOTIFY edited)
    Q_PROPERTY(int TipoIMM READ TipoIMM WRITE setTipoIMM NOTIFY edited)
    Q_PROPERTY(int MaskColor MEMBER MaskColor NOTIFY edited)
    Q_PROPERTY(bool InvisibleRunTime MEMBER InvisibleRunTime NOTIFY edited)
    Q_PROPERTY(QString PictureOn MEMBER PictureOn NOTIFY edited)
    Q_PROPERTY(QString PictureOff MEMBER PictureOff NOTIFY edited)
    Q_PROPERTY(QString PictureUnknow MEMBER PictureUnknow NOTIFY edited)

public:
    explicit Launcher(QObject *parent = nullptr);

    QString Etichetta;
    QString ToolTipText; ///< The installer's note.
    QString URL;
    int MaskColor = 0xC0C0C0;
    bool InvisibleRunTime = false; ///< Stored alone: launchers stay visible in a run.

    QString toolTip() const override { return ToolTipText; }

    int TipoIMM() const { return m_TipoIMM; }
    void setTipoIMM(int size);

    enum State { Idle, Active };
    /// Active while a run lasts: a click opens the address.
    void SetState(int state);
    void setRunning(bool isRunning) override;
    bool isActive() const { return m_state == Active; }

    ShownPicture shownPicture() const override;
    QString skinPicture(QStringView property) const override;
    QRectF pictureArea() const override { return {0, 0, Width(), Height()}; }

    void LoadSkin() override;
    bool SetProp(const SkinValue &value) override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    QSizeF allowedSize(const QSizeF &wanted) const override;

private:
    QString PictureOn;
    QString PictureOff;
    QString PictureUnknow;
    StatePicture m_picture;
    int m_TipoIMM = StatePicture::Small;
    int m_state = Idle;
};
