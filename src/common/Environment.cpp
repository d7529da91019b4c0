#include "common/Environment.h"

#include <QMap>

namespace {
/// What this program has set for itself, with the values from before; null where there was none.
QMap<QString, QString> replaced;
} // namespace

void SetOwnVariable(const char *name, const char *value)
{
    const QString key = QString::fromLatin1(name);
    if (!replaced.contains(key))
        replaced.insert(key, qEnvironmentVariable(name));
    qputenv(name, value);
}

QProcessEnvironment EnvironmentOfOthers()
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    for (const auto &[name, value] : replaced.asKeyValueRange()) {
        if (value.isNull())
            environment.remove(name);
        else
            environment.insert(name, value);
    }
    return environment;
}
