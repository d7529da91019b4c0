#include "../MessageTest.h"

#include "app/MDIForm1.h"
#include "common/AppConfig.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/Program.h"
#include "editor/ObjectTree.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "objects/drawing/SheetLabel.h"
#include "project/Project.h"
#include "sheets/SheetTree.h"
#include "sheets/SheetWindows.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QDockWidget>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QMenu>
#include <QTemporaryDir>
#include <QTest>
#include <QToolBar>
#include <QWindow>

using namespace Qt::StringLiterals;
using testing::IsEmpty;

namespace {

/// Those of its popups too.
QStringList keysOn(const QWidget &band)
{
    QStringList keys;
    for (const QAction *action : band.actions()) {
        keys.append(action->objectName());
        if (action->menu())
            keys += keysOn(*action->menu());
    }
    return keys;
}

class MainWindow : public MessageTest
{
protected:
    MainWindow() { window.emplace(folder.path()); }

    Tool tool(const QString &band, const QString &key) { return window->ab.Bands(band).Tools(key); }
    /// Clicks as a user does: nothing happens where the tool is greyed.
    void click(const QString &band, const QString &key)
    {
        const auto *bar = window->findChild<QWidget *>(band);
        bar->findChild<QAction *>(key, Qt::FindDirectChildrenOnly)->trigger();
    }
    SheetDesign &design() { return window->sheetWindows().design(); }
    QToolBar &toolbar(const QString &name) { return *window->findChild<QToolBar *>(name); }

