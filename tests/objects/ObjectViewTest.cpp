/*
 * Works the views with simulated mouse events and inspects what they paint. For lamps it checks
 * that a press ends properly when the release goes elsewhere or never comes, with a hand-moved
 * clock in place of waiting. For shapes and labels it renders into an image and counts dark
 * strokes along a line, which shows missing edges and cut-off text whatever the exact pixels are.
 */
#include "objects/ObjectView.h"

#include "DeviceTest.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/drawing/LabelView.h"
#include "objects/drawing/ShapeView.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetShape.h"
#include "toolkit/Members.h"

#include <QDialog>
#include <QTest>

using testing::ElementsAre;
using testing::IsEmpty;

using ObjectViewTest = DeviceTest;

TEST_F(ObjectViewTest, LampStopsDimmingWhenTheReleaseCantArrive)
{
    const auto lamp = make<AttLuciQBL30>();
    LetProp(lamp.get(), u"Configuratore_A", 1);
    LetProp(lamp.get(), u"Configuratore_PL", 5);
    lamp->setAttMode(AttLuciQBL30::TenSteps);
    // Records the command and acknowledges it a millisecond later under its own tag, as a gateway
    // would, so that dimming can go on to the next step.
    qbl->sender = [this](const VelkCommand &command) {
        sent.append(command);
        Timer::singleShot(1, qbl.get(), [=, this] { receive("*#*1##", command.TAG); });
        return 0;
    };
    QWidget window;
    auto *sheet = new QWidget(&window);
    ObjectView view(lamp.get(), sheet);
    window.show();
    QDialog message(&window);
    message.setModal(true);

    // Two ways to lose the release: a modal window takes the input, or the sheet disappears under
    // the mouse.
    const std::function<void()> ends[] = {[&] { message.show(); }, [&] { sheet->hide(); }};
    for (const auto &end : ends) {
        QTest::mousePress(&view, Qt::LeftButton);
        clock.advance(1200);
        // Holding for 1200 ms sends two dimming steps. The silence in the 5 seconds after the
        // interruption proves that no third follows.
        EXPECT_EQ(takeSent().size(), 2);
        end();
        clock.advance(5000);
        EXPECT_THAT(takeSent(), IsEmpty());
        message.hide();
        sheet->show();
        // Interrupted before any dimming began, the press must not be taken for the click that
        // would switch the lamp.
        QTest::mousePress(&view, Qt::LeftButton);
        end();
        EXPECT_THAT(takeSent(), IsEmpty()) << "nobody has let go, so it was no click";
        message.hide();
        sheet->show();
    }
}

TEST_F(ObjectViewTest, WhoSlidesOffALampHasGivenUp)
{
    const auto lamp = make<AttLuciQBL30>();
    LetProp(lamp.get(), u"Configuratore_PL", 5);
    lamp->setBounds({0, 0, toTwips(40), toTwips(40)});
    ObjectView view(lamp.get());
    view.show();
    QCoreApplication::processEvents();
    // Presses at 35 in a picture 40 pixels wide, so a release at 60 is outside and one at 5
    // inside.
    const auto wipe = [&](const QPoint &end, int milliseconds = 0) {
        QTest::mousePress(&view, Qt::LeftButton, {}, {35, 20});
        clock.advance(milliseconds);
        QTest::mouseRelease(&view, Qt::LeftButton, {}, end);
        return takeSent();
    };
    EXPECT_THAT(wipe({60, 20}), IsEmpty());
    // Moving within the lamp is still a click.
    EXPECT_THAT(wipe({5, 30}), ElementsAre("*1*1*05##"));

    lamp->setAttMode(AttLuciQBL30::TenSteps);
    EXPECT_THAT(wipe({60, 20}), IsEmpty());
    // Leaving cancels a click, but it can't take back a step that was sent while the button was
    // down.
    EXPECT_THAT(wipe({60, 20}, 600), ElementsAre("*1*30*05##")) << "it was dimmed until then";
    clock.advance(5000);
    EXPECT_THAT(wipe({35, 20}, 600), ElementsAre("*1*31*05##"));
}

