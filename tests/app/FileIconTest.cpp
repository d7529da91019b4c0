/*
 * Checks that a picture file gives an icon in the requested size and that a program gets its icon
 * from a desktop entry.
 */
#include "app/run/FileIcon.h"

#include "../OwnHome.h"

#include <QDir>
#include <QPixmap>
#include <QStandardPaths>

using namespace Qt::StringLiterals;

namespace {
// A failed ASSERT leaves only this function, not the test that calls it.
void write(const QString &path, const QByteArray &bytes)
{
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(bytes);
}
} // namespace

TEST(FileIconTest, GivesThePictureOfAFile)
{
    const OwnHome home;
    const QString picturePath = DocsFolder() + u"/a.png"_s;
    const QString program = DocsFolder() + u"/program"_s;
    QPixmap picture(40, 40);
    picture.fill(Qt::red);
    ASSERT_TRUE(picture.save(picturePath));
    // The square picture of 40 by 40 has to fill 16 by 24 exactly, so its proportions aren't kept.
    EXPECT_EQ(FileIcon::find(picturePath, {16, 24}).pixmap().size(), QSize(16, 24));

    // A program has the icon of the desktop entry that starts it.
    write(program, "#!/bin/sh\n");
    QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner);
    const QString entries = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
    QDir().mkpath(entries);
    // Finding nothing yet shows that the later icon comes from the entry.
    EXPECT_TRUE(FileIcon::find(program, {16, 16}).pixmap().isNull());
    write(entries + u"/program.desktop"_s,
        "[Desktop Entry]\nExec=\"" + program.toUtf8() + "\" %f\nIcon=" + picturePath.toUtf8()
            + '\n');
    EXPECT_FALSE(FileIcon::find(program, {16, 16}).pixmap().isNull());
}
