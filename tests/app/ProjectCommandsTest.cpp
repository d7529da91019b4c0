#include "app/project/ProjectCommands.h"

#include "../MessageTest.h"
#include "app/MDIForm1.h"
#include "app/project/RecentFiles.h"
#include "app/project/frmPWD.h"
#include "app/project/frmWait.h"
#include "common/AppConfig.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/Program.h"
#include "objects/Limits.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "objects/drawing/SheetLabel.h"
#include "project/ProjectFile.h"
#include "sheets/SheetTree.h"
#include "sheets/SheetWindows.h"
#include "toolkit/Clock.h"
#include "toolkit/PropertyGrid.h"

#include <QApplication>
#include <QFile>
#include <QLineEdit>
#include <QMessageBox>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTest>

#include <sys/syscall.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
/// A folder that takes its time to have the disk hold a new file, and the size of that by then.
QString slowFolder;
std::atomic<bool> isSlow;
std::atomic<qint64> lasting;
}

/// Stands in for the system's own.
extern "C" int fsync(int file)
{
    if (isSlow && QFile::symLinkTarget(u"/proc/self/fd/%1"_s.arg(file)) == slowFolder) {
        lasting = QFileInfo(slowFolder + "/house.qvr"_L1).size();
        while (isSlow)
            usleep(1000);
    }
    return int(syscall(SYS_fsync, file));
}

namespace {
/// The main window of a user who has just started, with his answers to every question.
class ProjectCommandsTest : public MessageTest
{
protected:
    ProjectCommandsTest()
    {
        qputenv("HOME", home.path().toUtf8());
        APPConfig = {};
        APPConfig.AppName = u"Quorvane"_s;
        APPConfig.Target = u"BUILDING"_s;
        APPConfig.FILEPRJ_EXTENSION = u"qvr"_s;
        SetUserDataFolder(u"Quorvane_0301"_s);
        DialogAnswers::file = [this](const FileDialog &, bool) {
            ++fileDialogs;
            return chosen;
        };
        window.emplace(home.path());
        window->projects().NewProject();
    }
    ~ProjectCommandsTest() override
    {
        window.reset();
        DialogAnswers::file = nullptr;
        APPConfig = {};
        Limits::reset();
        qputenv("HOME", oldHome);
    }

    QString file(const QString &name) const { return home.path() + u'/' + name; }
    /// A project file with one sheet of that name.
    QString save(const QString &name, const std::function<void(Project &)> &change = {}) const
    {
        Project project;
        project.addSheet(name);
        if (change)
            change(project);
        EXPECT_EQ(ProjectFile::save(project, file(name + ".qvr"_L1)), QString());
        return file(name + ".qvr"_L1);
    }
    QString shownSheet() const { return window->project()->sheets().value(0)->Caption(); }
    static QString text(int first, int second)
    {
        return GetLangString(first) + u'\n' + GetLangString(second);
    }
    QStringList takeMessages() { return std::exchange(messages, {}); }

