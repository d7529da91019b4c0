#include "connection/RequestTag.h"

#include <QStringList>

using namespace Qt::StringLiterals;

QString RequestTag::text() const
{
    const QString question = key % u',' % QString::number(number);
    return object > 0 ? question % u',' % QString::number(object) : question;
}

std::optional<RequestTag> RequestTag::read(const QString &text)
{
    const QStringList parts = text.split(u',');
    const RequestTag tag{parts[0], parts.value(1).toInt(), parts.value(2).toInt()};
    return tag.number > 0 ? std::optional(tag) : std::nullopt;
}
