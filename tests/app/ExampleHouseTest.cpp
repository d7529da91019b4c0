#include "ExampleHouse.h"

#include "toolkit/MyButton.h"

#include <QTest>
#include <QTreeWidget>

TEST_F(ExampleHouse, IsWalkedThroughByTreeAndLinks)
{
    EXPECT_EQ(shown(), u"Ground floor");
    auto &tree = *window.findChild<QTreeWidget *>(u"TWPrj"_s);
    QTreeWidgetItem *garden = tree.topLevelItem(0)->child(2);
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, tree.visualItemRect(garden).center());
    EXPECT_EQ(shown(), u"Garden");

    window.project()->setProjectModified(false);
    garden->setText(0, u"Park"_s);
    EXPECT_EQ(shown(), u"Park");
    EXPECT_TRUE(window.project()->ProjectModified());

    Program::mode().set(ProgramMode::Run);
    QTest::mouseClick(view("Caption", u"First floor"_s), Qt::LeftButton);
    EXPECT_EQ(shown(), u"First floor");
    EXPECT_EQ(tree.currentItem()->text(0), u"First floor");
    window.commands.ab_ToolClick(window.ab.Tools(u"btHome"_s));
    EXPECT_EQ(shown(), u"Ground floor");
}

TEST_F(ExampleHouse, EveryDeviceAnswersAndAllLightsGoOffTogether)
{
    askForStates();
    EXPECT_THAT(unanswered, testing::IsEmpty()) << unanswered.join(u' ').toStdString();

    const QString lamp = u"Living room: Ceiling"_s;
    EXPECT_EQ(colourOf(lamp), QColor(Qt::green));
    Program::mode().set(ProgramMode::Run);
    const ObjectView *allOff = view("CaptionDown", u"All lights off"_s);
    QTest::mouseClick(allOff->findChild<MyButton *>(u"CmdDown"_s), Qt::LeftButton);
    EXPECT_EQ(colourOf(lamp), QColor(Qt::green)) << "a click only sends";
    deliver();
    EXPECT_EQ(colourOf(lamp), QColor(Qt::gray));
}
