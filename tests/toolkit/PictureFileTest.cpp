#include "toolkit/PictureFile.h"

#include <gmock/gmock.h>

#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QStringEncoder>
#include <QTemporaryDir>

#include <sys/stat.h>

using namespace Qt::StringLiterals;

namespace {
const QString head =
    u"<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' "
    "width='40' height='30'>"_s;

QByteArray bytesOf(const QImage &picture, const char *format)
{
    QBuffer buffer;
    picture.save(&buffer, format);
    return buffer.data();
}

QString base64(const char *format)
{
    return QString::fromLatin1(bytesOf(QImage(9, 9, QImage::Format_RGB32), format).toBase64());
}

/// Hardly any bytes that call themselves 65,500 x 65,500 pixels.
QByteArray endlessPhotograph()
{
    QByteArray photograph = bytesOf(QImage(9, 9, QImage::Format_RGB32), "JPG");
    return photograph.replace(photograph.indexOf("\xFF\xC0") + 5, 4, "\xFF\xDC\xFF\xDC");
}

QString image(const QString &address)
{
    return head + "<image width='9' height='9' xlink:href='"_L1 + address + "'/></svg>"_L1;
}

/// As a drawing is that was cut out of a web page.
QString undeclared(QString drawing)
{
    return drawing.remove(u" xmlns:xlink='http://www.w3.org/1999/xlink'"_s);
}

class PictureFileTest : public testing::Test
{
protected:
    QPixmap picture(const QByteArray &bytes, const QSize &size = {})
    {
        const QString path = folder.filePath(u"picture"_s);
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        file.close();
        return ReadPicture(path, size);
    }
    QSize read(const QByteArray &bytes) { return picture(bytes).size(); }

