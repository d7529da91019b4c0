/*
 * Shows and operates a motor with two directions. Pressing only stores a point; release() compares
 * points with areas and sends 1 for up, 2 for down or 0 for stop. The shown state isn't set there:
 * follow() derives it from incoming frames and hands it to enter(), which shows, logs and passes
 * it to the alarms. layout() is the one source for the object's size, the picture's place and the
 * stop button, so painting and hit tests agree. Skin values fill the areas and the name of the
 * stop picture through SetProp().
 */
#include "objects/actuators/MovimentatoreQBL30.h"

#include "common/Language.h"
#include "objects/PropertyRow.h"
#include "skin/SkinValue.h"

using namespace Qt::StringLiterals;

namespace {

constexpr BusAddress::Hearing hearing{.pointsWithoutRoom = false};

// These keys tie alarmKinds() to the conditions in enter(); both must use the same ones.
const QString upAlarm = u"up"_s;
const QString downAlarm = u"down"_s;
const QString stopAlarm = u"stop"_s;

/// How a state is told, on the screen and in the activity log.
const struct KnownState
{
    int state;
    int text;
    QString logValue;
    QString logState;
} knownStates[] = {
    {MovimentatoreQBL30::Up, 872, u"1"_s, u"UP"_s},
    {MovimentatoreQBL30::Down, 873, u"-1"_s, u"DOWN"_s},
    {MovimentatoreQBL30::Stopped, 875, u"0"_s, u"STOP"_s},
};

/// Null for a state that isn't known.
const KnownState *find(int state)
{
    const auto *const found = std::ranges::find(knownStates, state, &KnownState::state);
    return found == std::end(knownStates) ? nullptr : found;
}

/// One direction of the layout: how picture and stop button share the object.
struct Span
{
    double whole;
    double pictureStart = 0;
    double picture = 0;
    double buttonStart = 0;
    double button = 0;
};

/// The picture keeps its size and the object grows around the button. Sizes and places of the
/// button are percents of the picture; a negative place is before the picture.
Span spanOfFixedPicture(double picture, double place, double size)
{
    // A picture of 40 with a button of 50 percent gives a button of 20. At place 100 the button
    // starts at 40 and the object grows to 60; at -50 the picture starts at 20, the button at 0,
    // and the object is again 60.
    Span span{.whole = picture, .picture = picture, .button = picture * size / 100};
    const double distance = picture * std::abs(place) / 100;
    if (place < 0) {
        span.pictureStart = distance;
        span.whole += distance;
    } else {
        span.buttonStart = distance;
        span.whole = std::max(picture, distance + span.button);
    }
    return span;
}

/// The object keeps its size and the button takes its share of it.
Span spanOfFreeSize(double whole, double place, double size)
{
    Span span{.whole = whole, .picture = whole, .button = whole};
    // The size is a percent of the picture, but only the whole is known: with 60 and 50 percent
    // the picture is 60 / 1.5 = 40 and the button 20. At -100 the divisor would be zero.
    if (size != 100 && size > -100)
        span.button = whole - whole / (size / 100 + 1);
    // At place 0 the two overlap and the picture keeps the whole length.
    if (place == 0)
        return span;
    span.picture = whole - span.button;
    if (place == 100)
        span.buttonStart = span.picture;
    else
        span.pictureStart = std::abs(place) / 100 * span.picture;
    return span;
}

// Both bounds are excluded, so an area without extent is never hit.
bool isInside(double value, double low, double high)
{
    return value > low && value < high;
}

} // namespace

MovimentatoreQBL30::MovimentatoreQBL30(QObject *parent)
    : Actuator("2", hearing, Stopped, parent) { }

ShownPicture MovimentatoreQBL30::shownPicture() const
{
    switch (Status()) {
    case Up:
        return {PictureSu, skinFile(u"UP"_s), Look::On};
    case Down:
        return {PictureGiu, skinFile(u"DOWN"_s), Look::On};
    case Unknown:
        return {PictureUnknow, skinFile(u"UNKNOWN"_s), Look::Unknown};
    default:
        return {PictureStop, skinFile(u"STOP"_s), Look::Off};
    }
}

QString MovimentatoreQBL30::shownText() const
{
    const KnownState *const known = find(Status());
    return known ? GetLangString(known->text) : Actuator::shownText();
}

ShownPicture MovimentatoreQBL30::stopPicture() const
{
    return {PictureACTStop, StatePicture::fileName(m_stopBaseName, TipoIMM()), Look::Off};
}

