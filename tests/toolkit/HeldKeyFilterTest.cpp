#include "toolkit/HeldKeyFilter.h"

#include "toolkit/MyButton.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>

namespace {

class HeldKeyFilterTest : public testing::Test
{
protected:
    HeldKeyFilterTest() { qApp->installEventFilter(&filter); }

    static void show(QWidget &window)
    {
        window.show();
        window.activateWindow();
        ASSERT_TRUE(QTest::qWaitFor(
            [&] { return QGuiApplication::focusWindow() == window.windowHandle(); }));
    }
    static void send(QEvent::Type type, int key, bool isRepeated = false)
    {
        QKeyEvent event(type, key, {}, {}, isRepeated);
        QCoreApplication::sendEvent(QGuiApplication::focusWindow(), &event);
    }
    static void press(int key) { send(QEvent::KeyPress, key); }
    static void release(int key) { send(QEvent::KeyRelease, key); }
    static void repeat(int key)
    {
        for (int i = 0; i < 3; ++i) {
            send(QEvent::KeyRelease, key, true);
            send(QEvent::KeyPress, key, true);
        }
    }

    HeldKeyFilter filter;
};

} // namespace

TEST_F(HeldKeyFilterTest, AHeldKeyClicksOnce)
{
    MyButton button;
    QSignalSpy pressed(&button, &MyButton::pressed);
    QSignalSpy clicked(&button, &MyButton::clicked);
    show(button);
    button.setFocus();
    for (const int key : {Qt::Key_Return, Qt::Key_Space}) {
        press(key);
        repeat(key);
        EXPECT_TRUE(clicked.isEmpty()) << "a held button dims";
        release(key);
        EXPECT_EQ(pressed.size(), 1);
        EXPECT_EQ(clicked.size(), 1);
        pressed.clear();
        clicked.clear();
    }
}

TEST_F(HeldKeyFilterTest, AHeldKeyAnswersOneQuestion)
{
    struct Console : QWidget
    {
        void keyPressEvent(QKeyEvent *) override { close(); }
    } console;
    QDialog question(&console);
    QPushButton yes(&question);
    QObject::connect(&yes, &QPushButton::clicked, &question, &QDialog::accept);
    show(console);
    for (const int key : {Qt::Key_Return, Qt::Key_Escape}) {
        show(question);
        press(key);
        EXPECT_FALSE(question.isVisible());
        show(question); // The next one.
        repeat(key);
        EXPECT_TRUE(question.isVisible());
        question.hide();
        show(console);
        repeat(key);
        EXPECT_TRUE(console.isVisible());
        release(key);
    }
    press(Qt::Key_Escape);
    EXPECT_FALSE(console.isVisible());
}
