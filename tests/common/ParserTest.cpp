/*
 * Hands small documents to a Parser and compares the calls that reach its content handler, joined
 * into one string, with an expected string. expectEvents runs a table of cases with a new parser
 * and recorder for each, so no state passes from one to the next. Two tests leave that table: one
 * checks how long the texts passed to a handler stay readable, the other moves the same markup
 * across a block edge byte by byte.
 */
#include "common/document/Parser.h"

#include <gmock/gmock.h>

#include <QBuffer>
#include <QTemporaryDir>

namespace {
/// Writes down what it receives: "<a x=1>", "text", "()" for an empty element, "</a>".
class Recorder : public IContentHandler
{
public:
    void StartDocument() override { events += "[ "; }
    void EndDocument() override { events += "]"; }
    void StartElement(QStringView name, const Attributes &attributes) override
    {
        events += "<" + name.toString();
        for (const AttributeItem &item : attributes)
            events += " " + item.Name.toString() + "=" + item.Value.toString();
        events += "> ";
        // Cancels from inside a call of the parser, which is how a program would stop it. The
        // pointer is null where a test does not set it, so it must be checked first.
        if (parser && name == u"stop")
            parser->Cancel = true;
    }
    void EndElement(QStringView name) override { events += "</" + name.toString() + "> "; }
    void Characters(QStringView text) override { events += "'" + text.toString() + "' "; }
    void EmptyElement() override { events += "() "; }
    void Comment(QStringView text) override { events += "!" + text.toString() + "! "; }
    void ProcessingInstruction(QStringView target, QStringView data) override
    {
        events += "?" + target.toString() + "|" + data.toString() + "? ";
    }

    QString events;
    Parser *parser = nullptr;
};

struct Case
{
    QByteArray document;
    QString events;
};

// Takes the document by value because QBuffer wants a pointer to an array it may change. The
// result is false if the parser rejects the document.
bool parse(Parser &parser, QByteArray document)
{
    QBuffer buffer(&document);
    return buffer.open(QIODevice::ReadOnly) && parser.Parse(buffer);
}

// The events are compared for failing documents too, so a case also fixes how much was reported
// before the parser gave up.
void expectEvents(const QList<Case> &cases, bool isComplete)
{
    for (const Case &c : cases) {
        Parser parser;
        Recorder recorder;
        parser.ContentHandler = &recorder;
        recorder.parser = &parser;
        EXPECT_EQ(parse(parser, c.document), isComplete) << c.document.constData();
        EXPECT_EQ(recorder.events, c.events) << c.document.constData();
    }
}
} // namespace

TEST(ParserTest, ReportsDocumentsInOrder)
{
    // The first case drops blanks before a text but keeps those after it, treats an element with
    // only blanks as empty and gives z an empty value. In the second, the text around a comment, a
    // CDATA section and an instruction arrives as one piece after their events. In the third,
    // &amp;lt; is decoded once, to &lt;, and unknown or invalid references stay as written.
    expectEvents(
        {
            {"<?xml version=\"1.0\"?>\r\n<!DOCTYPE a [<!ENTITY x \"y\">]>\r\n"
             "<a>\r\n<b x='1' y = \"2 > 1\" z>\r\n  text \r\n</b>\r\n<c/><d> </d></a>\r\n",
                "[ <a> <b x=1 y=2 > 1 z=> 'text \r\n' </b> <c> () </c> <d> () </d> </a> ]"},
            {"<a>one<!-- c --> two<![CDATA[ <b>&amp;]]><?php echo 1 ?></a>",
                "[ <a> ! c ! ?php|echo 1? 'one two <b>&amp;' </a> ]"},
            {"<a q='&quot;&#65;'>&lt;&amp;lt;&#x20AC;&apos; &x; & &;&#0;</a>",
                "[ <a q=\"A> '<&lt;€' &x; & &;&#0;' </a> ]"},
        },
        true);
}

TEST(ParserTest, ForgivesWhatOldDocumentsBreak)
{
    // </B> closes <b>, </a> also closes the open <c>, and </x> is ignored because no x is open. A
    // quote inside a value belongs to it: nome="x"y" id="2" gives x"y and then 2.
    expectEvents(
        {
            {"<a><b>1 < 2</B><c>x</a>", "[ <a> <b> '1 < 2' </b> <c> 'x' </c> </a> ]"},
            {"<a/>" + QByteArray("\r\n").repeated(50), "[ <a> () </a> ]"},
            {"<a></x><b>1</b></a>", "[ <a> <b> '1' </b> </a> ]"},
            {"<r><layer id=\"1\" nome=\"The \"big\" <hall> & more\"><e>1</e></layer>"
             "<layer nome=\"x\"y\" id=\"2\"></layer><layer nome=\"\" id=\"3\"/></r>",
                "[ <r> <layer id=1 nome=The \"big\" <hall> & more> <e> '1' </e> </layer> "
                "<layer nome=x\"y id=2> () </layer> <layer nome= id=3> () </layer> </r> ]"},
        },
        true);
}

