// Draws the pictures of a skin from its vector sources and packs them with its description.
#include "common/Zip.h"
#include "skin/SkinPackages.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QPainter>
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

void save(const QImage &picture, const QString &path, const char *format)
{
    if (!picture.save(path, format, 90))
        fail(path + u" can't be written"_s);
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
        u"skin"_s, u"Folder with skin.xml, pictures.txt and drawings/."_s);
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
            // Skins name their pictures .gif; readers go by the content.
            save(draw(recipe, size.height), folder.filePath(recipe.name + size.letter + u".gif"_s),
                "png");
    }
    const QImage all = contactSheet(recipes, QColor(options.value(background)));
    save(all, folder.filePath(u"Preview.jpg"_s), "jpg");
    if (options.isSet(overview))
        save(all, options.value(overview), "png");
    QStringList files = {skin.filePath(u"skin.xml"_s)};
    for (const QFileInfo &picture : QDir(folder.path()).entryInfoList(QDir::Files))
        files.append(picture.filePath());
    if (const auto packed = Zip::pack(arguments[1], files, QLatin1StringView(SkinPackagePassword));
        !packed)
        fail(packed.reason);
    // Every user of the computer reads it.
    QFile::setPermissions(
        arguments[1], QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup | QFile::ReadOther);
    return 0;
}
