/*
 * Keeps a short list of sheet captions for the navigation buttons and mirrors it in the project's
 * ini file. The constructor reads the stored captions, blanks those that name no sheet and fills
 * the gaps, while a toggle rebuilds the list in project order. Both end in store(), so the file
 * follows what is in memory.
 */
#include "consoles/navigation/LevelSheets.h"

#include "common/Folders.h"
#include "common/IniFile.h"
#include "project/Project.h"

using namespace Qt::StringLiterals;

namespace {

const QString Section = u"LIVELLI"_s;

QString keyOf(qsizetype slot)
{
    return u"PULSANTE"_s + QString::number(slot + 1);
}

} // namespace

LevelSheets::LevelSheets(const Project &project, qsizetype buttons)
    : m_project(&project), m_buttons(buttons)
{
    for (qsizetype slot = 0; slot < buttons; ++slot) {
        const Sheet *sheet = project.sheetNamed(ReadIni(ProjectIniFile(), Section, keyOf(slot)));
        m_names.append(sheet ? sheet->Caption() : QString());
    }
    for (QString &name : m_names) {
        // contains() reads m_names while this loop fills it, so a sheet given to one gap is no
        // longer free for the next.
        const auto free = std::ranges::find_if(
            project.sheets(), [this](const Sheet *sheet) { return !contains(sheet); });
        if (name.isEmpty() && free != project.sheets().end())
            name = (*free)->Caption();
    }
    store();
}

Sheet *LevelSheets::at(int button) const
{
    return m_project->sheetNamed(m_names.value(button - 1));
}

bool LevelSheets::contains(const Sheet *sheet) const
{
    return m_names.contains(sheet->Caption(), Qt::CaseInsensitive);
}

void LevelSheets::toggle(const Sheet *sheet)
{
    const bool isNew = !contains(sheet);
    QStringList names;
    for (const Sheet *each : m_project->sheets()) {
        if (each == sheet ? isNew : contains(each))
            names.append(each->Caption());
    }
    // With three buttons and A, B, C chosen, adding D drops A; adding a sheet that comes before A
    // drops A too, now second, so the new one stays. The limit is at least 1, so index 1 exists
    // here.
    if (names.size() > std::max<qsizetype>(m_buttons, 1))
        names.removeAt(names.first() == sheet->Caption() ? 1 : 0);
    m_names = names;
    store();
}

void LevelSheets::store() const
{
    // Goes through all the slots even if there are fewer buttons; value() gives an empty string
    // past the end, which replaces an older entry.
    for (int slot = 0; slot < Most; ++slot)
        WriteIni(ProjectIniFile(), Section, keyOf(slot), m_names.value(slot));
}
