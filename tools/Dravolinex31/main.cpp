#include "app/start/StartUp.h"
#include "common/Dialogs.h"
#include "common/Environment.h"

#include <QApplication>
#include <QDir>
#include <QEvent>
#include <QIcon>
#include <QPointer>
#include <QThreadPool>

#include <X11/Xlib.h>

using namespace Qt::StringLiterals;

namespace {
bool hasScreen()
{
    Display *const display = XOpenDisplay(nullptr);
    if (display)
        XCloseDisplay(display);
    return display;
}

/// Qt 6.4 takes a new scale of the desktop for clicks, but not for open windows. So the program
/// keeps its scale from now on: Qt hears no more of the desktop's settings.
void keepScale()
{
    if (QGuiApplication::platformName() != "xcb"_L1)
        return;
    Display *const display = qApp->nativeInterface<QNativeInterface::QX11Application>()->display();
    const Atom name = XInternAtom(display, "_XSETTINGS_S0", False);
    if (const Window settings = XGetSelectionOwner(display, name))
        XSelectInput(display, settings, NoEventMask);
}

class Application : public QApplication
{
public:
    using QApplication::QApplication;

    ~Application() override
    {
        // Qt waits for its threads, and a clip's network share may have stopped answering.
        if (!QThreadPool::globalInstance()->waitForDone(1000))
            std::_Exit(EXIT_SUCCESS);
    }

protected:
    /// The desktop's session has ended: nobody answers any more what windows ask when they close.
    bool event(QEvent *event) override
    {
        if (event->type() != QEvent::Quit || !event->spontaneous())
            return QApplication::event(event);
        Unattended::isOn = true;
        // Each keeps its place when it is hidden. The main one also keeps what floats round it.
        QList<QPointer<QWidget>> windows; // One may take others along.
        for (QWidget *window : topLevelWidgets())
            windows.insert(window->parentWidget() ? windows.size() : 0, window);
        for (const QPointer<QWidget> &window : std::as_const(windows)) {
            if (window)
                window->hide();
        }
        exit();
        return true;
    }
};

int run(int argc, char *argv[])
{
    // Consoles place themselves on the screen, which Wayland refuses.
    const QByteArray platform = qgetenv("QT_QPA_PLATFORM");
    if ((platform.isEmpty() || platform.startsWith("wayland")) && hasScreen()) {
        SetOwnVariable("QT_QPA_PLATFORM", "xcb");
    } else if (platform.isEmpty()) { // Qt would advise to install the program anew.
        fputs("Quorvane needs a screen under X11, or XWayland on a Wayland desktop, and there is "
              "none here.\n",
            stderr);
        return EXIT_FAILURE;
    }
    // Clips are silent, but Qt 6.4 would ask each sound server for its devices, and wait.
    SetOwnVariable("PULSE_SERVER", "unix:/dev/null/none");
    SetOwnVariable("PIPEWIRE_REMOTE", "/dev/null/none");
    // Qt 6.8 also draws patterns, markers and masks, and some of them end the program.
    SetOwnVariable("QT_SVG_DEFAULT_OPTIONS", "1");
    Application application(argc, argv);
    QApplication::setWindowIcon(QIcon(u":/quorvane.svg"_s));
    StartUp start(QApplication::applicationDirPath());
    QObject::connect(
        &start, &StartUp::failed, &application, [&start] { QApplication::exit(start.exitCode()); });
    // Not earlier: at log-in GNOME starts programs before it announces its scale.
    QObject::connect(&start, &StartUp::prepared, &keepScale);
    if (!start.begin(QApplication::arguments().sliced(1), application.isSessionRestored()))
        return start.exitCode();
    // File managers start programs in the project's folder. The file dialogs of Qt 6.4 look at it,
    // and wait when its network share has stopped answering.
    QDir::setCurrent(QDir::homePath());
    return QApplication::exec();
}
} // namespace

int main(int argc, char *argv[])
{
    const int code = run(argc, argv);
    // At once: threads that are still at work with files need what else would be destroyed now.
    std::_Exit(code);
}