    QByteArray oldHome = qgetenv("HOME");
    QTemporaryDir home;
    QString chosen;
    int fileDialogs = 0;
    std::optional<MDIForm1> window;
};

TEST_F(ProjectCommandsTest, ANewProjectIsSavedUnderACompletedNameAndOpensAgain)
{
    const Project &project = *window->project();
    EXPECT_TRUE(project.ProjectUntitled());
    EXPECT_FALSE(project.ProjectModified());
    EXPECT_EQ(project.settings()->tipo_progetto, 1);
    window->project()->addSheet(u"Garden"_s);

    chosen = file(u"my.house"_s);
    EXPECT_TRUE(window->projects().SaveProject());
    EXPECT_EQ(project.ProjectFilePath(), file(u"my.house.qvr"_s));
    EXPECT_EQ(Program::ProjectFilePath, project.ProjectFilePath());
    window->project()->addSheet(u"Cellar"_s);
    EXPECT_TRUE(window->projects().SaveProject());
    EXPECT_EQ(fileDialogs, 1) << "now it has a file";

    window->projects().NewProject();
    EXPECT_EQ(window->project()->sheets().size(), 1);
    EXPECT_TRUE(window->projects().Runfilecfg(1));
    EXPECT_EQ(window->project()->sheets().size(), 3);
    EXPECT_THAT(messages, IsEmpty());
}

TEST_F(ProjectCommandsTest, WhatIsStillBeingTypedIsSavedAndTheUserGoesOn)
{
    // However slow the disk is: after a window that says so the test has no keyboard.
    const ManualClock clock;
    const QString path = save(u"Hall"_s, [](Project &project) {
        project.sheets().first()->add(new AttLuciQBL30);
        project.sheets().first()->add(new SheetLabel);
    });
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&*window));
    const auto typeAndSave = [this](QAbstractItemView &view, const QString &text) {
        view.setFocus();
        view.edit(view.currentIndex());
        auto *const field = qobject_cast<QLineEdit *>(QApplication::focusWidget());
        for (const QChar letter : text) {
            QTest::keyClick(field, letter.toLatin1());
            QTest::keyClick(field, Qt::Key_S, Qt::ControlModifier);
            QCoreApplication::processEvents();
        }
        EXPECT_EQ(QApplication::focusWidget(), field);
        EXPECT_FALSE(window->project()->ProjectModified());
    };
    typeAndSave(*window->findChild<SheetTree *>(), u"Kitchen"_s);
    auto &grid = *window->findChild<PropertyGrid *>(u"LwProp"_s);
    window->sheetWindows().selection().select(window->project()->objects().last());
    grid.setCurrentIndex(grid.rows().indexOf(u"ServerIp"_s));
    typeAndSave(grid, u"10.0.0.7"_s);
    EXPECT_THAT(messages, IsEmpty()) << "It is no address until its end.";
    window->sheetWindows().selection().select(window->project()->objects().first());
    grid.setCurrentIndex(grid.rows().indexOf(u"Caption"_s));
    typeAndSave(grid, u"Oven"_s);

    const auto saved = ProjectFile::open(path).project;
    EXPECT_EQ(saved->sheets().first()->Caption(), u"Kitchen");
    EXPECT_EQ(saved->objects().first()->property("Caption"), u"Oven"_s);
    EXPECT_EQ(saved->objects().last()->property("ServerIp"), u"10.0.0.7"_s);

    answer = AnswerNo;
    const auto typeAndClose = [this](Qt::Key key) {
        messages.clear();
        QApplication::setActiveWindow(&*window);
        QTest::keyClick(QApplication::focusWidget(), key);
        QApplication::setActiveWindow(nullptr);
        window->close(); // From the taskbar, while another program is in front.
    };
    typeAndClose(Qt::Key_S);
    EXPECT_TRUE(window->project()->ProjectModified());
    EXPECT_EQ(window->project()->objects().first()->property("Caption"), u"Ovens"_s);
    window->sheetWindows().selection().select(window->project()->objects().last());
    grid.setCurrentIndex(grid.rows().indexOf(u"ServerIp"_s));
    grid.setFocus();
    typeAndClose(Qt::Key_9);
    EXPECT_THAT(messages, Contains(GetLangString(2344))) << "He won't see that it is gone.";

    QCoreApplication::processEvents(); // The former address is back.
    ASSERT_TRUE(QFile::remove(path) && QDir().mkdir(path));
    int told = 0;
    DialogAnswers::message = [&told](const QString &, int, const QString &) {
        QCoreApplication::processEvents();
        return ++told;
    };
    QApplication::setActiveWindow(&*window);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_9);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_S, Qt::ControlModifier);
    EXPECT_EQ(told, 1) << "only that it can't be saved";
}

