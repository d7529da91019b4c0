#include "../Browser.h"
#include "../DesktopStyle.h"
#include "../MessageTest.h"
#include "../OwnHome.h"
#include "../Script.h"
#include "../WaitUntil.h"
#include "ConsoleAtWork.h"

#include "app/MDIForm1.h"
#include "app/project/frmDettagli.h"
#include "app/run/frmEXIT.h"
#include "common/AppConfig.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/Zip.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/scenarios/ModScenari.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "simulator/SimulatedGateway.h"
#include "skin/Skin.h"
#include "toolkit/MyButton.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPainter>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QSessionManager>
#include <QTableWidget>
#include <QTemporaryDir>
#include <QTest>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// The main window with a small project, whose one lamp is simulated. The time is turned by hand.
class RunModeTest : public MessageTest
{
protected:
    RunModeTest()
    {
        gateway.addDevice(u"light 11"_s);
        EXPECT_TRUE(gateway.listen());
        auto project = std::make_unique<Project>();
        Sheet *sheet = project->addSheet(u"House"_s);
        lamp = new AttLuciQBL30;
        lamp->setProperty("Configuratore_A", 1);
        lamp->setProperty("Configuratore_PL", 1);
        lamp->setProperty("PortIp", QString::number(gateway.port()));
        sheet->add(lamp);
        project->settings()->enable_alarmmanager = false;
        window.setProject(std::move(project));
        window.show();
    }
    ~RunModeTest() override
    {
        if (Program::mode().isRun())
            leave(u"cmdOK"_s);
        Program::mode().set(ProgramMode::Design);
    }

    void click(const QString &tool) { window.commands.ab_ToolClick(window.ab.Tools(tool)); }
    bool isEnabled(const QString &tool) { return window.ab.Tools(tool).isEnabled(); }

    /// Presses a button of each dialog that leaving shows, in turn.
    void leave(const QString &button, const QString &password = {})
    {
        clickAndLeave(u"btStop"_s, button, password);
    }
    /// For tools that may end the run by themselves.
    void clickAndLeave(const QString &tool, const QString &button, const QString &password = {})
    {
        QTimer answers;
        QObject::connect(&answers, &QTimer::timeout, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            if (!dialog)
                return;
            if (auto *txtPWD = dialog->findChild<QLineEdit *>(u"txtPWD"_s)) {
                txtPWD->setText(password);
                static_cast<QDialog *>(dialog)->accept();
            } else {
                dialog->findChild<QPushButton *>(button)->click();
            }
        });
        answers.start(1);
        click(tool);
    }

    /// Begins a run with the project's own banner, and shows that with this picture at its left.
    QImage runWithLogo(const QPixmap &logo)
    {
        const DefaultSkin skin;
        const QScopedValueRollback edition(APPConfig.Target, u"BUILDING"_s);
        ProjectSettings &settings = *window.project()->settings();
        settings.enable_bannercustom = 1;
        settings.enable_bannerleftfile = u"logo.png"_s;
        EXPECT_TRUE(logo.save(window.project()->folder() + "/logo.png"_L1));
        click(u"btRun"_s);
        QCoreApplication::processEvents();
        return window.findChild<QWidget *>(u"pctDummy"_s)->grab().toImage();
    }

    OwnHome home;
    ConversationClock clock;
    SimulatedGateway gateway;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    AttLuciQBL30 *lamp;
};

} // namespace

TEST_F(RunModeTest, ClosingTheProgramShowsWhatEndsTheRunInstead)
{
    click(u"btRun"_s);
    messages.clear();
    EXPECT_FALSE(window.close());
    EXPECT_THAT(messages, ElementsAre(GetLangString(432) + u'\n' + GetLangString(433)));
    const auto *remoteControl = window.findChild<QWidget *>(u"frmTelecomando"_s);
    ASSERT_TRUE(remoteControl);
    EXPECT_TRUE(remoteControl->isVisible());
}

