// Makes the project file of the example house: examplehouse house.qvr
// With "running" behind it, the house runs as soon as it is opened.
#include "FloorPlan.h"
#include "common/AppConfig.h"
#include "objects/ObjectKind.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetShape.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"
#include "project/ProjectFile.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

#include <QGuiApplication>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

constexpr QRgb ink = 0x2B3846;
constexpr QRgb quiet = 0x6B7A8A;
constexpr QRgb accent = 0x1F6FD1;

SheetLabel &addLabel(
    Sheet &sheet, const QString &text, const QRect &pixels, double points, QRgb colour)
{
    auto *label = new SheetLabel;
    label->Caption = text;
    label->Font = QFont(u"Arial"_s);
    label->Font.setPointSizeF(points);
    label->ForeColor = fromColour(colour);
    label->setBounds(toTwips(pixels));
    sheet.add(label);
    return *label;
}

/// Lets the objects of an area stand in rows: devices with their captions beneath, buttons as wide
/// as the area.
class Rows
{
public:
    Rows() = default;
    explicit Rows(const QRect &area)
        : m_inner(area.adjusted(margin, heading, -margin, -margin)), m_next(m_inner.topLeft())
    {
    }

    QRect nextTile(const QSize &size)
    {
        const int width = (size.width() / pitch + 1) * pitch;
        if (m_next.x() + width > m_inner.right() + margin)
            startRow(tileRow);
        const QRect tile(m_next, size);
        m_next.rx() += width;
        return tile;
    }

    QRect nextButton()
    {
        if (m_next.x() > m_inner.left())
            startRow(tileRow);
        const QRect button(m_next, QSize(m_inner.width(), 44));
        startRow(54);
        return button;
    }

    static constexpr int margin = 20;
    static constexpr int heading = 50;
    static constexpr int pitch = 112;

private:
    static constexpr int tileRow = 110;

    void startRow(int height) { m_next = {m_inner.left(), m_next.y() + height}; }

    QRect m_inner;
    QPoint m_next;
};

class ExampleHouse
{
public:
    explicit ExampleHouse(Project &project) : m_project(project)
    {
        for (const Floor &floor : floors)
            addFloor(floor);
        for (Sheet *sheet : project.sheets())
            addTabs(*sheet);
        for (const Item &item : items)
            addItem(item);
        Tariffs prices;
        for (const Tariff &tariff : tariffs)
            prices.Add(tariff);
        project.setTariffs(prices);
    }

private:
    struct Place
    {
        Sheet *sheet = nullptr;
        Rows rows;
    };

    void addFloor(const Floor &floor)
    {
        Sheet *sheet = m_project.addSheet(floor.name);
        const QTemporaryDir folder;
        const QString plan = folder.filePath(u"plan.png"_s);
        drawFloorPlan(floor).save(plan);
        sheet->Picture = m_project.CopyImageToProject(plan).value();
        sheet->BackColor = fromColour(0xEDF0F3);
        for (const Area &area : floor.areas) {
            const QRect line(area.place.topLeft() + QPoint(Rows::margin, 16),
                QSize(area.place.width() - 2 * Rows::margin, 24));
            addLabel(*sheet, area.name, line, 12, ink).Font.setBold(true);
            m_places.insert(area.name, {sheet, Rows(area.place)});
        }
    }

    /// The names of all sheets, which lead there. The one that is shown is underlined.
    void addTabs(Sheet &sheet)
    {
        QRect tab(24, 22, 160, 28);
        for (const Sheet *other : m_project.sheets()) {
            const bool isShown = other == &sheet;
            SheetLabel &label = addLabel(sheet, other->Caption(), tab, 15, isShown ? ink : quiet);
            label.Font.setBold(isShown);
            label.Alignment = 2;
            label.setLinkSheet(other->number());
            label.LinkType = LinkedDrawing::OneSheet;
            if (isShown) {
                auto *line = new SheetShape;
                line->BackColor = fromColour(accent);
                line->BorderStyle = 0;
                line->setBounds(toTwips(QRect{tab.left(), tab.bottom() + 6, tab.width(), 3}));
                sheet.add(line);
            }
            tab.translate(tab.width(), 0);
        }
    }

