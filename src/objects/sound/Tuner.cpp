#include "objects/sound/Tuner.h"

#include "common/Language.h"
#include "toolkit/Numbers.h"

void Tuner::tune(QStringView band, int firstBand, double frequency)
{
    bool isNumber = false;
    const int number = band.toInt(&isNumber);
    const auto hundredths = RoundEven(frequency);
    if (!isNumber || number < firstBand || number >= firstBand + 4 || !hundredths)
        return;
    this->band = number;
    this->frequency = *hundredths;
}

void Tuner::seek(bool up)
{
    text = GetLangString(up ? 1584 : 1585);
    isSeeking = true;
}

void Tuner::endSearch()
{
    if (std::exchange(isSeeking, false))
        text.clear();
}

void Tuner::step(bool up, bool wraps)
{
    constexpr int lowest = 8750;
    constexpr int highest = 10800;
    frequency += up ? 5 : -5;
    if (frequency > highest)
        frequency = wraps ? lowest : highest;
    else if (frequency < lowest)
        frequency = wraps ? highest : lowest;
}
