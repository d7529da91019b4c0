// Makes the project file of the example house: examplehouse house.qvr
// With "running" behind it, the house fills the screen and runs as soon as it is opened.
#include "House.h"
#include "Scale.h"
#include "common/AppConfig.h"
#include "objects/ObjectKind.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetShape.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/VelkClock.h"
#include "objects/sound/Sorgente.h"
#include "project/ProjectFile.h"
#include "skin/Skin.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

#include <QGuiApplication>
#include <QScreen>
#include <QSvgRenderer>

using namespace Qt::StringLiterals;

namespace {

constexpr QRgb ink = 0x2B3846;
constexpr QRgb quiet = 0x4F5D6B;
constexpr QRgb accent = 0x1F6FD1;
constexpr QRgb pale = 0xE1ECF9;
constexpr QRgb ground = 0xE9EDF1; ///< Round the plans.

/// Lets the objects of an area stand in rows.
class Rows
{
public:
    static constexpr int margin = 16;
    static constexpr int column = 112;
    static constexpr int row = 104; ///< A device with its caption.

    explicit Rows(const QRectF &area) : m_area(area), m_next(area.topLeft() + QPointF(margin, 40))
    {
    }

    QPointF next(double width, double height)
    {
        if (m_next.x() + width > m_area.right())
            m_next = {m_area.x() + margin, m_next.y() + m_height};
        const QPointF place = m_next;
        m_next.rx() += std::ceil(width / column) * column;
        m_height = height;
        return place;
    }
    bool haveFitted() const { return m_next.y() + m_height <= m_area.bottom(); }

private:
    QRectF m_area;
    QPointF m_next;
    double m_height = 0; ///< Of the row that is being filled.
};

class ExampleHouse
{
public:
    ExampleHouse(Project &project, const Scale &scale) : m_project(project), m_scale(scale)
    {
        for (const Floor &floor : floors)
            addFloor(floor);
        for (Sheet *sheet : project.sheets()) {
            addTabs(*sheet);
            addClock(*sheet);
        }
        Tariffs prices;
        for (const Tariff &tariff : tariffs)
            prices.Add(tariff);
        project.setTariffs(prices);
    }

private:
    void addFloor(const Floor &floor)
    {
        Sheet &sheet = *m_project.addSheet(floor.name);
        const QString file = PLANS "/"_L1 + floor.plan;
        sheet.Picture = m_project.CopyImageToProject(file).value();
        sheet.Stretch = true;
        sheet.BackColor = fromColour(ground);
        const QSvgRenderer plan(file);
        for (const Area &area : floor.areas) {
            if (!plan.elementExists(area.name))
                qFatal("%s has no %s", floor.plan, area.name);
            const QRectF place = plan.boundsOnElement(area.name);
            addLabel(sheet, area.name, m_scale.place(place.topLeft() + QPointF(Rows::margin, 12)),
                heading(12), ink);
            Rows rows(place);
            for (const Item &item : area.items)
                addItem(sheet, area, item, rows);
            if (!rows.haveFitted())
                qFatal("%s is too small for all that belongs there.", area.name);
        }
    }

    QFont text(double points) const
    {
        QFont font(u"Arial"_s);
        font.setPointSizeF(m_scale.size(points));
        return font;
    }
    QFont heading(double points) const
    {
        QFont font = text(points);
        font.setBold(true);
        return font;
    }

    static SheetLabel &addLabel(
        Sheet &sheet, const QString &caption, const QPoint &corner, const QFont &font, QRgb colour)
    {
        auto *label = new SheetLabel;
        label->Caption = caption;
        label->Font = font;
        label->ForeColor = fromColour(colour);
        label->setBounds(toTwips({corner, label->captionSize(font)}));
        sheet.add(label);
        return *label;
    }

    /// The names of all sheets, which lead there. The one that is shown is underlined.
    void addTabs(Sheet &sheet)
    {
        QPoint corner = m_scale.place({19, 22});
        for (const Sheet *other : m_project.sheets()) {
            const bool isShown = other == &sheet;
            SheetLabel &label =
                addLabel(sheet, other->Caption(), corner, heading(15), isShown ? ink : quiet);
            label.setLinkSheet(other->number());
            label.LinkType = LinkedDrawing::OneSheet;
            if (isShown) {
                auto *line = new SheetShape;
                line->BackColor = fromColour(accent);
                line->BorderStyle = 0;
                line->setBounds(label.bounds().translated(0, label.Height() + toTwips(5)));
                line->setHeight(toTwips(m_scale.size(3)));
                sheet.add(line);
            }
            corner.rx() += toPixels(label.Width()) + m_scale.size(36);
        }
    }

    void addClock(Sheet &sheet)
    {
        auto *clock = new VelkClock;
        clock->setTagString(u"Clock"_s);
        clock->setServerIp(u"127.0.0.1"_s);
        clock->WhichData = VelkClock::Gateway;
        clock->Font = text(12);
        clock->ForeColor = fromColour(ink);
        clock->BackStyle = 0;
        clock->setBounds(toTwips(m_scale.place({1054, 14, 204, 48})));
        sheet.add(clock);
    }

