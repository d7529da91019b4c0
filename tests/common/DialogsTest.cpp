#include "common/Dialogs.h"

#include "../OwnHome.h"
#include "../WaitUntil.h"
#include "common/frmNewName.h"

#include <gmock/gmock.h>

#include <QAbstractButton>
#include <QApplication>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QLineEdit>
#include <QListView>
#include <QMessageBox>
#include <QPlainTextEdit>
#include <QProxyStyle>
#include <QScreen>
#include <QSettings>
#include <QTest>
#include <QTimer>

namespace {

/// Handles the dialog that the next call shows, from inside its event loop.
template<typename T> void whenShown(std::function<void(T *)> action)
{
    QTimer::singleShot(0, qApp, [action = std::move(action)] {
        auto *dialog = qobject_cast<T *>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        action(dialog);
    });
}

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

/// Has the buttons of dialogs in the order of a desktop.
class DesktopStyle : public QProxyStyle
{
public:
    explicit DesktopStyle(int order) : m_order(order) { }

    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
        QStyleHintReturn *data) const override
    {
        return hint == SH_DialogButtonLayout ? m_order
                                             : QProxyStyle::styleHint(hint, option, widget, data);
    }

private:
    int m_order;
};

}

TEST(DialogsTest, MessageBoxesAnswerByButton)
{
    struct Case
    {
        int buttons;
        QMessageBox::StandardButton pressed; ///< NoButton: the box is closed.
        int answer;
    };
    const Case cases[] = {{MsgOk | MsgError, QMessageBox::Ok, 1}, {MsgOk, QMessageBox::NoButton, 1},
        {MsgOkCancel, QMessageBox::Cancel, 2}, {MsgOkCancel, QMessageBox::NoButton, 2},
        {MsgYesNoCancel, QMessageBox::Yes, 6}, {MsgYesNoCancel, QMessageBox::NoButton, 2},
        {MsgYesNo | MsgQuestion | 256, QMessageBox::No, 7}, {MsgYesNo, QMessageBox::NoButton, 7}};
    for (const Case &c : cases) {
        whenShown<QMessageBox>([&c](QMessageBox *box) {
            EXPECT_EQ(box->textFormat(), Qt::PlainText);
            EXPECT_EQ(box->text(), "<b>one</b>\ntwo\nthree");
            c.pressed ? box->button(c.pressed)->click() : void(box->close());
        });
        EXPECT_EQ(MsgBoxX("<b>one</b>\r\ntwo\rthree", c.buttons, "Title"), c.answer) << c.buttons;
    }
}

TEST(DialogsTest, EnterAnswersAlikeOnEveryDesktop)
{
    using enum QDialogButtonBox::ButtonLayout;
    const QString before = QApplication::style()->name();
    for (const auto order : {WinLayout, MacLayout, KdeLayout, GnomeLayout}) {
        QApplication::setStyle(new DesktopStyle(order));
        for (const auto &[buttons, answer] : {std::pair{MsgYesNo, AnswerYes},
                 {MsgYesNoCancel, AnswerYes}, {MsgOkCancel, AnswerOk}}) {
            whenShown<QMessageBox>([](QMessageBox *box) { QTest::keyClick(box, Qt::Key_Return); });
            EXPECT_EQ(MsgBoxX("Save?", buttons), answer) << order;
        }
        whenShown<QMessageBox>([](QMessageBox *box) { QTest::keyClick(box, Qt::Key_Return); });
        EXPECT_EQ(MsgBoxX("Erase?", MsgYesNo | MsgDefaultNo), AnswerNo) << order;
    }
    QApplication::setStyle(before);
}

TEST(DialogsTest, LongTextsLeaveTheButtonsOnTheScreen)
{
    for (const QString &text : {QString("one\n"), QString("word "), QString("x")}) {
        for (int count = 10; count < 10'000; count *= 2) {
            whenShown<QMessageBox>([](QMessageBox *box) {
                const QSize screen = box->screen()->availableSize();
                EXPECT_EQ(box->size().boundedTo(screen), box->size());
                QTest::keyClick(box, Qt::Key_Return);
            });
            EXPECT_EQ(MsgBoxX(text.repeated(count)), 1);
        }
    }
    whenShown<QMessageBox>([](QMessageBox *box) {
        EXPECT_EQ(box->findChild<QPlainTextEdit *>()->toPlainText().size(), 9000);
        box->close();
    });
    MsgBoxX(QString(9000, 'x'));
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

TEST(DialogsTest, NamesOfFilesAreAskedWithoutWhatTheyCannotHold)
{
    const auto typed = [](frmNewName::Kind kind) {
        whenShown<frmNewName>([](frmNewName *dialog) {
            auto *field = dialog->findChild<QLineEdit *>();
            EXPECT_EQ(field->selectedText(), "old");
            field->insert("a:b\n"); // Pasted.
            for (const QChar character : QString("?c/d"))
                field->insert(character);
            dialog->accept();
        });
        return frmNewName::ask({"Rename", "New name", 5, kind, "old"});
    };
    EXPECT_EQ(typed(frmNewName::FileName), "abcd");
    EXPECT_EQ(typed(frmNewName::AnyName), "a:b?c");
    whenShown<frmNewName>([](frmNewName *dialog) { dialog->close(); });
    EXPECT_EQ(frmNewName::ask({"Rename", "New name", 5}), std::nullopt);
    whenShown<frmNewName>([](frmNewName *dialog) { dialog->accept(); });
    EXPECT_EQ(
        frmNewName::ask({"Rename", "New name", 5, frmNewName::FileName, "long name"}), "long name");
}

TEST(DialogsTest, OpenAboveTheWindowThatStays)
{
    QWidget window;
    window.show();
    QWidget console(&window, Qt::Tool);
    console.show();
    QApplication::setActiveWindow(&console);
    EXPECT_EQ(DialogOwner(), &window);
    whenShown<QMessageBox>([](QMessageBox *box) { box->close(); });
    MsgBoxX("Title");
    QApplication::processEvents();
    EXPECT_EQ(QApplication::activeWindow(), &console) << "where the keyboard was";
}
