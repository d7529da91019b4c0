#pragma once

#include "common/document/DocumentElement.h"

/// Gathers an element of a document with all that it holds, from what the parser reports. It must
/// lie three deep, so that its texts stay valid until its end.
class ElementCollector
{
public:
    bool hasHexTexts = true; ///< Of the elements that begin now.

    /// An element has begun and not ended.
    bool isOpen() const { return !m_open.empty(); }
    void start(QStringView name, const Attributes &attributes);
    void characters(QStringView text) { m_open.back()->text = text.trimmed(); }
    /// The whole element when it is the outermost that ends, else null.
    DocumentElement *end();

private:
    DocumentElement m_element;
    std::vector<DocumentElement *> m_open;
};
