#pragma once

#include "common/document/Attributes.h"

/// Receives a document from Parser. What an element three deep and its children report stays valid
/// until that element has ended: an object of a sheet can be gathered without copying a text. Other
/// views last as long as their event.
class IContentHandler
{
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
