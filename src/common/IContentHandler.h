#pragma once

#include "common/Attributes.h"

/// Receives a document from Parser. All views stay valid until the whole document has been read, so
/// a handler can gather elements without copying a text.
class IContentHandler {
public:
    virtual ~IContentHandler() = default;

    virtual void StartDocument() { }
    /// Comes only when the document is complete.
    virtual void EndDocument() { }
    virtual void StartElement(QStringView /*name*/, const Attributes & /*attributes*/) { }
    virtual void EndElement(QStringView /*name*/) { }
    /// A text between two tags, from its first character above the blank.
    virtual void Characters(QStringView /*text*/) { }
    /// The element that ends next holds neither elements nor text.
    virtual void EmptyElement() { }
    virtual void Comment(QStringView /*text*/) { }
    virtual void ProcessingInstruction(QStringView /*target*/, QStringView /*data*/) { }
};
