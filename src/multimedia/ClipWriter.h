#pragma once

#include <QByteArray>
#include <QSize>

#include <vector>

class QIODevice;

/// Writes a clip of JPEG pictures, one a second: an AVI file that needs no codec. Their number
/// stands at its beginning, so the device must be able to go back there.
class ClipWriter
{
public:
    /// All pictures must have this size.
    ClipWriter(QIODevice &file, QSize size);

    // False when the device takes no more.
    bool add(const QByteArray &jpeg);
    bool finish();

    int count() const { return int(m_sizes.size()); }

private:
    bool writeHeader();

    QIODevice &m_file;
    QSize m_size;
    std::vector<quint32> m_sizes; ///< Of each picture, in bytes.
};
