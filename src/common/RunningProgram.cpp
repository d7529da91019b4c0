#include "common/RunningProgram.h"

#include <QDir>
#include <QFileInfo>
#include <QSet>

#include <memory>
#include <xcb/xcb.h>

namespace {

/// Those of this user that run the file at that path.
QSet<quint32> processesOf(const QString &path)
{
    QSet<quint32> result;
    const QString program = QFileInfo(path).canonicalFilePath();
    const QStringList names =
        program.isEmpty() ? QStringList() : QDir(QStringLiteral("/proc")).entryList(QDir::Dirs);
    for (const QString &name : names) {
        bool isProcess = false;
        const quint32 id = name.toUInt(&isProcess);
        if (isProcess && QFile::symLinkTarget(QStringLiteral("/proc/%1/exe").arg(id)) == program)
            result.insert(id);
    }
    return result;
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

bool ShowRunningProgram(const QString &path)
{
    return showWindowOf(processesOf(path));
}

bool ShowRunningProgram(qint64 process)
{
    return showWindowOf({quint32(process)});
}
