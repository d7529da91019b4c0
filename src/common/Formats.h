#pragma once

#include <QDateTime>
#include <QLocale>
#include <QString>

// Units, currencies, dates and other short texts that many places write alike.

/// The unit of a meter by its code; empty for an unknown one.
QString GetUnitLabel(int code);
/// "EUR" for 1; empty for an unknown number.
QString GetCurrencyCode(int number);

/// A number for the screen, with the user's decimal separator; halves are rounded away from zero.
QString screenNumber(double number, int decimals);

/// A time as the user's country writes it, without the zone of the long format.
QString screenTime(const QTime &time, QLocale::FormatType type = QLocale::ShortFormat);
/// A date and its time, both in the country's short format.
QString screenMoment(const QDateTime &moment);
/// A pattern such as "dd/MM/yy HH:mm" with the separators of the user's country.
QString screenDate(const QDateTime &time, QString pattern);

/// The text with a blank in place of each line break.
QString inOneLine(QString text);

/// "dd/mm/yyyy hh:mm:ss", as every log line begins.
QString LogTime(const QDateTime &time);
/// Whole hours from UTC to standard time, east positive, without daylight saving.
int GetTimeZoneBias();

/// A new identity: "{", upper-case hexadecimal digits 8-4-4-4-12, "}".
QString NewGUID();
