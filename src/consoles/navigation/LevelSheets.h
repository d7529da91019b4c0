#pragma once

#include <QStringList>

class Project;
class Sheet;

/// The sheets that the operator keeps at hand, up to three, in the order of the project. They are
/// kept by name beside the places of the project's windows.
class LevelSheets
{
public:
    static constexpr int Most = 3;

    /// Those chosen before, for so many buttons; the first sheets that nobody chose fill the rest.
    explicit LevelSheets(const Project &project, qsizetype buttons = Most);

    /// The sheet of a button, from 1, or null.
    Sheet *at(int button) const;
    bool contains(const Sheet *sheet) const;
    /// One too many takes the place of the topmost other.
    void toggle(const Sheet *sheet);

private:
    void store() const;

    const Project *m_project;
    qsizetype m_buttons;
    QStringList m_names;
};
