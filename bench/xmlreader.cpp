/*
 * Times two ways of reading the same XML document from memory: Parser, which calls a content
 * handler, and QXmlStreamReader, which is asked for token after token. Both add up the lengths of
 * names and text, and DoNotOptimize keeps the compiler from dropping that sum. A document that
 * cannot be read to its end is reported as an error instead of a time.
 */
#include "common/document/Parser.h"

#include <QBuffer>
#include <QXmlStreamReader>
#include <benchmark/benchmark.h>

namespace {
/// 50 MB of actuators as a project document holds them.
const QByteArray &document()
{
    // Built at the first call and kept, so later calls only return the reference.
    static const QByteArray text = [] {
        // The entity in pictureon, the empty pictureoff and the line breaks between elements are
        // part of the work for both readers.
        const QByteArray object =
            "<element>\r\n<tipo>Attuatore</tipo>\r\n<index>12</index>\r\n"
            "<Configuratore_A>1</Configuratore_A>\r\n<Configuratore_G1>0</Configuratore_G1>\r\n"
            "<gruppi>1;2;3</gruppi>\r\n<Configuratore_PL>7</Configuratore_PL>\r\n"
            "<MaskColor>16777215</MaskColor>\r\n"
            "<tagstring>4C00690067006800740020006B00690074006300680065006E00</tagstring>\r\n"
            "<ServerIp>192.168.1.35</ServerIp>\r\n<pwdvelk>12345</pwdvelk>\r\n"
            "<height>480</height>\r\n<left>1440</left>\r\n<top>3210</top>\r\n"
            "<visible>1</visible>\r\n<allarmon>0</allarmon>\r\n<azionabile>1</azionabile>\r\n"
            "<width>480</width>\r\n<layer>1</layer>\r\n<levelqbl>4</levelqbl>\r\n"
            "<invisibleruntime>0</invisibleruntime>\r\n<pictureon>lamp &amp; on.png</pictureon>\r\n"
            "<pictureoff></pictureoff>\r\n</element>\r\n";
        // Whole copies only, so the objects together stay at or just below 50,000,000 bytes: one
        // of 800 bytes would be repeated 62,500 times.
        return "<?xml version=\"1.0\" encoding=\"ISO-8859-1\" ?>\r\n<root>\r\n<layer id=\"1\" "
               "nome=\"A\">"
            + object.repeated(50'000'000 / object.size()) + "</layer>\r\n</root>\r\n";
    }();
    return text;
}

struct Counter : IContentHandler
{
    void StartElement(QStringView name, const Attributes &) override { length += name.size(); }
    void Characters(QStringView text) override { length += text.size(); }
    qsizetype length = 0;
};

void xmlParser(benchmark::State &state)
{
    // Builds the document before the clock runs.
    document();
    for (auto _ : state) {
        Counter counter;
        Parser parser;
        parser.ContentHandler = &counter;
        QBuffer buffer;
        // Must come before open, as QBuffer takes no new data while it is open. The bytes are
        // shared, not copied.
        buffer.setData(document());
        buffer.open(QIODevice::ReadOnly);
        if (!parser.Parse(buffer))
            state.SkipWithError("the document must be complete");
        benchmark::DoNotOptimize(counter.length);
    }
}

void xmlStreamReader(benchmark::State &state)
{
    for (auto _ : state) {
        QXmlStreamReader reader(document());
        qsizetype length = 0;
        while (!reader.atEnd()) {
            const QXmlStreamReader::TokenType token = reader.readNext();
            if (token == QXmlStreamReader::StartElement)
                length += reader.name().size();
            else if (token == QXmlStreamReader::Characters && !reader.isWhitespace())
                length += reader.text().size();
        }
        // atEnd() is also true after an error, so the end of the loop alone does not prove a
        // complete document.
        if (reader.hasError())
            state.SkipWithError("the document must be complete");
        benchmark::DoNotOptimize(length);
    }
}
} // namespace

// The first may take a third of the second's time at most.
BENCHMARK(xmlParser)->Unit(benchmark::kMillisecond);
BENCHMARK(xmlStreamReader)->Unit(benchmark::kMillisecond);
