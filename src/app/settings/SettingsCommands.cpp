#include "app/settings/SettingsCommands.h"

#include "app/MDIForm1.h"
#include "app/run/RunBanner.h"
#include "common/ProgramSettings.h"
#include "project/Project.h"
#include "settings/frmConfigMon.h"
#include "settings/frmOpzioni.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"

using namespace Qt::StringLiterals;

SettingsCommands::SettingsCommands(MDIForm1 &window) : QObject(&window), m_window(window) { }

QList<Commands::Row> SettingsCommands::rows()
{
    const auto row = [](const QString &key, When when, const std::function<void()> &open) {
        return Commands::row(key, when, open, Selection::Kept);
    };
    return {
        row(u"btConfigPRJ"_s, When::OwnEdition, [this] { editProject(false); }),
        row(u"mnuOpzioni"_s, When::Design, [this] { editOptions(); }),
    };
}

void SettingsCommands::editProject(bool isNew)
{
    frmConfigMon(*m_window.project(), isNew, surroundings(), &m_window).exec();
}

void SettingsCommands::editOptions()
{
    frmOpzioni dialog(surroundings(), &m_window);
    if (dialog.exec() != QDialog::Accepted)
        return;
    if (StoreProgramSettings(dialog.values()).contains(u"skindefault"_s)) {
        for (SheetObject *object : m_window.project()->objects())
            object->changeSkin();
    }
    if (frmWork *const sheet = m_window.sheetWindows().currentWindow())
        sheet->MakeGrid();
}

SheetSizeSelector::Surroundings SettingsCommands::surroundings() const
{
    auto *const banner = m_window.findChild<RunBanner *>();
    banner->LoadSkin(); // It has no height before its first run.
    return {m_window.frameGeometry().size() - m_window.size(), banner->height()};
}
