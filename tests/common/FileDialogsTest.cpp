#include "common/FileDialogs.h"

#include "../OwnHome.h"
#include "../WaitUntil.h"
#include "WhenShown.h"
#include "common/Program.h"

#include <gmock/gmock.h>

#include <QAbstractButton>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QHeaderView>
#include <QLineEdit>
#include <QListView>
#include <QSettings>
#include <QTest>
#include <QTreeView>

namespace {

/// The dialogs end some time after they are closed, and store their settings then.
class FileDialogsTest : public testing::Test
{
protected:
    ~FileDialogsTest() override { awaitEnd(); }

    static void awaitEnd()
    {
        EXPECT_TRUE(waitUntil([] {
            return std::ranges::none_of(QApplication::topLevelWidgets(),
                [](const QWidget *window) { return qobject_cast<const QFileDialog *>(window); });
        }));
    }

    const OwnHome home;
};

}

TEST_F(FileDialogsTest, ShowTheFilterAndGiveTheFile)
{
    FileDialog question;
    question.filter = "Projects (*.qvr)|*.qvr|Pictures|*.png;*.jpg|All files|*.*";
    question.fileName = "house.qvr";
    question.folder = "/tmp";
    whenShown<QFileDialog>([](QFileDialog *dialog) {
        EXPECT_EQ(dialog->nameFilters(),
            QStringList({"Projects (*.qvr)", "Pictures (*.png *.jpg)", "All files (*)"}));
        EXPECT_EQ(dialog->acceptMode(), QFileDialog::AcceptSave);
        static_cast<QDialog *>(dialog)->done(QDialog::Accepted);
    });
    EXPECT_TRUE(question.ShowSave());
    EXPECT_EQ(question.fileName, "/tmp/house.qvr");

    whenShown<QFileDialog>([](QFileDialog *dialog) { dialog->reject(); });
    EXPECT_FALSE(question.ShowOpen());
    EXPECT_EQ(question.fileName, "");
}

TEST_F(FileDialogsTest, DontWaitForFoldersOfOthers)
{
    const auto settings = [] { return QSettings(QSettings::UserScope, "QtProject"); };
    settings().remove("FileDialog");
    whenShown<QFileDialog>([](QFileDialog *dialog) {
        EXPECT_EQ(dialog->viewMode(), QFileDialog::Detail) << "people look for the newest file";
        dialog->reject();
    });
    EXPECT_EQ(BrowseForFolder(nullptr, "Folder", "/tmp"), "");
    awaitEnd();
    settings().setValue("FileDialog/shortcuts", QStringList{"file:", "file:///usr"});
    settings().setValue("FileDialog/sidebarWidth", 100);
    settings().setValue("FileDialog/lastVisited", "file:///a/share");
    const QString shared = settings().fileName();
    KeepDialogSettings();
    settings().setValue("FileDialog/lost", QStringList("file:///etc")); // It answers again.
    whenShown<QFileDialog>([](QFileDialog *dialog) {
        EXPECT_EQ(QUrl::toStringList(dialog->sidebarUrls()),
            QStringList({"file:", "file:///usr", "file:///etc"}));
        dialog->setDirectory("/usr");
        dialog->reject();
    });
    EXPECT_EQ(BrowseForFolder(nullptr, "Folder", "/tmp"), "");
    awaitEnd();
    EXPECT_TRUE(settings().value("FileDialog/history").toStringList().contains("file:///usr"))
        << "the last folder is among the recent ones";
    EXPECT_EQ(QFileDialog().directory().path(), DataFolder())
        << "which answers and, unlike the one for temporary files, isn't emptied";
    EXPECT_EQ(QSettings(shared, QSettings::NativeFormat).value("FileDialog/lastVisited"),
        "file:///a/share")
        << "other programs keep theirs";
    whenShown<QFileDialog>([](QFileDialog *dialog) {
        EXPECT_EQ(dialog->directory().path(), QDir::homePath());
        EXPECT_FALSE(dialog->findChild<QWidget *>("backButton")->isEnabled());
        dialog->reject();
    });
    EXPECT_EQ(BrowseForFolder(nullptr, "Folder", "/no/such/folder"), "");
}

TEST_F(FileDialogsTest, ShowYearsAndNamesInColumnsThatTheUserCanChange)
{
    QSettings(QSettings::UserScope, "QtProject").remove("FileDialog");
    const auto columnsOf = [](const QFileDialog *dialog) {
        return dialog->findChild<QTreeView *>("treeView")->header();
    };
    whenShown<QFileDialog>([columnsOf](QFileDialog *dialog) {
        QHeaderView *columns = columnsOf(dialog);
        const QString date = QLocale::system().toString(
            QDateTime({2028, 12, 28}, {22, 58, 58}), QLocale::ShortFormat);
        EXPECT_GT(columns->sectionSize(3), columns->fontMetrics().horizontalAdvance(date));
        dialog->resize(350, 300);
        QCoreApplication::processEvents();
        EXPECT_GT(columns->sectionSize(0), 100);
        columns->resizeSection(0, 400);
        dialog->reject();
    });
    EXPECT_EQ(BrowseForFolder(nullptr, "Folder", "/tmp"), "");
    awaitEnd();
    whenShown<QFileDialog>([columnsOf](QFileDialog *dialog) {
        EXPECT_EQ(columnsOf(dialog)->sectionSize(0), 400);
        dialog->reject();
    });
    EXPECT_EQ(BrowseForFolder(nullptr, "Folder", "/tmp"), "");
}

