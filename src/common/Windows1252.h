#pragma once

#include <QByteArrayView>
#include <QString>

/// Text in the character set of old files. It differs from Latin-1 in the codes 0x80 to 0x9F.
QString fromWindows1252(QByteArrayView bytes);
/// Writes a character for each byte and gives the end.
QChar *decodeWindows1252(QByteArrayView bytes, QChar *out);