TEST_F(RunModeTest, RunsPausesAndGivesDesignBack)
{
    QWidget &banner = *window.findChild<QWidget *>(u"pctDummy"_s);
    auto &lblPausa = *window.findChild<MyButton *>(u"lblPausa"_s);
    const QWidget &beyondSheet = *window.findChild<frmWork *>()->viewport();

    click(u"btBlocca"_s);
    answer = AnswerNo;
    click(u"btRun"_s);
    EXPECT_FALSE(Program::mode().isRun());
    answer = AnswerYes;
    click(u"btRun"_s);
    EXPECT_THAT(messages, ElementsAre(GetLangString(310), GetLangString(310)));
    EXPECT_TRUE(Program::mode().isRun());
    EXPECT_TRUE(banner.isVisible());
    EXPECT_FALSE(isEnabled(u"btRun"_s));
    EXPECT_TRUE(isEnabled(u"btStop"_s));
    clock.pass(9000);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);

    leave(u"cmdCancel"_s);
    EXPECT_TRUE(Program::mode().isRun());
    leave(u"cmdOK"_s);
    EXPECT_FALSE(Program::mode().isRun());
    EXPECT_FALSE(Program::mode().isDesign());
    EXPECT_TRUE(banner.isVisible());
    EXPECT_TRUE(lblPausa.isVisible());
    EXPECT_FALSE(banner.findChild<MyButton *>(u"smbuttonFunction91"_s)->isEnabled());
    EXPECT_FALSE(banner.findChild<MyButton *>(u"smbutton3"_s)->isEnabled()) << "without tariffs";
    EXPECT_EQ(beyondSheet.backgroundRole(), QPalette::Window) << "a paused run keeps its look";
    clock.pass(9000);
    EXPECT_EQ(gateway.sessionCount(), 0);

    Tariffs tariffs;
    tariffs.Add({});
    window.project()->setTariffs(tariffs);
    Unattended::isOn = true;
    click(u"btRun"_s);
    EXPECT_TRUE(banner.findChild<MyButton *>(u"smbutton3"_s)->isEnabled());
    EXPECT_EQ(messages.size(), 2);
    EXPECT_EQ(window.focusWidget(), window.findChild<frmWork *>()) << "no button has the keyboard";
    EXPECT_FALSE(lblPausa.isVisible());
    EXPECT_TRUE(banner.findChild<MyButton *>(u"smbuttonFunction91"_s)->isEnabled());
    clock.pass(9000);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    leave(u"cmdDesign"_s);
    EXPECT_FALSE(Program::mode().isRun());
    EXPECT_TRUE(Program::mode().isDesign());
    EXPECT_TRUE(window.sheetWindows().design().glDesignLocked) << "as before the run";
    EXPECT_EQ(beyondSheet.backgroundRole(), QPalette::Mid);
    EXPECT_FALSE(banner.isVisible());
}

TEST_F(RunModeTest, WhoAsksForTheStatusGoesOnInItsWindow)
{
    click(u"btRun"_s);
    const auto *status = window.findChild<QDialog *>(u"frmStatus"_s);
    ASSERT_TRUE(status && status->isVisible());
    for (const QString &command : {u"frmStatus"_s, u"btUpdQBL"_s}) {
        window.activateWindow();
        QCoreApplication::processEvents();
        window.commands.run(command);
        QCoreApplication::processEvents();
        EXPECT_TRUE(status->isActiveWindow()) << command.toStdString();
    }
}

/// What is switched later must not land in its scenario.
TEST_F(RunModeTest, EndOfTheRunEndsWhatAModuleLearns)
{
    gateway.addDevice(u"scenariomodule 19"_s);
    QStringList heard;
    QObject::connect(&gateway, &SimulatedGateway::frameReceived, &gateway,
        [&](const QString &frame) { heard.append(frame); });
    auto *const module = new ModScenari;
    const std::pair<const char *, int> values[] = {
        {"Configuratore_A", 1}, {"Configuratore_PL", 9}, {"PortIp", gateway.port()}};
    for (const auto &[property, value] : values)
        module->setProperty(property, value);
    window.project()->sheets().first()->add(module);
    Unattended::isOn = true;
    click(u"btRun"_s);
    clock.pass(9000);
    module->StartScenarioProgramm(5);
    clock.pass(500);
    EXPECT_EQ(module->Status(), ModScenari::Programming);
    heard.clear();
    leave(u"cmdOK"_s);
    EXPECT_THAT(heard, ElementsAre(u"*0*41#5*19##"_s));
}