TEST_F(FileDialogsTest, MoveNothingAndInARunRenameAndDeleteNothing)
{
    const QTemporaryDir folder;
    const QString project = folder.filePath("house.qvr");
    ASSERT_TRUE(QFile(project).open(QFile::WriteOnly));
    FileDialog question;
    question.folder = folder.path();
    for (const auto mode : {ProgramMode::Design, ProgramMode::Run}) {
        Program::mode().set(mode);
        whenShown<QFileDialog>([&](QFileDialog *dialog) {
            for (const char *name : {"listView", "treeView"})
                EXPECT_FALSE(dialog->findChild<QAbstractItemView *>(name)->acceptDrops());
            const auto &files = *dialog->findChild<QFileSystemModel *>();
            EXPECT_EQ(bool(files.flags(files.index(project)) & Qt::ItemIsEditable),
                mode == ProgramMode::Design);
            dialog->reject();
        });
        EXPECT_FALSE(question.ShowSave());
    }
    Program::mode().set(ProgramMode::Design);
}

TEST_F(FileDialogsTest, OpenFilesWithQuotesInTheirNames)
{
    const QTemporaryDir folder;
    for (const QString name : {"House \"Anna\".qvr", "Anna"})
        ASSERT_TRUE(QFile(folder.filePath(name)).open(QFile::WriteOnly));
    FileDialog question;
    question.folder = folder.path();
    question.flags = FileDialog::FileMustExist;
    whenShown<QFileDialog>([](QFileDialog *dialog) {
        EXPECT_TRUE(QTest::qWaitForWindowActive(dialog));
        auto *name = dialog->findChild<QLineEdit *>("fileNameEdit");
        name->setFocus();
        name->setText("House \"Anna\".qvr");
        QTest::keyClick(name, Qt::Key_Return);
    });
    EXPECT_TRUE(question.ShowOpen());
    EXPECT_EQ(question.fileName, folder.filePath("House \"Anna\".qvr"));

    const QString inner = folder.filePath("Villa \"Otto\"");
    ASSERT_TRUE(QDir().mkdir(inner));
    whenShown<QFileDialog>([inner](QFileDialog *dialog) {
        auto *list = dialog->findChild<QListView *>("listView");
        const auto *files = dialog->findChild<QFileSystemModel *>();
        EXPECT_TRUE(QTest::qWaitFor([&] { return files->rowCount(list->rootIndex()) > 0; }));
        list->setCurrentIndex(files->index(inner));
        dialog->findChild<QWidget *>("buttonBox")->findChild<QAbstractButton *>()->click();
    });
    EXPECT_EQ(BrowseForFolder(nullptr, "Folder", folder.path()), inner);
}

TEST_F(FileDialogsTest, TakeTheirSuggestionsAlong)
{
    const QTemporaryDir folder;
    ASSERT_TRUE(QFile(folder.filePath("house.qvr")).open(QFile::WriteOnly));
    FileDialog question;
    question.folder = folder.path();
    for (const bool isChosen : {true, false}) {
        whenShown<QFileDialog>([isChosen](QFileDialog *dialog) {
            EXPECT_TRUE(QTest::qWaitForWindowActive(dialog));
            QTest::keyClicks(dialog->findChild<QLineEdit *>("fileNameEdit"), "house.qvr");
            EXPECT_TRUE(QTest::qWaitFor([] { return QApplication::activePopupWidget(); }));
            if (isChosen)
                QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Return);
            else
                dialog->close();
        });
        EXPECT_EQ(question.ShowOpen(), isChosen);
        EXPECT_FALSE(QApplication::activePopupWidget());
    }
}

TEST_F(FileDialogsTest, BeginAtHomeWhileTheDocumentsAreAway)
{
    const auto expectStart = [](const QString &folder) {
        FileDialog question;
        question.folder = DocsFolder();
        whenShown<QFileDialog>([&folder](QFileDialog *dialog) {
            EXPECT_EQ(dialog->directory().path(), folder);
            dialog->reject();
        });
        EXPECT_FALSE(question.ShowSave());
    };
    expectStart(DocsFolder());
    const QString documents = QDir::homePath() + "/Documents";
    QDir(documents).removeRecursively();
    ASSERT_TRUE(QFile::link("/no/such/share", documents));
    SetUserDataFolder("Quorvane_0301");
    expectStart(QDir::homePath());
}

TEST_F(FileDialogsTest, CompleteTypedNamesBeforeTheyAreTaken)
{
    const QTemporaryDir folder(QDir::tempPath() + "/Villa \"Otto\" XXXXXX");
    const std::pair<QString, QString> cases[] = {{"typed", "typed.qvr"},
        {"typed.old", "typed.old.qvr"}, {"typed.QVR", "typed.QVR"},
        {"Villa \"Anna\"", "Villa Anna.qvr"}};
    for (const auto &[typed, taken] : cases) {
        FileDialog question;
        question.filter = "Projects (*.qvr)|*.qvr";
        question.extension = "qvr";
        question.folder = folder.path();
        whenShown<QFileDialog>([typed = typed](QFileDialog *dialog) {
            auto *name = dialog->findChild<QLineEdit *>("fileNameEdit");
            name->setFocus();
            name->setText(typed);
            dialog->findChild<QWidget *>("buttonBox")->findChild<QAbstractButton *>()->click();
        });
        EXPECT_TRUE(question.ShowSave());
        EXPECT_EQ(question.fileName, folder.filePath(taken));
    }
}
