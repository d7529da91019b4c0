/*
 * Four tests that operate the example house as a user would: through the tree and links, in a run,
 * with the mouse and through the accessibility interface. Sending and answering are separate
 * steps, so checks of a new state come after deliver(). Program mode, skin and language are shared
 * by the whole process, hence tests that load a skin forget it at their end.
 */
#include "ExampleHouse.h"

#include "common/Dialogs.h"
#include "objects/buttons/SendVelk.h"
#include "project/ProjectWriter.h"
#include "skin/Skin.h"
#include "toolkit/MyButton.h"

#include <QAccessible>
#include <QApplication>
#include <QPushButton>
#include <QTest>
#include <QTreeWidget>

TEST_F(ExampleHouse, IsWalkedThroughByTreeAndLinks)
{
    EXPECT_EQ(shown(), u"Ground floor");
    auto &tree = *window.findChild<QTreeWidget *>(u"TWPrj"_s);
    // The third entry below the project is the garden. The click goes to the viewport because that
    // is where an item view receives its mouse events.
    QTreeWidgetItem *garden = tree.topLevelItem(0)->child(2);
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, tree.visualItemRect(garden).center());
    EXPECT_EQ(shown(), u"Garden");

    // Cleared first, so that the flag found below can only come from renaming the sheet in the
    // tree.
    window.project()->setProjectModified(false);
    garden->setText(0, u"Park"_s);
    EXPECT_EQ(shown(), u"Park");
    EXPECT_TRUE(window.project()->ProjectModified());

    Program::mode().set(ProgramMode::Run);
    // The link is looked up on the sheet that is shown, so this works only while that is the
    // renamed garden.
    QTest::mouseClick(view("Caption", u"First floor"_s), Qt::LeftButton);
    EXPECT_EQ(shown(), u"First floor");
    EXPECT_EQ(tree.currentItem()->text(0), u"First floor");
    window.commands.ab_ToolClick(window.ab.Tools(u"btHome"_s));
    EXPECT_EQ(shown(), u"Ground floor");
}

// Compares the project's text at three moments: it must differ during the run, and be the same as
// at first after the stop and again after a change of skin.
TEST_F(ExampleHouse, IsSavedTheSameAfterARunAndAnotherSkin)
{
    Project &project = *window.project();
    project.settings()->abilitato = false; // The test plays the connection.
    // With one object of every kind added, the comparison also covers kinds that the example
    // doesn't use.
    for (const ObjectKind &kind : ObjectKind::all())
        EXPECT_TRUE(project.sheet(1)->add(kind.maker.create(nullptr)));
    const QList<SheetObject *> objects = project.objects();
    for (SheetObject *object : objects) {
        // One loop serves all kinds: where a class lacks a property, setProperty only adds a
        // dynamic one to that object.
        object->setProperty("AddressMode", 1);
        object->setProperty("SystemAddress", 5);
        object->setProperty("MaskColor", 0x123456);
        object->setProperty("Configuratore_SPE", 3); // The dimmer of ComandoQBL30.
        object->setProperty("Azionabile", false);    // The skin's stop button needs its own room.
    }
    auto *several =
        qobject_cast<SendVelk *>(project.sheet(1)->object(*ObjectKind::named(u"SendVelkW"), 1));
    // Names the same system address 5 as the objects above, which is the one the test later
    // reports as found.
    auto target = std::make_shared<cServerData>();
    target->AddressMode = 1;
    target->setSystemAddress(u"5"_s);
    several->ServerDataSet(target);
    // The callback returns each path unchanged, so the texts can be compared directly.
    const auto saved = [&project] {
        return ProjectWriter(project, [](const QString &path, auto &) { return path; })
            .write()
            .toStdString();
    };
    const std::string before = saved();
    project.setProjectModified(false);

    Unattended::isOn = true;
    window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
    ASSERT_TRUE(Program::mode().isRun());
    for (SheetObject *object : objects) {
        // With the connection switched off, nobody else tells the devices about their gateway. The
        // 5 must match the SystemAddress set above.
        if (auto *device = qobject_cast<DeviceObject *>(object)) {
            device->gatewayIdentified({});
            device->gatewayFound(5, gateway);
        }
    }
    askForStates();
    for (SheetObject *object : objects) {
        // Every object gets the whole round of operations, whether it reacts or not. Delivering
        // after each one lets the answers change the objects' states before the next is operated.
        object->press({});
        object->release({});
        object->click();
        if (auto *button = qobject_cast<CommandButton *>(object)) {
            button->slideTo(70);
            button->clickButton(CommandButton::Down);
        }
        deliver();
    }
    // Without this check the comparison after the stop would also pass if the run had changed
    // nothing.
    EXPECT_NE(saved(), before) << "a run has its own values";
    // Queued before the stop is clicked, because that call doesn't return until its modal dialog
    // is closed. The timer fires inside the dialog's own event loop.
    QTimer::singleShot(0, [] {
        QApplication::activeModalWidget()->findChild<QPushButton *>(u"cmdDesign"_s)->click();
    });
    window.commands.ab_ToolClick(window.ab.Tools(u"btStop"_s));
    ASSERT_FALSE(Program::mode().isRun());
    EXPECT_EQ(saved(), before);

    Skin::active().read(EXAMPLES "/../assets/skin/DEFAULT", {});
    for (SheetObject *object : objects)
        object->changeSkin();
    EXPECT_EQ(saved(), before);
    // The flag was cleared before the run, so this covers the run, the stop and the skin together.
    EXPECT_FALSE(project.ProjectModified());
    Skin::active().forget();
}

