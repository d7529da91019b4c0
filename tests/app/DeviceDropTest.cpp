#include "../MessageTest.h"

#include "app/MDIForm1.h"
#include "common/Language.h"
#include "project/Project.h"
#include "sheets/design/DesignSurface.h"

#include <QApplication>
#include <QDropEvent>
#include <QFile>
#include <QMimeData>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

class DeviceDrop : public MessageTest
{
protected:
    DeviceDrop()
    {
        auto project = std::make_unique<Project>();
        sheet = project->addSheet(u"House"_s);
        window.setProject(std::move(project));
        window.show();
    }

    /// Drags a text over the sheet and drops it where that is allowed.
    bool drop(const QString &text)
    {
        QWidget *surface = window.findChild<DesignSurface *>();
        QMimeData data;
        data.setText(text);
        QDragEnterEvent enter({40, 20}, Qt::CopyAction, &data, Qt::LeftButton, {});
        enter.ignore();
        QApplication::sendEvent(surface, &enter);
        if (!enter.isAccepted())
            return false;
        QDropEvent drop({40, 20}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(surface, &drop);
        return true;
    }

    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    Sheet *sheet;
};

} // namespace

TEST_F(DeviceDrop, DevicesLandOnTheSheetThatIsShown)
{
    const QString path = folder.filePath(u"dragged.xml"_s);
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("<DRAGGEDELEMENTS><DEVICE><OBJECT><KEYOBJECT>6</KEYOBJECT></OBJECT></DEVICE>"
               "<GATEWAY/></DRAGGEDELEMENTS>");
    file.close();

    EXPECT_FALSE(drop(path));
    EXPECT_FALSE(drop("1,"_L1 + path + "x"_L1));
    window.setDesignLocked(true);
    EXPECT_FALSE(drop("1,"_L1 + path));
    window.setDesignLocked(false);
    window.project()->setProjectModified(false);
    ASSERT_TRUE(drop("1,"_L1 + path));
    ASSERT_EQ(sheet->objects().size(), 1);
    EXPECT_EQ(sheet->objects().first()->bounds().topLeft(), QPointF(600, 300));
    EXPECT_TRUE(window.project()->ProjectModified());
    EXPECT_THAT(messages, testing::ElementsAre(GetLangString(1954)));
}
