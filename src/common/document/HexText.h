#pragma once

#include <QString>

// Texts of project documents as hexadecimal digits, so that any character fits into a file of
// 8 bits: four digits for each 16-bit unit, the low byte first.

QByteArray UnicodeToHex(QStringView text);

/// A text that is no such digits comes back unchanged.
QString HexToUnicodeStr(QStringView digits);