TEST_F(RunModeTest, TheOperatorSetsPricesWhereTheyCanBeSaved)
{
    Tariffs prices;
    prices.Add({.ID = 1});
    window.project()->setTariffs(prices);
    auto &button = *window.findChild<MyButton *>(u"smbutton3"_s);
    Unattended::isOn = true;
    click(u"btRun"_s);
    EXPECT_TRUE(button.isVisible());
    QTimer::singleShot(0, &window, [] {
        auto *const dialog = static_cast<QDialog *>(QApplication::activeModalWidget());
        dialog->findChild<QTableWidget *>(u"grdTariffe"_s)->item(0, 3)->setText(u"0.2385"_s);
        dialog->accept();
    });
    emit button.clicked();
    EXPECT_EQ(std::as_const(*window.project()).tariffs().Item(1)->TariffValue, 0.2385);
    leave(u"cmdDesign"_s);

    const QScopedValueRollback home(APPConfig.Target, u"HOME"_s);
    window.project()->settings()->ProjectFileTarget = u"BUILDING"_s;
    Unattended::isOn = true;
    click(u"btRun"_s);
    EXPECT_FALSE(button.isVisible());
    leave(u"cmdDesign"_s);
}

TEST_F(RunModeTest, BeginsAndEndsWithTheSheetsAtTheirCorners)
{
    QScrollBar &bar = *window.findChild<frmWork *>()->verticalScrollBar();
    window.project()->settings()->prj_h = 5000;
    emit window.project()->settings()->edited();
    click(u"btLinea"_s);
    for (const QString &tool : {u"btRun"_s, u"btStop"_s}) {
        QCoreApplication::processEvents();
        bar.setValue(200);
        ASSERT_EQ(bar.value(), 200);
        tool == u"btRun" ? click(tool) : leave(u"cmdDesign"_s);
        EXPECT_EQ(bar.value(), 0);
    }
    EXPECT_EQ(window.sheetWindows().design().glCurrentTool, 0)
        << "the next press on the sheet inserts nothing";
}

TEST_F(RunModeTest, CancellingTheAccessDelayAsksWhetherToLeave)
{
    window.project()->settings()->enable_delaysync = 2'000'000'000;
    for (const QString &button : {u"cmdCancel"_s, u"cmdOK"_s}) {
        QTimer answers;
        QObject::connect(&answers, &QTimer::timeout, [&] {
            if (QWidget *dialog = QApplication::activeModalWidget()) {
                const bool isWait = dialog->objectName() == u"frmWait";
                if (isWait) {
                    EXPECT_EQ(
                        dialog->findChild<QLabel *>(u"lblAction"_s)->text(), GetLangString(1974));
                }
                dialog->findChild<QPushButton *>(isWait ? u"cmdCancel"_s : button)->click();
            }
        });
        answers.start(1);
        click(u"btRun"_s);
        answers.stop();
        EXPECT_EQ(Program::mode().isRun(), button == u"cmdCancel");
        if (Program::mode().isRun())
            leave(u"cmdOK"_s);
        clock.pass(9000);
        EXPECT_EQ(gateway.sessionCount(), 0);
    }
}

TEST_F(RunModeTest, PresentsTheSheetsAlsoAfterTheClockWasSetBack)
{
    window.project()->addSheet(u"Garden"_s);
    window.project()->settings()->enable_delaypresentation = 10;
    click(u"btRun"_s);
    const Sheet *first = window.sheetWindows().current();
    clock.pass(8000);
    EXPECT_EQ(window.sheetWindows().current(), first);
    clock.setDateTime(Clock::now().addDays(-1));
    clock.pass(8000);
    EXPECT_NE(window.sheetWindows().current(), first);
}

TEST_F(RunModeTest, ThePasswordProtectsTheDesignAlone)
{
    window.project()->settings()->abilpwd = true;
    window.project()->settings()->pwd = u"Secret"_s;
    click(u"btRun"_s);
    messages.clear();
    leave(u"cmdDesign"_s, u"secret"_s);
    EXPECT_THAT(messages, ElementsAre(GetLangString(320)));
    EXPECT_TRUE(Program::mode().isRun());
    leave(u"cmdDesign"_s, u"Secret"_s);
    EXPECT_FALSE(Program::mode().isRun());
    click(u"btRun"_s);
    leave(u"cmdOK"_s);
    EXPECT_FALSE(Program::mode().isRun());
}

