#include "../MessageTest.h"
#include "ConversationClock.h"

#include "app/MDIForm1.h"
#include "common/AppConfig.h"
#include "common/Program.h"
#include "editor/command/frmConfigVelk.h"
#include "objects/buttons/SendVelk.h"
#include "project/Project.h"
#include "simulator/SimulatedGateway.h"

#include <QComboBox>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QTabBar>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

/// A button as an installer sets it up, what the gateway then gets, and what the house tells.
struct Button
{
    QString tab;
    QList<std::pair<const char *, QString>> choices; ///< In a list, or a button to press.
    QString frame;
    QString report;
};

const QList<Button> inBuildings = {
    {u"Lighting"_s,
        {{"cmbCmdDWN", u"ON at 40%"_s}, {"cmbDest", u"Point point"_s},
            {"cmbDestPar", u"Light point 1-1"_s}},
        u"*1*4*11##"_s, u"*1*4*11##"_s},
    {u"Automation"_s,
        {{"optTipoPuls1", {}}, {"cmbCmdUP", u"UP"_s}, {"cmbDestPar", u"Light point 1-2"_s}},
        u"*2*1*12##"_s, u"*2*1*12##"_s},
    {u"Scenarios"_s, {{"cmbCmdDWN", u"Scenario 3"_s}, {"cmbDestPar", u"Light point 1-3"_s}},
        u"*0*3*13##"_s, u"*0*3*13##"_s},
    {u"Scenarios / ZAD Plus"_s, {{"chkTypeDevice0", {}}, {"cmbDest", u"Point point"_s}},
        u"*25*12*11##"_s, {}},
    {u"Custom"_s, {{"txtVELK", u"*1*0*11##\n*2*0*12##"_s}}, u"*2*0*12##"_s, u"*2*0*12##"_s},
};

const QList<Button> inHomes = inBuildings
    + QList<Button>{
        {u"CCTV"_s, {{"cmbDest", u"Address 01"_s}}, u"*6*0*4001##"_s, u"*6*0*4001##"_s},
        {u"Control Loads"_s, {{"cmbDest", u"Load 03"_s}}, u"*3*2*#3##"_s, u"*3*2*#3##"_s},
        {u"Temperature control"_s, {{"cmbCmdDWN", u"Antifreeze"_s}}, u"*4*102*#0##"_s,
            u"*4*102*#0##"_s},
        {u"Sound system"_s, {{"cmbDestPar", u"Loudspeaker 11"_s}}, u"*16*3*11##"_s,
            u"*16*3*11##"_s},
    };

class ButtonsAtWork : public MessageTest
{
protected:
    ButtonsAtWork()
    {
        for (const char *device : {"light 11 level=0", "shutter 12", "scenariomodule 13",
                 "camera 1", "load 3", "heating", "amplifier 11"})
            EXPECT_EQ(gateway.addDevice(QString(device)), QString());
        EXPECT_TRUE(gateway.listen());
        QObject::connect(&gateway, &SimulatedGateway::frameReceived,
            [this](const QString &frame) { received.append(frame); });
        QObject::connect(&gateway, &SimulatedGateway::told,
            [this](const QString &, const QString &event) { told.append(event); });
        window.setProject(std::make_unique<Project>());
        sheet = window.project()->addSheet(u"House"_s);
        window.show();
    }
    ~ButtonsAtWork() override
    {
        Program::mode().set(ProgramMode::Design);
        APPConfig.Target.clear();
    }

    SendVelk *make(const Button &wanted)
    {
        auto *button = new SendVelk;
        button->setServerIp(address);
        sheet->add(button);
        frmConfigVelk editor(*button);
        auto &tabs = *editor.findChild<QTabBar *>(u"tbsTipo"_s);
        for (int tab = 0; tab < tabs.count(); ++tab) {
            if (tabs.tabText(tab) == wanted.tab)
                tabs.setCurrentIndex(tab);
        }
        EXPECT_EQ(tabs.tabText(tabs.currentIndex()), wanted.tab);
        for (const auto &[name, entry] : wanted.choices)
            choose(*editor.findChild<QWidget *>(QString(name)), entry);
        editor.findChild<QPushButton *>(u"cmdOk"_s)->click();
        EXPECT_EQ(editor.result(), QDialog::Accepted) << messages.join(u' ').toStdString();
        return button;
    }
    static void choose(QWidget &control, const QString &entry)
    {
        if (auto *list = qobject_cast<QComboBox *>(&control)) {
            list->setCurrentIndex(list->findText(entry));
            EXPECT_EQ(list->currentText(), entry);
            emit list->activated(list->currentIndex());
        } else if (auto *text = qobject_cast<QPlainTextEdit *>(&control)) {
            text->setPlainText(entry);
        } else {
            qobject_cast<QAbstractButton *>(&control)->click();
        }
    }

    void useAll(const QList<Button> &buttons)
    {
        QList<SendVelk *> made;
        for (const Button &button : buttons)
            made.append(make(button));
        Unattended::isOn = true;
        window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
        clock.pass(9000);
        for (int i = 0; i < buttons.size(); ++i) {
            received.clear();
            told.clear();
            made[i]->pressButton(CommandButton::Down);
            clock.pass(50);
            made[i]->releaseButton(CommandButton::Down);
            made[i]->clickButton(CommandButton::Down);
            clock.pass(2000);
            EXPECT_THAT(received, testing::Contains(buttons[i].frame))
                << buttons[i].tab.toStdString();
            if (!buttons[i].report.isEmpty()) {
                EXPECT_THAT(told, testing::Contains("sent " + buttons[i].report))
                    << told.join("; ").toStdString();
            }
        }
    }

    ConversationClock clock;
    /// These buttons always use port 20000, so each run of the test has an address of its own.
    const QString address =
        QHostAddress(0x7F010000 + quint16(QCoreApplication::applicationPid())).toString();
    SimulatedGateway gateway{"gateway %1:20000"_L1.arg(address)};
    QStringList received;
    QStringList told;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    Sheet *sheet;
};

} // namespace

TEST_F(ButtonsAtWork, InABuilding)
{
    APPConfig.Target = u"BUILDING"_s;
    useAll(inBuildings);
}

TEST_F(ButtonsAtWork, InAHome)
{
    APPConfig.Target = u"HOME"_s;
    useAll(inHomes);
}