/// How many separate strokes a line across the picture meets.
static int strokes(const QImage &picture, const QLine &across)
{
    int found = 0;
    bool isInk = false;
    const int length = std::max(across.dx(), across.dy());
    for (int i = 0; i <= length; ++i) {
        const QPoint place = across.p1() + QPoint(across.dx(), across.dy()) * i / length;
        const bool wasInk = std::exchange(isInk, qGray(picture.pixel(place)) < 200);
        found += isInk && !wasInk;
    }
    return found;
}

TEST(ShapeViewTest, HasItsWholeFrameOnEveryScreen)
{
    QWidget sheet;
    sheet.resize(100, 100);
    SheetShape shape;
    shape.BackColor = 0xFFFFFF;
    ShapeView view(&shape, &sheet);
    // Edges fall between device pixels at broken scales, for example 11 * 1.25 = 13.75. Eight
    // positions and sizes bring out different roundings.
    for (const double scale : {1.0, 1.25, 1.5, 2.0}) {
        for (int i = 0; i < 8; ++i) {
            shape.setBounds(toTwips(QRect(10 + i, 10 + i, 30 + i, 20 + i)));
            QCoreApplication::processEvents();
            QImage screen(QSize(100, 100) * scale, QImage::Format_RGB32);
            screen.setDevicePixelRatio(scale);
            screen.fill(Qt::white);
            // Drawing the children alone leaves the white background, so any ink belongs to the
            // shape.
            sheet.render(&screen, {}, {}, QWidget::DrawChildren);
            // The geometry is in logical pixels and the image in device pixels, hence the scale.
            const QPoint middle = QRectF(view.geometry()).center().toPoint() * scale;
            // One stroke for each side of the frame; a lost side would leave a single one.
            EXPECT_EQ(strokes(screen, {0, middle.y(), screen.width() - 1, middle.y()}), 2) << scale;
            EXPECT_EQ(strokes(screen, {middle.x(), 0, middle.x(), screen.height() - 1}), 2) << i;
        }
    }
}

TEST(LabelViewTest, ShrinksTheTextOfALabelWithoutItsFont)
{
    struct Case
    {
        const char *caption;
        bool WordWrap;
        QString family;
        int seen;
        bool AutoSize = true;
    };
    const QString none = QStringLiteral("Font of another computer");
    // Ten bars or five lines are there to be seen. Seeing them all means that the text was shrunk
    // to fit; 8 of 10 means that it kept its size and was cut off.
    const Case cases[] = {
        {"| | | | | | | | | |", false, none, 10}, {"-\n-\n-\n-\n-\n-\n-\n-\n-\n-", false, none, 10},
        {"--- --- --- --- ---", true, none, 5},
        {"| | | | | | | | | |", false, QFontInfo(QFont()).family(), 8},
        {"| | | | | | | | | |", false, none, 10, false},
        {"--- --- --- --- ---", true, none, 5, false},
        {"| | | | | | | | | |", false, QStringLiteral("Arial"), 8, false}, // Others are as wide.
    };
    for (const Case &each : cases) {
        SheetLabel label;
        label.Font = QFont(each.family, 14);
        label.Caption = each.caption;
        label.AutoSize = each.AutoSize;
        label.WordWrap = each.WordWrap;
        label.BackStyle = 1;
        // Gives wrapped text a width of 30 pixels to break at before it is measured.
        label.setSize(QSizeF(30, 1) * TwipsPerPixel);
        const QSize needed = label.captionSize(label.Font);
        const bool hasLines = each.WordWrap || label.Caption.contains(u'\n');
        // Leaves 80 percent of the needed room in the direction in which the text runs: height for
        // several lines, width for a single one.
        label.setSize(
            QSizeF(needed.width() * (hasLines ? 1 : 0.8), needed.height() * (hasLines ? 0.8 : 1))
            * TwipsPerPixel);
        LabelView view(&label, nullptr);
        QCoreApplication::processEvents();
        const QImage shown = view.grab().toImage();
        const QPoint middle = shown.rect().center();
        // Crosses the lines of text from top to bottom near the left edge, or the bars of a single
        // line from left to right.
        const QLine across = hasLines ? QLine(3, 0, 3, shown.height() - 1)
                                      : QLine(0, middle.y(), shown.width() - 1, middle.y());
        EXPECT_EQ(strokes(shown, across), each.seen) << each.caption;
    }
}
