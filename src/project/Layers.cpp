#include "project/Layers.h"

void Layers::setVisible(int layer, bool visible)
{
    if (!isLayer(layer) || m_visible[layer] == visible)
        return;
    m_visible[layer] = visible;
    emit edited();
}
