/*
 * Installs ProgramStyle for the whole application and judges it by what widgets ask for and show:
 * the height of a dialog button, the colours left after polishing a palette and the contrast of
 * drawn controls. Style, palette and program mode are shared by the whole process, so the fixture
 * puts the style back and the tests set the other two again.
 */
#include "common/ProgramStyle.h"

#include "common/Program.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QCheckBox>
#include <QDockWidget>
#include <QListWidget>
#include <QMessageBox>
#include <QPushButton>
#include <QRadioButton>
#include <QToolBar>

using namespace Qt::StringLiterals;

namespace {
/// How far the lightest and the darkest point of what a widget shows are apart.
int contrast(QWidget &widget)
{
    const QImage picture = widget.grab().toImage();
    // Both start at the opposite end of the range, so the first pixel sets them both.
    int lightest = 0;
    int darkest = 255;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            const int lightness = picture.pixelColor(x, y).lightness();
            lightest = std::max(lightest, lightness);
            darkest = std::min(darkest, lightness);
        }
    }
    return lightest - darkest;
}

class ProgramStyleTest : public testing::Test
{
protected:
    ProgramStyleTest() { QApplication::setStyle(new ProgramStyle); }
    ~ProgramStyleTest() override { QApplication::setStyle(m_former); }

private:
    // Only the name is kept, because setStyle deletes the style it replaces. Members are
    // initialised before the constructor's body, so this is read while the former style is still
    // in place.
    const QString m_former = QApplication::style()->name();
};
} // namespace

TEST_F(ProgramStyleTest, ButtonsOfDialogsInARunAreAsHighAsAFingerNeeds)
{
    // Builds a new box for each call, so the button is measured in the mode set at that moment.
    const auto height = [] {
        const QMessageBox box(QMessageBox::Question, {}, {}, QMessageBox::Yes);
        return box.button(QMessageBox::Yes)->sizeHint().height();
    };
    EXPECT_LT(height(), 40) << "an installer has a mouse";
    Program::mode().set(ProgramMode::Run);
    EXPECT_GE(height(), 40);
    Program::mode().set(ProgramMode::Design);
}

TEST_F(ProgramStyleTest, KeepsOnlyColoursThatHaveShades)
{
    // Those of a dark desktop on which fields look like windows.
    const QPalette desktop(QColor(0x2A2E32), QColor(0x2A2E32));
    QPalette colours = desktop;
    QApplication::style()->polish(colours);
    EXPECT_EQ(colours, desktop);

    // Makes two shades equal, which polishing has to undo; the untouched palette above had to pass
    // unchanged.
    colours.setBrush(QPalette::Mid, colours.midlight());
    QApplication::style()->polish(colours);
    EXPECT_NE(colours.mid(), colours.midlight());
}

TEST_F(ProgramStyleTest, WhatIsClickedIsSeenOnLightAndDarkDesktops)
{
    const QPalette palette = QApplication::palette();
    for (const QColor &window : {QColor(0xEFEFEF), QColor(0x2D2D2D)}) {
        QApplication::setPalette(QPalette(window));
        QCheckBox box;
        QRadioButton option;
        QListWidget list;
        // The lines of a frame would count as contrast, even if the check mark's box could not be
        // seen.
        list.setFrameShape(QFrame::NoFrame);
        (new QListWidgetItem(&list))->setCheckState(Qt::Unchecked);
        QToolBar bar;
        for (const QString &tool : {u"One"_s, u"Two"_s, u"Three"_s})
            bar.addAction(tool);
        // Too narrow for three tools, so the bar shows the button that opens the rest. Qt gives
        // that button the object name looked up below.
        bar.resize(60, 30);
        bar.show();
        auto *const rest = bar.findChild<QWidget *>(u"qt_toolbar_ext_button"_s);
        ASSERT_TRUE(rest->isVisible());
        const QDockWidget pane;
        auto *const loosen = pane.findChild<QWidget *>(u"qt_dockwidget_floatbutton"_s);
        auto *const close = pane.findChild<QWidget *>(u"qt_dockwidget_closebutton"_s);
        for (QWidget *widget :
            std::initializer_list<QWidget *>{&box, &option, &list, rest, loosen, close})
            EXPECT_GT(contrast(*widget), 60)
                << widget->metaObject()->className() << " on " << qPrintable(window.name());
    }
    QApplication::setPalette(palette);
}
