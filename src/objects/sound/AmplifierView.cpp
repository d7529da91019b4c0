#include "objects/sound/AmplifierView.h"

#include "common/Language.h"
#include "toolkit/MyButton.h"

#include <QPainter>

using namespace Qt::StringLiterals;

AmplifierView::AmplifierView(Ampli *amplifier, QWidget *parent)
    : StatePictureView(amplifier, parent), m_amplifier(*amplifier),
      m_minus(addButton("cmdMinus", -1)), m_plus(addButton("cmdPlus", 1))
{
}

MyButton *AmplifierView::addButton(const char *name, int direction)
{
    auto *button = new MyButton(this);
    button->setObjectName(name);
    connect(button, &MyButton::pressed, this, [=, this] { m_amplifier.pressVolume(direction); });
    connect(button, &MyButton::released, this, [this] { m_amplifier.releaseVolume(); });
    passMouse(button);
    return button;
}

void AmplifierView::refresh()
{
    const Ampli::Layout layout = m_amplifier.layout();
    place(m_minus, layout.minus);
    place(m_plus, layout.plus);
    m_minus->setLook(m_amplifier.cmdMinus());
    m_plus->setLook(m_amplifier.cmdPlus());
    const QString name = m_amplifier.toolTip();
    const QString volume = (name.isEmpty() ? name : name + ", "_L1) + GetLangString(1423);
    m_minus->setAccessibleName(volume + " -"_L1);
    m_plus->setAccessibleName(volume + " +"_L1);
}

void AmplifierView::paintMore(QPainter &painter)
{
    paintLevel(painter, toPixels(m_amplifier.layout().bar),
        double(m_amplifier.volume()) / Ampli::MaxVolume);
}
