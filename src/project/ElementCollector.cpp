/*
 * Builds a tree of elements from paired calls of start and end, with m_open as the path from the
 * outermost element to the current one.
 */
#include "project/ElementCollector.h"

void ElementCollector::start(QStringView name, const Attributes &attributes)
{
    // New children may move their closed siblings in memory, but m_open holds no pointers to
    // those.
    DocumentElement &element = isOpen() ? m_open.back()->children.emplace_back() : m_element;
    element.name = name;
    element.text = {};
    element.attributes.assign(attributes.begin(), attributes.end());
    element.children.clear();
    element.hasHexTexts = hasHexTexts;
    m_open.push_back(&element);
}

DocumentElement *ElementCollector::end()
{
    m_open.pop_back();
    return isOpen() ? nullptr : &m_element;
}
