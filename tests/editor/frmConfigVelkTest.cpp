#include "editor/command/frmConfigVelk.h"

#include "../MessageTest.h"
#include "common/AppConfig.h"
#include "common/Language.h"
#include "editor/command/StoredCommand.h"
#include "objects/buttons/SendVelk.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGroupBox>
#include <QListView>
#include <QMenu>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QSignalSpy>
#include <QSpinBox>
#include <QTabBar>
#include <QTest>

using enum StoredCommand::Option;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class CommandEditorTest : public MessageTest
{
protected:
    CommandEditorTest() { APPConfig.Target = "HOME"; }
    ~CommandEditorTest() override { APPConfig.Target.clear(); }

    void open(const QString &down, const QString &up = {},
        const QList<std::pair<StoredCommand::Option, int>> &options = {})
    {
        StoredCommand command;
        command.VELKCMDdwn = down;
        command.VELKCMDUp = up;
        for (const auto &[option, value] : options)
            command[option] = value;
        command.storeIn(button);
        window = std::make_unique<frmConfigVelk>(button);
    }

    template<typename Widget> Widget *control(const char *name) const
    {
        auto *widget = window->findChild<Widget *>(name);
        EXPECT_TRUE(widget && !widget->isHidden()) << name;
        return widget;
    }
    void choose(const char *list, const QString &entry)
    {
        auto *box = control<QComboBox>(list);
        const int index = box->findText(entry);
        ASSERT_GE(index, 0) << entry.toStdString() << " in " << list;
        box->setCurrentIndex(index);
        emit box->activated(index);
    }
    void choose(const char *button) { control<QAbstractButton>(button)->click(); }
    void chooseTab(const QString &caption)
    {
        auto *tabs = control<QTabBar>("tbsTipo");
        for (int tab = 0; tab < tabs->count(); ++tab) {
            if (tabs->tabText(tab) == caption)
                tabs->setCurrentIndex(tab);
        }
    }
    bool confirm()
    {
        window->setResult(QDialog::Rejected);
        control<QPushButton>("cmdOk")->click();
        return window->result() == QDialog::Accepted;
    }
    StoredCommand stored() const { return StoredCommand(button); }

    SendVelk button;
    std::unique_ptr<frmConfigVelk> window;
};

} // namespace

TEST_F(CommandEditorTest, StoresWhatIsChosen)
{
    open("*1*1*11##", {}, {{SeguiDimmer, 1}, {VediSlider, 1}});
    chooseTab("Automation");
    choose("optTipoPuls1");
    choose("cmbCmdDWN", "UP/STOP");
    choose("cmbDest", "Point point");
    window->show();
    window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window.get()));
    auto *const points = control<QComboBox>("cmbDestPar");
    points->setFocus();
    const auto type = [points](const char *text) {
        QTest::keyClicks(points, text);
        QTest::keyClick(points, Qt::Key_Return);
        return points->currentText();
    };
    EXPECT_EQ(type("3-4"), "Light point 3-4");
    EXPECT_EQ(type("02-11"), "Light point 2-11");
    EXPECT_EQ(type("12-1"), "Light point 2-11");
    EXPECT_THAT(messages, ElementsAre(GetLangString(WrongEntry)));
    points->showPopup();
    QTest::keyClick(points, Qt::Key_Escape);
    EXPECT_EQ(type("5-2"), "Light point 5-2") << "What is typed takes the place of the entry.";
    points->showPopup();
    auto *const entries = window->findChild<QListView *>();
    ASSERT_TRUE(entries);
    QTest::mouseClick(entries->viewport(), Qt::LeftButton, {},
        entries->visualRect(entries->currentIndex()).center());
    EXPECT_EQ(type("2-11"), "Light point 2-11");
    points->showPopup();
    QTest::mouseClick(control<QGroupBox>("fraDest"), Qt::LeftButton);
    EXPECT_FALSE(entries->isVisible()) << "A click beside it closes the list.";
    QTest::keyClicks(points, "4-");
    QMenu menu;
    menu.addAction("Paste");
    menu.popup({});
    menu.close();
    EXPECT_EQ(type("7"), "Light point 4-7") << "A menu leaves what is typed.";
    messages.clear();
    choose("cmbDest", "Room");
    choose("cmbDestPar", "Room 3");
    choose("cmbLev", "Local bus");
    choose("cmbInterf", "Interface 02");
    ASSERT_TRUE(confirm());
    EXPECT_EQ(button.VELKCMDUp(), "*2*1*3#4#02##") << "the upper list";
    EXPECT_EQ(button.VELKCMDdwn(), "*2*2*3#4#02##");
    EXPECT_EQ(stored()[ISPULLUP], 2);
    EXPECT_EQ(stored()[ISPULLDWN], 0);
    EXPECT_EQ(stored()[CMD_Doppio], 1);
    EXPECT_EQ(stored()[VediSlider], 0);

    open("*0*3*25##");
    control<QSpinBox>("lblDelayinActionDWNMin")->setValue(5);
    control<QSpinBox>("lblDelayinActionDWNSec")->setValue(1);
    EXPECT_FALSE(confirm());
    EXPECT_THAT(messages, ElementsAre(GetLangString(1891)));
    EXPECT_EQ(stored()[DelayActionDWN], 0);
    control<QSpinBox>("lblDelayinActionDWNSec")->setValue(0);
    EXPECT_TRUE(confirm());
    EXPECT_EQ(stored()[DelayActionDWN], 300);

    open("*0*3*25##", {}, {{DelayActionDWN, 130}});
    for (const char *name : {"lblDelayinActionDWNMin", "lblDelayinActionDWNSec"}) {
        control<QSpinBox>(name)->selectAll();
        for (const Qt::Key key : {Qt::Key_Delete, Qt::Key_Enter})
            QTest::keyClick(control<QSpinBox>(name), key);
    }
    EXPECT_TRUE(confirm());
    EXPECT_EQ(stored()[DelayActionDWN], 0) << "nothing is 0";
}

