#include "toolkit/HeldKeyFilter.h"

#include "toolkit/MyButton.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QShortcut>
#include <QSignalSpy>
#include <QTest>

using testing::ElementsAre;
using namespace Qt::StringLiterals;

namespace {

class HeldKeyFilterTest : public testing::Test
{
protected:
    HeldKeyFilterTest()
    {
        qApp->installEventFilter(&filter);
        QObject::connect(&button, &MyButton::pressed, [this] { events.append(u"pressed"_s); });
        QObject::connect(&button, &MyButton::clicked, [this] { events.append(u"clicked"_s); });
        show(window);
        button.setFocus();
    }

    static void show(QWidget &window)
    {
        window.show();
        window.activateWindow();
        ASSERT_TRUE(QTest::qWaitFor(
            [&] { return QGuiApplication::focusWindow() == window.windowHandle(); }));
    }
    /// As it comes from Qt where it has missed a repetition.
    void send(QEvent::Type type, int key, const QString &text = {})
    {
        QKeyEvent event(type, key, {}, text);
        event.setTimestamp(time);
        QSpontaneKeyEvent::setSpontaneous(&event);
        qApp->notify(QGuiApplication::focusWindow(), &event);
    }
    void press(int key, const QString &text = {})
    {
        time += 10;
        send(QEvent::KeyPress, key, text);
    }
    void repeat(int key, int times = 3, const QString &text = {})
    {
        for (int i = 0; i < times; ++i) {
            time += 10;
            clock.advance(10);
            send(QEvent::KeyRelease, key);
            send(QEvent::ShortcutOverride, key, text);
            send(QEvent::KeyPress, key, text);
        }
    }
    void release(int key)
    {
        time += 10;
        send(QEvent::KeyRelease, key);
    }

    ManualClock clock;
    HeldKeyFilter filter;
    QWidget window;
    MyButton button{&window};
    QLineEdit field{&window};
    QStringList events;
    quint64 time = 1000;
};

} // namespace

TEST_F(HeldKeyFilterTest, AHeldKeyClicksOnce)
{
    press(Qt::Key_Space);
    repeat(Qt::Key_Space);
    clock.advance(1000);
    EXPECT_THAT(events, ElementsAre("pressed")) << "a held button dims";
    release(Qt::Key_Space);
    clock.advance(1000);
    EXPECT_THAT(events, ElementsAre("pressed", "clicked"));
}

TEST_F(HeldKeyFilterTest, QuickKeysLoseNoClick)
{
    press(Qt::Key_Space);
    release(Qt::Key_Space);
    press(Qt::Key_Space);
    release(Qt::Key_Space);
    press(Qt::Key_Tab);
    EXPECT_THAT(events, ElementsAre("pressed", "clicked", "pressed", "clicked"));
    EXPECT_TRUE(field.hasFocus());

    button.setFocus();
    press(Qt::Key_Space);
    release(Qt::Key_Space);
    QWidget other;
    show(other);
    EXPECT_EQ(events.size(), 6) << "another window has come up at once";
}

TEST_F(HeldKeyFilterTest, TextGoesOnWhileAKeyIsHeld)
{
    field.setFocus();
    press(Qt::Key_A, u"a"_s);
    repeat(Qt::Key_A, 3, u"a"_s);
    release(Qt::Key_A);
    EXPECT_EQ(field.text(), u"aaaa");
}

TEST_F(HeldKeyFilterTest, ShortcutsKnowARepetition)
{
    for (const bool isRepeating : {true, false}) {
        QShortcut shortcut(Qt::Key_Delete, &window);
        shortcut.setAutoRepeat(isRepeating);
        QSignalSpy activated(&shortcut, &QShortcut::activated);
        repeat(Qt::Key_Delete);
        EXPECT_EQ(activated.size(), isRepeating ? 3 : 0);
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
