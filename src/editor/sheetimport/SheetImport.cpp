#include "editor/sheetimport/SheetImport.h"

#include "objects/Limits.h"
#include "project/ObjectClipboard.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {
/// Where the sheets of each other project have gone, by their numbers there and here.
using NewNumbers = QHash<const Project *, QHash<int, int>>;

/// What the program doesn't know holds the names of its pictures in its lines.
StoredElement copied(StoredElement element, const Project &from, Project &to)
{
    for (QString &picture : element.pictures) {
        const QString path = to.CopyImageToProject(from.folder() + u'/' + picture);
        const QString copy = QFileInfo(path).fileName();
        element.lines.replace('>' + picture.toLatin1() + '<', '>' + copy.toLatin1() + '<');
        picture = copy;
    }
    return element;
}

QList<SheetObject *> copySheet(const SheetImport::Entry &entry, Project &project, Sheet &sheet,
    const QHash<int, int> &newNumbers)
{
    const Sheet &source = *entry.source;
    sheet.setProperty("BackColor", source.BackColor);
    sheet.setProperty("Stretch", source.Stretch);
    sheet.setProperty("Picture", project.CopyImageToProject(source.Picture));

    ObjectClipboard copies;
    copies.copy(*entry.from, source, source.objects());
    const QList<SheetObject *> objects = copies.pasteWithSheets(project, sheet, newNumbers).objects;
    QHash<const SheetObject *, SheetObject *> copyOf;
    for (qsizetype i = 0; i < objects.size(); ++i)
        copyOf.insert(source.objects()[source.objects().size() - 1 - i], objects[i]);
    for (const StoredElement &element : source.storedElements())
        sheet.store(copied(element, *entry.from, project), copyOf.value(element.below));
    return objects;
}
} // namespace

SheetImport::SheetImport(Project &project) : m_project(project)
{
    for (Sheet *sheet : project.sheets())
        m_sheets.append({sheet->Caption(), sheet});
}

bool SheetImport::hasNewSheets() const
{
    return std::any_of(
        m_sheets.begin(), m_sheets.end(), [](const Entry &entry) { return !entry.own; });
}

bool SheetImport::hasSheet(const QString &name) const
{
    return std::any_of(m_sheets.begin(), m_sheets.end(),
        [&](const Entry &entry) { return entry.name.compare(name, Qt::CaseInsensitive) == 0; });
}

bool SheetImport::insert(
    const std::shared_ptr<const Project> &from, const Sheet *source, int position)
{
    if (m_sheets.size() >= Limits::sheets())
        return false;
    QString name = source->Caption();
    while (hasSheet(name))
        name.prepend(u'-');
    m_sheets.insert(position, {name, nullptr, from, source});
    return true;
}

bool SheetImport::rename(int sheet, const QString &name)
{
    QString &present = m_sheets[sheet].name;
    const QString before = std::exchange(present, QString());
    const bool isFree = !hasSheet(name);
    present = isFree ? name : before;
    return isFree;
}

SheetImport::Result SheetImport::apply()
{
    NewNumbers newNumbers;
    QList<Sheet *> order;
    for (const Entry &entry : std::as_const(m_sheets)) {
        Sheet *const sheet = entry.own ? entry.own : m_project.addSheet(entry.name);
        if (!entry.own && sheet)
            newNumbers[entry.from.get()].insert(entry.source->number(), sheet->number());
        order.append(sheet);
    }
    Result result;
    for (qsizetype i = 0; i < m_sheets.size(); ++i) {
        const Entry &entry = m_sheets[i];
        if (entry.own || !order[i])
            continue;
        const QList<SheetObject *> objects =
            copySheet(entry, m_project, *order[i], newNumbers[entry.from.get()]);
        result.isWhole &= objects.size() == entry.source->objects().size();
        result.objects += objects;
    }
    order.removeAll(nullptr);
    for (qsizetype i = 0; i < order.size(); ++i)
        m_project.moveSheet(order[i], int(i));
    return result;
}
