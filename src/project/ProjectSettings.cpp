#include "project/ProjectSettings.h"

#include "common/AppConfig.h"
#include "common/Cipher.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

QString ProjectSettings::swname()
{
    return APPConfig.AppName;
}

QString ProjectSettings::swversion()
{
    return QStringList{APPConfig.V_MAJOR, APPConfig.V_MINOR, APPConfig.V_BUILD}.join(u'.');
}

QString ProjectSettings::target() const
{
    return APPConfig.Target.isEmpty() ? ProjectFileTarget : APPConfig.Target;
}

bool ProjectSettings::isReadOnly() const
{
    const auto isHome = [](const QString &edition) {
        return edition.compare("HOME"_L1, Qt::CaseInsensitive) == 0;
    };
    return isHome(APPConfig.Target) && !ProjectFileTarget.isEmpty() && !isHome(ProjectFileTarget);
}

QString ProjectSettings::encipheredPassword() const
{
    return CifraStringa(pwd, CipherKey::Project, u"E"_s).value_or(QString());
}

void ProjectSettings::setEncipheredPassword(const QString &enciphered)
{
    // One that can't be deciphered counts as none, or nobody could open the project any more.
    pwd = CifraStringa(enciphered, CipherKey::Project, u"D"_s).value_or(QString());
    pwd.remove(QRegularExpression(u"\\p{Cc}"_s)); // Once pasted along, and nobody can type it.
}
