#include "ConsolesTest.h"

#include "connection/ImpiantoQBL20.h"
#include "consoles/RunConsoles.h"
#include "consoles/navigation/frmTelecomando.h"
#include "project/Project.h"
#include "sheets/Presentation.h"
#include "sheets/SheetWindows.h"
#include "toolkit/MyButton.h"

#include <QTest>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

class RemoteControl : public ConsolesTest
{
protected:
    explicit RemoteControl(const QByteArrayList &levelButtons = {"1", "2", "3"})
    {
        addPicture(u"panel.gif"_s, {200, 200});
        const QByteArray picture =
            "<BACKGROUND><PICTURE TYPE=\"5\">panel.gif</PICTURE></BACKGROUND>";
        QByteArray buttons;
        for (const int code : {1, 34, 35, 39, 40, 41, 42})
            buttons += button(code, code * 4, 100);
        for (const QByteArray &index : levelButtons)
            buttons += button(36, 10, 10)
                           .replace("<MY_COMMAND",
                               "<FUNCTION_PARAM>"_ba + index + "</FUNCTION_PARAM><MY_COMMAND");
        const auto list = [&](const char *window, const char *grid, const char *name,
                              const char *tick) {
            return "<"_ba + window + ">" + picture + "<OBJECT_LIST><OBJECT_1><ID_OBJECT>" + grid
                + R"(</ID_OBJECT><PROPERTY_OBJECT_1><GRID_PARAMETER><Cols TYPE="2">2</Cols>
                <CELL ID_VALUE=")"
                + name + R"("><COL1>0</COL1><COL2>0</COL2></CELL><CELL ID_VALUE=")" + tick
                + R"("><COL1>1</COL1><COL2>1</COL2></CELL></GRID_PARAMETER>
                </PROPERTY_OBJECT_1></OBJECT_1></OBJECT_LIST></)"
                + window + ">";
        };
        describe("<navigation_console><main>" + picture + "<OBJECT_LIST>" + buttons
            + "</OBJECT_LIST></main>" + list("sheet_window", "407", "1102", "1103")
            + list("filter_window", "408", "1100", "1101") + "</navigation_console>");
        for (const QString &name : {u"Cellar"_s, u"Hall"_s, u"Garden"_s, u"Roof"_s})
            project.addSheet(name);
        sheets.setProject(&project);
        consoles.begin(project, RunDevices(project));
        Program::mode().set(ProgramMode::Run);
        consoles.ShowTelecomando();
    }

    std::vector<std::string> levels()
    {
        std::vector<std::string> captions;
        for (int index = 1; index <= 3; ++index)
            captions.push_back(level(index).Caption().toStdString());
        return captions;
    }
    MyButton &level(int index) { return *remote().face().control<MyButton>(36, index); }
    frmTelecomando &remote() { return *consoles.console<frmTelecomando>(); }
    QVariant sheet(int row) { return QVariant::fromValue(project.sheets()[row]); }
    void tickSheet(int row) { emit remote().panes()[0]->ticked(407, sheet(row)); }

    Project project;
    QWidget mainWindow;
    SheetWindows sheets{&mainWindow};
    ImpiantoQBL20 installation;
    RunConsoles consoles{mainWindow, sheets, installation};
};

class RemoteControlWithTwoLevels : public RemoteControl
{
protected:
    RemoteControlWithTwoLevels() : RemoteControl({"1", "3"}) { }
};

} // namespace

TEST_F(RemoteControlWithTwoLevels, KeepsTwoSheetsAtHand)
{
    const auto levels = [this] { return level(1).Caption() + u' ' + level(3).Caption(); };
    EXPECT_EQ(levels(), u"Cellar Hall");
    tickSheet(3);
    EXPECT_EQ(levels(), u"Hall Roof") << "a third tick";
    level(3).clicked();
    EXPECT_EQ(sheets.current()->Caption(), u"Roof");
}

TEST_F(RemoteControl, KeepsThreeSheetsAtHand)
{
    EXPECT_THAT(levels(), ElementsAre("Cellar", "Hall", "Garden"));
    tickSheet(3);
    EXPECT_THAT(levels(), ElementsAre("Hall", "Garden", "Roof")) << "a fourth tick";
    tickSheet(0);
    EXPECT_THAT(levels(), ElementsAre("Cellar", "Garden", "Roof"));
    tickSheet(2);
    EXPECT_THAT(levels(), ElementsAre("Cellar", "Roof", ""));
    EXPECT_FALSE(level(3).isEnabled());
    level(2).clicked();
    EXPECT_EQ(sheets.current()->Caption(), u"Roof");
    emit remote().panes()[0]->chosen(407, sheet(1));
    EXPECT_EQ(sheets.current()->Caption(), u"Hall");
    remote().open();
    EXPECT_THAT(levels(), ElementsAre("Cellar", "Roof", "Hall")) << "the free button is filled";
}

TEST_F(RemoteControl, FiltersWhatTheSheetsShow)
{
    project.setProjectModified(false);
    emit remote().panes()[1]->ticked(408, 1);
    EXPECT_FALSE(project.layers()->isVisible(1));
    EXPECT_FALSE(project.ProjectModified());
}

TEST_F(RemoteControl, LeadsOutOfTheRunAndBackFromAPause)
{
    QStringList commands;
    QObject::connect(&consoles, &RunConsoles::commandRequested,
        [&](const QString &key) { commands.append(key); });
    const auto seen = [&](int code) { return remote().face().control<MyButton>(code)->isShown(); };
    EXPECT_TRUE(seen(35));
    EXPECT_FALSE(seen(34));
    emit remote().face().clicked(35, 0);
    const frmTelecomando *before = &remote();
    Program::mode().set(ProgramMode::Pause);
    consoles.end(true);
    EXPECT_EQ(&remote(), before);
    EXPECT_TRUE(remote().isVisible());
    remote().refresh();
    EXPECT_TRUE(seen(34));
    emit remote().face().clicked(34, 0);
    EXPECT_THAT(commands, ElementsAre(u"btStop"_s, u"btRun"_s));
    consoles.end(false);
    EXPECT_TRUE(consoles.all().isEmpty());
}

TEST_F(RemoteControl, ThePresentationWaitsForWhoeverUsesTheSheets)
{
    ManualClock clock;
    Presentation presentation(sheets);
    const auto shown = [&] { return sheets.current()->Caption(); };
    presentation.setDelay(10);
    presentation.start();
    clock.advance(9000);
    level(2).clicked();
    clock.advance(9000);
    EXPECT_EQ(shown(), u"Hall");
    clock.advance(2000);
    EXPECT_EQ(shown(), u"Garden");
    emit sheets.presentationRequested(false);
    clock.advance(20'000);
    EXPECT_EQ(shown(), u"Garden");
    EXPECT_FALSE(presentation.isRunning());
}
