#include "multimedia/SoundReader.h"

#include "toolkit/FileWork.h"

#include <QFile>
#include <QtEndian>

constexpr int LargestFile = 64 << 20;

// Qt's own reader never comes back from some damaged files.
qint64 SoundReader::duration(const QByteArray &sound)
{
    constexpr qsizetype heading = 8; // Name and size of a part.
    constexpr quint16 uncompressed = 1;
    if (!sound.startsWith("RIFF") || sound.mid(8, 4) != "WAVE")
        return 0;
    qint64 bytesPerSecond = 0;
    for (QByteArrayView rest = QByteArrayView(sound).sliced(12); rest.size() >= heading;) {
        const QByteArrayView name = rest.first(4);
        const qint64 size = qFromLittleEndian<quint32>(rest.data() + 4);
        rest = rest.sliced(heading);
        if (size > rest.size())
            return 0;
        if (name == "data")
            return bytesPerSecond > 0 ? size * 1000 / bytesPerSecond : 0;
        if (name == "fmt " && size >= 16
            && qFromLittleEndian<quint16>(rest.data()) == uncompressed) {
            const qint64 samplesPerSecond = qFromLittleEndian<quint32>(rest.data() + 4);
            bytesPerSecond = samplesPerSecond * qFromLittleEndian<quint16>(rest.data() + 12);
        }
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