    void addItem(const Item &item)
    {
        const ObjectKind *kind = ObjectKind::named(QString(item.array));
        if (!kind || !kind->maker.create || !m_places.contains(item.area))
            qFatal("%s in %s: there is no such object or area", item.array, item.area);
        SheetObject *object = kind->maker.create(nullptr);
        object->WhatsThisHelpID = kind->insertion.layer;
        LetProp(object, u"ServerIp", u"127.0.0.1"_s);
        LetProp(object, u"TagString", QString(item.area) + u": "_s + item.caption);

        Place &area = m_places[item.area];
        const bool isButton = !kind->insertion.size.isEmpty();
        if (isButton) {
            LetProp(object, u"CaptionDown", QString(item.caption));
            LetProp(object, u"VediSlider", false);
            LetProp(object, u"SeguiDimmer", false);
            LetProp(object, u"Font", QFont(u"Arial"_s, 11));
            object->setBounds(toTwips(area.rows.nextButton()));
        } else {
            LetProp(object, u"TipoIMM", 2);
            const QRect tile =
                area.rows.nextTile({toPixels(object->Width()), toPixels(object->Height())});
            object->setBounds(toTwips(tile));
            const int below = std::max(74, tile.height() + 2);
            const QRect caption(tile.left(), tile.top() + below, Rows::pitch - 6, 18);
            addLabel(*area.sheet, item.caption, caption, 9.5, quiet);
        }
        assign(*object, item);
        if (auto *group = qobject_cast<Contaimpulsi *>(object)) {
            for (const Meter &meter : meters) {
                if (qstrcmp(meter.item, item.caption) == 0)
                    group->SetInterface(meter.interface);
            }
        }
        if (auto *sound = qobject_cast<Sorgente *>(object); sound && sound->isMatrix())
            fillMatrix(*sound);
        area.sheet->add(object);
    }

    static void fillMatrix(Sorgente &matrix)
    {
        for (int i = 0; i < int(matrixSources.size()); ++i)
            matrix.SetMMSource(i + 1, true, QString(matrixSources[i].name), matrixSources[i].type);
        for (int i = 0; i < int(matrixRooms.size()); ++i)
            matrix.SetMMAmbiente(i + 1, matrixRooms[i]);
    }

    static void assign(SheetObject &object, const Item &item)
    {
        for (const QString &property :
            QString(item.properties).split(u"; "_s, Qt::SkipEmptyParts)) {
            if (!LetProp(&object, property.section(u'=', 0, 0), property.section(u'=', 1)))
                qFatal("%s in %s: %s", item.array, item.area, qPrintable(property));
        }
    }

    Project &m_project;
    QHash<QString, Place> m_places;
};

void makeHouse(int argc, char **argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments().sliced(1);
    const bool isRunning = arguments.value(1) == u"running";
    if (arguments.size() != 1 + isRunning || arguments[0].startsWith(u'-'))
        qFatal("usage: examplehouse FILE.qvr [running]");
    APPConfig.Target = QStringLiteral(QUORVANE_EDITION);

    Project project;
    ProjectSettings &settings = *project.settings();
    settings.nomeprj = u"House"_s;
    settings.id_progetto = u"{7C1B2E6A-95D4-4F0B-8A37-1D52C0E9B6F4}"_s;
    settings.fogliodefault = floors.first().name;
    settings.prj_w = sheetSize.width();
    settings.prj_h = sheetSize.height();
    settings.abilautorun = isRunning;
    settings.ProjectFileTarget = APPConfig.Target;
    settings.enable_showsyncstartup = false;
    settings.tipo_progetto = 1; // Its operators treat alarms.
    settings.enabled = settings.configuration = settings.description = settings.gateway =
        settings.information = true;
    const ExampleHouse house(project);

    const QString error = ProjectFile::save(project, arguments[0]);
    if (!error.isEmpty())
        qFatal("%s", qPrintable(error));
}

} // namespace

int main(int argc, char **argv)
{
    makeHouse(argc, argv);
    // At once: on a busy machine a thread may still look for models of air conditioners.
    std::_Exit(EXIT_SUCCESS);
}
