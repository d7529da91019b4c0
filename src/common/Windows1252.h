#pragma once

#include <QByteArrayView>
#include <QString>

/// Text in the character set of old files. It differs from Latin-1 in the codes 0x80 to 0x9F.
QString fromWindows1252(QByteArrayView bytes);
