#pragma once

#include <QString>

#include <optional>

// Numbers as files, skins and frames write them: always with a point, whatever the user's settings.

/// The number at the start of a text, 0 when there is none. Blanks count nowhere, a comma ends the
/// number, "&H1F" is hexadecimal.
double LeadingNumber(QStringView text);

/// The number that the whole text is, blanks around it aside.
std::optional<double> wholeNumber(QStringView text);
bool IsNumeric(QStringView text);

/// The nearest whole number, halves to the even one; nothing outside the range of an int.
std::optional<int> RoundEven(double number);

/// The number at the start of a text as the nearest whole one; 0 when there is none or no int holds
/// it.
int LeadingInt(QStringView text);

/// The number for a file: a point, no zeros at the end.
QString NumText(double number);
