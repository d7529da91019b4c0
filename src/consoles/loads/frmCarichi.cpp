#include "consoles/loads/frmCarichi.h"

#include "common/Language.h"
#include "connection/ClassQBL.h"
#include "connection/WebServer.h"
#include "consoles/RunConsoles.h"
#include "consoles/loads/LoadDetails.h"
#include "consoles/loads/LoadTexts.h"
#include "objects/household/ElettroDLNK.h"
#include "toolkit/SkinnedGrid.h"

using namespace Qt::StringLiterals;

/// In what the two consoles differ.
struct frmCarichi::Kind
{
    bool isManaged;
    QString name;
    QString listName;
    QString skin;
    int grid;
    int nameless; ///< Text for a gateway that the installation doesn't know.
};

namespace {

enum Code {
    AskAgain = 42,
    Title = 101,
    Gateways = 406,
};

enum Column { Name = 1112, State, Force, Info };

} // namespace

const frmCarichi::Kind &frmCarichi::kindOf(const QString &type)
{
    static const Kind controlled{
        false, u"frmCarichi"_s, u"frmLstCarichi"_s, u"//synoptic/energy_console/"_s, 405, 105};
    static const Kind managed{true, u"frmCarichiB"_s, u"frmLstCarichiB"_s,
        u"//synoptic/load_management_console/"_s, 428, 2317};
    return type.toInt() == ElettroDLNK::Controlled ? controlled : managed;
}

frmCarichi::frmCarichi(RunConsoles &run, const QString &type) : frmCarichi(run, kindOf(type)) { }

frmCarichi::frmCarichi(RunConsoles &run, const Kind &kind)
    : ConsoleWindow(kind.name, kind.skin + "main"_L1, kind.name, &run.mainWindow()), m_kind(kind),
      m_all(run.devices<ElettroDLNK>()),
      frmLstCarichi(*addPane(kind.listName, kind.skin + "right_window"_L1, ConsolePane::Right))
{
    m_all.removeIf([&](auto *load) { return load->isManaged() != kind.isManaged; });
    for (const ElettroDLNK *load : std::as_const(m_all))
        m_gateways.append(RunConsoles::gatewayOf(*load));
    m_gateways.removeDuplicates();
    if (kind.isManaged)
        m_details = new LoadDetails(
            *addPane(u"frmRegCB"_s, kind.skin + "left_window"_L1, ConsolePane::Left, 0),
            run.project());
    connect(&face(), &ConsoleFace::cellClicked, this,
        [this](int, int row, int column) { clickCell(row, column); });
    connect(&face(), &ConsoleFace::chosen, this,
        [this](int, const QVariant &load) { m_load = load.value<ElettroDLNK *>(); });
    connect(&frmLstCarichi, &ConsoleFace::chosen, this,
        [this](int, const QVariant &gateway) { ChageWS(gateway.toString()); });
}

void frmCarichi::openFor(RunConsoles &run, ElettroDLNK &load)
{
    auto *const console = run.console<frmCarichi>(
        QString::number(load.isManaged() ? ElettroDLNK::Managed : ElettroDLNK::Controlled));
    console->open();
    console->m_load = run.device<ElettroDLNK>(RunConsoles::identityOf(load));
    console->ChageWS(RunConsoles::gatewayOf(load));
}

void frmCarichi::ChageWS(const QString &gateway)
{
    m_gateway = gateway;
    m_loads = m_all;
    m_loads.removeIf([&](auto *load) { return RunConsoles::gatewayOf(*load) != gateway; });
    if (!m_kind.isManaged) // Their address is their priority.
        std::ranges::stable_sort(m_loads, {}, &ElettroDLNK::ADDCarico);
    refresh();
}

void frmCarichi::CloseMe()
{
    ConsoleWindow::CloseMe();
    // Only now: they place the console anew, and Qt 6.4 shows one again that is being minimised.
    if (m_details)
        m_details->close();
}

void frmCarichi::skinLoaded()
{
    face().makeList(m_kind.grid, SkinnedGrid::Choose);
    frmLstCarichi.makeList(Gateways, SkinnedGrid::Choose);
    if (m_details)
        m_details->skinLoaded();
}

void frmCarichi::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked == &face() && code == AskAgain)
        askAgain();
    refresh();
}

void frmCarichi::askAgain()
{
    if (m_kind.isManaged) {
        std::ranges::for_each(m_loads, &ElettroDLNK::askAgain);
        return;
    }
    // One question is enough for a central unit.
    int untagged = -1;
    for (ElettroDLNK *load : std::as_const(m_loads))
        load->VerStato(load == m_loads.first(), untagged, -1);
}

void frmCarichi::clickCell(int row, int column)
{
    const auto *const grid = face().control<SkinnedGrid>(m_kind.grid);
    auto *const load = grid ? grid->key(row).value<ElettroDLNK *>() : nullptr;
    if (!load)
        return;
    if (grid->ColData(column) == Force && load->Status() == ElettroDLNK::Detached) {
        if (m_kind.isManaged)
            load->ForcingActuator(0);
        else
            load->Forza();
    } else if (grid->ColData(column) == Info && m_details) {
        if (load == m_details->load())
            m_details->close();
        else
            m_details->open(*load);
    }
    refresh();
}

// What is shown

QString frmCarichi::ServerIp() const
{
    return m_loads.isEmpty() ? QString() : m_loads.first()->ServerIp();
}

QString frmCarichi::nameOf(const QString &gateway) const
{
    for (const auto &known : m_connection->WebServers()) {
        if (known->identity() == gateway)
            return m_connection->nameOf(*known);
    }
    return GetLangString(m_kind.nameless);
}

void frmCarichi::refresh()
{
    face().setCaption(Title, nameOf(m_gateway));
    frmLstCarichi.showList(
        Gateways, m_gateways, m_gateway, [this](const QString &each) { return nameOf(each); });
    face().showList(
        m_kind.grid, m_loads, m_load, [](const ElettroDLNK *load) { return loadName(*load); });
    if (auto *const grid = face().control<SkinnedGrid>(m_kind.grid)) {
        if (grid->FixedRows() > 0) {
            grid->setText(0, grid->columnOf(Name), GetLangString(2303));
            grid->setText(0, grid->columnOf(State), GetLangString(2304));
        }
        for (ElettroDLNK *load : std::as_const(m_loads))
            showLoad(*grid, grid->rowOfKey(QVariant::fromValue(load)), *load);
    }
    if (m_details)
        m_details->refresh();
}

void frmCarichi::showLoad(SkinnedGrid &grid, int row, const ElettroDLNK &load)
{
    const auto picture = [this](const char *name, bool isShown = true) {
        return isShown ? face().picture(QString::fromLatin1(name)) : QPixmap();
    };
    const bool isDetached = load.Status() == ElettroDLNK::Detached;
    grid.setPicture(row, grid.columnOf(State),
        picture(isDetached ? "imgunchecked" : "imgchecked", load.isKnown()));
    grid.setButton(row, grid.columnOf(Force), picture("imgForceCUp", isDetached),
        picture("imgForceCDown", isDetached), GetLangString(1562));
    if (!m_details)
        return;
    const bool isOpen = &load == m_details->load();
    grid.setButton(row, grid.columnOf(Info), picture(isOpen ? "imgInfoCDown" : "imgInfoCUp"),
        picture("imgInfoCDown"), GetLangString(2523));
}
