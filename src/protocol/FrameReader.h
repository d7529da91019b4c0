#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

/// Cuts what a connection delivers into frames, however the network has cut it before. What comes
/// in is untrusted: anything but printable ASCII, or a frame without an end, breaks the reader.
class FrameReader
{
public:
    static constexpr qsizetype MaxFrame = 1024;

    void append(const QByteArray &received) { m_pending += received; }
    /// The next whole frame, with its "##".
    std::optional<QString> next();
    bool isBroken() const { return m_isBroken; }
    void clear() { *this = {}; }

private:
    QByteArray m_pending;
    bool m_isBroken = false;
};