TEST_F(ProjectCommandsTest, WhoIsTypingCancelsNothingWhenTheWaitBecomesLong)
{
    ManualClock clock;
    frmWait wait({}, &*window);
    wait.allowCancel();
    clock.advance(1000);
    EXPECT_TRUE(wait.progress({}, 0, 0));
    ASSERT_TRUE(QTest::qWaitForWindowActive(&wait));
    const auto press = [&wait](Qt::Key key) {
        QTest::keyClick(wait.windowHandle(), key);
        return !wait.progress({}, 0, 0);
    };
    EXPECT_FALSE(press(Qt::Key_Space));
    EXPECT_FALSE(press(Qt::Key_Return));
    EXPECT_TRUE(press(Qt::Key_Escape));
}

TEST_F(ProjectCommandsTest, ALongPieceOfWorkPaintsOnlyLestTheDesktopEndsTheProgram)
{
    window->show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&*window));
    ManualClock clock;
    frmWait wait({}, &*window, frmWait::Long);
    bool isPainted = false;
    QMetaObject::invokeMethod(
        &wait, [&isPainted] { isPainted = true; }, Qt::QueuedConnection);
    wait.progress({}, 1, 9);
    EXPECT_FALSE(isPainted) << "the sheet after each object that is pasted";
    clock.advance(4000);
    wait.progress({}, 2, 9);
    EXPECT_TRUE(isPainted);

    wait.progress({}, 3, 9);
    EXPECT_FALSE(wait.isVisible());

    QWidget properties(&*window, Qt::Tool);
    properties.show(); // What was typed before would go there.
    wait.progress({}, 4, 9);
    wait.progress({}, 5, 9);
    EXPECT_TRUE(wait.isVisible());
}

TEST_F(ProjectCommandsTest, ASavedProjectLastsAndWhoDoesNotWaitForThatHasSavedToo)
{
    chosen = file(u"stick/house.qvr"_s);
    slowFolder = QFileInfo(home.path()).canonicalFilePath() + "/stick"_L1;
    ASSERT_TRUE(QDir().mkdir(slowFolder));
    isSlow = true;
    SheetSelection &selection = window->sheetWindows().selection();
    auto *const lamp = new SheetLabel;
    selection.sheet()->add(lamp);
    selection.select(lamp);
    ManualClock clock;
    QList<int> pauses{9999, 1}; // Until then the user goes on working.
    QTimer user;
    QObject::connect(&user, &QTimer::timeout, [&] {
        auto *const wait = qobject_cast<QDialog *>(QApplication::activeModalWidget());
        if (wait)
            wait->reject();
        else if (lasting > 0 && !pauses.isEmpty())
            clock.advance(pauses.takeFirst());
    });
    user.start(1);
    EXPECT_TRUE(window->projects().SaveProject());
    EXPECT_EQ(lasting, QFileInfo(chosen).size());
    EXPECT_THAT(pauses, IsEmpty());
    EXPECT_THAT(selection.objects(), IsEmpty()) << "a click on the next one was lost";
    isSlow = false;
    window->project()->addSheet(u"Garden"_s);
    selection.select(lamp);
    EXPECT_TRUE(window->projects().SaveProject());
    EXPECT_EQ(selection.objects().size(), 1);
    EXPECT_THAT(messages, IsEmpty()) << "nobody else has saved it";

    isSlow = true;
    lasting = 0;
    pauses = {4000, 6000};
    answer = AnswerYes;
    window->project()->addSheet(u"Attic"_s);
    EXPECT_TRUE(window->projects().offerToSave());
    EXPECT_EQ(pauses.size(), 1) << "clicks would land in the next project";
    isSlow = false;

    ASSERT_TRUE(QDir(slowFolder).removeRecursively());
    EXPECT_FALSE(window->projects().SaveProject());
    EXPECT_THAT(selection.objects(), IsEmpty());
}