TEST_F(CommandEditorTest, EnterConfirmsOnceCancelHadTheFocus)
{
    open("*1*1*11##");
    window->show();
    window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window.get()));
    control<QPushButton>("cmaCancel")->setFocus();
    auto *list = control<QComboBox>("cmbCmdDWN");
    list->setFocus();
    QTest::keyClick(list, Qt::Key_Down);
    QTest::keyClick(list, Qt::Key_Return);
    EXPECT_EQ(button.VELKCMDdwn(), "*1*0*11##");
}

TEST_F(CommandEditorTest, StoresWhereAnArrowLeadsFromWhatIsTyped)
{
    open("*1*0*27##");
    window->show();
    for (const auto &[name, text] : {std::pair{"cmbCmdDWN", "ON"}, {"cmbDestPar", "5"}}) {
        auto *const list = control<QComboBox>(name);
        list->setFocus();
        QTest::keyClicks(list, text);
        QTest::keyClick(list, Qt::Key_Up);
    }
    EXPECT_TRUE(confirm());
    EXPECT_EQ(stored().VELKCMDdwn, u"*1*1*26##") << "Several have a 5: from the former one.";
}

TEST_F(CommandEditorTest, TheButtonBecomesWhatIsShown)
{
    const std::tuple<const char *, const char *, const char *, StoredCommand::Option, int, int>
        commands[] = {
            {"*#1*12*#1*150*255##", "", "*#1*12*#1*150*255##", IsDimmer100, 0, 1},
            {"*#1*12*#1*150*255##", "##", "*#1*12*#1*150*255##", IsDimmer100, 0, 1},
            {"*2*1*12##", "", "*2*1*12##", VediSlider, 1, 0},
            {"*15*7*11##", "", "*15*07*11##", ISPULLDWN, 0, 6},
            {"*1*5*#2##", "", "*1*5*#2##", IsCiclicoDWN, 1, 1},
        };
    for (const auto &[down, up, frame, option, before, after] : commands) {
        open(down, up, {{option, before}});
        EXPECT_TRUE(confirm());
        EXPECT_EQ(button.VELKCMDdwn(), frame);
        EXPECT_EQ(stored()[option], after) << down;
        const QSignalSpy edited(&button, &SendVelk::edited);
        window = std::make_unique<frmConfigVelk>(button);
        EXPECT_TRUE(confirm());
        EXPECT_THAT(edited, IsEmpty()) << down;
    }
}

