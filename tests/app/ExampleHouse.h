/*
 * Test fixture that runs the example project in the real main window while simulated devices stand
 * in for the gateway. A command sent through qbl is split into frames and passed to the devices at
 * once, but what they say waits in one queue. Only deliver() hands that queue back to qbl as
 * monitor frames, so a test decides when an answer becomes visible. Requests for states take the
 * same way, and frames that no device reacts to are kept aside for checking.
 */
#pragma once

#include "../OwnHome.h"
#include "app/MDIForm1.h"
#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectView.h"
#include "project/ProjectFile.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "simulator/DeviceKind.h"

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

/// The example in the main window. The devices of its description answer in place of a gateway.
class ExampleHouse : public testing::Test
{
protected:
    // Devices and sender are in place before GOOnLine, so whatever going online sends already
    // finds someone to answer. Failures are reported with EXPECT because the ASSERT macros return
    // from their function, which a constructor doesn't allow.
    ExampleHouse()
    {
        readDevices();
        qbl->TipoMedia = 2;
        qbl->sender = [this](const VelkCommand &command) {
            for (const VelkFrame &frame : VelkFrame::split(command.Frame))
                pass(frame);
            return 0;
        };
        ProjectFile::Opened opened = ProjectFile::open(EXAMPLES "/house.qvr");
        EXPECT_TRUE(opened.project) << opened.error.toStdString();
        window.setProject(std::move(opened.project));
        window.resize(1700, 900);
        window.show();
        qbl->GOOnLine(true);
        qbl->Upd_WSStato(0, gateway, {}, 1);
        QCoreApplication::processEvents();
    }
    // The mode belongs to the program, not to the fixture, so a test that switched to Run must not
    // leave it to the next one.
    ~ExampleHouse() override { Program::mode().set(ProgramMode::Design); }

    // Makes one device from each line whose kind is known and skips the others. What a device
    // reports by itself goes into the same queue as its answers.
    void readDevices()
    {
        QFile file(EXAMPLES "/house.txt");
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n')) {
            DeviceSettings settings(line);
            if (const DeviceKind *kind = DeviceKind::find(settings.kind())) {
                devices.push_back(kind->make(settings));
                devices.back()->report = [this](const QString &frame) { said.append(frame); };
            }
        }
    }
    // Offers the frame to every device. A frame counts as unanswered if the queue hasn't grown,
    // which holds for commands as well as for requests.
    void pass(const VelkFrame &frame)
    {
        const qsizetype before = said.size();
        for (const auto &device : devices) {
            if (frame.isRequest())
                said += device->answer(frame);
            else
                device->carryOut(frame);
        }
        if (said.size() == before)
            unanswered.append(frame.text());
    }
    void deliver()
    {
        // The queue is emptied before the first frame is handed over, since handling one may send
        // new commands whose answers are then appended to it. Those wait for the next call.
        for (const QString &frame : std::exchange(said, {}))
            qbl->RX_VelkCmd("MON", gateway, "20000", {}, frame, {});
    }
    /// Has every object of the project ask for its state.
    void askForStates()
    {
        int step = 0;
        for (SheetObject *object : window.project()->objects()) {
            if (auto *device = qobject_cast<DeviceObject *>(object)) {
                device->IsMasterAllarm = -1;
                device->VerStato(true, step, 1);
            }
        }
        deliver();
    }

    SheetWindows &sheets() const { return window.sheetWindows(); }
    QString shown() const { return sheets().current()->Caption(); }
    /// The view of the object on the sheet that is shown which has a property with this value.
    ObjectView *view(const char *property, const QString &value) const
    {
        // The first match wins, and without one the result is null, which callers here don't
        // check.
        for (const SheetObject *object : sheets().current()->objects()) {
            if (object->property(property) == value)
                return sheets().currentWindow()->view(object);
        }
        return nullptr;
    }
    /// The middle of the lamp's picture, which is a plain colour without a skin.
    QColor colourOf(const QString &lamp) const
    {
        return view("TagString", lamp)->grab().toImage().pixelColor(30, 30);
    }

    OwnHome home;
    const QString gateway = u"127.0.0.1"_s;
    // Must stay above the window, which is built with its path.
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    Connector qbl;
    std::vector<std::unique_ptr<Device>> devices;
    QStringList said; ///< By the devices, not yet delivered.
    QStringList unanswered;
};
