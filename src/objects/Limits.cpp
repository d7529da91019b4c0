#include "objects/Limits.h"

#include "objects/ObjectKind.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {
QHash<QString, int> changed;
bool isReduced = false;

int limit(const QString &key, int complete, int reduced)
{
    return changed.value(key, isReduced ? reduced : complete);
}
} // namespace

int Limits::sheets()
{
    return limit(u"MAXFOGLI"_s, 30, 4);
}

int Limits::objects(const ObjectKind &kind)
{
    const auto &[key, complete, reduced] = kind.limit;
    return limit(QString::fromLatin1(key), complete, reduced);
}

int Limits::cameraConsoles()
{
    return limit(u"MAXDISPLAYCAMERA"_s, 32, 16);
}

void Limits::set(const QString &key, int value)
{
    changed[key.toUpper()] = std::clamp(value, 0, 10'000);
}

void Limits::reset(bool reduced)
{
    changed.clear();
    isReduced = reduced;
}