TEST_F(CommandEditorTest, ALookCostsNothing)
{
    const struct
    {
        const char *down;
        const char *up;
        QList<std::pair<StoredCommand::Option, int>> options;
    } commands[] = {
        {"*0*1*15##", "*0*0*15##", {{CMD_Doppio, 1}, {DelayActionUP, 7}}},
        {"*1*1*12##", "*1*0*13##", {{CMD_Doppio, 1}, {VediSlider, 1}}},
        {"*1*1*12##", "*1*0*12##", {{CMD_Doppio, 1}, {IsCiclicoDWN, 1}}},
        {"*15*7*25##", "*1*9*31##", {}},
        {"*1*20*12##", "", {{VediSlider, 1}, {DelayActionDWN, 7}}},
    };
    for (const auto &[down, up, options] : commands) {
        open(down, up, options);
        const StoredCommand before = stored();
        const QSignalSpy edited(&button, &SendVelk::edited);
        auto *const tabs = control<QTabBar>("tbsTipo");
        for (const int tab : {0, tabs->count() - 1, 1, tabs->currentIndex()})
            tabs->setCurrentIndex(tab);
        EXPECT_TRUE(confirm());
        EXPECT_EQ(stored(), before) << down;
        EXPECT_THAT(edited, IsEmpty()) << down;
    }
    // Nor of what is being chosen.
    open("*1*1*11##");
    choose("optTipoPuls1");
    choose("cmbDest", "Room");
    choose("cmbDestPar", "Room 3");
    choose("optTipoPuls0");
    chooseTab("Custom");
    control<QPlainTextEdit>("txtVELK")->setPlainText("*1*0*14##");
    chooseTab("Lighting");
    EXPECT_TRUE(control<QRadioButton>("optTipoPuls0")->isChecked());
    choose("optTipoPuls1");
    EXPECT_EQ(control<QComboBox>("cmbDestPar")->currentText(), "Room 3");
    chooseTab("Custom");
    EXPECT_TRUE(confirm());
    EXPECT_EQ(button.VELKCMDdwn(), "*1*0*14##");

    // What was chosen and then cancelled doesn't count.
    open("*15*7*11##");
    choose("cmbCmdDWN", "Push button 9");
    choose("cmaCancel");
    EXPECT_EQ(button.VELKCMDdwn(), "*15*7*11##");

    // One frame of a pair that no tab can show, chosen by itself, is something new.
    open("*0*1*15##", "*0*0*15##", {{CMD_Doppio, 1}});
    chooseTab("Scenarios");
    choose("cmbDestPar", "Light point 1-5");
    EXPECT_TRUE(confirm());
    EXPECT_EQ(button.VELKCMDUp(), "");
}

TEST_F(CommandEditorTest, SeveralGateways)
{
    const QString script = "(*1*1*11##@10.0.0.1,secret)";
    const auto type = [this](const QString &text) {
        chooseTab("Custom");
        control<QPlainTextEdit>("txtVELK")->setPlainText(text);
        return confirm();
    };
    open("*1*1*11##");
    EXPECT_FALSE(type(script)) << "the button has one gateway";

    button.SingleIP = false;
    open("*1*1*11##");
    ASSERT_TRUE(type(script));
    ASSERT_EQ(button.ServerDataGetAll().size(), 1);
    const auto gateway = [this] { return button.ServerDataGetAll().first(); };
    EXPECT_THAT(gateway()->CollVELKCMD, ElementsAre("*1*1*11##"));

    // A single gateway's way of pressing is refused, and the script goes on working.
    open(button.VELKCMDdwn(), {}, {{CmdMultiIP, 1}});
    chooseTab("Automation");
    choose("cmbCmdDWN", "UP/STOP");
    EXPECT_FALSE(confirm());
    EXPECT_THAT(gateway()->CollVELKCMD, ElementsAre("*1*1*11##"));

    const QString wrong = "(*1*x*11##@10.0.0.1,secret)";
    answer = AnswerNo;
    EXPECT_FALSE(type(wrong));
    EXPECT_EQ(button.VELKCMDdwn(), script);
    answer = AnswerYes;
    EXPECT_TRUE(type(wrong));
    EXPECT_EQ(button.VELKCMDdwn(), wrong);
    EXPECT_THAT(gateway()->CollVELKCMD, IsEmpty()) << "the frames of the script before";
    EXPECT_THAT(messages,
        ElementsAre(
            GetLangString(2559), GetLangString(2559), GetLangString(2563), GetLangString(2563)));
}

TEST_F(CommandEditorTest, KeepsItsSizeFromTabToTab)
{
    open("*#1*12*#1*150*255##");
    window->show();
    const QSize size = window->size();
    for (const char *tab : {"Scenarios", "Custom", "Lighting"}) {
        chooseTab(tab);
        EXPECT_EQ(window->size(), size) << tab;
    }
}

TEST_F(CommandEditorTest, TabsOfTheEdition)
{
    open("*3*2*#5##");
    EXPECT_EQ(control<QTabBar>("tbsTipo")->count(), 9);
    EXPECT_EQ(control<QComboBox>("cmbDest")->currentText(), "Load 05");
    APPConfig.Target = "BUILDING";
    open("*3*2*#5##");
    EXPECT_EQ(control<QTabBar>("tbsTipo")->count(), 5);
    EXPECT_EQ(control<QPlainTextEdit>("txtVELK")->toPlainText(), "*3*2*#5##");
    EXPECT_TRUE(control<QRadioButton>("optTipoPuls0")->isChecked());
}
