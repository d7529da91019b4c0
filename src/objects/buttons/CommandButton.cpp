#include "objects/buttons/CommandButton.h"

#include "common/Language.h"
#include "common/Program.h"
#include "objects/BusCall.h"
#include "objects/SkinPart.h"

using namespace Qt::StringLiterals;

CommandButton::CommandButton(QObject *parent) : DeviceObject(parent)
{
    MaskColor = 0xFF00FF;
}

void CommandButton::setSliderHeight(int twips)
{
    m_slider.setSliderHeight(twips);
    emit edited();
}

void CommandButton::setPercSliderHeight(int percent)
{
    m_slider.setPercSliderHeight(percent);
    emit edited();
}

CommandButton::Layout CommandButton::layout() const
{
    const auto top = [this](double height) { return QRectF(0, 0, Width(), height); };
    const auto below = [this](double y) { return QRectF(0, y, Width(), Height() - y); };
    const double slider = m_slider.heightIn(Height());

    switch (arrangement()) {
    case Arrangement::OneButton:
        break;
    case Arrangement::TwoButtons:
        return {.up = top(Height() / 2), .down = below(Height() / 2)};
    case Arrangement::SliderAbove:
        return {.down = below(slider), .slider = top(slider)};
    case Arrangement::SliderBelow:
        return {.down = top(Height() - slider), .slider = below(Height() - slider)};
    }
    return {.down = top(Height())};
}

bool CommandButton::isSliderEnabled() const
{
    return isConnected() || !Program::mode().isRun();
}

QString CommandButton::shownText() const
{
    if (layout().slider.isEmpty())
        return {};
    return GetLangString(855) % u' ' % QString::number(level()) % u'%';
}

void CommandButton::forgetState(Loss reason)
{
    if (reason != Loss::Refresh)
        emit changed();
}

bool CommandButton::isCalledTogether(const BusCall &call, QStringView where)
{
    if (call.whom != BusCall::Room)
        return call.whom == BusCall::Everyone;
    const int room = call.where == u"100" ? 10 : call.where.toInt();
    return BusCall(where).roomOfPoint() == room;
}

bool CommandButton::SetProp(const SkinValue &value)
{
    static constexpr SkinPart parts[] = {
        {"MY_COMMAND_BUTTON/UP_BUTTON/"_L1, "CmdUp."_L1},
        {"MY_COMMAND_BUTTON/DOWN_BUTTON/"_L1, "CmdDown."_L1},
        {"STDFONT/MY_COMMAND_BUTTON/UP_BUTTON/"_L1, "CmdUp.Font."_L1},
        {"STDFONT/MY_COMMAND_BUTTON/DOWN_BUTTON/"_L1, "CmdDown.Font."_L1},
        {"GSLIDER/SLIDER/"_L1, "sld1."_L1},
    };
    return SetPartProp(this, parts, value) || DeviceObject::SetProp(value);
}
