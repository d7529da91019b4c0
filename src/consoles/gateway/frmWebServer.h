#pragma once

#include "consoles/ConsoleWindow.h"
#include "objects/gateway/WSData.h"

#include <QPointer>

class RunConsoles;

/// What a gateway tells of itself, and the list of all that have a status object.
class frmWebServer : public ConsoleWindow
{
    Q_OBJECT

public:
    frmWebServer(RunConsoles &run, const QString &);

    static void openFor(RunConsoles &run, WSData &gateway);

    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;

private:
    QString nameOf(const WSData &gateway) const;
    void openHomePage();

    ConsolePane &frmLstWS;
    RunConsoles &m_run;
    QList<QPointer<WSData>> m_gateways;
    QPointer<WSData> m_current;
};
