#include "multimedia/SoundReader.h"

#include <QBuffer>
#include <QProcess>
#include <QWaveDecoder>

using namespace Qt::StringLiterals;

constexpr int LargestFile = 64 << 20;

SoundReader::~SoundReader()
{
    stop();
}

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
    stop();
    if (file.isEmpty())
        return;
    // Nobody's child, since parents wait for the end of a process, and this one may not have any.
    auto *const process = new QProcess;
    m_process = process;
    connect(process, &QProcess::finished, process, &QObject::deleteLater);
    connect(process, &QProcess::finished, this, [this, process] {
        m_process = nullptr;
        const QByteArray sound = process->readAllStandardOutput();
        emit finished(duration(sound) > 0 ? sound : QByteArray());
    });
    process->start(u"head"_s, {u"--bytes"_s, QString::number(LargestFile), u"--"_s, file});
}

void SoundReader::stop()
{
    if (!m_process)
        return;
    m_process->disconnect(this);
    m_process->kill();
    m_process = nullptr;
}
