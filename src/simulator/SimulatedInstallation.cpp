#include "simulator/SimulatedInstallation.h"

using namespace Qt::StringLiterals;

QString SimulatedInstallation::read(const QString &text)
{
    const QStringList lines = text.split(u'\n');
    for (int i = 0; i < lines.size(); ++i) {
        if (const QString error = readLine(lines.at(i)); !error.isEmpty())
            return u"line %1: %2"_s.arg(i + 1).arg(error);
    }
    return m_gateways.empty() ? u"there is no gateway"_s : QString();
}

QString SimulatedInstallation::readLine(const QString &line)
{
    const QString kind = DeviceSettings(line).kind();
    if (kind.isEmpty())
        return {};
    if (kind == u"gateway") {
        m_gateways.push_back(std::make_unique<SimulatedGateway>(line, 20000));
        return m_gateways.back()->error();
    }
    return m_gateways.empty() ? u"a \"gateway\" line must come first"_s
                              : m_gateways.back()->addDevice(line);
}
