#include "consoles/RunConsoles.h"

#include "../Browser.h"
#include "common/Program.h"
#include "connection/ImpiantoQBL20.h"
#include "objects/ObjectView.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/household/Launcher.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"

#include <QTest>

using namespace Qt::StringLiterals;

namespace {
class RunConsolesTest : public testing::Test
{
protected:
    RunConsolesTest()
    {
        project.settings()->fogliodefault = u"Kitchen"_s;
        for (const QString &name : {u"Hall"_s, u"Kitchen"_s, u"Garden"_s})
            project.addSheet(name);
        windows.setProject(&project);
        windows.show();
    }
    ~RunConsolesTest() override { Program::mode().set(ProgramMode::Design); }

    QString shown() const { return windows.current()->Caption(); }

    template<typename Object> Object &add(Sheet &sheet)
    {
        auto *object = new Object;
        object->setSize({900, 900});
        sheet.add(object);
        return *object;
    }
    void click(const SheetObject &object)
    {
        QTest::mouseClick(windows.currentWindow()->view(&object), Qt::LeftButton);
    }

    Project project;
    QWidget window;
    SheetWindows windows;
    ImpiantoQBL20 installation;
    RunConsoles consoles{window, windows, installation};
};

TEST_F(RunConsolesTest, FollowsLinksOnlyWhileTheProjectRuns)
{
    const struct
    {
        int link;
        int target;
        QString from, to;
    } cases[] = {
        {LinkedDrawing::NextSheet, 0, u"Garden"_s, u"Hall"_s},
        {LinkedDrawing::PreviousSheet, 0, u"Hall"_s, u"Garden"_s},
        {LinkedDrawing::HomeSheet, 0, u"Hall"_s, u"Kitchen"_s},
        {LinkedDrawing::LastSheet, 0, u"Hall"_s, u"Garden"_s},
        {LinkedDrawing::FirstSheet, 0, u"Kitchen"_s, u"Hall"_s},
        {LinkedDrawing::OneSheet, 3, u"Hall"_s, u"Garden"_s},
        {LinkedDrawing::OneSheet, 9, u"Hall"_s, u"Hall"_s},
        {99, 0, u"Hall"_s, u"Hall"_s},
    };
    int activities = 0;
    QObject::connect(&windows, &SheetWindows::NoteRunActivity, [&activities] { ++activities; });
    for (const auto &[link, target, from, to] : cases) {
        SheetLabel &label = add<SheetLabel>(*project.sheetNamed(from));
        label.setLinkSheet(target);
        label.LinkType = link;
        windows.showSheet(project.sheetNamed(from));
        QCoreApplication::processEvents();

        Program::mode().set(ProgramMode::Design);
        activities = 0;
        click(label);
        EXPECT_EQ(shown(), from) << link;
        EXPECT_EQ(activities, 0);
        Program::mode().set(ProgramMode::Run);
        click(label);
        EXPECT_EQ(shown(), to) << link;
        EXPECT_GT(activities, 0);
    }
}

TEST_F(RunConsolesTest, OpensTheAddressOfALauncherWhileTheProjectRuns)
{
    Browser browser;
    auto &launcher = add<Launcher>(*project.sheet(2));
    launcher.URL = u"camera.example/design"_s;
    click(launcher);
    launcher.URL = u"camera.example/village"_s;
    Program::mode().set(ProgramMode::Run);
    click(launcher);
    EXPECT_THAT(browser.opened(1), testing::ElementsAre(u"http://camera.example/village"_s));
}
} // namespace