TEST(ParserTest, BrokenAndCancelledDocumentsFail)
{
    // None of these reaches the "]" of EndDocument. The stop element shows that nothing more is
    // reported once Cancel is set, not even its own end. Of 300 nested elements 256 are reported,
    // and the text of 20,000,000 bytes fails without being reported.
    expectEvents(
        {
            {"", "[ "},
            {"no document", "[ "},
            {"<a><b>1</b>", "[ <a> <b> '1' </b> "},
            {"<a><b>1</b></a", "[ <a> <b> '1' </b> "},
            {"<a><b x=\"1</b></a>", "[ <a> "},
            {"<a><!-- </a>", "[ <a> "},
            {"<a><![CDATA[ </a>", "[ <a> "},
            {"<a></a><b></b>", "[ <a> () </a> "},
            {"<a><stop/><b/></a>", "[ <a> <stop> "},
            {"<a>" + QByteArray(20'000'000, 'x') + "</a>", "[ <a> "},
            {QByteArray("<a>").repeated(300), "[ " + QString("<a> ").repeated(256)},
        },
        false);
}

TEST(ParserTest, ReadsTheCharacterSetsOfFiles)
{
    // The byte 0x80 is the euro sign in Windows-1252 but a control character in ISO-8859-1, so a
    // file that declares the latter is still read as the former. UTF-8 is recognised by its
    // declaration or by the byte order mark.
    const QString euro = "[ <a> '€é' </a> ]";
    expectEvents({{"<a>\x80\xE9</a>", euro},
                     {"<?xml version=\"1.0\" encoding=\"ISO-8859-1\" ?><a>\x80\xE9</a>", euro},
                     {"<?xml version=\"1.0\" encoding=\"UTF-8\"?><a>€é</a>", euro},
                     {"\xEF\xBB\xBF<a>€é</a>", euro}},
        true);

    const QTemporaryDir folder;
    QFile file(folder.filePath("project.xml"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("<a>1</a>");
    // Closing writes out what QFile still buffers; ParseFile opens the file again by its name.
    file.close();
    Recorder recorder;
    EXPECT_TRUE(Parser().ParseFile(file.fileName(), &recorder));
    EXPECT_EQ(recorder.events, "[ <a> '1' </a> ]");
    EXPECT_FALSE(Parser().ParseFile(folder.filePath("missing.xml"), &recorder));
}

TEST(ParserTest, LargeDocumentsKeepTheTextsOfAnObjectUntilItEnds)
{
    /// Compares each object's texts only when the object has ended.
    class Gatherer : public IContentHandler
    {
    public:
        void StartElement(QStringView, const Attributes &attributes) override
        {
            if (const AttributeItem *item = attributes.Item(u"name"))
                texts.append(item->Value);
        }
        // Keeps the view and not a copy, so the characters must stay where they are until
        // EndElement has compared them.
        void Characters(QStringView text) override { texts.append(text); }
        void EndElement(QStringView name) override
        {
            if (name != u"element")
                return;
            // The view in the expected list needs a string that outlives this line. The increment
            // comes first, so object 0 expects one x, matching the (i + 1) in the document.
            const QString number = QString::number(objects++);
            EXPECT_EQ(texts, QList<QStringView>({u"<é", number, QString(objects % 9'000, u'x')}));
            texts.clear();
        }
        QList<QStringView> texts;
        int objects = 0;
    } gatherer;

    QByteArray document = "<?xml version='1.0' encoding='utf-8'?><root><layer>";
    constexpr int count = 2'000;
    for (int i = 0; i < count; ++i)
        document += "<element name='&lt;é'><a>" + QByteArray::number(i) + "</a><!-- > --><b>"
            + QByteArray((i + 1) % 9'000, 'x') + "</b></element>\n";
    document += "</layer><big>" + QByteArray(1'000'000, 'y') + "</big></root>";

    Parser parser;
    parser.ContentHandler = &gatherer;
    EXPECT_TRUE(parse(parser, document));
    EXPECT_EQ(gatherer.objects, count);
    // The view is read after parsing, while the parser still exists. It is the first entry because
    // the last element cleared the list and the line breaks between elements were not reported as
    // texts.
    EXPECT_EQ(gatherer.texts.value(0).size(), 1'000'000);
}

TEST(ParserTest, EveryPlaceMayBeWhereABlockEnds)
{
    // Collects the places where a decision needs more than one byte: quotes within a value, false
    // ends of a comment and of a CDATA section, references and a question mark inside an
    // instruction.
    const QByteArray piece =
        "<layer id=\"1\" nome=\"A \"b\" <c> &amp; d\" cls = 'x'><e>1 &lt; 2<!-- > -> -- -->&amp;3"
        "<![CDATA[ <]] ]>x]]> 4</e><f a=\"&quot;\"/><?php a?b ?><g z></G>tail</layer>";
    // Blanks before the first element are not reported, so they shift the piece without changing
    // the events.
    const auto events = [&](qsizetype blanks) {
        Parser parser;
        Recorder recorder;
        parser.ContentHandler = &recorder;
        EXPECT_TRUE(parse(parser, "<r>" + QByteArray(blanks, ' ') + piece + "<h>5</h></r>"));
        return recorder.events;
    };
    const QString expected = events(0);
    constexpr qsizetype block = 128 * 1024;
    // With at = 0, the 3 bytes of <r> and 131,069 blanks put the piece exactly at offset 131,072.
    // Each step moves it one byte back, so that this offset falls after the first at bytes of the
    // piece; the extra 20 steps carry it past the end of the document.
    for (qsizetype at = 0; at <= piece.size() + 20; ++at)
        ASSERT_EQ(events(block - 3 - at), expected)
            << piece.first(std::min(at, piece.size())).constData();
}
