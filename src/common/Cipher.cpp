#include "common/Cipher.h"

#include <QtEndian>

namespace {

constexpr int CheckSize = 2;

QByteArray checkValue(QByteArrayView bytes)
{
    QByteArray check(CheckSize, Qt::Uninitialized);
    qToBigEndian(qChecksum(bytes, Qt::ChecksumIso3309), check.data());
    return check;
}

QByteArray mixed(QByteArray bytes, const QByteArray &key)
{
    for (qsizetype i = 0; i < bytes.size(); ++i)
        bytes[i] = char(bytes.at(i) ^ key.at(i % key.size()));
    return bytes;
}

std::optional<QString> decipher(const QString &text, const QByteArray &key)
{
    const QByteArray digits = text.toLatin1();
    const QByteArray enciphered = QByteArray::fromHex(digits);
    // fromHex passes over what is no digit, so the way back shows whether the text had any such.
    if (enciphered.size() < CheckSize || enciphered.toHex() != digits.toLower())
        return {};
    const QByteArray bytes = mixed(enciphered, key);
    const QByteArray plain = bytes.chopped(CheckSize);
    return bytes.endsWith(checkValue(plain)) ? std::optional(QString::fromUtf8(plain))
                                             : std::nullopt;
}

} // namespace

std::optional<QString> CifraStringa(const QString &text, const QString &key, const QString &mode)
{
    if (key.isEmpty() || (mode != u"E" && mode != u"D"))
        return {};
    if (text.isEmpty())
        return QString();
    if (mode == u"D")
        return decipher(text, key.toUtf8());
    const QByteArray plain = text.toUtf8();
    return QString::fromLatin1(mixed(plain + checkValue(plain), key.toUtf8()).toHex().toUpper());
}

QString VnCrypt(const QString &text, const QString &key)
{
    QString digits = text;
    digits.removeIf([](QChar c) { return c.isSpace(); });
    return CifraStringa(digits, key, QStringLiteral("D")).value_or(QString());
}
