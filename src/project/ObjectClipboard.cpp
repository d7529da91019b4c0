/*
 * Copies objects into a small document of their own, with copies of their pictures in a temporary
 * folder, and makes new objects from it on any sheet. The document uses the rows of project
 * documents, plus a few kept properties. Since numbers of sheets and tariffs have a meaning only
 * within a project, a copy also records what they stood for, and pasting translates them. Pictures
 * are brought into the project before the first object is made, because the objects need their new
 * paths.
 */
#include "project/ObjectClipboard.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/document/DocumentLines.h"
#include "common/document/Parser.h"
#include "objects/drawing/LinkedDrawing.h"
#include "project/ElementCollector.h"
#include "project/Project.h"
#include "project/SheetGeometry.h"
#include "toolkit/Members.h"

#include <QBuffer>
#include <QDir>
#include <QPointer>

using namespace Qt::StringLiterals;

struct ObjectClipboard::Contents
{
    QByteArray document; ///< The objects as in a project, from the bottom up.
    int count = 0;
    QRectF bounds;
    // Lives as long as the contents, and is removed with its files when a later copy replaces
    // them.
    QTemporaryDir pictures{TempFolder() + "/clipboard-XXXXXX"_L1};

    // What their numbers mean in the project that they come from.
    struct Target
    {
        // Becomes null when the sheet is deleted, so a link to it can't be taken for one to a new
        // sheet.
        QPointer<const Sheet> sheet;
        QString name;
    };
    // Becomes null with the project, so that another one at the same address isn't taken for it.
    QPointer<const Project> project;
    QHash<int, Target> sheets;
    Tariffs tariffs;
};

namespace {
/// What a copy keeps beyond the rows of the documents.
const QStringList &keptProperties()
{
    // Both writeKept and readKept walk this list, so a property added here is copied and pasted
    // without further changes.
    static const QStringList names{u"PortIp"_s, u"ToolTipText"_s};
    return names;
}

QByteArray elementOf(const QString &property)
{
    return "copied_" + property.toLatin1();
}

void writeKept(const SheetObject &object, DocumentLines &lines)
{
    for (const QString &name : keptProperties()) {
        // What devices show as tooltip follows from their notes.
        if (name == u"ToolTipText" && GetProp(&object, u"TagString"))
            continue;
        // A property that the object doesn't have gets no element, and readKept then leaves the
        // new object's value alone.
        if (const auto value = GetProp(&object, name))
            lines.hex(elementOf(name), value->toString());
    }
}

QString failureText(const QString &reason)
{
    return CannotSaveText(GetLangString(207), reason);
}

void readKept(SheetObject &object, const DocumentElement &element)
{
    for (const QString &name : keptProperties()) {
        if (const DocumentElement *kept = element.child(QLatin1StringView(elementOf(name))))
            LetProp(&object, name, kept->decodedText());
    }
}
} // namespace

/// Makes the objects of the document on a sheet, one by one.
class ObjectClipboard::Reader : public IContentHandler
{
public:
    Reader(const Contents &contents, Project &project, Sheet &sheet,
        const std::optional<QPointF> &corner, const Progress &progress,
        const QHash<int, int> *newNumbers)
        : m_contents(contents), m_project(project), m_sheet(sheet), m_newNumbers(newNumbers),
          m_geometry({project.settings()->prj_w, project.settings()->prj_h}),
          m_isAtHome(contents.project == &project), m_progress(progress)
    {
        // The group moves as one, so its objects keep their distances. With bounds that begin at
        // (30, 20) and a corner at (100, 50) that needs no correction, each object moves by (70,
        // 30). Without a corner the way is zero and they keep their places.
        if (corner) {
            const QRectF group(*corner, contents.bounds.size());
            m_way = m_geometry.cornerInside(group) - contents.bounds.topLeft();
        }
    }

    Pasted run()
    {
        if (!copyPictures())
            return m_result;
        // QBuffer needs an array that isn't const; this copy shares its data with the contents.
        QByteArray document = m_contents.document;
        QBuffer buffer(&document);
        buffer.open(QBuffer::ReadOnly);
        m_parser.ContentHandler = this;
        m_parser.Parse(buffer);
        return m_result;
    }

private:
    void StartElement(QStringView name, const Attributes &attributes) override
    {
        // Depth 1 is the root and 2 the layer. Objects begin at 3, and their properties lie deeper
        // and become children of the same element.
        if (++m_depth >= 3)
            m_element.start(name, attributes);
    }
    void Characters(QStringView text) override
    {
        if (m_element.isOpen())
            m_element.characters(text);
    }
    void EndElement(QStringView) override
    {
        --m_depth;
        // The end of a property gives null, so make is called once for each object, when all its
        // properties have been gathered.
        if (const DocumentElement *element = m_element.isOpen() ? m_element.end() : nullptr)
            make(*element);
    }

    void make(const DocumentElement &element)
    {
        const ObjectKind &kind = *ObjectKind::inDocument(element.child("tipo"_L1)->text);
        std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        // Picture elements hold the numbers that copy gave; a name without a picture, such as the
        // empty one, becomes an empty path.
        BoundRows::of(kind).read(
            *object, element, [this](const QString &name) { return m_pictures.value(name); });
        readKept(*object, element);
        // After the reading, since it translates the numbers that came from the document.
        settle(*object);
        const QRectF place = object->bounds().translated(m_way);
        object->moveTo(m_geometry.cornerInside(place));
        // The refused object is deleted with its pointer and the parser is stopped. Those added
        // before stay on the sheet and in the result, along with the kind that was too many.
        if (!m_sheet.add(object.get())) {
            m_result.full = &kind;
            m_parser.Cancel = true;
            return;
        }
        m_result.objects.append(object.release());
        if (m_progress)
            m_progress(int(m_result.objects.size()), m_contents.count);
    }