TEST_F(RunModeTest, TheProjectsOwnPicturesInTheBannerAreSeenWhole)
{
    QPixmap logo(160, 65);
    logo.fill(Qt::blue);
    window.resize(1600, 900);
    const QImage shown = runWithLogo(logo);
    const QWidget &first = *window.findChild<QWidget *>(u"smbutton0"_s);
    EXPECT_GE(first.x(), 160);
    EXPECT_EQ(shown.pixelColor(150, 64), QColor(Qt::blue));
    for (const int y : {60, 64})
        EXPECT_EQ(shown.pixelColor(1595, y), shown.pixelColor(1200, y)) << "the ends go on alike";

    const QWidget &bell = *window.findChild<QWidget *>(u"imgAllarm"_s);
    const QWidget &compass = *window.findChild<QWidget *>(u"smbuttonFunction187"_s);
    for (const int width : {800, 768}) {
        window.resize(width, 900);
        QCoreApplication::processEvents();
        EXPECT_GE(first.x(), 160) << width;
        EXPECT_GT(bell.x(), compass.geometry().right()) << width;
    }
    window.resize(600, 900);
    QCoreApplication::processEvents();
    EXPECT_LT(first.x(), 160) << "the buttons come first";

    leave(u"cmdDesign"_s);
    EXPECT_LT(runWithLogo(logo.scaled(4000, 3000)).height(), 250)
        << "a photograph leaves room for the sheet";
}

TEST_F(RunModeTest, ADarkLogoGetsAGroundOnADarkBanner)
{
    const auto ground = [&](const QColor &letters) {
        QPixmap logo(160, 60);
        logo.fill(Qt::transparent);
        QPainter(&logo).fillRect(20, 20, 40, 20, Qt::black);
        QPainter(&logo).fillRect(80, 20, 40, 20, letters);
        const QImage shown = runWithLogo(logo);
        leave(u"cmdDesign"_s);
        return shown.pixelColor(5, 5);
    };
    window.resize(1600, 900);
    EXPECT_EQ(ground(Qt::darkBlue), QColor(Qt::white));
    EXPECT_LT(ground(Qt::white).lightness(), 128) << "white letters would vanish there";
}

TEST_F(RunModeTest, AWebLinkLiesWhereTheSkinPlacesIt)
{
    const QScopedValueRollback info(APPConfig);
    APPConfig.Target = u"BUILDING"_s;
    APPConfig.SetURL(5, u"http://127.0.0.1/house"_s, u"House"_s);
    APPConfig.SetURL(4, u"http://127.0.0.1/other"_s, u"Other"_s);
    const QTemporaryDir skin;
    QFile description(skin.filePath(u"skin.xml"_s));
    ASSERT_TRUE(description.open(QFile::WriteOnly));
    // The picture of the banner shows it, so it has none of its own.
    description.write(R"(<QUORVANE_SKIN><NAME>A</NAME><VERSION>5.0</VERSION><synoptic>
        <banner TARGET="BUILDING"><SX_PART><OBJECT_LIST><OBJECT_1><ID_OBJECT>37</ID_OBJECT>
        <PROPERTY_OBJECT_1><TOP TYPE="7">4</TOP><WIDTH TYPE="6">50</WIDTH><HEIGHT TYPE="7">20</HEIGHT>
        <LEFT_ALIGNMENTOIMG TYPE="6" IMAGE="SX_PART">300</LEFT_ALIGNMENTOIMG></PROPERTY_OBJECT_1>
        </OBJECT_1></OBJECT_LIST></SX_PART></banner></synoptic></QUORVANE_SKIN>)");
    description.close();
    Skin::active().read(skin.path(), skin.path());
    click(u"btRun"_s);
    Skin::active().forget();

    auto &link = *window.findChild<MyButton *>(u"imgLinkSite1"_s);
    EXPECT_TRUE(link.isVisible());
    EXPECT_EQ(link.geometry(), QRect(300, 4, 50, 20));
    EXPECT_FALSE(window.findChild<QWidget *>(u"imgLinkSite2"_s)->isVisible());
    const Browser browser;
    QTest::mouseClick(&link, Qt::LeftButton);
    EXPECT_THAT(browser.opened(1), ElementsAre(u"http://127.0.0.1/house"_s));
}

