#include "objects/buttons/ComandoQBL30.h"

#include "common/Language.h"
#include "common/Program.h"
#include "objects/BusCall.h"
#include "objects/PropertyRow.h"

using namespace Qt::StringLiterals;

/// One or several values of the configurator M with the same SPE.
struct ComandoQBL30::Mode
{
    enum Way {
        Click,
        Toggle,  ///< Clicks switch on and off in turn.
        Hold,    ///< Goes on until the release.
        OnePush, ///< On while it is pressed.
        Dimmer,  ///< The slider chooses the level.
        Scenario,
        WallButton, ///< Acts for the button NumPulsante of a device on the wall.
    };
    enum Channel { NoChannel, AnyChannel, OnlyChannel };

    int SPE;
    int firstM;
    int lastM;
    Way way;
    const char *who;
    int down; ///< What the button sends with firstM; each further M sends the next value.
    int up = -1;
    Channel auxiliary = NoChannel; ///< Whether A 15, the auxiliary channels, is allowed.
    int auxiliaryShift = 0;        ///< From the values of a shutter to those of a channel.
};

constexpr ComandoQBL30::Mode ComandoQBL30::modes[] = {
    {0, 0, 0, Mode::Toggle, "1", 1, -1, Mode::AnyChannel},
    {0, 1, 8, Mode::Click, "1", 11},
    {0, 9, 9, Mode::Click, "1", 0, 1, Mode::AnyChannel},
    {0, 10, 10, Mode::Click, "1", 1, -1, Mode::AnyChannel},
    {0, 11, 11, Mode::Click, "1", 0, -1, Mode::AnyChannel},
    {0, 12, 12, Mode::Click, "2", 2, 1, Mode::AnyChannel, 3},
    {0, 13, 13, Mode::Hold, "2", 2, 1, Mode::AnyChannel, 3},
    {0, 14, 14, Mode::WallButton, "15", 0},
    {0, 15, 15, Mode::OnePush, "1", 1, -1, Mode::AnyChannel},
    {1, 1, 1, Mode::Click, "14", 0},
    {1, 2, 2, Mode::Click, "14", 1},
    {1, 3, 3, Mode::Click, "14", 0, 1},
    {1, 4, 4, Mode::Click, "9", 9, -1, Mode::OnlyChannel},
    {1, 5, 5, Mode::Click, "9", 10, -1, Mode::OnlyChannel},
    {1, 6, 6, Mode::Click, "9", 8, -1, Mode::OnlyChannel},
    {2, 0, 9, Mode::Click, "1", 20},
    {3, 0, 9, Mode::Dimmer, "1", 1},
    {4, 1, 9, Mode::Scenario, "0", 1},
};

ComandoQBL30::ComandoQBL30(QObject *parent) : CommandButton(parent)
{
    // With another address it is another device, whose state isn't known.
    connect(this, &SheetObject::edited, this, [this] { m_isOn = false; });
}

const ComandoQBL30::Mode *ComandoQBL30::mode() const
{
    const auto found = std::find_if(std::begin(modes), std::end(modes), [this](const Mode &mode) {
        return mode.SPE == Configuratore_SPE && Configuratore_M >= mode.firstM
            && Configuratore_M <= mode.lastM;
    });
    return found == std::end(modes) ? nullptr : found;
}

QString ComandoQBL30::where(const Mode &mode) const
{
    const auto [A, PL] = std::pair(m_address.A, m_address.PL);
    const bool hasPL = PL >= 1 && PL <= 9;
    const QString point = QString::number(PL);

    if (mode.way == Mode::WallButton) {
        const bool isButton = A >= 1 && A <= 9 && PL >= 0 && PL <= 9
            && m_address.level != BusAddress::BehindInterface && NumPulsante >= 1
            && NumPulsante <= 16;
        return isButton ? QString::number(A) + point : QString();
    }
    if (mode.way == Mode::Dimmer && Configuratore_M == 0)
        return {}; // No level is chosen yet.
    if (isAuxiliary())
        return mode.auxiliary != Mode::NoChannel && hasPL
                && m_address.level != BusAddress::BehindInterface
            ? point
            : QString();
    if (mode.auxiliary == Mode::OnlyChannel)
        return {};
    if (A == 12)
        return u"0"_s;
    if (!hasPL)
        return {};
    if (A == 13)
        return u'#' + point;
    if (A == 14)
        return point;
    const int firstRoom = mode.way == Mode::Scenario ? 0 : 1;
    return A >= firstRoom && A <= 9 ? QString::number(A) + point : QString();
}

