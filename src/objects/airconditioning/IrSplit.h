#pragma once

#include "objects/LabelledDevice.h"
#include "objects/airconditioning/IrModel.h"

/// An air conditioner that the bus drives through its infrared interface.
class IrSplit : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int Configuratore_ZA MEMBER Configuratore_ZA WRITE setConfiguratore_ZA NOTIFY edited)
    Q_PROPERTY(int Configuratore_ZB MEMBER Configuratore_ZB WRITE setConfiguratore_ZB NOTIFY edited)
    Q_PROPERTY(int Configuratore_N MEMBER Configuratore_N WRITE setConfiguratore_N NOTIFY edited)
    Q_PROPERTY(QString GUID_Config MEMBER GUID_Config NOTIFY edited)
    Q_PROPERTY(QString PictureUNKNOWN MEMBER PictureUnknow NOTIFY edited)

public:
    explicit IrSplit(QObject *parent = nullptr);

    int Configuratore_ZA = 0;
    int Configuratore_ZB = 0;
    int Configuratore_N = 1; ///< Number of the unit in its zone.
    void setConfiguratore_ZA(int digit) { setAddress(Configuratore_ZA, digit); }
    void setConfiguratore_ZB(int digit) { setAddress(Configuratore_ZB, digit); }
    void setConfiguratore_N(int number) { setAddress(Configuratore_N, number); }
    int zone() const;

    QString GUID_Config; ///< Identity of the unit's model.
    const IrModel &model() const { return m_model; }
    /// What the model can do, by mode.
    const QMap<int, cIrSplitConfig> &CollectioConfig() const { return m_model.modes; }
    /// Takes the model as the user's library has it. Without it there the unit keeps the one that
    /// the project brought, and the answer is false; without a library that one counts.
    bool ReloadConfig(const QString &GUID);
    /// Takes a mode of the model that the project brought; the first of its number counts.
    void SetSingleConfig(const IrModel &model, int mode, const cIrSplitConfig &config);

    /// The state as the bus tells it; -1 while it isn't known.
    struct Running
    {
        int Mode = 0;  ///< 0 off, 1 heating, 2 cooling, 3 fan, 4 dry, 5 automatic.
        int Temp = 0;  ///< In tenths of a degree.
        int Speed = 0; ///< 0 automatic, 1 slow, 2 medium, 3 high, 4 silent.
        int Swing = 0;
    };
    Running running;

    /// Sends new settings; a negative one stays as it is. False when the medium takes none.
    bool MakeSetUp(int Mode, int Temp, int Speed, int Swing);
    void VerStato(bool send, int &step, int object) override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;

private:
    QString where() const; ///< "3#12#1"
    /// A number that can be no address changes nothing.
    void setAddress(int &part, int value);

    IrModel m_model;
};
