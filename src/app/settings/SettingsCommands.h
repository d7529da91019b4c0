#pragma once

#include "app/Commands.h"
#include "settings/SheetSizeSelector.h"

class MDIForm1;

/// Opens the settings of the program and of the project, and lets the windows follow them.
class SettingsCommands : public QObject
{
    Q_OBJECT

public:
    explicit SettingsCommands(MDIForm1 &window);

    QList<Commands::Row> rows();

    /// The dialog of a new project can only be confirmed.
    void editProject(bool isNew);
    SheetSizeSelector::Surroundings surroundings() const;

private:
    void editOptions();

    MDIForm1 &m_window;
};
