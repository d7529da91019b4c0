#include "app/settings/SettingsCommands.h"

#include "../MessageTest.h"
#include "ExampleHouse.h"
#include "common/Folders.h"
#include "common/ProgramSettings.h"
#include "common/Zip.h"
#include "settings/frmOpzioni.h"
#include "sheets/design/GridDots.h"
#include "skin/Skin.h"

#include <QApplication>
#include <QComboBox>

namespace {
/// A skin with one picture, for a lamp whose state isn't known.
void installSkin()
{
    const QTemporaryDir folder;
    QFile file(folder.filePath(u"skin.xml"_s));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("<QUORVANE_SKIN><NAME>Night</NAME><VERSION>5.0</VERSION><synoptic><actuator>"
               "<STATUS_IMG><UNKNOWN TYPE='1'>dark</UNKNOWN><OFF TYPE='1'>dark</OFF></STATUS_IMG>"
               "</actuator></synoptic></QUORVANE_SKIN>");
    file.close();
    QStringList files{file.fileName()};
    for (const QString &size : {u"S"_s, u"M"_s, u"L"_s}) {
        files.append(folder.filePath("dark"_L1 + size + ".gif"_L1));
        QImage picture(60, 60, QImage::Format_RGB32);
        picture.fill(Qt::darkMagenta);
        ASSERT_TRUE(picture.save(files.last(), "png"));
    }
    ASSERT_TRUE(Zip::pack(
        DataFolder() + "/skin/Night.zip"_L1, files, QLatin1StringView(SkinPackagePassword)));
}
} // namespace

TEST_F(ExampleHouse, TakesAnotherSkinWhileItIsOpen)
{
    installSkin();
    DialogAnswers::message = [](const QString &, int, const QString &) { return AnswerYes; };
    QTimer::singleShot(0, [] {
        auto *const options = qobject_cast<frmOpzioni *>(QApplication::activeModalWidget());
        options->findChild<QComboBox *>(u"cmbSkin"_s)->setCurrentText(u"Night"_s);
        options->accept();
    });
    const QString lamp = u"Living room: Ceiling"_s;
    EXPECT_NE(colourOf(lamp), QColor(Qt::darkMagenta));
    window.project()->setProjectModified(false);
    window.commands.run(u"mnuOpzioni"_s);
    EXPECT_EQ(colourOf(lamp), QColor(Qt::darkMagenta));
    EXPECT_EQ(ProgramSettings::skindefault, u"Night");
    EXPECT_FALSE(window.project()->ProjectModified());

    DialogAnswers::message = nullptr;
    Skin::active().forget();
    ProgramSettings::skindefault.clear();
}

TEST_F(ExampleHouse, OptionsShowTheirGridAtOnce)
{
    struct Painted : QObject
    {
        bool eventFilter(QObject *, QEvent *event) override
        {
            isPainted |= event->type() == QEvent::Paint;
            return false;
        }
        bool isPainted = false;
    } grid;
    QCoreApplication::processEvents();
    sheets().currentWindow()->findChild<GridDots *>()->installEventFilter(&grid);
    DialogAnswers::message = [](const QString &, int, const QString &) { return AnswerYes; };
    QTimer::singleShot(
        0, [] { qobject_cast<frmOpzioni *>(QApplication::activeModalWidget())->accept(); });
    window.commands.run(u"mnuOpzioni"_s);
    QCoreApplication::processEvents();
    EXPECT_TRUE(grid.isPainted);
    DialogAnswers::message = nullptr;
    Skin::active().forget();
}