// A picture size with a side of its own overrides the wanted size, so a Width() that already
// contains the button doesn't grow again. Otherwise picture and button share the wanted size.
MovimentatoreQBL30::Layout MovimentatoreQBL30::layout(const QSizeF &wanted) const
{
    const double side = StatePicture::side(TipoIMM());
    const QSizeF size = side > 0 ? QSizeF(side, side) : wanted;
    // Without operation the picture fills the object and the stop rectangle is empty, which
    // ShutterView takes as nothing to paint.
    if (!Azionabile())
        return {size, {{}, size}, {}};
    const auto span = side > 0 ? spanOfFixedPicture : spanOfFreeSize;
    const Span x = span(size.width(), m_stopButton.left, m_stopButton.width);
    const Span y = span(size.height(), m_stopButton.top, m_stopButton.height);
    return {{x.whole, y.whole}, {x.pictureStart, y.pictureStart, x.picture, y.picture},
        {x.buttonStart, y.buttonStart, x.button, y.button}};
}

QSizeF MovimentatoreQBL30::allowedSize(const QSizeF &wanted) const
{
    return layout(wanted).size;
}

QRectF MovimentatoreQBL30::pictureArea() const
{
    return layout({Width(), Height()}).picture;
}

QRectF MovimentatoreQBL30::stopButton() const
{
    return layout({Width(), Height()}).stop;
}

QList<std::pair<QString, QPointF>> MovimentatoreQBL30::clickPlaces() const
{
    if (!Azionabile())
        return {};
    const QSizeF picture = pictureArea().size();
    const auto middle = [&](const SkinArea &area) {
        // The area is in percents: left 10 and width 30 on a picture 200 wide give (10 + 15) * 200
        // / 100 = 50. The picture's own offset is left out, as in release().
        return QPointF((area.left + area.width / 2) * picture.width() / 100,
            (area.top + area.height / 2) * picture.height() / 100);
    };
    return {{GetLangString(872), middle(m_upArea)}, {GetLangString(873), middle(m_downArea)},
        {GetLangString(875), stopButton().center()}};
}

void MovimentatoreQBL30::release(const QPointF &at)
{
    if (!isReady())
        return;
    // Skins are drawn for areas that count from the object's edge, even with the picture moved.
    const QRectF picture = pictureArea();
    const auto isHit = [&](const SkinArea &area) {
        const QPointF percent(at.x() / picture.width() * 100, at.y() / picture.height() * 100);
        return isInside(percent.x(), area.left, area.left + area.width)
            && isInside(percent.y(), area.top, area.top + area.height);
    };
    if (isInside(at.x(), picture.x(), picture.width())
        && isInside(at.y(), picture.y(), picture.height())) {
        // Down is tested first and wins where the two areas overlap.
        if (isHit(m_downArea))
            sendWhat(2);
        else if (isHit(m_upArea))
            sendWhat(1);
    }

    const QRectF stop = stopButton();
    // The press must have hit the sensitive area and the release the button. Both sides carry the
    // factor 100 instead of a division: on a button 40 wide with edges 10 and 90, a press at 20
    // gives 2000, between 400 and 3600.
    const QPointF pressed = m_pressedAt - stop.topLeft();
    if (stop.contains(at)
        && isInside(
            pressed.x() * 100, stop.width() * m_stopArea.left, stop.width() * m_stopArea.width)
        && isInside(
            pressed.y() * 100, stop.height() * m_stopArea.top, stop.height() * m_stopArea.height))
        sendWhat(0);
}

void MovimentatoreQBL30::follow(const VelkFrame &frame, const BusCall &)
{
    if (frame.hasDimension())
        return;
    static const QHash<QString, int> states{{u"0"_s, Stopped}, {u"1"_s, Up}, {u"2"_s, Down}};
    // An unlisted value gives 0, which is no State. A repeated direction is dropped too, but a
    // repeated stop passes and reaches the alarms again.
    int state = states.value(frame.what().toString());
    if (state == 0 || (state == Status() && state != Stopped))
        return;
    const bool isMoving = Status() == Up || Status() == Down;
    // While Down, a frame for Up therefore shows Stopped; the next one for Up finds the motor at
    // rest and shows Up.
    if (isMoving) // The motor stops before it takes the other direction.
        state = Stopped;
    // Direct receivers hear this before enter() shows and logs the state.
    emit ChangeStato(state);
    enter(state);
}

QStringList MovimentatoreQBL30::alarmKinds() const
{
    return {upAlarm, downAlarm, stopAlarm};
}

