#include "consoles/gateway/frmWebServer.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "toolkit/Members.h"

#include <QTableWidget>

using namespace Qt::StringLiterals;

namespace {
enum Code {
    ReadAgain = 42,
    Title = 101,
    Time = 108,
    Date = 109,
    Gateways = 406,
    Facts = 414,
};
constexpr int HomePage = 1105; ///< Row of the facts.

/// The text of a row; empty for one that isn't shown.
QString fact(const WSData &gateway, int row)
{
    const bool isAutomatic = gateway.AddressMode != 0;
    const auto measured = [&](const char *property, int label) {
        const QString text = GetProp(&gateway, QString::fromLatin1(property))->toString();
        const bool isKnown = text != GetLangString(label) + u' ' + GetLangString(884);
        return isKnown ? text : QString();
    };
    switch (row) {
    case 1104:
        return GetProp(&gateway, u"TIPOmeas")->toString();
    case HomePage:
        return gateway.hasHomePage() ? GetLangString(2572).replace("%1"_L1, gateway.ServerIp())
                                     : QString();
    case 1106:
        return isAutomatic ? GetLangString(1937) + u' ' + QString::number(gateway.SystemAddress)
                           : QString();
    case 1107:
        return measured("IPmeas", 880);
    case 1108:
        return measured("MASKmeas", 879);
    case 1109:
        return measured("MACmeas", 881);
    case 1110:
        return measured("IDCODEmeas", 882);
    case 1111:
        return measured("VERFRWmeas", 885);
    case 1112:
        return GetLangString(1935) + u' ' + GetLangString(isAutomatic ? 1933 : 1932);
    }
    return {};
}
} // namespace

frmWebServer::frmWebServer(RunConsoles &run, const QString &)
    : ConsoleWindow(u"frmWebServer"_s, u"//synoptic/gateway_console/main"_s, u"frmWebServer"_s,
        &run.mainWindow()),
      frmLstWS(*addPane(
          u"frmLstWS"_s, u"//synoptic/gateway_console/right_window"_s, ConsolePane::Right)),
      m_run(run)
{
    for (WSData *gateway : run.devices<WSData>())
        m_gateways.append(gateway);
    connect(&frmLstWS, &ConsoleFace::chosen, this, [this](int, const QVariant &gateway) {
        m_current = gateway.value<QPointer<WSData>>();
        refresh();
    });
    connect(&face(), &ConsoleFace::cellClicked, this, [this](int code, int row) {
        const auto *const facts = face().control<SkinnedGrid>(code);
        if (facts && facts->RowData(row) == HomePage)
            openHomePage();
    });
}

void frmWebServer::openFor(RunConsoles &run, WSData &gateway)
{
    auto *const console = run.console<frmWebServer>();
    // Of several objects for a gateway one stands for all.
    const QList<WSData *> same = run.devices<WSData>(RunConsoles::gatewayOf(gateway));
    console->m_current = same.value(0);
    console->open();
}

void frmWebServer::skinLoaded()
{
    frmLstWS.makeList(Gateways, SkinnedGrid::Choose);
    auto *const facts = face().control<SkinnedGrid>(Facts);
    if (!facts)
        return;
    QTableWidget &table = facts->table();
    table.setMouseTracking(true);
    connect(&table, &QTableWidget::cellEntered, this, [facts, &table](int row) {
        table.viewport()->setCursor(
            facts->RowData(row) == HomePage ? Qt::PointingHandCursor : Qt::ArrowCursor);
    });
    connect(&table, &QTableWidget::viewportEntered, this,
        [&table] { table.viewport()->setCursor(Qt::ArrowCursor); });
}

QString frmWebServer::nameOf(const WSData &gateway) const
{
    return gateway.Etichetta.isEmpty() ? gateway.shownAddress()
                                       : m_run.titleOf(gateway, gateway.Etichetta);
}

void frmWebServer::refresh()
{
    if (!m_current)
        return;
    face().setCaption(Title, nameOf(*m_current));
    face().setCaption(Time, GetProp(m_current, u"Ora")->toString());
    face().setCaption(Date, GetProp(m_current, u"Data")->toString());
    if (auto *const facts = face().control<SkinnedGrid>(Facts)) {
        for (int row = 0; row < facts->Rows(); ++row) {
            const QString text = fact(*m_current, facts->RowData(row));
            facts->setText(row, 0, text);
            facts->table().setRowHidden(row, text.isEmpty());
        }
    }
    frmLstWS.showList(Gateways, m_gateways, m_current,
        [this](const auto &gateway) { return gateway ? nameOf(*gateway) : QString(); });
}

void frmWebServer::openHomePage()
{
    if (m_current && m_current->hasHomePage())
        m_current->NavigatortoHomePage();
}

void frmWebServer::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked != &face() || !m_current)
        return;
    if (code == Title)
        openHomePage();
    else if (code == ReadAgain)
        m_current->CleanUPData();
    refresh();
}
