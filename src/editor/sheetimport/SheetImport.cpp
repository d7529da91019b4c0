#include "editor/sheetimport/SheetImport.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "objects/Limits.h"
#include "project/ObjectClipboard.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {
/// What the copies of each sheet are known by now, in their order.
using NewNumbers = QHash<const Sheet *, QList<int>>;

/// Where the links of a copied sheet lead, by the numbers in its own project: those of the second
/// copy to the second copy of their target, if there is one.
QHash<int, int> targetsOf(
    const SheetImport::Entry &entry, const Sheet &copy, const NewNumbers &newNumbers)
{
    const qsizetype place = newNumbers.value(entry.source).indexOf(copy.number());
    QHash<int, int> targets;
    for (const Sheet *target : entry.from->sheets()) {
        if (const QList<int> copies = newNumbers.value(target); !copies.isEmpty())
            targets.insert(target->number(), copies.value(place, copies.last()));
    }
    return targets;
}

/// Copies one sheet after the other with all that lies on them, until a picture can't be copied.
class SheetCopies
{
public:
    explicit SheetCopies(Project &project) : m_project(project) { }

    void add(const SheetImport::Entry &entry, Sheet &sheet, const QHash<int, int> &newNumbers)
    {
        const Sheet &source = *entry.source;
        sheet.setProperty("BackColor", source.BackColor);
        sheet.setProperty("Stretch", source.Stretch);
        sheet.setProperty("Picture", picture(source.Picture));

        ObjectClipboard copies;
        fail(copies.copy(*entry.from, source, source.objects()));
        const auto pasted = copies.pasteWithSheets(m_project, sheet, newNumbers);
        fail(pasted.failure);
        QHash<const SheetObject *, SheetObject *> copyOf;
        for (qsizetype i = 0; i < pasted.objects.size(); ++i)
            copyOf.insert(source.objects()[source.objects().size() - 1 - i], pasted.objects[i]);
        for (const StoredElement &element : source.storedElements())
            sheet.store(copied(element, *entry.from), copyOf.value(element.below));
        result.isWhole &= pasted.objects.size() == source.objects().size();
        result.objects += source.objects();
    }

    SheetImport::Result result;

private:
    void fail(const QString &failure)
    {
        if (result.failure.isEmpty())
            result.failure = failure;
    }

    QString picture(const QString &path)
    {
        QString reason;
        const auto copy = m_project.CopyImageToProject(path, &reason);
        if (!copy)
            fail(CannotSaveText(GetLangString(207), reason));
        return copy.value_or(QString());
    }

    /// What the program doesn't know holds the names of its pictures in its lines.
    StoredElement copied(StoredElement element, const Project &from)
    {
        for (QString &name : element.pictures) {
            const QString copy = QFileInfo(picture(from.folder() + u'/' + name)).fileName();
            element.lines.replace('>' + name.toLatin1() + '<', '>' + copy.toLatin1() + '<');
            name = copy;
        }
        return element;
    }

    Project &m_project;
};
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
    const Tariffs tariffs = m_project.tariffs();
    const bool wasModified = m_project.ProjectModified();
    QList<Sheet *> order;
    NewNumbers newNumbers;
    for (const Entry &entry : std::as_const(m_sheets)) {
        order.append(entry.own ? entry.own : m_project.addSheet(entry.name));
        if (!entry.own && order.last())
            newNumbers[entry.source].append(order.last()->number());
    }
    SheetCopies copies(m_project);
    for (qsizetype i = 0; i < m_sheets.size() && copies.result.failure.isEmpty(); ++i) {
        if (!m_sheets[i].own && order[i])
            copies.add(m_sheets[i], *order[i], targetsOf(m_sheets[i], *order[i], newNumbers));
    }
    if (!copies.result.failure.isEmpty()) {
        for (qsizetype i = 0; i < m_sheets.size(); ++i) {
            if (!m_sheets[i].own)
                m_project.removeSheet(order[i]);
        }
        m_project.setTariffs(tariffs);
        m_project.setProjectModified(wasModified);
        return {.failure = copies.result.failure};
    }
    order.removeAll(nullptr);
    for (qsizetype i = 0; i < order.size(); ++i)
        m_project.moveSheet(order[i], int(i));
    return copies.result;
}
