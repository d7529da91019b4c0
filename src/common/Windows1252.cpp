#include "common/Windows1252.h"

QString fromWindows1252(QByteArrayView bytes)
{
    static constexpr char16_t special[] =
        u"€\u0081‚ƒ„…†‡ˆ‰Š‹Œ\u008DŽ\u008F\u0090‘’“”•–—˜™š›œ\u009DžŸ";
    QString text = QString::fromLatin1(bytes);
    for (QChar &c : text) {
        const unsigned place = c.unicode() - 0x80u;
        if (place < 32)
            c = special[place];
    }
    return text;
}
