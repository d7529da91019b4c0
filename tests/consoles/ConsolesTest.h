#pragma once

#include "../OwnHome.h"

#include "common/Program.h"
#include "skin/Skin.h"

#include <QFile>

/// A small skin, written for the test, and a home in which places are kept.
class ConsolesTest : public testing::Test
{
protected:
    ConsolesTest() { Program::ProjectFilePath = QStringLiteral("/plans/house.qvr"); }
    ~ConsolesTest() override
    {
        Program::ProjectFilePath.clear();
        Program::mode().set(ProgramMode::Design);
        Skin::active().forget();
    }

    void describe(const QByteArray &synoptic)
    {
        QFile file(skin.filePath(QStringLiteral("skin.xml")));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write("<QUORVANE_SKIN><VERSION>5.0</VERSION><synoptic>" + synoptic
            + "</synoptic></QUORVANE_SKIN>");
        file.close();
        Skin::active().read(skin.path(), skin.path());
    }

    void addPicture(const QString &name, const QSize &size) const
    {
        QPixmap picture(size);
        picture.fill(Qt::white);
        ASSERT_TRUE(picture.save(skin.filePath(name), "png"));
    }

    /// A button of 20 pixels.
    static QByteArray button(int code, int x, int y)
    {
        return QStringLiteral(
            R"(<OBJECT_1><ID_OBJECT>%1</ID_OBJECT><PROPERTY_OBJECT_1><LEFT TYPE="6">%2</LEFT>
            <TOP TYPE="7">%3</TOP><WIDTH TYPE="6">20</WIDTH><HEIGHT TYPE="7">20</HEIGHT>
            <MY_COMMAND_BUTTON/></PROPERTY_OBJECT_1></OBJECT_1>)")
            .arg(code)
            .arg(x)
            .arg(y)
            .toUtf8();
    }

    OwnHome home;
    QTemporaryDir skin;
};
