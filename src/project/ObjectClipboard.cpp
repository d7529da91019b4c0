#include "project/ObjectClipboard.h"

#include "common/DocumentLines.h"
#include "common/Folders.h"
#include "common/Parser.h"
#include "objects/drawing/LinkedDrawing.h"
#include "project/ElementCollector.h"
#include "project/Project.h"
#include "project/SheetGeometry.h"
#include "toolkit/Members.h"

#include <QBuffer>

using namespace Qt::StringLiterals;

struct ObjectClipboard::Contents
{
    QByteArray document; ///< The objects as in a project, from the bottom up.
    int count = 0;
    QRectF bounds;
    QTemporaryDir pictures{TempFolder() + "/clipboard-XXXXXX"_L1};
    QString id_progetto; ///< Of the project that they come from.
    Tariffs tariffs;
};

namespace {
/// What a copy keeps beyond the rows of the documents.
const QStringList &keptProperties()
{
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
        if (const auto value = GetProp(&object, name))
            lines.hex(elementOf(name), value->toString());
    }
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
          m_isAtHome(!newNumbers && contents.id_progetto == project.settings()->id_progetto),
          m_progress(progress)
    {
        if (corner) {
            const QRectF group(*corner, contents.bounds.size());
            const QPointF inside = m_geometry.pulledInside(group).topLeft();
            m_way = QPointF(std::max(inside.x(), 0.0), std::max(inside.y(), 0.0))
                - contents.bounds.topLeft();
        }
    }

    Pasted run()
    {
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
        if (const DocumentElement *element = m_element.isOpen() ? m_element.end() : nullptr)
            make(*element);
    }

    void make(const DocumentElement &element)
    {
        const ObjectKind &kind = *ObjectKind::inDocument(element.child("tipo"_L1)->text);
        std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        BoundRows::of(kind).read(
            *object, element, [this](const QString &name) { return picture(name); });
        readKept(*object, element);
        settle(*object);
        const QRectF place = object->bounds().translated(m_way);
        object->moveTo(m_geometry.pulledInside(place).topLeft());
        if (!m_sheet.add(object.get())) {
            m_result.full = &kind;
            m_parser.Cancel = true;
            return;
        }
        m_result.objects.append(object.release());
        if (m_progress)
            m_progress(int(m_result.objects.size()), m_contents.count);
    }

    /// In another project the same numbers mean other things.
    void settle(SheetObject &object)
    {
        auto *const drawing = qobject_cast<LinkedDrawing *>(&object);
        if (drawing && drawing->LinkSheet() != 0)
            drawing->setLinkSheet(newNumber(drawing->LinkSheet()));
        object.renumberTariffs([this](int number) {
            const Tariff *const tariff = m_contents.tariffs.Item(number);
            if (!tariff || (m_isAtHome && m_project.tariffs().Item(number)))
                return number;
            Tariffs tariffs = m_project.tariffs();
            const int found = tariffs.find(*tariff);
            m_project.setTariffs(tariffs);
            return found;
        });
    }

    int newNumber(int sheet) const
    {
        if (m_newNumbers)
            return m_newNumbers->value(sheet);
        return m_isAtHome && m_project.sheet(sheet) ? sheet : 0;
    }

    QString picture(const QString &name)
    {
        if (name.isEmpty())
            return {};
        QString &copy = m_pictures[name];
        if (copy.isEmpty())
            copy = m_project.CopyImageToProject(m_contents.pictures.filePath(name));
        return copy;
    }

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
    QHash<QString, QString> m_pictures;
    Pasted m_result;
};

ObjectClipboard::ObjectClipboard() = default;
ObjectClipboard::~ObjectClipboard() = default;

QString ObjectClipboard::copy(const Project &project, const Sheet &sheet,
    const QList<SheetObject *> &objects, const Progress &progress)
{
    auto contents = std::make_unique<Contents>();
    contents->id_progetto = project.settings()->id_progetto;
    contents->tariffs = project.tariffs();

    QString failure;
    QHash<QString, QString> pictures;
    const auto nameOf = [&](const QString &path) -> QString {
        if (!QFile::exists(path))
            return {};
        QString &name = pictures[path];
        if (name.isEmpty()) {
            name = QString::number(pictures.size());
            if (QFile picture(path); !picture.copy(contents->pictures.filePath(name)))
                failure = path + ": "_L1 + picture.errorString();
        }
        return name;
    };

    const QSet<SheetObject *> chosen(objects.begin(), objects.end());
    DocumentLines lines;
    lines.open("root");
    lines.open("layer");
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
