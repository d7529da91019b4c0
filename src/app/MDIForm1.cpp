#include "app/MDIForm1.h"

#include "app/InsertionTools.h"
#include "app/RepeatButtons.h"
#include "app/edit/EditCommands.h"
#include "app/edit/ImportCommands.h"
#include "app/project/ProjectCheck.h"
#include "app/project/ProjectCommands.h"
#include "app/run/RunMode.h"
#include "app/settings/SettingsCommands.h"
#include "app/start/CommandLine.h"
#include "app/start/frmSplash.h"
#include "common/AppConfig.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Formats.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/OtherPrograms.h"
#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "connection/frmServer.h"
#include "editor/frmOBJs.h"
#include "editor/frmProp.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmPrj.h"
#include "toolkit/CellDelegate.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QCloseEvent>
#include <QFile>
#include <QLocale>
#include <QMenu>
#include <QPointer>
#include <QScopedValueRollback>
#include <QSessionManager>
#include <QToolBar>

using namespace Qt::StringLiterals;

namespace {
constexpr int StillConnected = 432; // Texts for the user.
constexpr int DisconnectFirst = 433;
constexpr int MayEnd = 434;
constexpr int NeedsRestart = 1212;
constexpr int ChangeLanguage = 1213;

/// A docked pane and the tool that shows and hides it.
struct Pane
{
    QString band;
    QString toggle;
};

const QList<Pane> &panes()
{
    static const QList<Pane> panes{
        {u"BandToolPrj"_s, u"btToolPrj"_s}, {u"BandToolProp"_s, u"btToolProp"_s}};
    return panes;
}

/// The list in one of whose cells the field is, or null.
QAbstractItemView *listAround(const QWidget *field)
{
    const QWidget *const viewport = field ? field->parentWidget() : nullptr;
    return viewport ? qobject_cast<QAbstractItemView *>(viewport->parentWidget()) : nullptr;
}

/// Takes over what is being typed in a cell and leaves the cell open. Other fields take over each
/// letter.
void takeOverTyping()
{
    // Behind another program none of the windows is active, but each knows its field.
    for (const QWidget *window : QApplication::topLevelWidgets()) {
        QWidget *const field = window->focusWidget();
        if (const QAbstractItemView *const cells = listAround(field)) {
            emit cells->itemDelegate()->commitData(field);
            return; // It may have led to a message, after which other windows may be gone.
        }
    }
}

/// Ends what is still being typed, in whichever pane that is, and takes it over. A field does so
/// when it loses the keyboard, which neither shortcuts nor toolbars take from it. False if a cell
/// refuses its value and stays open for another one.
bool finishTyping()
{
    const QPointer<QWidget> field = QApplication::focusWidget();
    if (!field)
        takeOverTyping();
    if (!field || field->isWindow())
        return true;
    field->parentWidget()->setFocus();
    if (!field || !field->isVisible())
        return true;
    field->setFocus();
    return !listAround(field);
}
} // namespace

