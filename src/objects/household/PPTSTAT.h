#pragma once

#include "objects/LabelledDevice.h"

/// A contact of the installation: a door, a window, a detector.
class PPTSTAT : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int NumContact READ NumContact WRITE setNumContact NOTIFY edited)
    Q_PROPERTY(bool AllarmON MEMBER AllarmON NOTIFY edited)
    Q_PROPERTY(bool AllarmOFF MEMBER AllarmOFF NOTIFY edited)

public:
    explicit PPTSTAT(QObject *parent = nullptr);

    int NumContact() const { return m_number; }
    /// 0 to 255; other numbers change nothing.
    void setNumContact(int number);

    bool AllarmON = false; ///< Being on is an alarm.
    bool AllarmOFF = false;

    void VerStato(bool send, int &step, int object) override;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    bool takesMaskColor() const override { return false; }
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;
    QStringList alarmKinds() const override;
    QString alarmPlace() const override;

private:
    QString where() const;
    void follow(bool isOn, bool isEvent);

    int m_number = 0;
};