TEST_F(RunModeTest, WhatTheSkinLeavesOutOfTheBannerFindsRoomThere)
{
    const QScopedValueRollback edition(APPConfig.Target, u"BUILDING"_s);
    window.project()->settings()->enable_alarmmanager = true;
    const QTemporaryDir shipped;
    ASSERT_TRUE(Zip::unpack(
        QCoreApplication::applicationDirPath() + "/../share/quorvane/system/DEFAULT.zip"_L1,
        shipped.path(), QLatin1StringView(SkinPackagePassword)));
    const QTemporaryDir skin;
    QPixmap low(50, 30);
    low.fill(Qt::red);
    ASSERT_TRUE(low.save(skin.filePath(u"low.png"_s)));
    auto &banner = *window.findChild<QWidget *>(u"pctDummy"_s);
    const auto place = [&banner](const QString &name) {
        return banner.findChild<MyButton *>(name)->geometry();
    };
    const auto expectRoomFor = [&](const QString &notice) {
        for (const int width : {window.width(), 1280, 768, 600, 480}) {
            window.resize(width, 800);
            QCoreApplication::processEvents();
            QRegion taken;
            for (const QString &name : {u"smbutton0"_s, u"smbutton1"_s, u"smbutton2"_s,
                     u"smbutton3"_s, notice, u"smbuttonFunction91"_s, u"smbuttonFunction187"_s}) {
                EXPECT_TRUE(banner.rect().contains(place(name)))
                    << width << ' ' << qPrintable(name);
                EXPECT_FALSE(taken.intersects(place(name))) << width << ' ' << qPrintable(name);
                EXPECT_GE(place(name).width(), 24) << width << ' ' << qPrintable(name);
                taken += place(name);
            }
            EXPECT_GT(place(u"imgAllarm"_s).x(), place(u"smbuttonFunction91"_s).x())
                << "consoles lie in the middle";
        }
    };
    for (const QByteArray program : {"HOME", "BUILDING"}) {
        QFile description(skin.filePath(u"skin.xml"_s));
        ASSERT_TRUE(description.open(QFile::WriteOnly));
        description.write("<QUORVANE_SKIN><VERSION>5.0</VERSION><synoptic><banner TARGET=\""
            + program
            + R"("><SX_PART><BACKGROUND><PICTURE TYPE="5">low.png</PICTURE></BACKGROUND><OBJECT_LIST>
            <OBJECT_1><ID_OBJECT>86</ID_OBJECT><PROPERTY_OBJECT_1><LEFT TYPE="6">200</LEFT>
            <TOP TYPE="7">2</TOP><WIDTH TYPE="2">100</WIDTH><HEIGHT TYPE="2">26</HEIGHT>
            </PROPERTY_OBJECT_1></OBJECT_1></OBJECT_LIST></SX_PART></banner></synoptic></QUORVANE_SKIN>)");
        description.close();
        Skin::active().read(skin.path(), shipped.path());
        window.resize(1280, 800);
        click(u"btRun"_s);
        const bool isOwn = program == APPConfig.Target.toLatin1();
        EXPECT_EQ(place(u"smbutton0"_s), isOwn ? QRect(200, 2, 100, 26) : QRect(12, 8, 120, 44));
        EXPECT_EQ(banner.height(), isOwn ? 30 : 60);
        EXPECT_EQ(banner.findChild<MyButton *>(u"smbutton0"_s)->look().BackColor,
            isOwn ? ButtonLook().BackColor : 0x5A4733)
            << "nothing stays of the skin before";
        EXPECT_FALSE(banner.findChild<MyButton *>(u"imgAllarm"_s)->look().Picture.isNull());
        expectRoomFor(u"imgAllarm"_s);
        leave(u"cmdOK"_s);
        expectRoomFor(u"lblPausa"_s);
    }
    Skin::active().forget();
}

TEST_F(RunModeTest, EnterSuspendsItOnEveryDesktop)
{
    using enum QDialogButtonBox::ButtonLayout;
    const auto restore =
        qScopeGuard([style = QApplication::style()->name()] { QApplication::setStyle(style); });
    for (const auto order : {WinLayout, MacLayout, KdeLayout, GnomeLayout}) {
        QApplication::setStyle(new DesktopStyle(order));
        QTimer::singleShot(0, [] {
            QWidget *const dialog = QApplication::activeModalWidget();
            EXPECT_TRUE(QTest::qWaitForWindowActive(dialog));
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        });
        EXPECT_EQ(frmEXIT::ask({}, true, &window), frmEXIT::Pause) << order;
    }
}