CommandButton::Arrangement ComandoQBL30::arrangement() const
{
    const Mode *mode = this->mode();
    if (!mode)
        return Arrangement::OneButton;
    if (mode->way == Mode::Dimmer)
        return VediSlider ? Arrangement::SliderAbove : Arrangement::OneButton;
    return mode->up >= 0 ? Arrangement::TwoButtons : Arrangement::OneButton;
}

const ComandoQBL30::Mode *ComandoQBL30::usableMode()
{
    if (!isConnected())
        return nullptr;
    const Mode *mode = this->mode();
    if (mode && !where(*mode).isEmpty())
        return mode;
    emit Error(1, GetLangString(856));
    return nullptr;
}

int ComandoQBL30::whatOf(const Mode &mode, Side side) const
{
    if (side == Up)
        return mode.up;
    if (mode.way == Mode::WallButton)
        return NumPulsante;
    if (mode.way == Mode::Toggle)
        return m_isOn ? 0 : 1;
    return mode.down + Configuratore_M - mode.firstM;
}

void ComandoQBL30::send(const Mode &mode, int what)
{
    if (what < 0)
        return; // The mode has no such button.
    const QString who = isAuxiliary() ? u"9"_s : QString::fromLatin1(mode.who);
    const int value = isAuxiliary() ? what + mode.auxiliaryShift : what;
    const int digits = mode.way == Mode::WallButton ? 2 : 1;
    const bool isPlain = isAuxiliary() && mode.way == Mode::Hold;
    command(u"*%1*%2*%3%4##"_s.arg(who)
                .arg(value, digits, 10, '0'_L1)
                .arg(where(mode), isPlain ? QString() : m_address.suffix()));
}

void ComandoQBL30::pressButton(Side side, Qt::MouseButton button)
{
    if (button != Qt::LeftButton)
        return;
    const Mode *mode = usableMode();
    if (mode && (mode->way == Mode::Hold || mode->way == Mode::OnePush))
        send(*mode, whatOf(*mode, side));
}

void ComandoQBL30::releaseButton(Side)
{
    const Mode *mode = usableMode();
    if (mode && (mode->way == Mode::Hold || mode->way == Mode::OnePush))
        send(*mode, 0);
}

void ComandoQBL30::clickButton(Side side)
{
    const Mode *mode = usableMode();
    if (mode && mode->way != Mode::Hold && mode->way != Mode::OnePush)
        send(*mode, whatOf(*mode, side));
}

int ComandoQBL30::level() const
{
    return std::clamp(Configuratore_M + 1, 2, 10) * 10;
}

void ComandoQBL30::slideTo(int percent)
{
    if (Program::mode().isRun())
        learnM(std::clamp(percent / 10, 2, 10) - 1);
    else
        emit changed();
}

void ComandoQBL30::learnM(int M)
{
    keepOwn("Configuratore_M");
    Configuratore_M = M;
    emit changed();
}