    QTemporaryDir folder;
    std::optional<MDIForm1> window;
};

TEST_F(MainWindow, EveryToolThatShowsHasTextAndPicture)
{
    const QStringList withoutPicture{u"bandMenu"_s, u"Band13"_s, u"mnuLang"_s};
    QStringList faults;
    for (const Band &band : window->ab.allBands()) {
        for (const Tool &tool : band.tools()) {
            const bool hasPicture = !tool.picture().isNull() || withoutPicture.contains(band.name())
                || tool.key() == u"MnuImportKavro";
            const bool hasText = !tool.Caption().contains(u"NOSTRING")
                && (band.name() == u"Band13" || !tool.Caption().isEmpty());
            if (tool.isVisible() && !(hasPicture && hasText))
                faults.append(band.name() + u'/' + tool.key());
        }
    }
    EXPECT_THAT(faults, IsEmpty()) << faults.join(u' ').toStdString();
}

TEST_F(MainWindow, InsertionToolsSetWhatTheNextPressInserts)
{
    click(u"BandProgettazione"_s, u"btLinea"_s);
    EXPECT_EQ(design().glCurrentTool, 1);
    EXPECT_TRUE(tool(u"BandProgettazione"_s, u"btLinea"_s).isPressed());
    EXPECT_FALSE(tool(u"BandProgettazione"_s, u"btPuntatore"_s).isPressed());

    click(u"PopupCMDVELK"_s, u"btCarichi"_s);
    EXPECT_EQ(design().glCurrentTool, 43);
    EXPECT_EQ(design().glCurrentSubType, 3);
    EXPECT_FALSE(tool(u"PopupInserisci"_s, u"btLinea"_s).isPressed());

    // The button above the popup repeats the choice.
    QTest::keyClick(window->findChild<SheetTree *>(), Qt::Key_Escape);
    EXPECT_EQ(design().glCurrentTool, 0) << "wherever the keyboard is";
    click(u"BandProgettazione"_s, u"btVelk"_s);
    EXPECT_EQ(design().glCurrentSubType, 3);
    click(u"BandProgettazione"_s, u"btSonda"_s);
    EXPECT_EQ(design().glCurrentTool, 44) << "before any choice the first entry";
}

/// What a new kind needs beside its own table.
TEST_F(MainWindow, EveryKindHasItsButtonsAndItsPlaceInTheTreeOfGateways)
{
    const QStringList inMenu = keysOn(*window->findChild<QMenu *>(u"PopupInserisci"_s));
    const QStringList onToolbar = keysOn(toolbar(u"BandProgettazione"_s));
    for (const ObjectKind &kind : ObjectKind::all()) {
        EXPECT_FALSE(kind.insertion.tools.isEmpty()) << kind.array;
        for (const ObjectKind::Tool &tool : kind.insertion.tools) {
            EXPECT_TRUE(inMenu.contains(QString(tool.key))) << tool.key;
            EXPECT_TRUE(onToolbar.contains(QString(tool.key))) << tool.key;
            Project project;
            SheetObject *const object = kind.maker.create(nullptr);
            project.addSheet(u"Hall"_s)->add(object);
            for (const auto &[name, value] : tool.properties)
                object->setProperty(name, value);
            const bool isDevice = qobject_cast<const DeviceObject *>(object);
            EXPECT_EQ(ObjectTree(project).counts.size(), isDevice) << tool.key;
        }
    }
}

TEST_F(MainWindow, CommandsSayWhatIsLeftOfTheSelection)
{
    auto project = std::make_unique<Project>();
    SheetObject *const label = new SheetLabel;
    project->addSheet(u"Hall"_s)->add(label);
    window->setProject(std::move(project));
    DialogAnswers::file = [](const FileDialog &, bool) { return QString(); };
    const auto restore = qScopeGuard([] { DialogAnswers::file = nullptr; });
    SheetSelection &selection = window->sheetWindows().selection();
    const auto isKept = [&](const Tool &tool) {
        selection.select(label);
        window->commands.ab_ToolClick(tool);
        return selection.contains(label);
    };
    EXPECT_TRUE(isKept(tool(u"BandPrj"_s, u"btSalva"_s)));
    EXPECT_TRUE(isKept(tool(u"BandDisegno"_s, u"btCaptureColor"_s)));
    EXPECT_TRUE(isKept(tool(u"BandProgettazione"_s, u"btPuntatore"_s)));
    EXPECT_FALSE(isKept(tool(u"PopupCMDVELK"_s, u"btVelkIll"_s)));
    design().pipette = [](const QColor &) {};
    EXPECT_FALSE(isKept(Tool()));
    EXPECT_FALSE(design().pipette);
}

TEST_F(MainWindow, PaneTogglesShowWhetherThePaneIsThere)
{
    window->show();
    auto *pane = window->findChild<QDockWidget *>(u"BandToolProp"_s);
    const auto pressed = [this] {
        return std::pair(tool(u"BandProgettazione"_s, u"btToolProp"_s).isPressed(),
            tool(u"PopStrumenti"_s, u"btToolProp"_s).isPressed());
    };
    ASSERT_EQ(pressed(), std::pair(true, true));
    pane->close();
    EXPECT_EQ(pressed(), std::pair(false, false));
    click(u"PopStrumenti"_s, u"btToolProp"_s);
    EXPECT_FALSE(pane->isHidden());
    EXPECT_EQ(pressed(), std::pair(true, true));
    click(u"BandProgettazione"_s, u"btToolProp"_s);
    EXPECT_TRUE(pane->isHidden());
    EXPECT_EQ(pressed(), std::pair(false, false));
}

TEST_F(MainWindow, ARunPutsTheFurnitureAwayAndDesignBringsItBack)
{
    MDIForm1 &w = *window;
    toolbar(u"BandDisegno"_s).hide();
    w.findChild<QDockWidget *>(u"BandToolProp"_s)->hide();
    w.BloccaMdi(true, false);
    w.BloccaMdi(true, false); // A refused end of the run locks again.
    for (const QString &band : {u"bandMenu"_s, u"BandPrj"_s, u"Band13"_s, u"BandToolPrj"_s})
        EXPECT_FALSE(w.ab.Bands(band).isVisible()) << band.toStdString();

    w.BloccaMdi(false, true);
    EXPECT_FALSE(w.ab.Bands(u"bandMenu"_s).isVisible()) << "a paused run keeps its layout";

    w.BloccaMdi(false, false);
    EXPECT_TRUE(w.ab.Bands(u"bandMenu"_s).isVisible());
    EXPECT_TRUE(w.ab.Bands(u"BandPrj"_s).isVisible());
    EXPECT_FALSE(w.ab.Bands(u"BandDisegno"_s).isVisible()) << "the user had hidden it";
    EXPECT_TRUE(w.ab.Bands(u"BandToolPrj"_s).isVisible());
    EXPECT_FALSE(w.ab.Bands(u"BandToolProp"_s).isVisible());
    EXPECT_TRUE(tool(u"BandProgettazione"_s, u"btCommandQBL"_s).isVisible());
}

TEST_F(MainWindow, ToolsCanBeUsedWhereTheyDoSomething)
{
    // In design; with the objects locked; in a project of another edition; in a run and its pause.
    const struct
    {
        QString keys;
        const char *enabled;
    } cases[] = {
        {u"btLinea btVelk btVelkIll btAllinea"_s, "+----"},
        {u"btNew btToolPrj btPuntatore mnuEsci"_s, "+++--"},
        {u"btSalva mnuSaveAs btBlocca"_s, "++---"}, {u"btRun"_s, "+++-+"},
        {u"btStop btUpdQBL"_s, "---+-"}, {u"btHome mnuInfo mnuFile"_s, "+++++"},
        {u"btBack"_s, "-----"}, // It has no command.
    };
    const auto restore = qScopeGuard([target = APPConfig.Target] {
        APPConfig.Target = target;
        Program::mode().set(ProgramMode::Design);
    });
    const std::function<void()> states[] = {
        [] {},
        [this] { click(u"PopDisegno"_s, u"btBlocca"_s); },
        [this] {
            APPConfig.Target = u"HOME"_s;
            window->project()->settings()->ProjectFileTarget = u"PRO"_s;
            window->MakeValidatePrjType();
            click(u"PopDisegno"_s, u"btBlocca"_s);
            EXPECT_TRUE(design().glDesignLocked) << "the lock can't be lifted by hand";
        },
        [] { Program::mode().set(ProgramMode::Run); },
        [] { Program::mode().set(ProgramMode::Pause); },
    };
    for (int state = 0; state < 5; ++state) {
        states[state]();
        for (const auto &c : cases) {
            for (const QString &key : c.keys.split(u' '))
                EXPECT_EQ(window->ab.Tools(key).isEnabled(), c.enabled[state] == '+')
                    << key.toStdString() << " in state " << state;
        }
    }
}

TEST_F(MainWindow, KeepsWhatTheUserChangedOnTheToolbars)
{
    const auto order = [this] {
        QStringList keys;
        for (const QAction *action : toolbar(u"BandPrj"_s).actions())
            keys.append(action->objectName());
        return keys;
    };
    const QStringList original = order();
    QToolBar &bar = toolbar(u"BandPrj"_s);
    for (const QString &key : {u"btApri"_s, u"btSalva"_s})
        window->ab.setOnToolbar(bar, *bar.findChild<QAction *>(key), false);
    window->ab.setLargeIcons(true);
    toolbar(u"BandInterazione"_s).hide();
    QToolBar &floating = toolbar(u"BandDisegno"_s);
    floating.setWindowFlags(Qt::Tool | Qt::FramelessWindowHint);
    floating.move(123, 234);
    floating.show();
    window->findChild<QDockWidget *>(u"BandToolProp"_s)->setFloating(true);
    window->show();
    window->close();

    window.emplace(folder.path());
    auto &properties = *window->findChild<QDockWidget *>(u"BandToolProp"_s);
    EXPECT_FALSE(properties.isVisible()) << "it would lie behind the window";
    window->show();
    QCoreApplication::processEvents();
    EXPECT_TRUE(properties.isVisible());
    EXPECT_EQ(toolbar(u"BandDisegno"_s).pos(), QPoint(123, 234));
    EXPECT_TRUE(toolbar(u"BandDisegno"_s).isVisible());
    EXPECT_EQ(toolbar(u"BandDisegno"_s).windowHandle()->transientParent(), window->windowHandle())
        << "it would lie behind the window";
    EXPECT_EQ(order().size(), original.size() - 2);
    EXPECT_TRUE(window->ab.hasLargeIcons());
    EXPECT_TRUE(toolbar(u"BandInterazione"_s).isHidden());
    EXPECT_TRUE(tool(u"BandPrj"_s, u"btSalva"_s)) << "the program still reaches it";

    window->ab.resetBand(u"BandPrj"_s);
    EXPECT_EQ(order(), original);
}

TEST_F(MainWindow, EndedDuringARunItComesBackWithItsToolbars)
{
    const auto pane = [this] { return window->findChild<QDockWidget *>(u"BandToolProp"_s); };
    window->resize(1200, 800);
    window->show();
    window->resizeDocks({pane()}, {333}, Qt::Horizontal);
    QCoreApplication::processEvents();
    const int width = pane()->width();
    toolbar(u"BandDisegno"_s).hide();
    window->BloccaMdi(true, false);
    QCoreApplication::processEvents();
    window->BloccaMdi(false, true);
    EXPECT_TRUE(window->close());

    window.emplace(folder.path());
    window->resize(1200, 800);
    window->show();
    QCoreApplication::processEvents();
    EXPECT_FALSE(toolbar(u"BandPrj"_s).isHidden());
    EXPECT_TRUE(toolbar(u"BandDisegno"_s).isHidden()) << "as the user left it";
    EXPECT_EQ(pane()->width(), width);
    EXPECT_TRUE(toolbar(u"banner"_s).isHidden());

    window->findChild<QDockWidget *>(u"BandToolPrj"_s)->hide();
    window->BloccaMdi(true, false);
    window->hide(); // The desktop's session ends, and nobody closes it.
    window.emplace(folder.path());
    EXPECT_FALSE(pane()->isHidden());
    EXPECT_TRUE(window->findChild<QDockWidget *>(u"BandToolPrj"_s)->isHidden());
}

TEST_F(MainWindow, ClosesOnlyWhenAsked)
{
    window->show();
    answer = AnswerNo;
    click(u"PopFile"_s, u"mnuEsci"_s);
    EXPECT_TRUE(window->isVisible());
    answer = AnswerYes;
    EXPECT_TRUE(window->close());
    EXPECT_EQ(messages, QStringList({GetLangString(434), GetLangString(434)}));
}

TEST_F(MainWindow, TheDesktopClosesNothingDuringAQuestion)
{
    window->show();
    window->project()->setProjectModified();
    const Tool language = window->ab.addTool(u"BandPrj"_s, u"lang"_s);
    for (const Tool &ending : {tool(u"PopFile"_s, u"mnuEsci"_s), language}) {
        bool isClicked = false;
        DialogAnswers::message = [&, this](const QString &text, int, const QString &) {
            if (isClicked)
                return AnswerNo;
            if (text != GetLangString(301))
                return AnswerYes;
            isClicked = true;
            QCloseEvent byDesktop;
            QSpontaneKeyEvent::setSpontaneous(&byDesktop);
            qApp->notify(window->windowHandle(), &byDesktop);
            EXPECT_FALSE(byDesktop.isAccepted());
            return AnswerCancel;
        };
        window->commands.ab_ToolClick(ending);
        EXPECT_TRUE(isClicked && window->isVisible());
    }
}

TEST_F(MainWindow, AnotherLanguageClosesTheWindowAndForgetsTheUsersToolbars)
{
    const auto restoreHome = qScopeGuard([home = qgetenv("HOME")] { qputenv("HOME", home); });
    qputenv("HOME", folder.path().toUtf8());
    ASSERT_TRUE(SetUserDataFolder(u"Quorvane_0301"_s));
    QFile userLayout(folder.path() + u"/userlayout.tb2"_s);
    ASSERT_TRUE(userLayout.open(QIODevice::WriteOnly));
    const QList<Tool> languages = window->ab.Bands(u"mnuLang"_s).tools();
    const auto current = std::ranges::find_if(languages, &Tool::isPressed);
    ASSERT_NE(current, languages.end());
    window->show();
    window->commands.ab_ToolClick(*current);
    EXPECT_THAT(messages, IsEmpty()) << "it is in use already";

    const Tool other = window->ab.addTool(u"BandPrj"_s, u"lang"_s);
    other.setTagVariant(u"Dravolinex_0301ITA"_s);
    const auto stored = [] { return ReadIni(ProgramIniFile(), u"Generale"_s, u"RESCLASS"_s); };
    const QString before = stored();
    DialogAnswers::message = [this](const QString &text, int, const QString &) {
        messages.append(text);
        return text == GetLangString(301) ? AnswerCancel : AnswerYes;
    };
    window->project()->setProjectModified();
    window->commands.ab_ToolClick(other);
    EXPECT_TRUE(window->isVisible());
    EXPECT_EQ(stored(), before) << "given up at the question about saving";

    messages.clear();
    window->project()->setProjectModified(false);
    window->commands.ab_ToolClick(other);
    EXPECT_FALSE(window->isVisible());
    EXPECT_EQ(messages.size(), 1) << "the end of the program isn't asked for again";
    EXPECT_FALSE(userLayout.exists());
    EXPECT_EQ(stored(), u"Dravolinex_0301ITA");
}

TEST_F(MainWindow, ADamagedLayoutStillGivesAUsableWindow)
{
    for (const QString &name : {u"/Layout.tb2"_s, u"/userlayout.tb2"_s}) {
        QFile file(folder.path() + name);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write("{ \"bands\": [ { \"band\": ");
    }
    window.emplace(folder.path());
    EXPECT_TRUE(tool(u"PopFile"_s, u"mnuEsci"_s).isEnabled());
    EXPECT_FALSE(toolbar(u"BandPrj"_s).isHidden());
}

TEST_F(MainWindow, DamagedPlacesOfTheToolbarsAreLeftOut)
{
    window->show();
    window->close();
    QFile file(folder.path() + u"/userlayout.tb2"_s);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    QJsonObject layout = QJsonDocument::fromJson(file.readAll()).object();
    auto places = QByteArray::fromBase64(layout["places"_L1].toString().toLatin1());
    places[14] = '\xff'; // The size of a list.
    layout["places"_L1] = QString::fromLatin1(places.toBase64());
    file.resize(0);
    file.write(QJsonDocument(layout).toJson());
    file.close();

    window.emplace(folder.path());
    EXPECT_FALSE(toolbar(u"BandPrj"_s).isHidden());
}
} // namespace
