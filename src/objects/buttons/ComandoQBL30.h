#pragma once

#include "objects/BusAddress.h"
#include "objects/buttons/CommandButton.h"

/// A command button that is set up like one on the wall: with the numbers of its configurators.
class ComandoQBL30 : public CommandButton
{
    Q_OBJECT
    Q_PROPERTY(QString PortIp READ PortIp WRITE setPortIp NOTIFY edited)
    Q_PROPERTY(int Configuratore_A MEMBER(m_address.A) NOTIFY edited)
    Q_PROPERTY(int Configuratore_PL MEMBER(m_address.PL) NOTIFY edited)
    Q_PROPERTY(int Configuratore_M MEMBER Configuratore_M NOTIFY edited)
    Q_PROPERTY(int Configuratore_SPE MEMBER Configuratore_SPE NOTIFY edited)
    Q_PROPERTY(int Configuratore_AUX MEMBER Configuratore_AUX NOTIFY edited)
    Q_PROPERTY(int NumPulsante MEMBER NumPulsante NOTIFY edited)
    Q_PROPERTY(int LivelloQBL MEMBER(m_address.level) NOTIFY edited)
    Q_PROPERTY(int AddInterFaceQBL MEMBER(m_address.interface) NOTIFY edited)

public:
    explicit ComandoQBL30(QObject *parent = nullptr);

    void PressUp() { clickButton(Up); }
    void PressDwn() { clickButton(Down); }

    void pressButton(Side side, Qt::MouseButton button = Qt::LeftButton) override;
    void releaseButton(Side side) override;
    void clickButton(Side side) override;
    void slideTo(int percent) override;
    int level() const override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    Arrangement arrangement() const override;
    void frameReceived(const Delivery &delivery) override;

private:
    /// A run has chosen this level.
    void learnM(int M);

    struct Mode;
    static const Mode modes[];
    /// What the configurators M and SPE select; null for a pair without meaning.
    const Mode *mode() const;
    /// The address that the configurators A and PL give in this mode; empty when they give none.
    QString where(const Mode &mode) const;
    bool isAuxiliary() const { return m_address.A == 15; }

    /// The mode, when the operator can use it now. A wrong configuration is reported.
    const Mode *usableMode();
    int whatOf(const Mode &mode, Side side) const;
    void send(const Mode &mode, int what);

    BusAddress m_address;
    int Configuratore_M = 0;
    int Configuratore_SPE = 0;
    int Configuratore_AUX = 0;
    int NumPulsante = 1;

    bool m_isOn = false; ///< Of the device that the button switches on and off in turn.
};
