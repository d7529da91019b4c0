#include "simulator/DeviceSettings.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

DeviceSettings::DeviceSettings(const QString &line)
{
    static const QRegularExpression remark(u"(^|\\s)#.*"_s);
    QStringList words = QString(line).remove(remark).simplified().split(u' ', Qt::SkipEmptyParts);
    if (!words.isEmpty())
        m_kind = words.takeFirst();
    if (!words.isEmpty() && !words.first().contains(u'='))
        m_address = words.takeFirst();
    for (const QString &word : std::as_const(words)) {
        const qsizetype equals = word.indexOf(u'=');
        if (equals > 0)
            m_options.insert(word.left(equals), word.mid(equals + 1));
        else
            m_error = u"\"%1\" is no option, write name=value"_s.arg(word);
    }
}

QString DeviceSettings::take(const QString &name, const QString &otherwise)
{
    return has(name) ? m_options.take(name) : otherwise;
}

int DeviceSettings::takeNumber(const QString &name, int otherwise)
{
    const QString text = take(name, QString::number(otherwise));
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    if (!isNumber)
        m_error = u"%1 must be a number, not \"%2\""_s.arg(name, text);
    return number;
}

QString DeviceSettings::error() const
{
    if (m_error.isEmpty() && !m_options.isEmpty())
        return u"%1 has no option \"%2\""_s.arg(m_kind, m_options.firstKey());
    return m_error;
}
