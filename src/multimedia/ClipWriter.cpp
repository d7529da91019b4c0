#include "multimedia/ClipWriter.h"

#include <QDataStream>
#include <QIODevice>

#include <numeric>

namespace {
constexpr quint32 frameDuration = 1'000'000; ///< Microseconds.
constexpr quint32 hasIndex = 16;
constexpr quint32 isKeyFrame = 16;
constexpr quint32 headerSize = 224; ///< Up to the first picture.

/// Little-endian numbers of 32 bits, with names of four letters between them.
class Fields
{
public:
    Fields() : m_stream(&m_bytes, QIODevice::WriteOnly)
    {
        m_stream.setByteOrder(QDataStream::LittleEndian);
    }
    template<typename... Values> Fields &add(Values... values)
    {
        (put(values), ...);
        return *this;
    }
    const QByteArray &bytes() const { return m_bytes; }

private:
    void put(const char *name) { m_stream.writeRawData(name, 4); }
    void put(quint32 number) { m_stream << number; }
    void put(quint16 number) { m_stream << number; }

    QByteArray m_bytes;
    QDataStream m_stream;
};

/// A picture begins at an even place.
quint32 stored(quint32 size)
{
    return size + (size & 1);
}
} // namespace

ClipWriter::ClipWriter(QIODevice &file, QSize size) : m_file(file), m_size(size) { }

bool ClipWriter::add(const QByteArray &jpeg)
{
    if (m_sizes.empty() && !writeHeader())
        return false;
    const auto size = quint32(jpeg.size());
    m_sizes.push_back(size);
    const QByteArray bytes = Fields().add("00dc", size).bytes() + jpeg + QByteArray(size & 1, '\0');
    return m_file.write(bytes) == bytes.size();
}

bool ClipWriter::finish()
{
    Fields index;
    index.add("idx1", quint32(m_sizes.size() * 16));
    quint32 place = 4;
    for (const quint32 size : m_sizes) {
        index.add("00dc", isKeyFrame, place, size);
        place += 8 + stored(size);
    }
    return m_file.write(index.bytes()) == index.bytes().size() && m_file.seek(0) && writeHeader();
}

bool ClipWriter::writeHeader()
{
    const auto count = quint32(m_sizes.size());
    const quint32 largest = m_sizes.empty() ? 0 : *std::ranges::max_element(m_sizes);
    const quint32 pictures = std::accumulate(m_sizes.begin(), m_sizes.end(), quint32(4),
        [](quint32 sum, quint32 size) { return sum + 8 + stored(size); });
    const auto width = quint32(m_size.width());
    const auto height = quint32(m_size.height());
    constexpr quint32 none = 0;
    constexpr quint32 one = 1;

    Fields header;
    header.add("RIFF", headerSize - 12 + pictures + 8 + count * 16, "AVI ");
    header.add("LIST", quint32(192), "hdrl");
    header.add("avih", quint32(56), frameDuration, none, none, hasIndex, count, none, one, largest,
        width, height, none, none, none, none);
    header.add("LIST", quint32(116), "strl");
    header.add("strh", quint32(56), "vids", "MJPG", none, none, none, one, one, none, count,
        largest, ~none, none, none, quint16(width), quint16(height));
    header.add("strf", quint32(40), quint32(40), width, height, quint16(1), quint16(24), "MJPG",
        width * height * 3, none, none, none, none);
    header.add("LIST", pictures, "movi");
    return m_file.write(header.bytes()) == header.bytes().size();
}
