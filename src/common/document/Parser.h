#pragma once

#include "common/document/IContentHandler.h"
#include "common/document/TextBlocks.h"

#include <array>

/// Reads the XML of project documents, fast, and forgiving where old documents break the rules:
/// they hold unescaped texts and sheet names, and tags that end in other letter cases or not at
/// all.
class Parser
{
public:
    IContentHandler *ContentHandler = nullptr;
    /// Set by a handler: nothing more is reported, and the read fails.
    bool Cancel = false;

    /// Reports the document to the handler, which stays the ContentHandler. False when the file
    /// can't be read or its root element isn't there from start to end.
    bool ParseFile(const QString &path, IContentHandler *handler = nullptr);
    bool Parse(QIODevice &document);

private:
    bool readMore();
    bool readNext();
    bool readText();
    bool readSpecial();
    bool readInstruction();
    bool skipDocumentType();
    bool readStartTag();
    bool readAttribute(bool isSheet);
    void decodeAttributes();
    bool readEndTag();

    std::optional<QStringView> take(QStringView open, QStringView close);
    QStringView takeName();
    void appendText(char16_t *begin, char16_t *end);
    void reportText();
    void endElement();
    template<typename... Parameters, typename... Arguments>
    void report(void (IContentHandler::*event)(Parameters...), const Arguments &...arguments);

    std::optional<TextBlocks> m_blocks;
    // The block at hand. Entities are decoded in place, since no text grows by it.
    char16_t *m_position = nullptr;
    char16_t *m_end = nullptr;
    char16_t *m_textBegin = nullptr;
    char16_t *m_textEnd = nullptr;
    Attributes m_attributes;
    std::array<QString, 256> m_open; ///< Names of open elements; documents go seven deep.
    int m_depth = 0;
    bool m_isLastBlock = false;
    bool m_isBroken = false;
    bool m_isEmptyElement = false;
    bool m_hasRoot = false;
};
