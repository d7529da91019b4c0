/*
 * Writes a project from top to bottom into m_lines: settings, tariffs, the number of sheets, then
 * each sheet with its counts, background and objects. Every picture on the way is passed to
 * m_names along with the object, sheet or settings that need it. The writer keeps only references
 * to the project and to that function, so both must outlive it. write() doesn't empty m_lines
 * before it starts, so take a new writer for each document.
 */
#include "project/ProjectWriter.h"

#include "common/document/HexText.h"
#include "project/Project.h"
#include "project/ProjectRows.h"

using namespace Qt::StringLiterals;

QByteArray ProjectWriter::write()
{
    m_lines.append("<?xml version=\"1.0\" encoding=\"ISO-8859-1\" ?>\r\n");
    m_lines.open("root", {{"xmlns:dt", "urn:schemas-microsoft-com:datatypes"}});
    writeSettings();
    writeTariffs();
    // Stands before the sheets, so that the total is known when the first one begins.
    m_lines.number("layers", int(m_project.sheets().size()));
    for (const Sheet *sheet : m_project.sheets())
        writeSheet(*sheet);
    m_lines.close("root");
    return m_lines.document();
}

void ProjectWriter::writeSettings()
{
    const ProjectSettings &settings = *m_project.settings();
    // The settings hold the bare names of files in the project's folder.
    const auto bannerNames = [&](const QString &file) {
        // An empty name stays empty, or the folder itself would be passed on as a picture. With
        // the folder "/p", "a.png" is passed as "/p/a.png".
        return file.isEmpty() ? file : m_names(m_project.folder() + u'/' + file, settings);
    };
    const auto section = [&](const char *name, const BoundRows &rows) {
        m_lines.open(name);
        rows.write(settings, m_lines, namesFor(settings));
        m_lines.close(name);
    };
    // These rows lie directly below the root, without an element of their own.
    ProjectRows::header().write(settings, m_lines, bannerNames);
    section("tooltip", ProjectRows::tooltip());
    section("functions", ProjectRows::functions());
    writeLayers();
    section("qbl_config", ProjectRows::qbl_config());
}

void ProjectWriter::writeLayers()
{
    m_lines.open("layersconfig");
    // The ID is the position in Layers::All, so a changed order there changes the IDs in
    // documents.
    for (int i = 0; i < int(Layers::All.size()); ++i)
        m_lines.number(Layers::All[size_t(i)].key, m_project.layers()->isStoredVisible(i),
            {{"ID", QByteArray::number(i)}});
    m_lines.close("layersconfig");
}

void ProjectWriter::writeTariffs()
{
    m_lines.open("tariffs");
    for (const Tariff &tariff : m_project.tariffs()) {
        // Only tariffs with a positive ID are written.
        if (tariff.ID <= 0)
            continue;
        m_lines.attributes("tariff",
            {{"id", QByteArray::number(tariff.ID)},
                {"description", UnicodeToHex(tariff.Description)},
                {"family", QByteArray::number(tariff.TariffFamilies)},
                {"value", DocumentLines::decimal(tariff.TariffValue)},
                {"currency", QByteArray::number(tariff.TariffCurrency)}});
    }
    m_lines.close("tariffs");
}

void ProjectWriter::writeSheet(const Sheet &sheet)
{
    m_lines.open("layer",
        {{"id", QByteArray::number(sheet.number())},
            {"nome", DocumentLines::escaped(sheet.Caption())}});
    writeCounts(sheet);

    m_lines.open("element");
    ProjectRows::background().write(sheet, m_lines, namesFor(sheet));
    m_lines.close("element");

    // From the lowest to the topmost: reading puts each object on top of those before it.
    QHash<const SheetObject *, QList<const StoredElement *>> stored;
    // Grouped by the object right beneath; those that share one keep their order. `below` must be
    // null or an object of this sheet, since other groups are never fetched.
    for (const StoredElement &element : sheet.storedElements())
        stored[element.below].append(&element);
    // Null means that no object lies beneath, so these come before all objects.
    writeStored(stored.value(nullptr), sheet);
    // The list starts with the topmost object, hence backwards. With objects C, B, A and a stored
    // X above B, the document gets A, B, X, C.
    for (auto object = sheet.objects().crbegin(); object != sheet.objects().crend(); ++object) {
        m_lines.open("element");
        BoundRows::of((*object)->kind()).write(**object, m_lines, namesFor(**object));
        m_lines.close("element");
        writeStored(stored.value(*object), sheet);
    }
    m_lines.close("layer");
}

void ProjectWriter::writeCounts(const Sheet &sheet)
{
    // Keys are in capitals, so that spellings of a kind that differ only in case are counted
    // together.
    QHash<QString, int> counts;
    for (const SheetObject *object : sheet.objects())
        ++counts[QString::fromLatin1(object->kind().tipo).toUpper()];
    for (const StoredElement &element : sheet.storedElements())
        ++counts[element.tipo.toUpper()];

    m_lines.open("components");
    const auto write = [&](const char *element, const char *tipo) {
        m_lines.number(element, counts.value(QString::fromLatin1(tipo).toUpper()));
    };
    for (const auto &[element, tipo] : ProjectRows::otherCounts)
        write(element, tipo);
    // Sorted by place, whatever the order of ObjectKind::all(). Each kind needs a place of its
    // own: a second one with the same place would replace the first.
    QMap<int, const ObjectKind *> kinds;
    for (const ObjectKind &kind : ObjectKind::all())
        kinds.insert(kind.count.place, &kind);
    for (const ObjectKind *kind : std::as_const(kinds))
        write(kind->count.element, kind->tipo);
    m_lines.close("components");
}

void ProjectWriter::writeStored(const QList<const StoredElement *> &elements, const Sheet &sheet)
{
    for (const StoredElement *element : elements) {
        // The result is dropped because the stored lines go out unchanged; the call still reports
        // that the sheet needs the picture.
        for (const QString &picture : element->pictures)
            m_names(m_project.folder() + u'/' + picture, sheet);
        m_lines.open("element");
        m_lines.append(element->lines);
        m_lines.close("element");
    }
}

BoundRows::PictureNames ProjectWriter::namesFor(const QObject &user) const
{
    // Holds `user` by reference, so the function may not be kept longer than that object or this
    // writer.
    return [this, &user](const QString &path) { return m_names(path, user); };
}
