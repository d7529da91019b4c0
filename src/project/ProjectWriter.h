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
    /// Gives a picture its name in the document, by its path and by what needs it: an object, a
    /// sheet or the settings.
    using PictureNames = std::function<QString(const QString &path, const QObject &user)>;

    ProjectWriter(const Project &project, const PictureNames &names)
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
    void writeStored(const QList<const StoredElement *> &elements, const Sheet &sheet);
    BoundRows::PictureNames namesFor(const QObject &user) const;

    const Project &m_project;
    const PictureNames &m_names;
    DocumentLines m_lines;
};
