#pragma once

#include "toolkit/PropertyGrid.h"

class ProjectSettings;

/// The settings of a project that need no page of their own: banner, start of a run, toolbars and
/// details of objects.
class ParameterGrid : public PropertyGrid
{
    Q_OBJECT

public:
    explicit ParameterGrid(const ProjectSettings &settings);

    /// What was chosen, by the names of the project's settings.
    QMap<QString, QVariant> values() const { return m_values; }
    /// The files chosen for the banner, by the settings that hold their names.
    QMap<QString, QString> pictures() const { return m_pictures; }
    /// Details of objects are wanted, but no kind of them.
    bool lacksDetails() const;

private:
    void fill();
    void choosePicture(const QString &key);

    QMap<QString, QVariant> m_values;
    QMap<QString, QString> m_pictures;
};