    void addItem(Sheet &sheet, const Area &area, const Item &item, Rows &rows)
    {
        const ObjectKind *kind = ObjectKind::named(QString(item.array));
        if (!kind || !kind->maker.create)
            qFatal("%s in %s: there is no such object", item.array, area.name);
        SheetObject *object = kind->maker.create(nullptr);
        object->WhatsThisHelpID = kind->insertion.layer;
        object->LoadSkin();
        LetProp(object, u"ServerIp", u"127.0.0.1"_s);
        LetProp(object, u"TagString", QString(area.name) + u": "_s + item.caption);
        LetProp(object, u"ForeColor", fromColour(ink));
        LetProp(object, u"Font.Size", 10.5);
        assign(*object, area, item);

        const bool isButton = !kind->insertion.size.isEmpty();
        if (isButton)
            placeButton(*object, item, rows);
        else
            placeDevice(sheet, *object, item, rows);
        sheet.add(object);
    }

    void placeButton(SheetObject &button, const Item &item, Rows &rows) const
    {
        LetProp(&button, u"CaptionDown", QString(item.caption));
        LetProp(&button, u"Font", text(11));
        LetProp(&button, u"BackColorDown", fromColour(pale));
        LetProp(&button, u"Backover", fromColour(QColor(pale).darker(108)));
        LetProp(&button, u"VediSlider", false);
        LetProp(&button, u"SeguiDimmer", false);
        constexpr QSizeF size(172, 40);
        button.setBounds(toTwips(m_scale.place({rows.next(size.width(), Rows::row / 2), size})));
    }

    /// With its caption below it.
    void placeDevice(Sheet &sheet, SheetObject &device, const Item &item, Rows &rows) const
    {
        const QFont font = device.property("Font").value<QFont>();
        LetProp(&device, u"Font.Size", m_scale.size(font.pointSizeF()));
        const double width = m_scale.setPictureSize(device);
        const QPoint corner = m_scale.place(rows.next(width, Rows::row));
        device.moveTo(QPointF(corner) * TwipsPerPixel);
        // The bar of a lamp between them doesn't shrink.
        const QPoint below(0, int(std::max(m_scale.size(72), m_scale.size(60) + 9)));
        addLabel(sheet, item.caption, corner + below, text(10), quiet);
    }

    static void assign(SheetObject &object, const Area &area, const Item &item)
    {
        for (const QString &property : QString(item.properties).split(u"; "_s)) {
            if (!LetProp(&object, property.section(u'=', 0, 0), property.section(u'=', 1)))
                qFatal("%s in %s: %s", item.array, area.name, qPrintable(property));
        }
        if (auto *group = qobject_cast<Contaimpulsi *>(&object)) {
            for (const Meter &meter : meters) {
                if (qstrcmp(meter.item, item.caption) == 0)
                    group->SetInterface(meter.interface);
            }
        }
        if (auto *sound = qobject_cast<Sorgente *>(&object); sound && sound->isMatrix())
            fillMatrix(*sound);
    }

    static void fillMatrix(Sorgente &matrix)
    {
        for (int i = 0; i < int(matrixSources.size()); ++i)
            matrix.SetMMSource(i + 1, true, QString(matrixSources[i].name), matrixSources[i].type);
        for (int i = 0; i < int(matrixRooms.size()); ++i)
            matrix.SetMMAmbiente(i + 1, matrixRooms[i]);
    }

    Project &m_project;
    const Scale m_scale;
};

/// What is left for a sheet below the title of the window and the banner of a run.
QSize roomOnScreen()
{
    // With several screens nobody tells how much of them panels take.
    const int panel = QGuiApplication::screens().size() > 1 ? 40 : 0;
    return QGuiApplication::primaryScreen()->availableSize() - QSize(0, 100 + panel);
}

void makeHouse(int argc, char **argv)
{
    // Whatever the desktop asks for: the program runs under X11 too.
    const bool hasScreen = argc > 2 && !qEnvironmentVariableIsEmpty("DISPLAY");
    qputenv("QT_QPA_PLATFORM", hasScreen ? "xcb;offscreen" : "offscreen");
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments().sliced(1);
    const bool isRunning = arguments.value(1) == u"running";
    if (arguments.size() != 1 + isRunning || arguments[0].startsWith(u'-'))
        qFatal("usage: examplehouse FILE.qvr [running]");
    APPConfig.Target = QStringLiteral(QUORVANE_EDITION);
    Skin::active().read(QStringLiteral(SKIN), {});

    Project project;
    ProjectSettings &settings = *project.settings();
    settings.nomeprj = u"House"_s;
    settings.id_progetto = u"{7C1B2E6A-95D4-4F0B-8A37-1D52C0E9B6F4}"_s;
    settings.fogliodefault = floors.first().name;
    const QSize sheet = isRunning ? roomOnScreen() : Scale::drawn;
    settings.prj_w = sheet.width();
    settings.prj_h = sheet.height();
    settings.abilautorun = isRunning;
    settings.ProjectFileTarget = APPConfig.Target;
    settings.enable_showsyncstartup = false;
    settings.tipo_progetto = 1; // Its operators treat alarms.
    settings.enabled = settings.configuration = settings.description = settings.gateway =
        settings.information = true;
    const ExampleHouse house(project, Scale(sheet));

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
