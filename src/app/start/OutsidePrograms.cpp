#include "app/start/OutsidePrograms.h"

#include "common/AppConfig.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "registry/RegistryObject.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

struct Installation
{
    QString path;
    QString name;
};

/// The keys of its installations end in their versions.
Installation newestInstallation(const QString &registryPath)
{
    const QString parent = registryPath.section(u'\\', 0, -2);
    const QString prefix = registryPath.section(u'\\', -1);
    RegistryObject registry;
    const int software =
        registry.OpenKey(RegistryObject::HKeyLocalMachine, "SOFTWARE\\"_L1 + parent, true);
    if (prefix.isEmpty() || software < 0)
        return {};
    QString newest;
    double newestVersion = 0;
    const Keys keys = registry.EnumKeys(software);
    for (int position = 1; position <= keys.Count(); ++position) {
        const QString name = keys.Item(position)->KeyName;
        const double version = name.startsWith(prefix, Qt::CaseInsensitive)
            ? LeadingNumber(QStringView(name).sliced(prefix.size()))
            : 0;
        if (version > newestVersion) {
            newestVersion = version;
            newest = name;
        }
    }
    const int installation = newest.isEmpty() ? -1
                                              : registry.OpenKey(RegistryObject::HKeyLocalMachine,
                                                  "SOFTWARE\\VARNELI\\"_L1 + newest, true);
    if (installation < 0)
        return {};
    const auto value = [&](const QString &name) {
        return registry.GetValue(installation, name).toString();
    };
    return {value(u"PATH"_s) + u'/' + value(u"EXEC"_s), value(u"NOME"_s)};
}

} // namespace

void LocateFunctionProgram(int entry)
{
    const Installation found =
        newestInstallation(APPConfig.GetFunctionRegistry(entry).remove(u'*'));
    const std::optional<QFileInfo> program = LookAt(found.path);
    if (!program || program->isFile()) { // A share that doesn't answer yet may have it.
        APPConfig.SetFunctionPath(entry, found.path);
        if (!found.name.isEmpty())
            APPConfig.SetFunctionName(entry, found.name);
        return;
    }
    const QString section = u"Functions"_s;
    const QString common = ReadIni(ProgramIniFile(), section, u"Path"_s);
    const QString path = ReadIni(ProgramIniFile(), section, u"Path%1"_s.arg(entry), common);
    if (!path.isEmpty())
        APPConfig.SetFunctionPath(entry, path);
}