TEST_F(ProjectCommandsTest, WhatCannotBeOpenedIsToldOnceAndLeavesTheOpenProject)
{
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(save(u"House"_s)));
    QFile foreign(file(u"foreign.xml"_s));
    ASSERT_TRUE(foreign.open(QFile::WriteOnly));
    foreign.write("<root><signature>OTHER</signature></root>");
    foreign.close();
    QFile noArchive(file(u"broken.qvr"_s));
    ASSERT_TRUE(noArchive.open(QFile::WriteOnly));
    noArchive.write("no archive");
    noArchive.close();

    for (const auto &[name, reason] : {std::pair(u"missing.qvr"_s, 451),
             std::pair(u"foreign.xml"_s, 423), std::pair(u"broken.qvr"_s, 423)}) {
        EXPECT_FALSE(window->projects().ACT_TOOL_BtApri(file(name)));
        EXPECT_THAT(takeMessages(), ElementsAre(text(306, reason))) << name.toStdString();
        EXPECT_EQ(shownSheet(), u"House");
        EXPECT_EQ(window->project()->ProjectFilePath(), file(u"House.qvr"_s));
    }
    QFile::remove(file(u"House.qvr"_s));
    EXPECT_FALSE(window->projects().Runfilecfg(1));
    EXPECT_FALSE(window->projects().Runfilecfg(4));
    EXPECT_THAT(takeMessages(), ElementsAre(GetLangString(436), GetLangString(436)));
}

TEST_F(ProjectCommandsTest, TheLibraryKeepsTheModelsOfTheOpenProject)
{
    ASSERT_TRUE(QFile::copy(
        DataFolder() + "/system/IrSplit.bck"_L1, DocsFolder() + "/Data/IrSplit.mdb"_L1));
    const IrModel model{u"{00000000-0000-4000-8000-000000000001}"_s, u"Split"_s,
        IrModelLibrary::UserBrand, u"CUSTOM"_s, false, {{1, {}}}};
    ASSERT_TRUE(IrModelLibrary().save(model, true));
    EXPECT_FALSE(window->projects().ACT_TOOL_BtApri(file(u"missing.qvr"_s)));
    EXPECT_TRUE(IrModelLibrary().model(model.ID_MODEL));
    EXPECT_TRUE(window->projects().ACT_TOOL_BtApri(save(u"Other"_s)));
    EXPECT_FALSE(IrModelLibrary().model(model.ID_MODEL));
}

TEST_F(ProjectCommandsTest, ChangesAreLostOnlyWhenTheUserSaysSo)
{
    const QString other = save(u"Other"_s);
    window->project()->addSheet(u"Work"_s);

    answer = AnswerCancel;
    EXPECT_FALSE(window->projects().ACT_TOOL_BtApri(other));
    EXPECT_FALSE(window->projects().NewProject());
    answer = AnswerYes; // Save, but the file dialog is cancelled.
    EXPECT_FALSE(window->projects().ACT_TOOL_BtApri(other));
    EXPECT_FALSE(window->close());
    chosen = file(u"no/such/folder/x.qvr"_s);
    takeMessages();
    EXPECT_FALSE(window->projects().NewProject());
    EXPECT_EQ(takeMessages().size(), 2) << "the question, and why it can't be saved";
    EXPECT_TRUE(window->project()->ProjectModified());
    EXPECT_TRUE(window->project()->ProjectUntitled());
    EXPECT_THAT(RecentFiles::LoadRecentFiles(), IsEmpty());

    // Sure to leave, but the question about saving is closed with Escape.
    DialogAnswers::message = [](const QString &prompt, int buttons, const QString &) {
        if (prompt == GetLangString(434))
            return AnswerYes;
        return buttons == (MsgYesNoCancel | MsgQuestion) ? AnswerCancel : AnswerNo;
    };
    EXPECT_FALSE(window->close());
}

TEST_F(ProjectCommandsTest, ChangesThatTheUserGivesUpAreDropped)
{
    const QString other = save(u"Other"_s);
    window->project()->addSheet(u"Work"_s);
    answer = AnswerNo;
    EXPECT_TRUE(window->projects().ACT_TOOL_BtApri(other));
    EXPECT_EQ(shownSheet(), u"Other");
}

