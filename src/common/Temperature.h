#pragma once

#include <QString>

// Temperatures as frames carry them: a sign, where "1" alone is negative, and tenths of a degree
// Celsius. "0215" is 21.5, "1050" is -5.

double TemperatureValue(QStringView field);
/// Four characters, for temperatures between -99.9 and 99.9.
QString TemperatureField(double celsius);

// For the screen, with the user's decimal separator: "21.5" and "21.5°C".

QString TemperatureNumber(double celsius);
QString TemperatureText(double celsius);
