#pragma once

#include <QStringList>

/// The names that the installer gives to the programs and scenarios of a thermoregulation unit.
class ProgramLabels
{
public:
    enum Type { HeatingPrograms = 1, CoolingPrograms, HeatingScenarios, CoolingScenarios };

    ProgramLabels();

    static bool isType(int type) { return type >= HeatingPrograms && type <= CoolingScenarios; }
    /// Names count from 1: 3 programs, 16 scenarios.
    static int count(int type) { return type <= CoolingPrograms ? 3 : 16; }

    /// Null for a name that doesn't exist.
    QString *find(int type, int number);
    const QString *find(int type, int number) const
    {
        return const_cast<ProgramLabels *>(this)->find(type, number);
    }

private:
    QStringList m_names[4];
};