TEST_F(RunModeTest, OnlyAHouseAtWorkComesBackWithTheDesktopsSession)
{
    auto &session = *qApp->findChild<QSessionManager *>();
    const auto comesBack = [&session] {
        emit qApp->saveStateRequest(session);
        return session.restartHint() == QSessionManager::RestartIfRunning;
    };
    window.project()->setFile(u"/home/anna/house.qvr"_s);
    EXPECT_FALSE(comesBack());
    click(u"btRun"_s);
    EXPECT_TRUE(comesBack());
    EXPECT_EQ(session.restartCommand().last(), u"/home/anna/house.qvr"_s);
    leave(u"cmdDesign"_s);
    EXPECT_FALSE(comesBack());
}

TEST_F(RunModeTest, APauseShowsTheOperatorNothingOfTheDesign)
{
    lamp->InvisibleRunTime = true;
    click(u"btRun"_s);
    leave(u"cmdOK"_s);
    EXPECT_FALSE(lamp->Visible());
    window.project()->layers()->setVisible(2, false);
    EXPECT_FALSE(lamp->Visible()) << "a change of the layers looks at all objects";
    EXPECT_FALSE(window.createPopupMenu()) << "it would offer the toolbars";
    click(u"btRun"_s);
    leave(u"cmdDesign"_s);
    EXPECT_TRUE(lamp->Visible());
    EXPECT_TRUE(std::unique_ptr<QMenu>(window.createPopupMenu()));
}

TEST_F(RunModeTest, TheLightingProgramStartsWithTheFirstRunAlone)
{
    const QString program = writeScript(folder, "echo $1 >> \"$0.log\"\n" + GoesOn);
    const auto hasTold = [&](const QByteArray &starts) {
        return waitUntil([&] {
            QFile log(program + ".log"_L1);
            return log.open(QFile::ReadOnly) && log.readAll() == starts;
        });
    };
    const QScopedValueRollback before(APPConfig);
    APPConfig.SetFunctionPath(0, u"/no/such/program"_s);
    APPConfig.SetFunctionPath(1, program);
    ProjectSettings &settings = *window.project()->settings();
    settings.function_0 = settings.function_1 = 1;

    click(u"btRun"_s);
    EXPECT_TRUE(hasTold("/silent\n"));
    leave(u"cmdOK"_s);
    click(u"btRun"_s);
    auto &button = *window.findChild<MyButton *>(u"smbuttonFunction92"_s);
    EXPECT_TRUE(waitUntil([&] { return button.isVisible(); }));
    EXPECT_FALSE(window.findChild<MyButton *>(u"smbuttonFunction93"_s)->isVisible());
    button.clicked();
    EXPECT_TRUE(hasTold("/silent\n/nosplash\n")) << "only a window could come forward";
}

TEST_F(RunModeTest, AGatewayFoundTwiceDisturbsNobodyWhoIsAnswering)
{
    auto *other = new AttLuciQBL30;
    other->setProperty("PortIp", lamp->property("PortIp"));
    other->setProperty("PwdVelk", u"other"_s);
    // The check before a run would find it, but after a pause there is none.
    click(u"btRun"_s);
    leave(u"cmdOK"_s);
    window.project()->sheets().first()->add(other);
    click(u"btRun"_s);
    messages.clear();
    QTimer user;
    QObject::connect(&user, &QTimer::timeout, [&] {
        if (QWidget *dialog = QApplication::activeModalWidget()) {
            user.stop();
            clock.pass(9000);
            auto *const pause = dialog->findChild<QPushButton *>(u"cmdOK"_s);
            pause ? pause->click() : static_cast<QDialog *>(dialog)->reject();
        }
    });
    user.start(1);
    window.commands.run(u"frmOptRunTime"_s);
    EXPECT_THAT(messages, ElementsAre());
    EXPECT_TRUE(Program::mode().isRun());
    user.start(1);
    click(u"btStop"_s);
    EXPECT_THAT(messages, ElementsAre());
    EXPECT_FALSE(Program::mode().isRun());
}