TEST_F(ProjectCommandsTest, EscapeAtTheQuestionWhetherToSaveKeepsTheWindowOpen)
{
    window->show();
    window->project()->addSheet(u"Work"_s);
    DialogAnswers::message = nullptr;
    Timer user;
    QObject::connect(&user, &Timer::timeout, [] {
        auto *box = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
        if (box && box->text() == GetLangString(434))
            box->button(QMessageBox::Yes)->click();
        else if (box)
            QTest::keyClick(box, Qt::Key_Escape);
    });
    user.start(1);
    EXPECT_FALSE(window->close());
    EXPECT_TRUE(window->project()->ProjectModified());
}

TEST_F(ProjectCommandsTest, TheEditionForHomesDoesNotChangeProjectsForBuildings)
{
    const QString path = save(u"Tower"_s);
    APPConfig.Target = u"home"_s;
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    EXPECT_THAT(takeMessages(), ElementsAre(GetLangString(1942)));
    EXPECT_EQ(window->windowTitle(), u"Quorvane READ ONLY");

    chosen = file(u"copy.qvr"_s);
    EXPECT_FALSE(window->projects().SaveProject());
    EXPECT_FALSE(window->projects().SaveProjectAs());
    EXPECT_THAT(takeMessages(), ElementsAre(GetLangString(1942), GetLangString(1942)));
    EXPECT_FALSE(QFile::exists(chosen));

    const QString own = save(u"Home"_s);
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(own));
    EXPECT_EQ(window->windowTitle(), u"Quorvane");
    APPConfig.Target = u"BUILDING"_s;
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(own));
    EXPECT_THAT(takeMessages(), ElementsAre(GetLangString(1943)));
}

TEST_F(ProjectCommandsTest, AsksForThePasswordUntilItIsRight)
{
    const QString path = save(u"Safe"_s, [](Project &project) {
        project.settings()->abilpwd = true;
        project.settings()->pwd = u"1234"_s;
    });
    QStringList typed;
    Timer user;
    QObject::connect(&user, &Timer::timeout, [&typed] {
        auto *prompt = qobject_cast<frmPWD *>(QApplication::activeModalWidget());
        if (!prompt)
            return;
        const QString password = typed.takeFirst();
        QTest::keyClicks(prompt->findChild<QLineEdit *>(), password);
        QTest::keyClick(prompt, password.isEmpty() ? Qt::Key_Escape : Qt::Key_Return);
    });
    user.start(1);

    typed = {u"wrong"_s, QString()};
    EXPECT_FALSE(window->projects().ACT_TOOL_BtApri(path));
    EXPECT_THAT(takeMessages(), ElementsAre(GetLangString(320), text(306, 320)));
    typed = {u"wrong"_s, u"1234"_s};
    EXPECT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    EXPECT_THAT(takeMessages(), ElementsAre(GetLangString(320)));
}

TEST_F(ProjectCommandsTest, AnIncompleteProjectIsNotSavedOverItsFile)
{
    const QString path = save(u"Large"_s, [](Project &project) {
        project.addSheet(u"Second"_s);
        project.addSheet(u"Third"_s);
    });
    Limits::set(u"MAXFOGLI"_s, 2);
    EXPECT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    EXPECT_THAT(takeMessages(), ElementsAre(text(424, 425)));
    EXPECT_FALSE(window->projects().SaveProject());
    EXPECT_EQ(fileDialogs, 1);
}

TEST_F(ProjectCommandsTest, SaveReplacesOnlyWhatWasOpenedOrSavedHere)
{
    const QString path = save(u"Shared"_s);
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    /// The questions to the user who saves, and how often he is asked where to.
    const auto asked = [this] {
        window->project()->addSheet({});
        window->projects().SaveProject();
        return std::pair(int(takeMessages().size()), std::exchange(fileDialogs, 0));
    };
    const auto othersSave = [this] {
        save(u"Shared"_s, [](Project &project) { project.addSheet(u"Theirs"_s); });
    };
    const auto isTheirs = [&] {
        return bool(ProjectFile::open(path).project->sheetNamed(u"Theirs"));
    };

    EXPECT_EQ(asked(), std::pair(0, 0));
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    ASSERT_TRUE(
        file.setFileTime(QDateTime::currentDateTime().addDays(1), QFile::FileModificationTime));
    EXPECT_EQ(asked(), std::pair(0, 0)) << "a backup has touched it";

    othersSave();
    answer = AnswerNo;
    EXPECT_EQ(asked(), std::pair(1, 1));
    EXPECT_TRUE(isTheirs() && window->project()->ProjectModified());
    chosen = path;
    EXPECT_EQ(asked(), std::pair(1, 1)) << "the file dialog asks about the name itself";
    EXPECT_FALSE(isTheirs());
    othersSave();
    answer = AnswerYes;
    EXPECT_EQ(asked(), std::pair(1, 0));
    EXPECT_FALSE(isTheirs());
    EXPECT_TRUE(QFile::remove(path));
    EXPECT_EQ(asked(), std::pair(0, 0)) << "it is made again";
    EXPECT_TRUE(QFile::exists(path));
}

