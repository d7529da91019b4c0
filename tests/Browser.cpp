#include "Browser.h"

#include "WaitUntil.h"

QStringList Browser::opened(int count) const
{
    QStringList addresses;
    waitUntil([&] {
        addresses = QString::fromUtf8(m_program.note(QStringLiteral("opened")))
                        .split(u'\n', Qt::SkipEmptyParts);
        return addresses.size() >= count;
    });
    return addresses;
}