MDIForm1::MDIForm1(const QString &systemFolder)
    : ab(*this), m_userLayout(systemFolder + u"/userlayout.tb2"_s),
      m_project(std::make_unique<Project>()), m_projects(new ProjectCommands(*this)),
      m_check(new ProjectCheck(*this)), m_settings(new SettingsCommands(*this)),
      sheets(new SheetWindows), properties(new frmProp(*sheets))
{
    setObjectName(u"MDIForm1"_s);
    setWindowRole(u"main"_s); // By it the desktop's next session knows its screen.
    setWindowTitle(APPConfig.AppName);
    setMinimumSize(480, 400); // Small panels stand upright.
    sheets->setObjectName(u"sheets"_s);
    sheets->setBackgroundRole(QPalette::Mid);
    sheets->setAutoFillBackground(true);
    setCentralWidget(sheets);

    if (!ab.loadLayout(systemFolder + u"/Layout.tb2"_s))
        ab.loadLayout(u":/layout/Layout.tb2"_s);
    auto *tree = new frmPrj(*sheets);
    const Connector connection; // RunMode keeps it from here on.
    BindFormToAB(tree, properties, Program::LogEnabled ? &connection->window() : nullptr);
    connect(this, &MDIForm1::projectChanged, this, [this, tree](Project *project) {
        sheets->setProject(project);
        tree->setProject(project);
        properties->setProject(project);
    });
    connect(this, &MDIForm1::designLocked, properties, &frmProp::setLocked);
    connect(properties, &frmProp::sourcesEdited, m_check, &ProjectCheck::ValidatePropEdit);
    connect(m_check, &ProjectCheck::chosen, properties, &frmProp::choose);
    connect(properties, &frmProp::currentRowChanged, this, &MDIForm1::enableTools);
    emit projectChanged(m_project.get());
    addCommands();
    fillLanguageMenu();
    m_projects->showRecentFiles();
    ab.Bands(u"BandDisegno"_s).Tools(u"btBlocca"_s).setVisible(false);
    new RunMode(*this); // It lives as long as the window.
    restoreLayout();

    // The desktop asks this before it ends the session, and waits for no answer afterwards.
    connect(qApp, &QGuiApplication::commitDataRequest, this, &MDIForm1::endSession);
    connect(qApp, &QGuiApplication::saveStateRequest, this, &MDIForm1::keepForNextSession);
    connect(&clock, &Timer::timeout, this, &MDIForm1::showTime);
    clock.start(1000);
    showTime();
}

MDIForm1::~MDIForm1() = default;

void MDIForm1::restoreLayout()
{
    connect(&ab, &ToolbarControl::paneToggled, this, [this](const QString &band, bool visible) {
        for (const Pane &pane : panes()) {
            if (pane.band == band)
                ab.Tools(pane.toggle).setPressed(visible);
        }
    });
    if (!Program::LogEnabled)
        ab.loadUserLayout(m_userLayout);
    for (const Pane &pane : panes())
        ab.Tools(pane.toggle).setPressed(ab.Bands(pane.band).isVisible());
    ab.Bands(u"BandVelk"_s).setVisible(Program::LogEnabled);
}

void MDIForm1::setProject(std::unique_ptr<Project> project)
{
    std::swap(m_project, project);
    connect(m_project.get(), &Project::ProjectFilePathChanged, this, &MDIForm1::showProjectFile);
    connect(m_project.get(), &Project::sheetAdded, this, &MDIForm1::enableTools);
    connect(m_project.get(), &Project::sheetRemoved, this, &MDIForm1::enableTools);
    showProjectFile();
    MakeValidatePrjType();
    emit projectChanged(m_project.get());
}

void MDIForm1::showProjectFile()
{
    Program::ProjectFilePath = m_project->ProjectFilePath();
    ab.Bands(u"Band13"_s)
        .Tools(u"stLabel"_s)
        .setCaption(GetLangString(1204) + u' ' + Program::ProjectFilePath);
}

void MDIForm1::addCommands()
{
    commands.add(m_projects->rows());
    commands.add(m_check->rows());
    commands.add(m_settings->rows());
    commands.add(windowCommands());
    commands.add((new EditCommands(*this))->rows());
    commands.add(importCommands(*this));
    commands.add(insertionCommands(ab, sheets->design()));
    commands.add(RepeatButtons::commands(ab, commands));
    RepeatButtons::showFirstEntries(ab);
    connect(&ab, &ToolbarControl::ToolClick, this, [this](const Tool &tool) {
        // Who saves goes on where he was. Other commands may change what he sees there.
        if (tool.key() == "btSalva"_L1) {
            const QScopedValueRollback now(CellDelegate::isHalfTyped, true);
            takeOverTyping();
        } else if (!finishTyping()) {
            return;
        }
        commands.ab_ToolClick(tool);
        RepeatButtons::remember(ab, tool);
    });
    connect(
        &commands, &Commands::toolClicked, this, [this] { sheets->design().pipette = nullptr; });
    connect(&commands, &Commands::clearSelection, &sheets->selection(), &SheetSelection::clear);
    connect(&commands, &Commands::added, this, &MDIForm1::enableTools);
    // Until the commands end: a run that goes on then ends after them.
    connect(&Program::mode(), &ProgramMode::changed, &commands, [this] { enableTools(); });
    commands.ab_ToolClick(ab.Tools(u"btPuntatore"_s));
}