TEST_F(ExampleHouse, EveryDeviceAnswersAndAllLightsGoOffTogether)
{
    askForStates();
    EXPECT_THAT(unanswered, testing::IsEmpty()) << unanswered.join(u' ').toStdString();

    // Relies on no skin being loaded, since only then is the lamp's picture a plain colour.
    const QString lamp = u"Living room: Ceiling"_s;
    EXPECT_EQ(colourOf(lamp), QColor(Qt::green));
    Program::mode().set(ProgramMode::Run);
    const ObjectView *allOff = view("CaptionDown", u"All lights off"_s);
    // The devices have carried out the command when this returns, but their answers are still
    // queued, so the lamp stays green until deliver().
    QTest::mouseClick(allOff->findChild<MyButton *>(u"CmdDown"_s), Qt::LeftButton);
    EXPECT_EQ(colourOf(lamp), QColor(Qt::green)) << "a click only sends";
    deliver();
    EXPECT_EQ(colourOf(lamp), QColor(Qt::gray));
}

namespace {

/// What screen readers find below a window.
void collect(QAccessibleInterface *part, QHash<const QObject *, QAccessibleInterface *> &found)
{
    // Goes through the tree depth first. Parts without a QObject of their own share the null key,
    // where a later one replaces the earlier.
    found.insert(part->object(), part);
    for (int i = 0; i < part->childCount(); ++i)
        collect(part->child(i), found);
}

} // namespace

TEST_F(ExampleHouse, ScreenReadersFindAndUseEveryDevice)
{
    LoadLangLibrary(u"Dravolinex_0301"_s, u"ENG"_s);
    Skin::active().read(EXAMPLES "/../assets/skin/DEFAULT", {});
    for (SheetObject *object : window.project()->objects())
        object->changeSkin();
    Program::mode().set(ProgramMode::Run);
    askForStates();
    QHash<const QObject *, QAccessibleInterface *> found;
    collect(QAccessible::queryAccessibleInterface(&window), found);
    for (SheetObject *object : sheets().current()->objects()) {
        const ObjectView *view = sheets().currentWindow()->view(object);
        // Has to end the test on failure, because looking up a missing key below would give a null
        // interface.
        ASSERT_TRUE(found.contains(view));
        if (!qobject_cast<DeviceObject *>(object))
            continue;
        const QString name = found[view]->text(QAccessible::Name);
        EXPECT_TRUE(!name.isEmpty() && name == object->toolTip()) << object->Name().toStdString();
        // A device is usable if it offers an action itself or has at least one visible button.
        bool isUsable = !found[view]->actionInterface()->actionNames().isEmpty();
        for (const MyButton *button : view->findChildren<MyButton *>()) {
            isUsable |= button->isVisible();
            const QString spoken = found[button]->text(QAccessible::Name);
            // A button is clear if it speaks the device's name or exactly its own caption. Hidden
            // buttons are exempt.
            const bool isClear = spoken.contains(name) || spoken == button->Caption();
            EXPECT_TRUE(button->isHidden() || (isClear && !spoken.isEmpty()))
                << spoken.toStdString();
        }
        EXPECT_TRUE(isUsable) << name.toStdString();
    }

    const struct
    {
        QString device;
        QString before;
        QString action;
        QString after;
    } cases[] = {{u"Living room: Ceiling"_s, u"Active to 60%"_s, u"Press"_s, u"Not active"_s},
        {u"Hall: Ceiling"_s, u"OFF"_s, u"Press"_s, u"ON"_s},
        {u"Study: Shutter"_s, u"STOP"_s, u"DOWN"_s, u"DOWN"_s}};
    for (const auto &[device, before, action, after] : cases) {
        QAccessibleInterface &spoken = *found[view("TagString", device)];
        EXPECT_EQ(spoken.text(QAccessible::Description), before);
        spoken.actionInterface()->doAction(action);
        // Lets anything the action has queued happen first, so that its answers are there to be
        // delivered.
        QCoreApplication::processEvents();
        deliver();
        EXPECT_EQ(spoken.text(QAccessible::Description), after);
        // In Design mode the same action must no longer be offered. Run is restored for the next
        // case.
        Program::mode().set(ProgramMode::Design);
        EXPECT_FALSE(spoken.actionInterface()->actionNames().contains(action));
        Program::mode().set(ProgramMode::Run);
    }
    Skin::active().forget();
    LoadLangLibrary(u"Dravolinex_0301"_s, {});
}
