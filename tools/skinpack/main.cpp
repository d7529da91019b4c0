// Draws the pictures of a skin from its vector sources and packs them with its description.
#include "ConsoleList.h"

#include "common/Zip.h"
#include "skin/SkinPackages.h"

#include <QBitmap>
#include <QBuffer>
#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QPainter>
#include <QPainterPath>
#include <QRegularExpression>
#include <QSvgRenderer>
#include <QTemporaryDir>
#include <QTextStream>

using namespace Qt::StringLiterals;

namespace {

struct PictureSize
{
    char16_t letter;
    int height;
};
constexpr PictureSize sizes[] = {{u'S', 40}, {u'M', 60}, {u'L', 80}};

/// One line of "pictures.txt": the picture's base name, the tile under it and the drawings on it.
struct Recipe
{
    QString name;
    QList<QByteArray> layers;
};

[[noreturn]] void fail(const QString &reason)
{
    QTextStream(stderr) << "skinpack: " << reason << Qt::endl;
    exit(1);
}

QByteArray readAll(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        fail(path + u": "_s + file.errorString());
    return file.readAll();
}

/// The drawings take their colour from the tile, which names it in its document element.
QList<Recipe> readRecipes(const QDir &skin)
{
    static const QRegularExpression ink(u"<svg[^>]*\\scolor=\"([^\"]+)\""_s);
    QList<Recipe> recipes;
    for (const QString &line :
        QString::fromUtf8(readAll(skin.filePath(u"pictures.txt"_s))).split(u'\n')) {
        const QStringList words =
            line.section(u'#', 0, 0).simplified().split(u' ', Qt::SkipEmptyParts);
        if (words.isEmpty())
            continue;
        Recipe recipe{words.first(), {}};
        for (const QString &drawing : words.sliced(1))
            recipe.layers.append(readAll(skin.filePath(u"drawings/%1.svg"_s.arg(drawing))));
        const QByteArray colour =
            ink.match(QString::fromUtf8(recipe.layers.value(0))).captured(1).toUtf8();
        for (QByteArray &layer : recipe.layers)
            layer.replace("currentColor", colour);
        recipes.append(recipe);
    }
    return recipes;
}

/// As wide as the tile's own shape asks.
QImage draw(const Recipe &recipe, int height)
{
    QImage picture;
    for (const QByteArray &layer : recipe.layers) {
        QSvgRenderer svg(layer);
        if (!svg.isValid())
            fail(u"a drawing of %1 can't be read"_s.arg(recipe.name));
        if (picture.isNull()) {
            const QSizeF shape = svg.viewBoxF().size();
            picture = QImage(qRound(height * shape.width() / shape.height()), height,
                QImage::Format_ARGB32_Premultiplied);
            picture.fill(Qt::transparent);
        }
        QPainter painter(&picture);
        svg.render(&painter);
    }
    return picture;
}

/// Every state picture in its three sizes, a row for each kind of object: the part of a name before
/// the "-".
QImage contactSheet(const QList<Recipe> &recipes, const QColor &background)
{
    constexpr QSize Cell(300, 100);
    QStringList kinds;
    int columns = 0;
    QList<QPair<QPoint, const Recipe *>> places;
    for (const Recipe &recipe : recipes) {
        const QString kind = recipe.name.section(u'-', 0, 0);
        if (kind == "banner"_L1)
            continue;
        if (kinds.isEmpty() || kinds.last() != kind)
            kinds.append(kind);
        const auto inRow = std::count_if(places.cbegin(), places.cend(),
            [&](const auto &place) { return place.first.y() == kinds.size() - 1; });
        places.append({QPoint(int(inRow), int(kinds.size()) - 1), &recipe});
        columns = std::max(columns, int(inRow) + 1);
    }
    QImage sheet(columns * Cell.width(), int(kinds.size()) * Cell.height(), QImage::Format_RGB32);
    sheet.fill(background);
    QPainter painter(&sheet);
    for (const auto &[place, recipe] : places) {
        QPoint corner(place.x() * Cell.width() + 10, place.y() * Cell.height() + 10);
        for (const PictureSize &size : sizes) {
            const QImage picture = draw(*recipe, size.height);
            painter.drawImage(corner, picture);
            corner.rx() += picture.width() + 8;
        }
    }
    return sheet;
}

/// What the user sees of a skin before he chooses it: the first state of each kind of object.
QImage preview(const QList<Recipe> &recipes, const QColor &background)
{
    constexpr int columns = 6;
    constexpr QSize Cell(130, 100);
    QMap<QString, const Recipe *> kinds;
    for (const Recipe &recipe : recipes) {
        const QString kind = recipe.name.section(u'-', 0, 0);
        if (kind != "banner"_L1 && !kinds.contains(kind))
            kinds.insert(kind, &recipe);
    }
    const int rows = (int(kinds.size()) + columns - 1) / columns;
    QImage sheet(columns * Cell.width(), rows * Cell.height(), QImage::Format_RGB32);
    sheet.fill(background);
    QPainter painter(&sheet);
    int place = 0;
    for (const Recipe *recipe : std::as_const(kinds)) {
        const QImage picture = draw(*recipe, 80);
        const QPoint corner(place % columns * Cell.width(), place / columns * Cell.height());
        painter.drawImage(
            corner + QPoint((Cell.width() - picture.width()) / 2, Cell.height() - 90), picture);
        ++place;
    }
    return sheet;
}

void save(const QImage &picture, const QString &path, const char *format, int quality = -1)
{
    if (!picture.save(path, format, quality))
        fail(path + u" can't be written"_s);
}

/// Saves what `draw` makes for single and for double pixels.
void saveBoth(const QDir &folder, const QString &name, const std::function<QImage(int)> &draw)
{
    // Skins name their pictures .gif; readers go by the content.
    save(draw(1), folder.filePath(name + u".gif"_s), "png");
    save(draw(2), folder.filePath(name + u"@2x.gif"_s), "png");
}

QImage drawPanel(const ConsoleList::Panel &panel, int scale)
{
    constexpr double radius = 12;
    QImage picture(panel.size * scale, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.scale(scale, scale);
    painter.setRenderHint(QPainter::Antialiasing);
    const QRectF edge = QRectF({}, panel.size).adjusted(0.75, 0.75, -0.75, -0.75);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(panel.hasStrip ? 0xFFFFFF : 0xF1F4F7));
    painter.drawRoundedRect(edge, radius, radius);
    if (panel.hasStrip) {
        QPainterPath outline;
        outline.addRoundedRect(edge, radius, radius);
        painter.setClipPath(outline);
        painter.fillRect(0, 0, panel.size.width(), 40, QColor(0x22, 0x30, 0x3D));
        painter.fillRect(0, 38, panel.size.width(), 2, QColor(0x3F, 0x8F, 0xE8));
        painter.setClipping(false);
    }
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(QColor(0x7E, 0x8C, 0x9A), 1.5));
    painter.drawRoundedRect(edge, radius, radius);
    return picture;
}

