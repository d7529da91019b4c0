#pragma once

#include "common/document/DocumentLines.h"
#include "project/BoundRows.h"

class Project;
class Sheet;
struct StoredElement;

/// Writes the document of a project.
class ProjectWriter
{
public:
    /// The names are asked for each picture of the project, by its path.
    ProjectWriter(const Project &project, const BoundRows::PictureNames &names)
        : m_project(project), m_names(names)
    {
    }

    QByteArray write();

private:
    void writeSettings();
    void writeLayers();
    void writeTariffs();
    void writeSheet(const Sheet &sheet);
    void writeCounts(const Sheet &sheet);
    void writeStored(const QList<const StoredElement *> &elements);

    const Project &m_project;
    const BoundRows::PictureNames &m_names;
    DocumentLines m_lines;
};
