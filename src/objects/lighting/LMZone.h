#pragma once

#include "objects/LabelledDevice.h"

#include <QFont>

/// A zone of the lighting management: its name and how its lights are run now.
class LMZone : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(QString PortIp READ PortIp WRITE setPortIp NOTIFY edited)
    Q_PROPERTY(int Configuratore_Z READ Configuratore_Z WRITE setConfiguratore_Z NOTIFY edited)
    Q_PROPERTY(QFont Font MEMBER Font NOTIFY edited)
    Q_PROPERTY(int FontCharset MEMBER FontCharset NOTIFY edited)
    Q_PROPERTY(int ForeColor MEMBER ForeColor NOTIFY edited)
    Q_PROPERTY(int Alignment MEMBER Alignment)
    Q_PROPERTY(QString PictureUNKNOWN MEMBER PictureUnknow NOTIFY edited)

public:
    explicit LMZone(QObject *parent = nullptr);

    /// Number of the zone, 1 to 255.
    int Configuratore_Z() const { return m_zone; }
    void setConfiguratore_Z(int zone);

    QFont Font = QFont(QStringLiteral("Arial"), 8);
    int ForeColor = int(0x80000011);
    int Alignment = 0;                           ///< 0 left, 1 right, 2 centre.
    int labelMargin() const { return m_margin; } ///< In pixels.

    enum class Operation {
        Stopped,
        Automatic,
        Manual,
        Modified, ///< Automatic, but somebody has changed something by hand.
    };
    Operation operation() const { return m_operation; }
    /// Where the picture of the operation lies, in twips.
    QRectF operationArea() const;
    QString shownText() const override;

    void VerStato(bool send, int &step, int object) override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    bool SetProp(const SkinValue &value) override;

protected:
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    QSizeF allowedSize(const QSizeF &wanted) const override;

private:
    int address() const { return 1000 + m_zone; }

    int m_zone = 1;
    int FontCharset = 0;
    int m_margin = 0;
    Operation m_operation = Operation::Stopped;
};
