#pragma once

#include "ConversationClock.h"

#include "../MessageTest.h"
#include "app/MDIForm1.h"
#include "app/run/GatewayBinding.h"
#include "common/Zip.h"
#include "connection/ImpiantoQBL20.h"
#include "consoles/ConsoleWindow.h"
#include "consoles/RunConsoles.h"
#include "objects/DeviceObject.h"
#include "project/Project.h"
#include "project/RunDevices.h"
#include "simulator/SimulatedGateway.h"
#include "skin/Skin.h"
#include "skin/SkinPackages.h"
#include "toolkit/MyButton.h"
#include "toolkit/SkinnedGrid.h"

#include <QTableWidget>
#include <QTemporaryDir>
#include <QTest>

using namespace Qt::StringLiterals;

/// The skin that ships with the program.
class DefaultSkin
{
public:
    DefaultSkin()
    {
        const QString package =
            QCoreApplication::applicationDirPath() + "/../share/quorvane/system/DEFAULT.zip"_L1;
        EXPECT_TRUE(Zip::unpack(package, folder.path(), QLatin1StringView(SkinPackagePassword)));
        Skin::active().read(folder.path(), folder.path());
    }
    ~DefaultSkin() { Skin::active().forget(); }

private:
    const QTemporaryDir folder;
};

/// A project that runs with a simulated gateway, for the whole conversation of a console. A test
/// gives the gateway its devices, puts objects on the sheet and calls begin().
class ConsoleAtWork : public MessageTest
{
protected:
    ConsoleAtWork()
    {
        window.project()->addSheet({});
        QObject::connect(&gateway, &SimulatedGateway::frameReceived, &gateway,
            [this](const QString &frame) { heard.append(frame); });
    }
    ~ConsoleAtWork() override
    {
        consoles.end(false);
        installation.StopQBL();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    /// Gateways have fixed ports, so tests that run side by side need addresses of their own.
    static QString ownAddress()
    {
        const qint64 process = QCoreApplication::applicationPid();
        return u"127.%1.%2.31"_s.arg(1 + process / 250 % 250).arg(process % 250);
    }

    template<typename Object> Object &add()
    {
        auto *object = new Object;
        object->setServerIp(ownAddress());
        window.project()->sheets().last()->add(object);
        return *object;
    }

    void begin()
    {
        EXPECT_TRUE(gateway.listen());
        installation.setTipoMedia(2);
        const RunDevices devices(*window.project());
        BuildServerQBL(devices, installation);
        EXPECT_TRUE(installation.StartQBL());
        consoles.begin(*window.project(), devices);
        clock.pass(500);
    }

    /// Nothing of a pane can be used before.
    static void slideOut(ConsoleFace &face)
    {
        auto *const pane = qobject_cast<ConsolePane *>(&face);
        if (pane && !pane->comesAndGoes())
            pane->setExposed(true);
    }
    /// Clicks a button as an operator can: not when it is hidden or disabled. False then.
    bool click(ConsoleFace &face, int code)
    {
        slideOut(face);
        auto *button = face.control<MyButton>(code);
        if (!button || !button->isVisible() || !button->isEnabled())
            return false;
        emit button->clicked();
        clock.pass(200);
        return true;
    }
    bool press(int code) { return click(console->face(), code); }
    /// Clicks a cell with the mouse.
    static void clickCell(ConsoleFace &face, int code, int row, int column = 0)
    {
        slideOut(face);
        const QTableWidget &table = face.control<SkinnedGrid>(code)->table();
        const QRect place = table.visualItemRect(table.item(row, column));
        QTest::mouseClick(table.viewport(), Qt::LeftButton, {}, place.center());
    }
    static QString captionOf(const ConsoleFace &face, int code)
    {
        return face.control<SkinnedControl>(code)->property("Caption").toString();
    }
    QString caption(int code) const { return captionOf(console->face(), code); }
    /// What the gateway has heard since the last call.
    QStringList takeHeard() { return std::exchange(heard, {}); }

    ConversationClock clock;
    DefaultSkin skin;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    ImpiantoQBL20 installation;
    RunConsoles consoles{window, window.sheetWindows(), installation};
    SimulatedGateway gateway{u"gateway %1:20000"_s.arg(ownAddress())};
    QStringList heard;
    ConsoleWindow *console = nullptr; ///< The one under test; a test opens it.
};