/// The middle of a drawing, or more where its lines would be cut.
QRectF symbolOf(QSvgRenderer &drawing)
{
    constexpr int scale = 10;
    QImage whole(80 * scale, 80 * scale, QImage::Format_ARGB32_Premultiplied);
    whole.fill(Qt::transparent);
    QPainter painter(&whole);
    drawing.render(&painter);
    painter.end();
    const QImage mask = whole.createAlphaMask(Qt::OrderedAlphaDither); // Has faint lines too.
    const QRect lines = QRegion(QBitmap::fromImage(mask)).boundingRect();
    const int size = std::max({60 * scale, lines.width(), lines.height()});
    const QPoint corner(std::clamp(10 * scale, lines.right() + 1 - size, lines.left()),
        std::clamp(10 * scale, lines.bottom() + 1 - size, lines.top()));
    return QRectF(QPointF(corner) / scale, QSizeF(size, size) / scale);
}

/// The symbol of a drawing alone, without the room that a tile leaves around it.
QImage drawIcon(const QDir &skin, const ConsoleList::Icon &icon, int scale)
{
    QByteArray drawing = readAll(skin.filePath(u"drawings/%1.svg"_s.arg(icon.drawing)));
    QSvgRenderer svg(drawing.replace("currentColor", icon.ink));
    if (!svg.isValid())
        fail(icon.drawing + u" can't be read"_s);
    svg.setViewBox(symbolOf(svg));
    QImage picture(icon.size * scale, icon.size * scale, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    svg.render(&painter);
    return picture;
}

/// Writes the description with the windows of the consoles, and their pictures.
void saveConsoles(const QDir &skin, const QDir &folder)
{
    QStringList drawings;
    for (const QFileInfo &drawing : QDir(skin.filePath(u"drawings"_s)).entryInfoList(QDir::Files))
        drawings.append(drawing.completeBaseName());
    QBuffer windows;
    windows.open(QIODevice::WriteOnly);
    ConsoleList consoles(&windows, drawings);
    for (const QFileInfo &list : QDir(skin.filePath(u"consoles"_s)).entryInfoList(QDir::Files))
        consoles.add(list.fileName(), QString::fromUtf8(readAll(list.filePath())));

    QByteArray description = readAll(skin.filePath(u"skin.xml"_s));
    description.replace("</synoptic>", windows.data() + "\n</synoptic>");
    QFile file(folder.filePath(u"skin.xml"_s));
    if (!file.open(QIODevice::WriteOnly) || file.write(description) != description.size())
        fail(file.errorString());
    for (const auto &[name, panel] : consoles.panels().asKeyValueRange())
        saveBoth(folder, name, [&](int scale) { return drawPanel(panel, scale); });
    for (const auto &[name, icon] : consoles.icons().asKeyValueRange())
        saveBoth(folder, name, [&](int scale) { return drawIcon(skin, icon, scale); });
}

}

