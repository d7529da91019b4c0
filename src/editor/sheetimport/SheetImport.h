#pragma once

#include "project/Project.h"

#include <memory>

/// The sheets of the open project and, among them, sheets of others that are to come in. It only
/// plans: the project stays as it is until apply().
class SheetImport
{
public:
    struct Entry
    {
        QString name;
        Sheet *own = nullptr;                     ///< One of the open project; else below:
        std::shared_ptr<const Project> from = {}; ///< It lives as long as the plan.
        const Sheet *source = nullptr;
    };

    explicit SheetImport(Project &project);

    const QList<Entry> &sheets() const { return m_sheets; }
    bool hasNewSheets() const;

    /// Takes up a sheet of another project, before the one at a position. False when the project
    /// can have no more sheets.
    bool insert(const std::shared_ptr<const Project> &from, const Sheet *source, int position);
    void move(int sheet, int position) { m_sheets.move(sheet, position); }
    // New sheets only.
    void remove(int sheet) { m_sheets.removeAt(sheet); }
    /// False when another one has the name.
    bool rename(int sheet, const QString &name);

    struct Result
    {
        QList<SheetObject *> objects = {}; ///< In the other projects: what was copied.
        bool isWhole = true;               ///< Nothing had to be left out.
        QString failure = {};              ///< Why nothing at all could be done.
    };
    /// Copies the new sheets into the project with their pictures, links and tariffs, and puts all
    /// sheets in order. After a failure the project is as before.
    Result apply();

private:
    bool hasSheet(const QString &name) const;

    Project &m_project;
    QList<Entry> m_sheets;
};
