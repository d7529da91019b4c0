#pragma once

#include "objects/SkinArea.h"
#include "objects/actuators/Actuator.h"

/// A shutter or another motor with two directions. Parts of its picture are buttons for up and
/// down; a stop button stands beside the picture.
class MovimentatoreQBL30 : public Actuator
{
    Q_OBJECT
    Q_PROPERTY(bool AllarmSU MEMBER AllarmSU NOTIFY edited)
    Q_PROPERTY(bool AllarmGIU MEMBER AllarmGIU NOTIFY edited)
    Q_PROPERTY(bool AllarmSTOP MEMBER AllarmSTOP NOTIFY edited)
    Q_PROPERTY(QString PictureSu MEMBER PictureSu NOTIFY edited)
    Q_PROPERTY(QString PictureGiu MEMBER PictureGiu NOTIFY edited)
    Q_PROPERTY(QString PictureStop MEMBER PictureStop NOTIFY edited)
    Q_PROPERTY(QString PictureACTStop MEMBER PictureACTStop NOTIFY edited)

public:
    explicit MovimentatoreQBL30(QObject *parent = nullptr);

    /// Values of the property Status.
    enum State { Up = 1, Down = 2, Stopped = 4 };

    void press(const QPointF &at) override { m_pressedAt = at; }
    void release(const QPointF &at) override;

    ShownPicture shownPicture() const override;
    QString shownText() const override;
    QList<std::pair<QString, QPointF>> clickPlaces() const override;
    QRectF pictureArea() const override;
    ShownPicture stopPicture() const;
    /// Where the stop button lies; empty when the shutter can't be operated.
    QRectF stopButton() const;

    bool SetProp(const SkinValue &value) override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    QStringList &rooms(ServerEntry &gateway) const override { return gateway.PresAmb_CHI_2; }
    void follow(const VelkFrame &frame, const BusCall &call) override;
    void enter(int state) override;
    QStringList alarmKinds() const override;
    QSizeF allowedSize(const QSizeF &wanted) const override;

private:
    struct Layout
    {
        QSizeF size;
        QRectF picture;
        QRectF stop;
    };
    Layout layout(const QSizeF &wanted) const;
    SkinArea *areaNamed(const SkinValue &value);

    bool AllarmSU = false;
    bool AllarmGIU = false;
    bool AllarmSTOP = false;
    QString PictureSu;
    QString PictureGiu;
    QString PictureStop;
    QString PictureACTStop;

    SkinArea m_upArea;
    SkinArea m_downArea;
    SkinArea m_stopButton;
    SkinArea m_stopArea; ///< Its width and height are the right and lower edge.
    QString m_stopBaseName;
    QPointF m_pressedAt;
};
