#pragma once

#include "consoles/ConsoleWindow.h"

class ElettroDLNK;
class LoadDetails;
class RunConsoles;
class SkinnedGrid;

/// The loads behind one gateway, to see which ones are detached and to force them; the list at its
/// right chooses the gateway. There is one console for the loads of central units and one, named
/// frmCarichiB, for those with actuators of their own, each with a window for its details.
class frmCarichi : public ConsoleWindow
{
    Q_OBJECT

public:
    /// The type is ElettroDLNK::Controlled or Managed.
    frmCarichi(RunConsoles &run, const QString &type);

    static void openFor(RunConsoles &run, ElettroDLNK &load);

    /// Shows the loads behind another gateway.
    void ChageWS(const QString &gateway);

    void CloseMe() override;
    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    QString ServerIp() const override;

private:
    struct Kind;
    static const Kind &kindOf(const QString &type);
    frmCarichi(RunConsoles &run, const Kind &kind);

    QString nameOf(const QString &gateway) const;
    void clickCell(int row, int column);
    void askAgain();
    void showLoad(SkinnedGrid &grid, int row, const ElettroDLNK &load);

    const Kind &m_kind;
    QList<ElettroDLNK *> m_all; ///< All devices of a run go together.
    ConsolePane &frmLstCarichi;
    LoadDetails *m_details = nullptr; ///< Only for loads with actuators.
    Connector m_connection;
    QStringList m_gateways;
    QString m_gateway;
    QList<ElettroDLNK *> m_loads;  ///< Behind that gateway.
    ElettroDLNK *m_load = nullptr; ///< The one that is chosen.
};
