#pragma once

#include "connection/GatewayId.h"

#include <QStringList>

/// How far the request cycle has come with a gateway.
struct UpdateProgress
{
    int StepUPDInprocess = 0; ///< 0 counting or asking, 4 finished.
    int TotalSys2UPD = -1;    ///< Systems to ask; negative while they are not counted.
    int SysStepUPD = 0;     ///< The system that is being asked, from 1; 0 before the first request.
    int CounterStepUPD = 0; ///< Frames queued for that system.
    int FrameStepUPD = 0;   ///< The last of them that was answered.
    int Obj4Step = 0;       ///< Objects to ask in that system.
    int CurObjStep = 0;     ///< The last of them that answered.
    QString CurSysUPDstr;   ///< What people call that system.
    QList<int> cSys;        ///< Codes of the systems in the order in which they are asked.
};

/// One gateway of the project: how it is reached, and what is known of it while a run lasts.
class WebServer : public GatewayId, public UpdateProgress
{
public:
    WebServer();

    QString Key; ///< Unique in the program.
    QString Port = QStringLiteral("20000");
    QString Etichetta;

    int Id_VelkDriver = -1; ///< Its place in the driver host.
    bool Disattivo = false; ///< The operator has switched it off.
    bool Connected = false; ///< It was on line since it got its address.
    bool IsOnLine = false;
    int Tipo = -1; ///< Model number; below 0 the attempts to learn it.
    QString VERS_FRW;
    bool FORCE_UPD = false; ///< The request cycle is to ask it.

    void ResetCounterUPD();
    /// Has the gateway identified and asked again from the start.
    void RestartCycle();
    /// Shows the name of a system, given by its key such as "ILL".
    void SetSysStr(const QString &key);

    /// Codes that the gateway is to be asked for, and those that it accepted.
    void AddRequestKO(int code);
    const QList<int> &GetRequestKO() const { return m_requestKO; }
    void AddKOManaged(int code);
    const QList<int> &GetKOManaged() const { return m_managedKO; }

    /// Rooms to ask for lights and for shutters; element 0 is empty.
    void SetPresAmb_CHI_1(const QStringList &rooms) { m_lightRooms = rooms; }
    const QStringList &GetPresAmb_CHI_1() const { return m_lightRooms; }
    void SetPresAmb_CHI_2(const QStringList &rooms) { m_shutterRooms = rooms; }
    const QStringList &GetPresAmb_CHI_2() const { return m_shutterRooms; }

private:
    QList<int> m_requestKO;
    QList<int> m_managedKO;
    QStringList m_lightRooms;
    QStringList m_shutterRooms;
};
