#include "objects/climate/ProgramLabels.h"

#include "common/Language.h"

using namespace Qt::StringLiterals;

ProgramLabels::ProgramLabels()
{
    for (int type = HeatingPrograms; type <= CoolingScenarios; ++type) {
        const QString name = GetLangString(type <= CoolingPrograms ? 2056 : 2057);
        for (int number = 1; number <= count(type); ++number)
            m_names[type - 1].append(QString(name).replace("%1"_L1, QString::number(number)));
    }
}

QString *ProgramLabels::find(int type, int number)
{
    if (!isType(type) || number < 1 || number > count(type))
        return nullptr;
    return &m_names[type - 1][number - 1];
}
