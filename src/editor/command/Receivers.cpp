/*
 * Translates between what is chosen about a receiver and the address text in a frame. choices()
 * says what each field offers, where() writes the chosen values as text, and readWhere() splits
 * such a text and has readAddress() turn its first part back into values. What one direction
 * writes the other must recognize, so address() and readAddress() have to change together, as do
 * the suffixes in where() and readWhere().
 */
#include "editor/command/Receivers.h"

#include "common/Addresses.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;
using enum CommandForm::Field;

namespace Receivers {
namespace {

const Choices general = {General, General, 1392};
const Choices room = {Room, Room, 1393};
const Choices group = {Group, Group, 1394};
const Choices point = {Point, Point, 1395};

// For the first receivers the value says which sort of address follows, and a Number may complete
// it. From Video on it is itself the number of the device: 4000 to 4095 go into the address as
// they are, with captions that count from 0.
ChoiceList whom(CommandForm::Receiver receiver)
{
    switch (receiver) {
    case CommandForm::Nobody:
        return {};
    case CommandForm::Bus:
        return {{general, room, group, point}, Point};
    case CommandForm::Point:
        return {point};
    case CommandForm::Amplifier:
        return {{general, room, point}, Point};
    case CommandForm::Plus:
        return {general, point};
    case CommandForm::Video:
        return {{4000, 4095, 1554, Choices::TwoDigits, 0}};
    case CommandForm::Load:
        return {{1, 8, 1563, Choices::TwoDigits, 1}};
    case CommandForm::Zone:
        return {{0, 0, 1560}, {1, 99, 1561, Choices::TwoDigits, 1}};
    case CommandForm::Central:
        return {{1, 99, 2285, Choices::TwoDigits, 1}};
    case CommandForm::Source:
        return {{1, 9, 1427, Choices::Numbered, 1}};
    case CommandForm::AirConditioner:
        return {{1, 99, 1561, Choices::TwoDigits, 1}};
    }
    return {};
}

// Gives 1 to 9, 11 to 19 and so on up to 91 to 99.
const ChoiceList &loudspeakers()
{
    static const ChoiceList list = [] {
        ChoiceList all;
        for (int room = 0; room < 10; ++room) // The numbers between them call a whole room.
            all.append({room * 10 + 1, room * 10 + 9, 1424, Choices::TwoDigits, room * 10 + 1});
        return all;
    }();
    return list;
}

ChoiceList numbers(CommandForm::Receiver receiver, int whom)
{
    if (receiver == CommandForm::AirConditioner)
        return {{1, 15, 2388, Choices::TwoDigits, 1}};
    const bool isAmplifier = receiver == CommandForm::Amplifier;
    const bool isBus = receiver == CommandForm::Bus || receiver == CommandForm::Point;
    if (!isBus && !isAmplifier && receiver != CommandForm::Plus)
        return {};
    switch (whom) {
    case Room:
        if (isAmplifier)
            return {{0, 9, 1410, Choices::Numbered, 0}};
        // The tenth room has the code 100, not 10, because readAddress() takes 100 for a room but
        // passes 10 on to be read as a point.
        return {{0, 9, 1410, Choices::Numbered, 0}, {100, 100, 1410, Choices::Numbered, 10}};
    case Group:
        return {{1, 255, 1411, Choices::Numbered, 1}};
    case Point:
        if (isAmplifier)
            return loudspeakers();
        // A point of the bus packs two parts into one number, the first times 16 plus the second.
        // The last one, 175, is 10 * 16 + 15.
        return isBus ? ChoiceList{{1, 175, 1412, Choices::Points}}
                     : ChoiceList{{1, 255, 0, Choices::Numbered, 1}};
    default:
        return {};
    }
}

ChoiceList levels(CommandForm::Receiver receiver)
{
    if (receiver == CommandForm::Video)
        return {{{PublicRiser, PublicRiser, 1555}, {PrivateVideoRiser, PrivateVideoRiser, 1556}},
            PrivateVideoRiser};
    if (receiver == CommandForm::Bus || receiver == CommandForm::Point)
        return {{PrivateRiser, LocalBus, 1544}};
    return {};
}

/// The address without level and interface.
QString address(CommandForm::Receiver receiver, int whom, int number)
{
    if (receiver == CommandForm::Video)
        return QString::number(whom);
    // A 1 goes in front of the number: 5 becomes 15, 255 becomes 1255, and General becomes 10.
    if (receiver == CommandForm::Plus)
        return u'1' + QString::number(whom == General ? 0 : number);
    const bool isAmplifier = receiver == CommandForm::Amplifier;
    switch (whom) {
    case Room:
        // Room 0 is written 00, since a single 0 addresses everyone.
        return isAmplifier ? u"#%1"_s.arg(number) : number == 0 ? u"00"_s : QString::number(number);
    case Group:
        return u"#%1"_s.arg(number);
    case Point:
        return isAmplifier ? u"%1"_s.arg(number, 2, 10, '0'_L1)
                           : BuildAddrAPL(number / 16, number % 16);
    default:
        return u"0"_s;
    }
}

bool readAddress(CommandForm::Receiver receiver, const QString &text, CommandForm::Values &values)
{
    // Always true, so that a branch can store its result and return in one step. General gets no
    // Number.
    const auto found = [&values](int whom, int number) {
        values[Whom] = whom;
        if (whom != General)
            values[Number] = number;
        return true;
    };
    const int number = text.toInt();
    // The same #3 is room 3 for an amplifier and group 3 for the others, just as address() writes
    // them.
    if (text.startsWith(u'#'))
        return found(receiver == CommandForm::Amplifier ? Room : Group, text.mid(1).toInt());
    if (receiver == CommandForm::Amplifier)
        return found(number == 0 ? General : Point, number);
    // After the leading 1 no zero may follow, except in 10 itself: 15 is device 5, but 105 is
    // refused because address() never writes it.
    if (receiver == CommandForm::Plus) {
        const bool isNumber =
            text.size() > 1 && text[0] == u'1' && (text[1] != u'0' || text == u"10");
        return isNumber && found(text == u"10" ? General : Point, text.mid(1).toInt());
    }
    // Compared as text, because 0 and 00 are the same number but mean everyone and room 0.
    if (text == u"0")
        return found(General, 0);
    if (text.size() == 1 || text == u"00" || text == u"100")
        return found(Room, number);
    const auto address = ReadAddrAPL(text);
    return address && found(Point, address->first * 16 + address->second);
}

} // namespace

ChoiceList choices(
    CommandForm::Receiver receiver, CommandForm::Field field, const CommandForm::Values &values)
{
    switch (field) {
    case Whom:
        return whom(receiver);
    case Number:
        return numbers(receiver, values.value(Whom));
    case Level:
        return levels(receiver);
    case Interface:
        // The receiver is asked as well, so that a LocalBus left in the values doesn't bring up an
        // Interface for a receiver without that level.
        if (values.value(Level) == LocalBus && levels(receiver).find(LocalBus))
            return {{1, 15, 1546, Choices::TwoDigits, 1}};
        return {};
    default:
        return {};
    }
}

QString where(CommandForm::Receiver receiver, const CommandForm::Values &values)
{
    const QString text = address(receiver, values.value(Whom), values.value(Number));
    switch (values.value(Level)) {
    case PublicRiser:
        return text + "#2"_L1;
    case LocalBus:
        return text + u"#%1#%2"_s.arg(LocalBus).arg(values.value(Interface), 2, 10, '0'_L1);
    default:
        return text;
    }
}

// The values are changed even when the result is false, so a caller has to discard them then.
bool readWhere(CommandForm::Receiver receiver, const QString &text, CommandForm::Values &values)
{
    // The first part keeps a leading # of its own, as in #5, apart from those that separate level
    // and interface. At most nine digits fit into an int.
    static const QRegularExpression parts(
        u"^(#?[0-9]{1,9})(?:#([0-9]{1,9}))?(?:#([0-9]{1,9}))?$"_s);
    const QRegularExpressionMatch match = parts.match(text);
    const QString address = match.captured(1);
    const bool hasLevel = match.hasCaptured(2);
    const bool hasInterface = match.hasCaptured(3);
    // An earlier Number or Interface must not outlive a text that has none, such as the address of
    // everyone.
    values.remove(Number);
    values.remove(Interface);
    if (receiver == CommandForm::Video) {
        values[Level] = hasLevel ? PublicRiser : PrivateVideoRiser;
        values[Whom] = address.toInt();
        return match.hasMatch() && !hasInterface;
    }
    if (receiver == CommandForm::Bus || receiver == CommandForm::Point) {
        if (hasLevel && match.captured(2).toInt() != LocalBus)
            return false; // The private riser is never written.
        values[Level] = hasLevel ? LocalBus : PrivateRiser;
        if (hasInterface)
            values[Interface] = match.captured(3).toInt();
    } else if (hasLevel) {
        return false;
    }
    // Level and interface come together or not at all: a local bus without its interface is
    // refused.
    return hasLevel == hasInterface && readAddress(receiver, address, values);
}

} // namespace Receivers
