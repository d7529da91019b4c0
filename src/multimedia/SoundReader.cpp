#include "multimedia/SoundReader.h"

#include "toolkit/FileWork.h"

#include <QBuffer>
#include <QFile>
#include <QWaveDecoder>

using namespace Qt::StringLiterals;

constexpr int LargestFile = 64 << 20;

int SoundReader::duration(const QByteArray &sound)
{
    QBuffer source;
    source.setData(sound);
    QWaveDecoder decoder(&source);
    const bool isWhole = source.open(QIODevice::ReadOnly) && decoder.open(QIODevice::ReadOnly)
        && source.bytesAvailable() >= decoder.size();
    return isWhole ? decoder.duration() : 0;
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