void ComandoQBL30::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.who() != (isAuxiliary() ? u"9" : u"1"))
        return;
    const Mode *mode = this->mode();
    if (!mode || (mode->way != Mode::Toggle && !(mode->way == Mode::Dimmer && SeguiDimmer)))
        return;

    const QString own = where(*mode);
    const BusCall call(frame.where());
    const bool isMeant = isAuxiliary()
        ? frame.where() == own
        : m_address.isOnLevel(call, -1) && (call.where == own || isCalledTogether(call, own));
    bool isNumber = false;
    const int what = frame.what().toInt(&isNumber);
    if (own.isEmpty() || !isMeant || !isNumber)
        return;

    const bool isLevel = !isAuxiliary() && what >= 2 && what <= 10;
    if (mode->way == Mode::Toggle && (isLevel || what == 0 || what == 1)) {
        m_isOn = what != 0;
    } else if (mode->way == Mode::Dimmer && isLevel) {
        learnM(what - 1);
    }
}

DocumentRows ComandoQBL30::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "ComandoQBL", Form::Constant},
        {"index", "Index", Form::Number},
        {"Appearance", "Appearance", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"BackColorDown", "BackColorDown", Form::Number},
        {"BackColorUp", "BackColorUp", Form::Number},
        {"CaptionDown", "CaptionDown", Form::Hex},
        {"CaptionUp", "CaptionUp", Form::Hex},
        {"Configuratore_A", "Configuratore_A", Form::Number},
        {"Configuratore_AUX", "Configuratore_AUX", Form::Number},
        {"Configuratore_M", "Configuratore_M", Form::Number},
        {"Configuratore_PL", "Configuratore_PL", Form::Number},
        {"Configuratore_SPE", "Configuratore_SPE", Form::Number},
        {"NumPulsante", "NumPulsante", Form::Number},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"SliderHeight", "SliderHeight", Form::Number},
        {"PercSliderHeight", "PercSliderHeight", Form::Number},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"vedislider", "VediSlider", Form::Flag},
        {"seguidimmer", "SeguiDimmer", Form::Flag},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"levelqbl", "LivelloQBL", Form::Decimal},
        {"addinterfaceqbl", "AddInterFaceQBL", Form::Decimal},
        {"Backover", "Backover", Form::Number},
        {"UseMaskColor", "1", Form::Constant},
        {"CaptionEffect", "CaptionEffect", Form::Number},
        {"ForeColor", "ForeColor", Form::Number},
        {"PicturePosition", "PicturePosition", Form::Number},
        {"Captionalign", "CaptionAlign", Form::Number},
        {"FontBold", "Font.Bold", Form::Flag},
        {"FontItalic", "Font.Italic", Form::Flag},
        {"FontName", "Font.Name", Form::Text},
        {"fontcharset", "FontCharset", Form::Number},
        {"FontSize", "Font.Size", Form::Decimal},
        {"FontStrikethru", "Font.Strikethru", Form::Flag},
        {"FontUnderline", "Font.Underline", Form::Flag},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"picturedown", "PictureDown", Form::Picture},
        {"pictureup", "PictureUp", Form::Picture},
    };
    return rows;
}

const PropertyRows &ComandoQBL30::propertyRows()
{
    // It answers another number than others for the style without a frame.
    const ValueList styles{{1247, 0, 2}, {1249, 3}, {1252, 5}, {2036, ButtonLook::Form}};
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::List{{585, "VediSlider", Edit::YesNo()}}
            + Rows::notes(591)
            + Rows::buttonLook(595, 600,
                {{596, "CaptionDown", Edit::Text{200}}, {597, "CaptionUp", Edit::Text{200}}})
            + Rows::List{{1253, "Appearance", Edit::List{styles}}},
        .configuration = Rows::List{{584, "SeguiDimmer", Edit::YesNo()}} + Rows::level
            + Rows::gateway
            + Rows::List{{1246, "NumPulsante", Edit::List{{{0, 1, 6}}}},
                {586, "Configuratore_AUX", Edit::List{ValueLists::Special}},
                {587, "Configuratore_SPE", Edit::List{ValueLists::Mode4}},
                {588, "Configuratore_M", Edit::List{ValueLists::PointOfLight}},
                {589, "Configuratore_PL", Edit::List{ValueLists::Addr15}},
                {590, "Configuratore_A", Edit::List{ValueLists::Ambient}}},
    };
    return rows;
}
