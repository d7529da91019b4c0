#pragma once

#include "connection/GatewayId.h"

#include <QStringList>

/// One gateway of the project: how it is reached, and what is known of it while a run lasts.
class WebServer : public GatewayId
{
public:
    WebServer();

    QString Key; ///< Unique in the program.
    QString Port = QStringLiteral("20000");
    QString Etichetta;

    int Id_VelkDriver = -1; ///< Its place in the driver host.
    bool Disattivo = false; ///< The operator has switched it off.
    bool IsOnLine = false;
    int Tipo = -1; ///< Model number; -1 while it is unknown.
    QString VERS_FRW;

    /// Another model may stand in its place by now.
    void forgetModel();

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
