#include "common/Addresses.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

bool isAddress(const QString &text)
{
    static const QRegularExpression fourNumbers(u"^\\d{1,3}(\\.\\d{1,3}){3}$"_s);
    return fourNumbers.match(text).hasMatch();
}

QString withoutZeros(QString text)
{
    static const QRegularExpression address(
        uR"(^(?:\w+://)?(?:[^/?#@]*@)?\K\d+(?:\.\d+){3}(?![\w.]))"_s);
    static const QRegularExpression zeros(u"\\b0+(?=\\d)"_s);
    const QRegularExpressionMatch found = address.match(text);
    if (found.hasMatch())
        text.replace(found.capturedStart(), found.capturedLength(), found.captured().remove(zeros));
    return text;
}

QString typedAddress(const QString &text)
{
    return withoutZeros(text.trimmed().replace(u',', u'.'));
}

QString BuildAddrAPL(int A, int PL)
{
    // Both numbers have one digit or both have two; area 10 always stands with two.
    const bool isShort = PL <= 9;
    const QString point = QString::number(PL);
    if (A == 10)
        return (isShort ? "100"_L1 : "10"_L1) + point;
    return (isShort ? ""_L1 : "0"_L1) + QString::number(A) + point;
}

std::optional<std::pair<int, int>> ReadAddrAPL(QStringView address)
{
    const qsizetype half = address.size() / 2;
    bool isArea = false;
    bool isPoint = false;
    const int A = address.first(half).toInt(&isArea);
    const int PL = address.sliced(half).toInt(&isPoint);
    if (!isArea || !isPoint || (address.size() != 2 && address.size() != 4) || A > 10 || PL > 15)
        return {};
    return std::pair(A, PL);
}

int JoinDigits(std::initializer_list<int> configurators)
{
    QString digits;
    for (const int configurator : configurators)
        digits += QString::number(configurator);
    bool isNumber = false;
    const int number = digits.toInt(&isNumber);
    return isNumber ? number : -1;
}
