#include "toolkit/Numbers.h"

#include <QVarLengthArray>

#include <charconv>
#include <cmath>
#include <limits>

namespace {

using Characters = QVarLengthArray<char, 64>;

/// A text as plain characters; what is none becomes a character that ends every number.
Characters characters(QStringView text, bool withBlanks)
{
    Characters result;
    for (const QChar c : text) {
        if (withBlanks || !(c == u' ' || c == u'\t' || c == u'\r' || c == u'\n'))
            result.append(c.unicode() < 0x80 ? char(c.unicode()) : '\x7f');
    }
    return result;
}

struct Number
{
    double value = 0;
    const char *end = nullptr; ///< Behind the number; the start of the text when there is none.
};

Number parse(const char *begin, const char *end)
{
    if (end - begin > 2 && begin[0] == '&' && (begin[1] == 'H' || begin[1] == 'h')) {
        quint64 value = 0;
        const auto [rest, error] = std::from_chars(begin + 2, end, value, 16);
        return error == std::errc() ? Number{double(value), rest} : Number{0, begin};
    }
    const char *digits = begin != end && (*begin == '+' || *begin == '-') ? begin + 1 : begin;
    // Anything else that the library would read is a word such as "infinity", or a second sign.
    if (digits == end || !((*digits >= '0' && *digits <= '9') || *digits == '.'))
        return {0, begin};
    double value = 0;
    const auto [rest, error] = std::from_chars(digits, end, value);
    if (error != std::errc())
        return {0, begin};
    return {*begin == '-' ? -value : value, rest};
}

}

double LeadingNumber(QStringView text)
{
    const Characters plain = characters(text, false);
    return parse(plain.cbegin(), plain.cend()).value;
}

std::optional<double> wholeNumber(QStringView text)
{
    const Characters plain = characters(text.trimmed(), true);
    const Number number = parse(plain.cbegin(), plain.cend());
    if (plain.isEmpty() || number.end != plain.cend())
        return {};
    return number.value;
}

bool IsNumeric(QStringView text)
{
    return wholeNumber(text).has_value();
}

std::optional<int> RoundEven(double number)
{
    const double rounded = std::nearbyint(number);
    if (!(rounded >= std::numeric_limits<int>::min() && rounded <= std::numeric_limits<int>::max()))
        return {};
    return int(rounded);
}

int LeadingInt(QStringView text)
{
    return RoundEven(LeadingNumber(text)).value_or(0);
}

QString NumText(double number)
{
    return number == 0 ? QString(u'0') : QString::number(number, 'G', 15);
}