TEST(frmDettagliTest, BeginsWithTheFirstError)
{
    QList<ValidationIssue> issues(40, {.severity = ValidationIssue::Warning});
    issues.insert(20, {.Description = u"No address"_s});
    frmDettagli details;
    const auto &flex = *details.findChild<QTableWidget *>();
    for (const char *moment : {"before it is shown", "while it is shown"}) {
        details.ShowDetailsGrid(issues);
        details.show();
        EXPECT_EQ(flex.currentRow(), 40) << moment << ": below the warnings";
        EXPECT_TRUE(flex.currentItem()->isSelected()) << moment;
        const QRect row = flex.visualItemRect(flex.item(40, 5));
        EXPECT_TRUE(flex.viewport()->rect().contains(row.center())) << moment;
    }
    details.ShowDetailsGrid(issues.first(20));
    EXPECT_EQ(flex.currentRow(), 0);
}

TEST_F(RunModeTest, ChecksTheProjectFirst)
{
    lamp->setProperty("Configuratore_A", 0);
    lamp->setProperty("Configuratore_PL", 0);
    for (int i = 0; i < 10; ++i)
        window.project()->sheets().first()->add(new AttLuciQBL30);
    window.project()->settings()->abilpwd = true;
    window.project()->settings()->pwd = u"key"_s;
    click(u"btRun"_s);
    EXPECT_THAT(messages, ElementsAre(GetLangString(310), GetLangString(392)));
    EXPECT_TRUE(Program::mode().isDesign()) << "whoever was there already needs no password";

    // A householder may be there when it starts by itself, and in the pause after that.
    const QPointer<frmDettagli> details = window.findChild<frmDettagli *>();
    const auto start = [&](const QString &button, const QString &password = {}) {
        ASSERT_TRUE(details);
        details->hide();
        clickAndLeave(u"btRun"_s, button, password);
        EXPECT_TRUE(details->isVisible()) << "each start names the errors";
    };
    Unattended::isOn = true;
    for (const QString &button : {u"none"_s, u"cmdOK"_s}) {
        start(button);
        EXPECT_FALSE(Program::mode().isDesign() || Program::mode().isRun()) << "it is paused";
    }
    window.commands.run(u"ShowTelecomando"_s);
    auto &flex = *details->findChild<QTableWidget *>();
    emit flex.itemActivated(flex.item(0, 5));
    EXPECT_FALSE(window.sheetWindows().selection().current());
    start(u"cmdDesign"_s, u"wrong"_s);
    EXPECT_FALSE(Program::mode().isDesign());
    start(u"cmdDesign"_s, u"key"_s);
    EXPECT_TRUE(Program::mode().isDesign());
    ASSERT_TRUE(details && details->isVisible());
    window.activateWindow();
    QCoreApplication::processEvents();
    click(u"validate"_s);
    QCoreApplication::processEvents();
    EXPECT_TRUE(details->isActiveWindow()) << "who asks for them goes on there";
    flex.sortByColumn(3, Qt::DescendingOrder);
    EXPECT_EQ(flex.item(0, 3)->text(), u"11") << "numbers don't sort as texts";
    auto &properties = *window.findChild<QWidget *>(u"LwProp"_s);
    properties.setFocus();
    emit flex.itemActivated(flex.item(0, 5));
    EXPECT_EQ(window.sheetWindows().selection().current()->Index, 11) << "the row leads to it";
    EXPECT_EQ(window.focusWidget(), &properties);
    window.findChild<QWidget *>(u"TWPrj"_s)->setFocus();
    emit flex.itemActivated(flex.item(0, 5));
    EXPECT_EQ(window.focusWidget(), window.sheetWindows().currentWindow()) << "for Delete";

    // Of two clones one is in a group.
    const QList<SheetObject *> lamps = window.project()->sheets().first()->objects();
    for (SheetObject *other : lamps.first(9))
        window.project()->sheets().first()->remove(other);
    for (SheetObject *clone : lamps.sliced(9))
        clone->setProperty("Configuratore_A", 1);
    lamp->setProperty("Configuratore_G1", 2);
    messages.clear();
    click(u"btRun"_s);
    EXPECT_THAT(messages,
        ElementsAre(GetLangString(310), GetLangString(394) + u'\n' + GetLangString(395),
            GetLangString(313)));
    EXPECT_TRUE(Program::mode().isRun());
    EXPECT_FALSE(details) << "a run closes the findings";
    leave(u"cmdDesign"_s);

    lamp->setProperty("Configuratore_G1", 0);
    messages.clear();
    click(u"validate"_s);
    EXPECT_THAT(messages, ElementsAre(GetLangString(396)));
}
