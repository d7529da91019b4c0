#pragma once

#include "project/BoundRows.h"
#include "project/Tariffs.h"

#include <memory>
#include <optional>

class Project;
class Sheet;
class SheetObject;

/// Copies of objects that outlive their project. They are data, with their pictures and tariffs,
/// and hear no gateway. Since they hold passwords they never leave the program.
class ObjectClipboard
{
public:
    /// How many of so many objects are done.
    using Progress = std::function<void(int done, int count)>;

    ObjectClipboard();
    ~ObjectClipboard();

    bool isEmpty() const { return !m_contents; }
    /// Takes copies of some objects of a sheet in place of the former ones. When a picture can't be
    /// copied the former ones stay, and the answer says why.
    QString copy(const Project &project, const Sheet &sheet, const QList<SheetObject *> &objects,
        const Progress &progress = {});

    struct Pasted
    {
        QString failure; ///< Why a picture couldn't be copied, and with it nothing at all.
        QList<SheetObject *> objects; ///< From the bottom up.
        const ObjectKind *full =
            nullptr; ///< The sheet can take no more of it, which ended the paste.
    };
    /// Makes the objects again, on top of a sheet and in their arrangement: with their upper left
    /// corner at a place in twips, or where they were.
    Pasted paste(Project &project, Sheet &sheet, const std::optional<QPointF> &corner,
        const Progress &progress = {}) const
    {
        return paste(project, sheet, corner, progress, nullptr);
    }
    /// For objects that come with their sheets: links lead to the sheets with the new numbers.
    Pasted pasteWithSheets(Project &project, Sheet &sheet, const QHash<int, int> &newNumbers) const
    {
        return paste(project, sheet, {}, {}, &newNumbers);
    }

private:
    struct Contents;
    class Reader;

    Pasted paste(Project &project, Sheet &sheet, const std::optional<QPointF> &corner,
        const Progress &progress, const QHash<int, int> *newNumbers) const;

    std::unique_ptr<Contents> m_contents;
};
