#include "common/Windows1252.h"

QChar *decodeWindows1252(QByteArrayView bytes, QChar *out)
{
    static constexpr char16_t special[] =
        u"€\u0081‚ƒ„…†‡ˆ‰Š‹Œ\u008DŽ\u008F\u0090‘’“”•–—˜™š›œ\u009DžŸ";
    for (const char byte : bytes) {
        const auto code = uchar(byte);
        *out++ = code >= 0x80 && code < 0xA0 ? special[code - 0x80] : char16_t(code);
    }
    return out;
}

QString fromWindows1252(QByteArrayView bytes)
{
    QString text(bytes.size(), Qt::Uninitialized);
    decodeWindows1252(bytes, text.data());
    return text;
}
