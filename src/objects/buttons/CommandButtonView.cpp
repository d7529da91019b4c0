#include "objects/buttons/CommandButtonView.h"

#include "common/Language.h"
#include "common/Program.h"
#include "toolkit/GSlider.h"
#include "toolkit/MaskedPicture.h"
#include "toolkit/MyButton.h"
#include "toolkit/PictureFile.h"

#include <QToolTip>

CommandButtonView::CommandButtonView(CommandButton *object, QWidget *parent)
    : ObjectView(object, parent), m_object(*object), m_slider(new GSlider(this))
{
    m_buttons[CommandButton::Up].widget = addButton(CommandButton::Up);
    m_buttons[CommandButton::Down].widget = addButton(CommandButton::Down);
    addSlider();
    connect(object, &CommandButton::Error, this,
        [this](int, const QString &message) { QToolTip::showText(QCursor::pos(), message, this); });
}

MyButton *CommandButtonView::addButton(CommandButton::Side side)
{
    auto *button = new MyButton(this);
    button->setObjectName(side == CommandButton::Up ? "CmdUp" : "CmdDown");
    // The object acts first: it has sent its frames when the sheet hears of the mouse.
    connect(button, &MyButton::pressed, this,
        [=, this](Qt::MouseButton which) { m_object.pressButton(side, which); });
    connect(button, &MyButton::interrupted, this, [=, this] { m_object.interruptButton(side); });
    connect(button, &MyButton::released, this, [=, this] { m_object.releaseButton(side); });
    connect(button, &MyButton::clicked, this, [=, this] {
        m_object.clickButton(side);
        emit clicked(this);
    });
    passMouse(button);
    return button;
}

void CommandButtonView::addSlider()
{
    m_slider->setObjectName("sld1");
    connect(m_slider, &GSlider::changed, this,
        [this](double level) { m_object.slideTo(qRound(level)); });
    passMouse(m_slider);
}

void CommandButtonView::refresh()
{
    const CommandButton::Layout layout = m_object.layout();
    place(m_buttons[CommandButton::Up].widget, layout.up);
    place(m_buttons[CommandButton::Down].widget, layout.down);
    place(m_slider, layout.slider);
    refreshButton(CommandButton::Up, m_object.CmdUp(), m_object.PictureUp);
    refreshButton(CommandButton::Down, m_object.CmdDown(), m_object.PictureDown);
    refreshSlider();
}

void CommandButtonView::refreshButton(
    CommandButton::Side side, const ButtonLook &look, const QString &file)
{
    Button &button = m_buttons[side];
    const Source source{file, button.widget->size(), m_object.MaskColor};
    if (button.source != source) {
        button.source = source;
        button.picture = FitPicture(
            maskedPicture(ReadPicture(file), source.maskColour), source.room, devicePixelRatio());
    }
    ButtonLook shown = look;
    shown.MaskColor = m_object.MaskColor;
    if (!button.picture.isNull())
        shown.Picture = button.picture;
    button.widget->setLook(shown);
    if (look.Caption.isEmpty())
        button.widget->setAccessibleName(nameOf(side));

    const bool isWaiting = m_object.isWaiting(side);
    if (button.widget->HoldMode == 1 && !isWaiting)
        button.widget->setPressedState(false);
    button.widget->HoldMode = isWaiting ? 1 : 0;
}

QString CommandButtonView::nameOf(CommandButton::Side side) const
{
    if (m_object.layout().up.isEmpty())
        return m_object.toolTip();
    return m_object.toolTip() % u' ' % GetLangString(side == CommandButton::Up ? 872 : 873);
}

void CommandButtonView::refreshSlider()
{
    const CommandButton::Levels levels = m_object.levels();
    m_slider->BackColor = m_object.sld1().BackColor;
    m_slider->ForeColor = m_object.sld1().ForeColor;
    m_slider->setRange(levels.least, levels.greatest, levels.step);
    m_slider->setValue(m_object.level());
    m_slider->setEnabled(m_object.isSliderEnabled());
    m_slider->setToolTip(m_object.shownText());
}