    /// The same numbers may mean other things by now, and do in another project.
    void settle(SheetObject &object)
    {
        auto *const drawing = qobject_cast<LinkedDrawing *>(&object);
        if (drawing && drawing->LinkSheet() != 0)
            drawing->setLinkSheet(sheetNumber(drawing->LinkSheet()));
        object.renumberTariffs([this](int number) { return tariffNumber(number); });
    }

    int sheetNumber(int before) const
    {
        // The caller's table decides alone when there is one. A sheet that it lacks gives 0, which
        // removes the link.
        if (m_newNumbers)
            return m_newNumbers->value(before);
        const Contents::Target target = m_contents.sheets.value(before);
        const Sheet *const sheet =
            m_isAtHome ? target.sheet.data() : m_project.sheetNamed(target.name);
        // A link survives only if the sheet meant still has its number. If it pointed to sheet 4
        // and the sheet of that name is number 2 here, the result is 0.
        return sheet && sheet->number() == before ? before : 0;
    }

    /// The price of a tariff may change, and the copies follow it.
    int tariffNumber(int before)
    {
        const Tariff *const meant = m_contents.tariffs.Item(before);
        // The number had no tariff even when it was copied. It can stay in its own project, but
        // elsewhere it might hit an unrelated tariff.
        if (!meant)
            return m_isAtHome ? before : 0;
        Tariffs tariffs = m_project.tariffs();
        // In another project an equal number proves nothing, so the tariff is always searched for
        // there.
        const Tariff *const present = m_isAtHome ? tariffs.Item(before) : nullptr;
        if (present && present->Description == meant->Description
            && present->TariffFamilies == meant->TariffFamilies)
            return before;
        const int found = tariffs.find(*meant);
        // The search worked on a copy of the tariffs, which has to go back to the project for the
        // number found to be valid there.
        m_project.setTariffs(tariffs);
        return found;
    }

    /// All or none, before any object is made.
    bool copyPictures()
    {
        const QDir copies(m_contents.pictures.path());
        for (const QString &name : copies.entryList(QDir::Files)) {
            QString reason;
            const auto picture = m_project.CopyImageToProject(copies.filePath(name), &reason);
            if (!picture) {
                // Takes back the pictures copied so far, so that a failed paste leaves no unused
                // files in the project.
                for (const QString &copied : std::as_const(m_pictures))
                    QFile::remove(copied);
                m_result.failure = failureText(reason);
                return false;
            }
            m_pictures.insert(name, *picture);
        }
        return true;
    }

    // References suffice because paste creates the Reader and runs it within one expression.
    const Contents &m_contents;
    Project &m_project;
    Sheet &m_sheet;
    const QHash<int, int> *m_newNumbers;
    SheetGeometry m_geometry;
    bool m_isAtHome;
    const Progress &m_progress;
    QPointF m_way;
    Parser m_parser;
    int m_depth = 0;
    ElementCollector m_element;
    QHash<QString, QString> m_pictures; ///< Those in the project by the names of the copies.
    Pasted m_result;
};

// Defined here, where Contents is a complete type, as the pointer to it needs for its deletion.
ObjectClipboard::ObjectClipboard() = default;
ObjectClipboard::~ObjectClipboard() = default;

// Gathers everything in new contents and puts them in place only at the end. After a failed
// picture, or with none of the objects on the sheet, the earlier copy can still be pasted. The
// text returned is empty unless a picture failed.
QString ObjectClipboard::copy(const Project &project, const Sheet &sheet,
    const QList<SheetObject *> &objects, const Progress &progress)
{
    auto contents = std::make_unique<Contents>();
    contents->project = &project;
    for (const Sheet *target : project.sheets())
        contents->sheets.insert(target->number(), {target, target->Caption()});
    contents->tariffs = project.tariffs();

    QString failure;
    QHash<QString, QString> pictures;
    const auto nameOf = [&](const QString &path) -> QString {
        if (path.isEmpty())
            return {};
        // The entry is made before its number is taken, so the first picture is "1". Objects that
        // share a path share one copy: paths a, b, a give 1, 2, 1.
        QString &name = pictures[path];
        if (name.isEmpty()) {
            name = QString::number(pictures.size());
            QFile picture(path);
            const QString reason = CopyFile(picture, contents->pictures, name);
            if (!reason.isEmpty())
                failure = failureText(reason);
        }
        return name;
    };

    const QSet<SheetObject *> chosen(objects.begin(), objects.end());
    DocumentLines lines;
    lines.open("root");
    lines.open("layer");
    // Backwards, so that the lowest object is written first and pasting one after another restores
    // the stacking. The sheet's order counts, not that of the selection.
    for (auto object = sheet.objects().crbegin(); object != sheet.objects().crend(); ++object) {
        if (!chosen.contains(*object))
            continue;
        lines.open("element");
        BoundRows::of((*object)->kind()).write(**object, lines, nameOf);
        writeKept(**object, lines);
        lines.close("element");
        const QRectF bounds = (*object)->bounds();
        contents->bounds = contents->count == 0 ? bounds : contents->bounds | bounds;
        ++contents->count;
        if (progress)
            progress(contents->count, int(objects.size()));
    }
    lines.close("layer");
    lines.close("root");
    contents->document = lines.document();
    if (failure.isEmpty() && contents->count > 0)
        m_contents = std::move(contents);
    return failure;
}

ObjectClipboard::Pasted ObjectClipboard::paste(Project &project, Sheet &sheet,
    const std::optional<QPointF> &corner, const Progress &progress,
    const QHash<int, int> *newNumbers) const
{
    return isEmpty() ? Pasted()
                     : Reader(*m_contents, project, sheet, corner, progress, newNumbers).run();
}
