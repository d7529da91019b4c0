#include "multimedia/SoundReader.h"

#include "toolkit/FileWork.h"

#include <QFile>
#include <QtEndian>

constexpr int LargestFile = 64 << 20;

namespace {
/// Of a sound with this "fmt " part; 0 for a compressed one, which players may not know.
qint64 bytesPerSecond(QByteArrayView format)
{
    constexpr quint16 precise = 0xFFFE; // Such as 24 bits. What it holds is told further behind.
    constexpr qsizetype detail = 24;
    if (format.size() < 16)
        return 0;
    quint16 kind = qFromLittleEndian<quint16>(format.data());
    if (kind == precise && format.size() >= detail + 2)
        kind = qFromLittleEndian<quint16>(format.data() + detail);
    // Whole numbers, floating point numbers, and the two kinds of telephones.
    if (kind != 1 && kind != 3 && kind != 6 && kind != 7)
        return 0;
    const qint64 samplesPerSecond = qFromLittleEndian<quint32>(format.data() + 4);
    return samplesPerSecond * qFromLittleEndian<quint16>(format.data() + 12);
}
} // namespace

// The reader of Qt 6.4 never comes back from some damaged files.
qint64 SoundReader::duration(const QByteArray &sound)
{
    constexpr qsizetype heading = 8; // Name and size of a part.
    if (!sound.startsWith("RIFF") || sound.mid(8, 4) != "WAVE")
        return 0;
    qint64 speed = 0;
    for (QByteArrayView rest = QByteArrayView(sound).sliced(12); rest.size() >= heading;) {
        const QByteArrayView name = rest.first(4);
        const qint64 size = qFromLittleEndian<quint32>(rest.data() + 4);
        rest = rest.sliced(heading);
        if (size > rest.size())
            return 0;
        if (name == "data")
            return speed > 0 ? size * 1000 / speed : 0;
        if (name == "fmt ")
            speed = bytesPerSecond(rest.first(size));
        rest = rest.sliced(std::min<qint64>(size + size % 2, rest.size()));
    }
    return 0;
}

void SoundReader::read(const QString &file)
{
    m_file = file;
    if (file.isEmpty())
        return;
    const auto read = [file] {
        QFile source(file);
        QByteArray sound;
        QByteArray part = source.open(QFile::ReadOnly) ? source.read(LargestFile) : QByteArray();
        for (; !part.isEmpty(); part = source.read(LargestFile - sound.size()))
            sound += part; // A pipe gives it bit by bit.
        return sound;
    };
    FileWork().run(read, this, [this, file](const QByteArray &sound) {
        if (file != m_file)
            return;
        m_file.clear();
        emit finished(duration(sound) > 0 ? sound : QByteArray());
    });
}
