#include "common/document/HexText.h"

#include <array>

namespace {
constexpr char digits[] = "0123456789ABCDEF";

constexpr auto values = [] {
    std::array<qint8, 128> result{};
    result.fill(-1);
    for (int i = 0; i < 16; ++i) {
        result[size_t(digits[i])] = qint8(i);
        if (i >= 10)
            result[size_t(digits[i] | 0x20)] = qint8(i);
    }
    return result;
}();

/// Negative when a character is no digit.
int byteAt(const QChar *pair)
{
    const char16_t high = pair[0].unicode();
    const char16_t low = pair[1].unicode();
    return high < 128 && low < 128 ? values[high] * 16 | values[low] : -1;
}
} // namespace

QByteArray UnicodeToHex(QStringView text)
{
    QByteArray result(text.size() * 4, Qt::Uninitialized);
    char *out = result.data();
    for (const QChar c : text) {
        for (const uchar byte : {c.cell(), c.row()}) {
            *out++ = digits[byte >> 4];
            *out++ = digits[byte & 15];
        }
    }
    return result;
}

QString HexToUnicodeStr(QStringView text)
{
    if (text.size() % 4 != 0)
        return text.toString();
    QString result(text.size() / 4, Qt::Uninitialized);
    const QChar *in = text.data();
    for (QChar &c : result) {
        const int low = byteAt(in);
        const int high = byteAt(in + 2);
        if (low < 0 || high < 0)
            return text.toString();
        c = QChar(uchar(low), uchar(high));
        in += 4;
    }
    return result;
}
