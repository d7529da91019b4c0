#include "objects/buttons/SliderLook.h"

void SliderLook::setSliderHeight(int twips)
{
    m_twips = twips;
    if (twips > 0)
        m_percent = 0;
}

void SliderLook::setPercSliderHeight(int percent)
{
    m_percent = percent;
    if (percent > 0)
        m_twips = 0;
}

double SliderLook::heightIn(double objectHeight) const
{
    if (m_percent > 0)
        return objectHeight * std::min(m_percent, 100) / 100;
    return m_twips > 0 ? std::min<double>(m_twips, objectHeight) : objectHeight / 2;
}