TEST_F(ProjectCommandsTest, AProjectOutOfAMailIsSavedElsewhere)
{
    const QString path = save(u"Mail"_s);
    ASSERT_TRUE(QFile::setPermissions(path, QFile::ReadOwner));
    ASSERT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    DialogAnswers::file = [this](const FileDialog &dialog, bool) {
        EXPECT_EQ(dialog.folder, DocsFolder());
        return file(u"Kept "_s + dialog.fileName);
    };
    window->project()->addSheet(u"Work"_s);
    EXPECT_TRUE(window->projects().SaveProject());
    EXPECT_EQ(window->project()->ProjectFilePath(), file(u"Kept Mail.qvr"_s));
    EXPECT_FALSE(ProjectFile::open(path).project->sheetNamed(u"Work"));
}

TEST_F(ProjectCommandsTest, AProjectMayStartItsRunAtOnce)
{
    const QString path = save(u"Running"_s, [](Project &project) {
        project.settings()->abilautorun = -1;
        project.settings()->enable_alarmmanager = false;
        project.settings()->abilpwd = true;
        project.settings()->pwd = u"1234"_s;
    });
    EXPECT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    QCoreApplication::processEvents();
    EXPECT_TRUE(Program::mode().isRun());
    EXPECT_THAT(takeMessages(), IsEmpty());
}

TEST_F(ProjectCommandsTest, ARunThatStartsByItselfWaitsForNobody)
{
    const QString path = save(u"Running"_s, [](Project &project) {
        project.settings()->abilautorun = -1;
        project.settings()->enable_alarmmanager = false;
        project.settings()->ProjectFileTarget = u"HOME"_s;
        project.addSheet(u"Second"_s);
        project.addSheet(u"Third"_s);
    });
    Limits::set(u"MAXFOGLI"_s, 2);
    answer = AnswerNo;
    EXPECT_TRUE(window->projects().ACT_TOOL_BtApri(path));
    QCoreApplication::processEvents();
    EXPECT_TRUE(Program::mode().isRun());
    EXPECT_THAT(takeMessages(), ElementsAre(text(424, 425)))
        << "shown beside the run, since there is no event log";
}

TEST_F(ProjectCommandsTest, ListsTheFourProjectsUsedLast)
{
    for (const QString &name : {u"/a"_s, u"/b"_s, u"/c"_s, u"/d"_s, u"/e"_s, u"/c"_s, u"/C"_s})
        RecentFiles::AddRecentFile(name);
    EXPECT_THAT(RecentFiles::LoadRecentFiles(), ElementsAre(u"/C"_s, u"/c"_s, u"/e"_s, u"/d"_s));

    const QString path = u'/' + QString(120, u'x') + "/R&D.qvr"_L1;
    RecentFiles::AddRecentFile(path);
    window->projects().showRecentFiles();
    const Tool entry = window->ab.Tools(u"mnufilecfg1"_s);
    EXPECT_TRUE(entry.isVisible());
    EXPECT_TRUE(entry.Caption().startsWith(u"&1 /x"_s));
    EXPECT_TRUE(entry.Caption().endsWith(u".../R&&D.qvr"_s));
    EXPECT_EQ(RecentFiles::LoadRecentFiles().first(), path);
}
} // namespace
