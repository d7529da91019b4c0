#include "common/Dialogs.h"

#include "../DesktopStyle.h"
#include "WhenShown.h"
#include "common/frmNewName.h"
#include "toolkit/Clock.h"

#include <gmock/gmock.h>

#include <QAbstractButton>
#include <QApplication>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QMessageBox>
#include <QPlainTextEdit>
#include <QScreen>
#include <QTest>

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
        ManualClock clock;
        whenShown<QMessageBox>([&](QMessageBox *box) {
            clock.advance(1000);
            EXPECT_EQ(box->textFormat(), Qt::PlainText);
            EXPECT_EQ(box->text(), "<b>one</b>\ntwo\nthree");
            c.pressed ? box->button(c.pressed)->click() : void(box->close());
        });
        EXPECT_EQ(MsgBoxX("<b>one</b>\r\ntwo\rthree", c.buttons, "Title"), c.answer) << c.buttons;
    }
}

TEST(DialogsTest, WhoIsTypingAnswersNothingUnread)
{
    for (const int buttons : {MsgOk | MsgError, MsgYesNo | MsgDefaultNo | MsgUnexpected}) {
        ManualClock clock;
        whenShown<QMessageBox>([&clock](QMessageBox *box) {
            for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Escape, Qt::Key_Y, Qt::Key_1}) {
                QTest::keyClick(box, key);
                EXPECT_TRUE(box->isVisible()) << key;
                clock.advance(400);
            }
            QTest::keyClick(box, Qt::Key_Return);
            EXPECT_TRUE(box->isVisible()) << "a second after the last letter";
            clock.advance(600);
            QTest::keyClick(box, Qt::Key_Return);
        });
        MsgBoxX("No space", buttons);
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
