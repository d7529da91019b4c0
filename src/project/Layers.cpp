/*
 * Applies a choice to what is seen and, for the installer, to what is stored; unknown layers are
 * ignored.
 */
#include "project/Layers.h"

void Layers::setVisible(int layer, bool visible)
{
    if (!isLayer(layer))
        return;
    m_seen[layer] = visible;
    // The stored value may stay the same while an operator's choice is undone, so chosen is
    // emitted regardless.
    if (std::exchange(m_stored[layer], visible) != visible)
        emit edited();
    emit chosen();
}

void Layers::setVisibleToOperator(int layer, bool visible)
{
    if (!isLayer(layer))
        return;
    m_seen[layer] = visible;
    emit chosen();
}