void MDIForm1::enableTools()
{
    commands.enableTools(ab, sheets->design().glDesignLocked, m_project->settings()->isReadOnly());
    if (m_project->sheets().isEmpty())
        ab.Tools(u"MnuImportKavro"_s).setEnabled(false);
    // The colour goes into the property that is being edited.
    if (!properties->isAtColour())
        ab.Tools(u"btCaptureColor"_s).setEnabled(false);
}

QList<Commands::Row> MDIForm1::windowCommands()
{
    QString homePage;
    QString name;
    APPConfig.GetURL(1, homePage, name);
    QList<Commands::Row> rows{
        {u"btToolPrj"_s, When::Design,
            [this](const Tool &) { return togglePane(u"BandToolPrj"_s); }},
        {u"btconfigQBL"_s, When::OwnEdition,
            [this](const Tool &) {
                frmOBJs(*m_project, *sheets, this).exec();
                return Selection::Kept;
            }},
        Commands::row(
            u"btCaptureColor"_s, When::Edit, [this] { properties->captureColour(); },
            Selection::Kept),
        {u"btToolProp"_s, When::Design,
            [this](const Tool &) { return togglePane(u"BandToolProp"_s); }},
        Commands::row(u"btHome"_s, When::Always, [this] { sheets->showHomeSheet(); }),
        Commands::row(u"btBlocca"_s, When::OwnEdition,
            [this] { setDesignLocked(!sheets->design().glDesignLocked); }),
        {u"lang"_s, When::Design, [this](const Tool &tool) { return changeLanguage(tool); }},
        Commands::row(u"customize"_s, When::Design, [this] { ab.Customize(); }),
        Commands::row(
            u"mnuInfo"_s, When::Always, [this] { frmSplash(frmSplash::Information, this).exec(); },
            Selection::Kept),
        {u"mnuEsci"_s, When::Design,
            [this](const Tool &) {
                if (mayClose())
                    closeAnswered();
                return Selection::Kept;
            }},
    };
    if (!homePage.isEmpty())
        rows.append(Commands::row(
            u"mnuHomePage"_s, When::Always, [homePage] { OpenUrlInBrowser(homePage); },
            Selection::Kept));
    return rows;
}

Selection MDIForm1::togglePane(const QString &band)
{
    const Band pane = ab.Bands(band);
    pane.setVisible(!pane.isVisible());
    return Selection::Kept;
}

void MDIForm1::fillLanguageMenu()
{
    QStringList names;
    QStringList displayNames;
    ListLangLibraries(u"Dravolinex_0301"_s, names, displayNames);
    for (qsizetype i = 1; i < names.size(); ++i) {
        const Tool language = ab.addTool(u"mnuLang"_s, u"lang"_s);
        language.setCaption(displayNames[i]);
        language.setTagVariant(names[i]);
        language.setPressed(names[i].compare(LangLibraryName(), Qt::CaseInsensitive) == 0);
    }
}

Selection MDIForm1::changeLanguage(const Tool &language)
{
    const QString question = GetLangString(NeedsRestart) + u'\n' + GetLangString(ChangeLanguage);
    if (language.isPressed() || !ask(question))
        return Selection::Cleared;
    if (m_projects->offerToSave()) {
        closeAnswered();
        // The next start takes the language up, also in the toolbars.
        QFile::remove(m_userLayout);
        WriteIni(ProgramIniFile(), u"Generale"_s, u"RESCLASS"_s, language.TagVariant().toString());
    }
    return Selection::Kept;
}

void MDIForm1::showTime()
{
    const QDateTime now = Clock::now();
    const Band status = ab.Bands(u"Band13"_s);
    status.Tools(u"stData"_s).setCaption(QLocale().toString(now.date(), QLocale::ShortFormat));
    status.Tools(u"stTime"_s).setCaption(screenTime(now.time()));
}