    QTemporaryDir folder;
};

TEST_F(PictureFileTest, ReadsWhatNeedsNoOtherFile)
{
    const QString asLongAsAScan(16 << 20, u' ');
    const QString drawings[] = {
        head + "<rect id='a' width='9' height='9'/><use xlink:href='#a'/></svg>"_L1,
        head + "<line id='a' x2='9' marker-start='url(#a)'/></svg>"_L1,
        "<!DOCTYPE svg [<!ENTITY size '9'>]>"_L1 + head
            + "<rect width='&size;' height='&size;'/></svg>"_L1,
        image("data:image/png;base64,\n"_L1 + base64("PNG")),
        image("data:image/jpeg;base64,"_L1 + base64("JPG")),
        image("data:image/png;base64,"_L1 + asLongAsAScan + base64("PNG")),
        undeclared(image("data:image/png;base64,"_L1 + base64("PNG"))),
    };
    for (const QString &drawing : drawings)
        EXPECT_EQ(read(drawing.toUtf8()), QSize(40, 30)) << drawing.simplified().toStdString();
    EXPECT_EQ(read(QByteArray::fromBase64(base64("PNG").toLatin1())), QSize(9, 9));
}

TEST_F(PictureFileTest, SetsPhotographsUpright)
{
    QImage scene(80, 40, QImage::Format_RGB32);
    scene.fill(Qt::white);
    QPainter(&scene).fillRect(0, 0, 16, 16, Qt::black);
    // Where the camera's upper left corner belongs, by the number that the photograph gives.
    constexpr QPoint corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}, {0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (int held = 1; held <= 8; ++held) {
        QByteArray mark = QByteArray::fromHex(
            "ffe100224578696600004949 2a0008000000010012010300010000000000000000000000");
        mark[28] = char(held);
        const QByteArray photograph = bytesOf(scene, "JPG").insert(2, mark);
        for (const QSize &size : {QSize(), QSize(30, 20)}) {
            const QImage shown = picture(photograph, size).toImage();
            const QSize own = held > 4 ? QSize(40, 80) : QSize(80, 40);
            ASSERT_EQ(shown.size(), size.isEmpty() ? own : size) << held;
            for (const QPoint &corner : corners) {
                const QPoint place(
                    corner.x() ? shown.width() - 2 : 1, corner.y() ? shown.height() - 2 : 1);
                EXPECT_EQ(qGray(shown.pixel(place)) < 128, corner == corners[held - 1]) << held;
            }
        }
    }
}

TEST_F(PictureFileTest, ReadsScansAndPlansOfAnySize)
{
    const int usual = QImageReader::allocationLimit();
    QImage scan(9921, 7016, QImage::Format_Mono); // A3 at 600 dpi.
    scan.fill(1);
    for (int x = 0; x < scan.width(); ++x)
        scan.setPixel(x, 3500, 0);
    const QImage small = picture(bytesOf(scan, "PNG"), {200, 100}).toImage();
    ASSERT_EQ(small.size(), QSize(200, 100));
    for (int x = 0; x < small.width(); ++x)
        ASSERT_LT(qGray(small.pixel(x, 49)), 255) << "a thin line has a gap at " << x;
    EXPECT_EQ(
        picture(bytesOf(QImage(9, 99, QImage::Format_RGB32), "PNG"), {30, 30}).size(), QSize(9, 30))
        << "nothing is gained by more pixels";

    const QByteArray plans[] = {"width='42000mm' height='30000mm'", "viewBox='0 0 42000 30000'"};
    for (const QByteArray &plan : plans) {
        const QByteArray drawing = "<svg xmlns='http://www.w3.org/2000/svg' " + plan + "/>";
        const QSize own = read(drawing);
        EXPECT_GT(own.height(), 1000);
        EXPECT_NEAR(double(own.width()) / own.height(), 1.4, 0.01);
        EXPECT_EQ(picture(drawing, {70, 50}).size(), QSize(70, 50));
    }
    EXPECT_EQ(QImageReader::allocationLimit(), usual) << "cameras may send less";
}

/// Each of these would end the program or keep it waiting for ever.
TEST_F(PictureFileTest, ReadsNothingThatLeadsOn)
{
    const QString pipe = folder.filePath(u"pipe"_s);
    ASSERT_EQ(mkfifo(QFile::encodeName(pipe).constData(), 0600), 0);
    EXPECT_TRUE(ReadPicture(pipe).isNull());

    const QString itself = image(u"picture"_s);
    const QString within = "data:image/png;base64,"_L1 + itself.toUtf8().toBase64();
    QString prefixed = itself;
    prefixed.replace("<svg xmlns="_L1, "<?xml version='1.0'?><s:svg xmlns:s="_L1)
        .replace("<image"_L1, "<s:image"_L1)
        .replace("</svg"_L1, "</s:svg"_L1);
    const QString byDefault = "<!DOCTYPE svg [<!ATTLIST image xlink:href CDATA '"_L1 + pipe
        + "'>]>"_L1 + undeclared(head) + "<image width='9' height='9'/></svg>"_L1;
    const QString drawings[] = {itself, undeclared(itself), prefixed, byDefault, image(pipe),
        image(within), image("data:image/jpeg;base64,"_L1 + endlessPhotograph().toBase64()),
        image(
            "data:image/png;base64,"_L1 + base64("PNG") + ",base64,"_L1 + within.section(u',', 1)),
        "<?xml-stylesheet type=\"text/css\" href=\""_L1 + pipe + "\"?>"_L1 + head + "</svg>"_L1};
    for (const QString &drawing : drawings)
        EXPECT_TRUE(read(drawing.toUtf8()).isEmpty()) << drawing.toStdString();
    EXPECT_TRUE(read((head + QString(16 << 20, u' ') + "</svg>"_L1).toUtf8()).isEmpty());
    EXPECT_TRUE(picture(endlessPhotograph(), {9, 9}).isNull());
    QStringEncoder utf16(QStringEncoder::Utf16, QStringEncoder::Flag::WriteBom);
    EXPECT_TRUE(read(utf16(itself)).isEmpty());
    // An empty drawing of 9 x 9, compressed.
    EXPECT_TRUE(
        read(QByteArray::fromHex(
                 "1f8b0800000000000203b3292e4b57a8c8cdc92bb655cf282929b0d2d72f2f2fd72b37d6cb2f4ad7"
                 "37323030d007aa505728cf4c29c9b055b75457c848cd4ccf280131f5ed00f7c6075a3e000000"))
            .isEmpty());
}
} // namespace
