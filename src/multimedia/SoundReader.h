#pragma once

#include <QObject>

/// Reads a sound that a user has chosen, without waiting for it: a network share may never answer.
class SoundReader : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    /// Milliseconds that a sound lasts; 0 unless it is whole and of a kind that can be played.
    static qint64 duration(const QByteArray &sound);

    /// Whatever is still being read is forgotten.
    void read(const QString &file);
    bool isReading() const { return !m_file.isEmpty(); }

signals:
    /// The whole file, or nothing when it can't be played.
    void finished(const QByteArray &sound);

private:
    QString m_file; ///< Empty when no answer is due.
};