void MovimentatoreQBL30::enter(int state)
{
    // Picture and log follow a change only; the alarms are told each time a listed state comes in.
    const bool isNew = state != Status();
    if (isNew)
        show(state);
    const KnownState *const known = find(state);
    if (!known)
        return;
    if (isNew) {
        logActivity(u"SHUTTER STATUS"_s, address.logFields(), known->logValue, {}, known->logState);
    }
    followAlarms({{upAlarm, AllarmSU && state == Up}, {downAlarm, AllarmGIU && state == Down},
                     {stopAlarm, AllarmSTOP && state == Stopped}},
        known->text);
}

SkinArea *MovimentatoreQBL30::areaNamed(const SkinValue &value)
{
    if (value.isIn("STOP_COMMAND"_L1))
        return &m_stopButton;
    if (value.isIn("SENSIBLE_AREA"_L1, "STOP_COMMAND"_L1))
        return &m_stopArea;
    if (value.isIn("SENSIBLE_AREA_OPEN"_L1))
        return &m_upArea;
    if (value.isIn("SENSIBLE_AREA_CLOSE"_L1))
        return &m_downArea;
    return nullptr;
}

bool MovimentatoreQBL30::SetProp(const SkinValue &value)
{
    // Null means that the value belongs to none of the areas, so the base class gets it.
    SkinArea *area = areaNamed(value);
    if (!area)
        return Actuator::SetProp(value);

    // The picture's name shares the section with the button's area and must be taken out before
    // the area sees it.
    if (area == &m_stopButton && SkinType(value.type) == SkinType::Text && value.is("PICTURE"_L1)) {
        m_stopBaseName = value.text;
        return true;
    }
    return area->SetProp(value);
}

DocumentRows MovimentatoreQBL30::documentRows()
{
    // A row pairs a name in the document with a property or, for Form::Constant, with the text
    // itself. The names are strings, so the compiler doesn't notice a renamed property.
    static constexpr DocumentRow rows[] = {
        {"tipo", "Movimentatore", Form::Constant},
        {"index", "Index", Form::Number},
        {"Configuratore_A", "Configuratore_A", Form::Number},
        {"Configuratore_G1", "Configuratore_G1", Form::Number},
        {"Configuratore_G2", "Configuratore_G2", Form::Number},
        {"Configuratore_G3", "Configuratore_G3", Form::Number},
        {"gruppi", "Gruppi", Form::Text},
        {"Configuratore_M", "Configuratore_M", Form::Number},
        {"Configuratore_PL", "Configuratore_PL", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"allarmsu", "AllarmSU", Form::Flag},
        {"allarmgiu", "AllarmGIU", Form::Flag},
        {"allarmguasto", "AllarmGUASTO", Form::Flag},
        {"allarmstop", "AllarmSTOP", Form::Flag},
        {"azionabile", "Azionabile", Form::Flag},
        {"width", "Width", Form::Decimal},
        {"monodirezionale", "MonoDirezionale", Form::Flag},
        {"layer", "WhatsThisHelpID", Form::Number},
        {"levelqbl", "LivelloQBL", Form::Number},
        {"addinterfaceqbl", "AddInterFaceQBL", Form::Number},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"picturegiu", "PictureGiu", Form::Picture},
        {"picturesu", "PictureSu", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
        {"picturestop", "PictureStop", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"pictureactstop", "PictureACTStop", Form::Picture},
    };
    return rows;
}

const PropertyRows &MovimentatoreQBL30::propertyRows()
{
    // Built on the first call and shared by all shutters.
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes(623)
            + Rows::List{{624, "PictureGuasto", Edit::Picture{626, 625}},
                {627, "PictureStop", Edit::Picture{626, 625}},
                {628, "PictureSu", Edit::Picture{626, 625}},
                {629, "PictureGiu", Edit::Picture{626, 625}},
                {1230, "PictureUnknow", Edit::Picture{604, 603}},
                {1272, "PictureACTStop", Edit::Picture{626, 625}},
                {630, "TipoIMM", Edit::List{ValueLists::PictureSize}},
                {631, "MaskColor", Edit::Colour()}},
        .configuration =
            Rows::List{{632, "AllarmGUASTO", Edit::YesNo()}, {633, "AllarmSTOP", Edit::YesNo()},
                {634, "AllarmSU", Edit::YesNo()}, {635, "AllarmGIU", Edit::YesNo()},
                {636, "Azionabile", Edit::YesNo()}, {637, "MonoDirezionale", Edit::YesNo{638, 639}}}
            + Rows::level + Rows::gateway + Rows::actuator,
    };
    return rows;
}
