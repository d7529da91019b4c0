#include "objects/sound/SoundDevice.h"

void SoundDevice::forgetState(Loss reason)
{
    if (reason != Loss::Refresh)
        m_isOnline = false;
    LabelledDevice::forgetState(reason);
}

bool SoundDevice::endsWith(const QList<QStringView> &address, std::initializer_list<int> numbers)
{
    const auto isSame = [](QStringView piece, int number) {
        bool isNumber = false;
        return piece.toInt(&isNumber) == number && isNumber;
    };
    const auto count = qsizetype(numbers.size());
    return address.size() >= count
        && std::equal(address.end() - count, address.end(), numbers.begin(), isSame);
}
