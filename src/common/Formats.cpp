#include "common/Formats.h"

#include "common/Language.h"
#include "toolkit/Clock.h"

#include <QRegularExpression>
#include <QTimeZone>
#include <QUuid>

#include <cmath>

using namespace Qt::StringLiterals;

QString GetUnitLabel(int code)
{
    // The text of each code, from code 1.
    static constexpr int texts[] = {2181, 2190, 2191, 2194, 2195, 2186, 2187, 2188, 2189, 2190,
        2190, 2193, 2194, 2195, 2196, 2197, 2198, 2199, 2200};
    return code >= 1 && code <= int(std::size(texts)) ? GetLangString(texts[code - 1]) : QString();
}

QString GetCurrencyCode(int number)
{
    static constexpr QLatin1StringView codes[] = {"EUR"_L1, "USD"_L1, "CNY"_L1, "SGD"_L1, "HKD"_L1,
        "AUD"_L1, "AED"_L1, "ZAR"_L1, "IRN"_L1, "RUB"_L1, "MXN"_L1, "COP"_L1, "BRL"_L1, "GBP"_L1,
        "CHF"_L1};
    return number >= 1 && number <= int(std::size(codes)) ? QString(codes[number - 1]) : QString();
}

QString screenNumber(double number, int decimals)
{
    // 1.005 lies a hair below the half that its digits show, so the digits decide.
    const double scale = std::pow(10, decimals);
    const double scaled = QString::number(number * scale, 'g', 15).toDouble();
    QLocale locale;
    locale.setNumberOptions(QLocale::OmitGroupSeparator);
    return locale.toString(std::round(scaled) / scale, 'f', decimals);
}

QString screenTime(const QTime &time, QLocale::FormatType type)
{
    static const QRegularExpression zone(u",?\\s*[(\\[]?\\bt+\\b[)\\]]?"_s);
    QString format = QLocale().timeFormat(type).remove(zone).trimmed();
    // Qt 6.4 doesn't know "B", the parts of the day in Taiwan, and writes 8:04 as 8:4 in Yoruba.
    format.replace(u'B', "AP"_L1);
    if (format == "H:m"_L1)
        format += u'm';
    return QLocale().toString(time, format);
}

QString screenMoment(const QDateTime &moment)
{
    return QLocale().toString(moment.date(), QLocale::ShortFormat) + u' '
        + screenTime(moment.time());
}

QString screenDate(const QDateTime &time, QString pattern)
{
    const QLocale locale;
    const auto separator = [](const QString &format, QStringView known) {
        const auto found =
            std::ranges::find_if(format, [known](QChar c) { return known.contains(c); });
        return found == format.end() ? known.front() : *found;
    };
    pattern.replace(u'/', separator(locale.dateFormat(QLocale::ShortFormat), u"/.-"));
    pattern.replace(u':', separator(locale.timeFormat(QLocale::ShortFormat), u":."));
    return locale.toString(time, pattern);
}

QString inOneLine(QString text)
{
    return text.replace("\r\n"_L1, " "_L1).replace(u'\r', u' ').replace(u'\n', u' ');
}

QString LogTime(const QDateTime &time)
{
    return time.toString(u"dd/MM/yyyy HH:mm:ss"_s);
}

int GetTimeZoneBias()
{
    const QTimeZone zone = QTimeZone::systemTimeZone();
    return zone.isValid() ? zone.standardTimeOffset(Clock::now()) / 3600 : 0;
}

QString NewGUID()
{
    return QUuid::createUuid().toString().toUpper();
}
