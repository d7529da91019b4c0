#include "common/RunningProgram.h"

#include "common/Environment.h"
#include "toolkit/Clock.h"
#include "toolkit/FileWork.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFileInfo>
#include <QProcess>
#include <QSet>

#include <ctime>
#include <memory>
#include <unistd.h>
#include <xcb/xcb.h>

using namespace Qt::StringLiterals;

namespace {

/// In the environment of a process it tells for which command it was started, and when. Whatever
/// the process starts inherits that, so a script's program is found though the script has ended.
const QString startMark = u"QUORVANE_STARTED"_s;

QByteArray readSystemFile(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

/// How long the computer runs, in seconds.
double upTime()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

/// How long it had run when a process began; 0 when that runs no more.
double startOf(quint32 process)
{
    constexpr int startTime = 19; // Counted from behind the name, which may hold anything.
    const QByteArray state = readSystemFile(u"/proc/%1/stat"_s.arg(process));
    const QByteArrayList fields = state.mid(state.lastIndexOf(')') + 2).split(' ');
    if (fields.first() == "Z") // It has ended, and nobody has asked how.
        return 0;
    return fields.value(startTime).toDouble() / double(sysconf(_SC_CLK_TCK));
}

/// The whole mark of a process, if it was started for that command.
QByteArray markOf(quint32 process, const QString &command)
{
    const QByteArray wanted = (startMark + u'=' + CommandKey(command) + u'@').toLatin1();
    const QByteArrayList environment =
        readSystemFile(u"/proc/%1/environ"_s.arg(process)).split('\0');
    const auto mark = std::ranges::find_if(
        environment, [&](const QByteArray &entry) { return entry.startsWith(wanted); });
    return mark == environment.end() ? QByteArray() : *mark;
}

QList<quint32> allProcesses()
{
    QList<quint32> result;
    for (const QString &name : QDir(u"/proc"_s).entryList(QDir::Dirs)) {
        bool isProcess = false;
        const quint32 id = name.toUInt(&isProcess);
        if (isProcess)
            result.append(id);
    }
    return result;
}

/// The processes that were started for a command from here, and what they have started.
QSet<quint32> startedFor(const QString &command)
{
    QHash<QByteArray, QSet<quint32>> starts;
    for (const quint32 id : allProcesses()) {
        if (const QByteArray mark = markOf(id, command); !mark.isEmpty())
            starts[mark].insert(id);
    }
    QSet<quint32> result;
    for (const auto &[mark, family] : starts.asKeyValueRange()) {
        // Once a program is closed, what the user has opened from it doesn't stand for it.
        constexpr double atOnce = 2;
        const double time = mark.mid(mark.indexOf('@') + 1).toDouble();
        if (std::ranges::any_of(family, [&](quint32 id) { return startOf(id) < time + atOnce; }))
            result.unite(family);
    }
    return result;
}

/// The same, and the processes of this user that run the program of the command.
QSet<quint32> runningFor(const QString &command)
{
    QSet<quint32> result = startedFor(command);
    const QString program = QFileInfo(ProgramIn(command)).canonicalFilePath();
    for (const quint32 id : program.isEmpty() ? QList<quint32>() : allProcesses()) {
        if (QFile::symLinkTarget(u"/proc/%1/exe"_s.arg(id)) == program)
            result.insert(id);
    }
    return result;
}

/// What a function finds, or nothing: a program on a network share that doesn't answer holds up
/// whoever looks at it.
QSet<quint32> found(QSet<quint32> (*find)(const QString &), const QString &command)
{
    return FileWork().await([=] { return find(command); }).value_or(QSet<quint32>());
}

/// The windows of the desktop, as its window manager tells of them.
class Desktop
{
public:
    Desktop() : m_connection(xcb_connect(nullptr, nullptr))
    {
        if (xcb_connection_has_error(m_connection) == 0)
            m_root = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data->root;
    }
    ~Desktop() { xcb_disconnect(m_connection); }
    Q_DISABLE_COPY(Desktop)

    QList<quint32> windows() const
    {
        return m_root == 0 ? QList<quint32>() : values(m_root, "_NET_CLIENT_LIST");
    }
    quint32 process(quint32 window) const { return values(window, "_NET_WM_PID").value(0); }

    void activate(quint32 window) const
    {
        constexpr quint32 byUser = 2;
        xcb_client_message_event_t event{};
        event.response_type = XCB_CLIENT_MESSAGE;
        event.format = 32;
        event.window = window;
        event.type = atom("_NET_ACTIVE_WINDOW");
        event.data.data32[0] = byUser;
        const xcb_void_cookie_t sent = xcb_send_event_checked(m_connection, false, m_root,
            XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY | XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT,
            reinterpret_cast<const char *>(&event));
        // A server drops what it hasn't read yet when the connection ends.
        free(xcb_request_check(m_connection, sent));
    }

private:
    xcb_atom_t atom(const char *name) const
    {
        const std::unique_ptr<xcb_intern_atom_reply_t, decltype(&free)> reply(
            xcb_intern_atom_reply(m_connection,
                xcb_intern_atom(m_connection, true, quint16(strlen(name)), name), nullptr),
            &free);
        return reply ? reply->atom : xcb_atom_t(XCB_ATOM_NONE);
    }
    QList<quint32> values(quint32 window, const char *property) const
    {
        constexpr quint32 most = 4096;
        const std::unique_ptr<xcb_get_property_reply_t, decltype(&free)> reply(
            xcb_get_property_reply(m_connection,
                xcb_get_property(
                    m_connection, false, window, atom(property), XCB_ATOM_ANY, 0, most),
                nullptr),
            &free);
        if (!reply || reply->format != 32)
            return {};
        const auto *const first = static_cast<const quint32 *>(xcb_get_property_value(reply.get()));
        return {first, first + reply->value_len};
    }

    xcb_connection_t *m_connection;
    quint32 m_root = 0;
};

bool showWindowOf(const QSet<quint32> &processes)
{
    if (processes.isEmpty())
        return false;
    const Desktop desktop;
    const QList<quint32> windows = desktop.windows();
    const auto found = std::find_if(windows.begin(), windows.end(),
        [&](quint32 window) { return processes.contains(desktop.process(window)); });
    if (found == windows.end())
        return false;
    desktop.activate(*found);
    return true;
}

} // namespace

QString ProgramIn(const QString &command)
{
    return command.section(u"\" \""_s, 0, 0).remove(u'"');
}

QString CommandKey(const QString &command)
{
    return QString::fromLatin1(
        QCryptographicHash::hash(command.toUtf8(), QCryptographicHash::Sha256).toHex());
}

StartedProgram StartCommand(const QString &command, const QStringList &arguments)
{
    QProcessEnvironment environment = EnvironmentOfOthers();
    environment.insert(startMark, CommandKey(command) + u'@' + QString::number(upTime(), 'f', 2));
    const auto start = [=] {
        QProcess program;
        program.setProcessEnvironment(environment);
        program.setProgram(ProgramIn(command));
        program.setArguments(arguments);
        qint64 process = 0;
        return program.startDetached(&process) ? process : 0;
    };
    // A disk may have to wake up first; a network share may never answer.
    const qint64 process = FileWork().await(start).value_or(-1);
    return {command, process, startOf(quint32(process)), Clock::monotonic()};
}

bool IsProgramRunning(const QString &command)
{
    return !found(runningFor, command).isEmpty();
}

bool IsProgramRunning(const StartedProgram &program)
{
    return program.beginning > 0 && startOf(quint32(program.process)) == program.beginning;
}

bool IsProgramStarting(const StartedProgram &program)
{
    constexpr int patience = 10'000;
    return program.process != 0 && Clock::monotonic() < program.time + patience
        && (program.process < 0 || IsProgramRunning(program)
            || !found(startedFor, program.command).isEmpty());
}

bool ShowRunningProgram(const StartedProgram &program)
{
    QSet<quint32> processes = found(runningFor, program.command);
    if (IsProgramRunning(program)) // A wrapper may have cleared its environment.
        processes.insert(quint32(program.process));
    return showWindowOf(processes);
}

bool ShowRunningProgram(qint64 process)
{
    return showWindowOf({quint32(process)});
}
