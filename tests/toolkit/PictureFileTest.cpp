#include "toolkit/PictureFile.h"

#include <gmock/gmock.h>

#include <QBuffer>
#include <QImage>
#include <QStringEncoder>
#include <QTemporaryDir>

#include <sys/stat.h>

using namespace Qt::StringLiterals;

namespace {
const QString head =
    u"<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' "
    "width='40' height='30'>"_s;

QString base64(const char *format)
{
    QBuffer buffer;
    QImage(9, 9, QImage::Format_RGB32).save(&buffer, format);
    return QString::fromLatin1(buffer.data().toBase64());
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
    QSize read(const QByteArray &bytes)
    {
        const QString path = folder.filePath(u"picture"_s);
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        file.close();
        return ReadPicture(path).size();
    }

    QTemporaryDir folder;
};

TEST_F(PictureFileTest, ReadsWhatNeedsNoOtherFile)
{
    const QString asLongAsAScan(16 << 20, u' ');
    const QString drawings[] = {
        head + "<rect id='a' width='9' height='9'/><use xlink:href='#a'/></svg>"_L1,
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
        image(within),
        image(
            "data:image/png;base64,"_L1 + base64("PNG") + ",base64,"_L1 + within.section(u',', 1)),
        "<?xml-stylesheet type=\"text/css\" href=\""_L1 + pipe + "\"?>"_L1 + head + "</svg>"_L1};
    for (const QString &drawing : drawings)
        EXPECT_TRUE(read(drawing.toUtf8()).isEmpty()) << drawing.toStdString();
    EXPECT_TRUE(read((head + QString(16 << 20, u' ') + "</svg>"_L1).toUtf8()).isEmpty());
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
