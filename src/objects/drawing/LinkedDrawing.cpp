#include "objects/drawing/LinkedDrawing.h"

void LinkedDrawing::setLinkSheet(int number)
{
    m_linkSheet = number;
    if (number == 0 && LinkType == OneSheet)
        LinkType = None;
    emit edited();
}