void MDIForm1::BindFormToAB(QWidget *frmPrj, QWidget *frmProp, QWidget *frmServer)
{
    ab.Bands(u"BandToolPrj"_s).setWidget(frmPrj);
    ab.Bands(u"BandToolProp"_s).setWidget(frmProp);
    if (Program::LogEnabled)
        ab.Bands(u"BandVelk"_s).setWidget(frmServer);
}

void MDIForm1::BloccaMdi(bool Action, bool OnlyStop)
{
    if (!Action && OnlyStop)
        return;
    if (Action) {
        const QStringList furniture{u"BandPrj"_s, u"BandProgettazione"_s, u"BandDisegno"_s,
            u"BandInterazione"_s, u"bandMenu"_s, u"Band13"_s, u"BandToolPrj"_s, u"BandToolProp"_s};
        for (const QString &name : furniture) {
            // What the user had put away stays away after the run.
            if (ab.Bands(name).isVisible())
                hiddenForRun.append(name);
            ab.Bands(name).setVisible(false);
        }
    } else {
        for (const QString &name : std::exchange(hiddenForRun, {}))
            ab.Bands(name).setVisible(true);
    }
    emit furnitureChanged(Action);
}

void MDIForm1::setDesignLocked(bool locked)
{
    sheets->design().glDesignLocked = locked;
    ab.Tools(u"btBlocca"_s).setPressed(locked);
    enableTools();
    emit designLocked(locked);
}

void MDIForm1::MakeValidatePrjType()
{
    const bool readOnly = m_project->settings()->isReadOnly();
    setDesignLocked(readOnly);
    setWindowTitle(readOnly ? APPConfig.AppName + u' ' + GetLangString(2286) : APPConfig.AppName);
}

QMenu *MDIForm1::createPopupMenu()
{
    if (hasRunFurniture())
        return nullptr;
    auto *menu = new QMenu(this);
    for (const QToolBar *bar : ab.toolbars())
        menu->addAction(bar->toggleViewAction());
    menu->addSeparator();
    menu->addAction(GetLangString(365), &ab, &ToolbarControl::Customize);
    return menu;
}

bool MDIForm1::mayClose()
{
    if (Program::mode().isRun()) {
        tell(
            GetLangString(StillConnected) + u'\n' + GetLangString(DisconnectFirst), MsgInformation);
        commands.run(u"ShowTelecomando"_s); // There is the button that disconnects.
        return false;
    }
    return ask(GetLangString(MayEnd)) && m_projects->offerToSave();
}

void MDIForm1::closeAnswered()
{
    m_isAnswered = true;
    close();
}

void MDIForm1::endSession(QSessionManager &session)
{
    if (Program::mode().isRun()) // Perhaps nobody is there.
        return;
    takeOverTyping();
    if (m_project->ProjectModified() && session.allowsInteraction() && !m_projects->offerToSave())
        session.cancel();
}

void MDIForm1::keepForNextSession(QSessionManager &session)
{
    // Only a house at work comes back: any other project, and a program without one, would keep the
    // user's own entry from starting it.
    const QString house = Program::mode().isDesign() ? QString() : m_project->ProjectFilePath();
    session.setRestartHint(
        house.isEmpty() ? QSessionManager::RestartNever : QSessionManager::RestartIfRunning);
    session.setRestartCommand(session.restartCommand() << toSessionArgument(house));
}

void MDIForm1::showEvent(QShowEvent *event)
{
    QMainWindow::showEvent(event);
    if (!event->spontaneous())
        ab.showFloating();
}

/// The keyboard may be anywhere when a tool is given up.
void MDIForm1::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Escape && Program::mode().isDesign())
        commands.ab_ToolClick(ab.Tools(u"btPuntatore"_s));
    else
        QMainWindow::keyPressEvent(event);
}

void MDIForm1::closeEvent(QCloseEvent *event)
{
    if (!std::exchange(m_isAnswered, false)) {
        if (!finishTyping() || !mayClose())
            return event->ignore();
    }
    emit closing();
    event->accept();
}

void MDIForm1::hideEvent(QHideEvent *event)
{
    if (event->spontaneous())
        return;
    BloccaMdi(false, false); // A run had put the toolbars away.
    if (!Program::LogEnabled)
        ab.saveUserLayout(m_userLayout);
}