int main(int argc, char **argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription(u"Draws the pictures of a skin and packs them."_s);
    options.addHelpOption();
    options.addPositionalArgument(
        u"skin"_s, u"Folder with skin.xml, pictures.txt, consoles/ and drawings/."_s);
    options.addPositionalArgument(u"package"_s, u"The zip file to write."_s);
    const QCommandLineOption overview(
        u"overview"_s, u"Also save one picture that shows them all."_s, u"file"_s);
    const QCommandLineOption background(
        u"background"_s, u"Its colour."_s, u"colour"_s, u"#edf0f3"_s);
    options.addOptions({overview, background});
    options.process(application);
    const QStringList arguments = options.positionalArguments();
    if (arguments.size() != 2)
        options.showHelp(1);

    const QDir skin(arguments[0]);
    const QTemporaryDir folder;
    const QList<Recipe> recipes = readRecipes(skin);
    for (const Recipe &recipe : recipes) {
        for (const PictureSize &size : sizes)
            saveBoth(QDir(folder.path()), recipe.name + size.letter,
                [&](int scale) { return draw(recipe, size.height * scale); });
    }
    const QColor behind(options.value(background));
    save(preview(recipes, behind), folder.filePath(u"Preview.jpg"_s), "jpg", 90);
    if (options.isSet(overview))
        save(contactSheet(recipes, behind), options.value(overview), "png");
    saveConsoles(skin, folder.path());
    QStringList files;
    for (const QFileInfo &file : QDir(folder.path()).entryInfoList(QDir::Files))
        files.append(file.filePath());
    if (const auto packed = Zip::pack(arguments[1], files, QLatin1StringView(SkinPackagePassword));
        !packed)
        fail(packed.reason);
    // Every user of the computer reads it.
    QFile::setPermissions(
        arguments[1], QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup | QFile::ReadOther);
    return 0;
}
