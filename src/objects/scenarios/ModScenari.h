#pragma once

#include "objects/PointDevice.h"
#include "toolkit/Clock.h"

/// A scenario module of the installation: it stores numbered sets of commands, learns them from
/// what is operated while it is programmed, and runs them.
class ModScenari : public PointDevice
{
    Q_OBJECT
    Q_PROPERTY(QString Etichetta MEMBER Etichetta NOTIFY edited)
    Q_PROPERTY(QString PortIp READ PortIp WRITE setPortIp NOTIFY edited)
    Q_PROPERTY(bool Azionabile MEMBER Azionabile NOTIFY edited)
    Q_PROPERTY(QString PictureREADY MEMBER PictureREADY NOTIFY edited)
    Q_PROPERTY(QString PicturePROGRAMMING MEMBER PicturePROGRAMMING NOTIFY edited)
    Q_PROPERTY(QString PictureOff MEMBER PictureOff NOTIFY edited)
    Q_PROPERTY(QString PictureUnknow MEMBER PictureUnknow NOTIFY edited)
    Q_PROPERTY(int Status READ Status)

public:
    explicit ModScenari(QObject *parent = nullptr);

    /// Values of the property Status.
    enum State { Programming = 1, Ready, Unknown, Off };
    int Status() const { return m_status; }
    /// The scenario that the module learns, or learned last; 0 while that isn't known.
    int taught() const { return m_taught; }

    bool MSLock = false; ///< The module takes no programming; also while that isn't known.

    void VerStato(bool send, int &step, int object) override;
    /// What is switched later must not land in a scenario, so the module learns no longer.
    void runEnds() override;
    bool awaitsAnswer() const override { return m_lesson != Lesson::None; }

    // False when the command wasn't sent: off line, not operable or without an address.
    bool StartScenarioProgramm(int ID_Scenario);
    bool StopScenarioProgramm(int ID_Scenario);
    bool RunScenarioProgramm(int ID_Scenario);
    bool DeleteSingleScenario(int ID_Scenario);
    bool DeleteAllScenario();
    bool LockModule();
    bool UnlockModule();

    ShownPicture shownPicture() const override;
    QString shownText() const override;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &delivery) override;
    void forgetState(Loss reason) override;

private:
    bool isReady() const { return isConnected() && Azionabile && address.isSet(); }
    bool sendWhat(const QString &what, int serviceType = -1);
    /// Type of the gateway's command session in which a scenario is learnt.
    int programmingService() const;
    void changeService(int serviceType);
    void enter(State state);
    void followProgramming(bool begins);

    QString Etichetta = QStringLiteral("Modulo Scenari");
    bool Azionabile = true;
    QString PictureREADY;
    QString PicturePROGRAMMING;
    QString PictureOff;
    QString PictureUnknow;

    /// That this object has begun, and so has to end. It outlives what is read of the module.
    enum class Lesson { None, Wanted, GoesOn };

    State m_status = Off;
    Lesson m_lesson = Lesson::None;
    int m_taught = 0;
    Timer m_unconfirmed; ///< From the wish for a lesson.
};
