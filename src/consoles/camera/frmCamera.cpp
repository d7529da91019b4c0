#include "consoles/camera/frmCamera.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "connection/WebServer.h"
#include "consoles/RunConsoles.h"
#include "consoles/camera/Recording.h"
#include "consoles/camera/SnapshotPane.h"
#include "toolkit/SkinnedImage.h"

#include <QMouseEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotRecord = 103; // A text for the user.

enum Code {
    Play = 9, ///< Stops the camera while it plays.
    Record = 10,
    EndRecording = 11,
    Snapshot = 12,
    FirstSetting = 24, ///< Ten buttons of the pane below.
    Title = 101,
    Cameras = 402,
};

constexpr int betweenPictures = 100;
const QString port = u"20000"_s;

/// What the buttons from FirstSetting on send: brightness, contrast, colour, zoom and quality, each
/// more and less.
constexpr int settings[] = {150, 151, 160, 161, 170, 171, 120, 121, 180, 181};

/// The picture with its date, which stays in it wherever it is kept. All of a camera have one size,
/// also those that are missing.
QImage dated(const QImage &picture, const QString &date, const QSize &size)
{
    QImage result = picture.isNull() ? QImage(size, QImage::Format_RGB32)
                                     : picture.convertToFormat(QImage::Format_RGB32);
    if (picture.isNull())
        result.fill(Qt::black);
    QPainter painter(&result);
    QFont font(u"Tahoma"_s);
    font.setPixelSize(std::max(result.height() / 30, 8)); // Cameras differ in size.
    painter.setFont(font);
    const QString text = u' ' + date + "  "_L1;
    const QRect band(QPoint(), painter.fontMetrics().size(0, text) + QSize(5, 2));
    painter.fillRect(band, Qt::black);
    painter.setPen(Qt::white);
    painter.drawText(band.adjusted(1, 1, 0, 0), text);
    return result;
}

QString nameOf(const CameraLNK &camera)
{
    return camera.Etichetta.isEmpty()
        ? GetLangString(330) + u' ' + QString::number(camera.ADDTelecamera())
        : camera.Etichetta;
}

/// As frames name it.
QString placeOf(const CameraLNK &camera)
{
    return QString::number(4000 + camera.ADDTelecamera())
        + (camera.LevelTelecamera == 2 ? "#2"_L1 : ""_L1);
}
} // namespace

frmCamera::frmCamera(RunConsoles &run, const QString &gateway)
    : ConsoleWindow(u"frmCamera"_s, u"//synoptic/camera_console/main"_s,
        run.section<CameraLNK>(u"frmCamera"_s, gateway), &run.mainWindow()),
      m_run(run), m_gateway(gateway),
      frmListTLC(*addPane(
          u"frmListTLC"_s, u"//synoptic/camera_console/right_window"_s, ConsolePane::Right)),
      frmComandiVideo(*addPane(
          u"frmComandiVideo"_s, u"//synoptic/camera_console/bottom_window"_s, ConsolePane::Right)),
      m_snapshots(new SnapshotPane(*this,
          *addPane(u"frmSnapshot"_s, u"//synoptic/camera_console/left_window"_s,
              ConsolePane::LeftWhenExposed),
          run.clips()))
{
    for (CameraLNK *camera : run.devices<CameraLNK>(gateway))
        m_cameras.append(camera);
    m_current = m_cameras.value(0);
    m_camera.Interval = betweenPictures;
    connect(&m_camera, &Camera::NewImage, this, &frmCamera::showPicture);
    connect(m_connector.get(), &ClassQBL::RXVelkCmd, this, &frmCamera::frameReceived);
    connect(m_connector.get(), &ClassQBL::Online, this, [this](bool isOnline) {
        if (!isOnline)
            streamEnded();
    });
    connect(m_connector.get(), &ClassQBL::UpdWSStato, this,
        [this](int, const QString &IP, const QString &, int isOnline) {
            if (IP == ServerIp())
                gatewayChanged(isOnline != 0);
        });
    connect(&frmListTLC, &ConsoleFace::chosen, this, [this](int, const QVariant &camera) {
        if (const auto chosen = camera.value<QPointer<CameraLNK>>())
            select(*chosen);
    });
}

frmCamera::~frmCamera() = default;

void frmCamera::openFor(RunConsoles &run, CameraLNK &camera)
{
    const QString gateway = RunConsoles::gatewayOf(camera);
    if (run.gateways<CameraLNK>().indexOf(gateway) >= Limits::cameraConsoles())
        return;
    auto *const console = run.console<frmCamera>(gateway);
    console->open();
    console->select(camera);
}

QString frmCamera::ServerIp() const
{
    return m_current ? m_current->ServerIp() : QString();
}

void frmCamera::open()
{
    ConsoleWindow::open();
    followStream();
}

void frmCamera::CloseMe()
{
    ConsoleWindow::CloseMe();
    followStream();
}

void frmCamera::skinLoaded()
{
    frmListTLC.makeList(Cameras, SkinnedGrid::OnlyMark);
    if (SkinnedImage *const image = screen()) {
        image->setMouseTracking(true);
        image->installEventFilter(this);
    }
    m_snapshots->skinLoaded();
}

SkinnedImage *frmCamera::screen() const
{
    return face().findChild<SkinnedImage *>();
}

void frmCamera::select(CameraLNK &camera)
{
    // A second object for the same camera stands for it.
    const auto same = std::ranges::find_if(m_cameras, [&](const CameraLNK *other) {
        return other && other->ADDTelecamera() == camera.ADDTelecamera()
            && other->LevelTelecamera == camera.LevelTelecamera;
    });
    if (same == m_cameras.end())
        return;
    m_current = *same;
    play();
}

void frmCamera::play()
{
    if (m_current && m_connector->isOpen()) {
        m_isPlaying = true;
        m_steering = {};
        send(u"*6*0*%1##"_s.arg(placeOf(*m_current)));
        send(u"*7*121##"_s);
        followStream();
    }
    refresh();
}

void frmCamera::stop()
{
    if (m_isPlaying)
        send(u"*6*9##"_s);
    streamEnded();
}

void frmCamera::streamEnded()
{
    m_recording.reset();
    m_isPlaying = false;
    m_steering = {};
    m_picture = {};
    followStream();
    refresh();
}

/// A gateway that was away has forgotten which camera was on.
void frmCamera::gatewayChanged(bool isOnline)
{
    m_isOn = false;
    m_steering = {};
    m_isPlaying = m_isPlaying && isWatched();
    if (m_isPlaying && isOnline)
        play();
    else if (m_isPlaying)
        showPicture({}, Camera::noServer());
    refresh();
}

void frmCamera::followStream()
{
    const auto gateway =
        m_current ? m_connector->findWebServer(m_current->ServerIp(), m_current->PwdVelk) : nullptr;
    if (!m_isPlaying || !isWatched() || !gateway || !gateway->IsOnLine)
        return m_camera.StopVideo();
    m_camera.ServerIP = ServerIp();
    m_camera.CameraPWD = m_current->CameraPwd;
    if (gateway->Tipo >= 0) // The gateway tells its model only after a while.
        m_camera.TipoWs = gateway->Tipo;
    m_camera.StartVideo();
}

void frmCamera::record()
{
    if (!m_isOn || m_recording)
        return;
    m_recording = std::make_unique<Recording>(m_run.clips());
    connect(m_recording.get(), &Recording::full, this, [this](const QString &reason) {
        m_recording.reset();
        refresh();
        // The live pictures go on behind the message.
        const auto explain = [reason] { tell(GetLangString(CannotRecord) + u'\n' + reason); };
        if (!reason.isEmpty())
            QMetaObject::invokeMethod(this, explain, Qt::QueuedConnection);
    });
}

void frmCamera::showPicture(const QImage &picture, const QString &date)
{
    const bool isFirst = m_picture.isNull();
    m_picture = dated(picture, date, isFirst ? QSize(640, 480) : m_picture.size());
    if (m_recording)
        m_recording->add(m_picture);
    if (SkinnedImage *const image = isVisible() ? screen() : nullptr)
        image->setPicture(QPixmap::fromImage(m_picture));
    if (isFirst && isVisible())
        refresh();
    followStream();
}

void frmCamera::send(const QString &frame)
{
    if (m_current)
        m_connector->SendVelkCmd(m_current->ServerIp(), port, m_current->PwdVelk, frame, 1);
}

void frmCamera::frameReceived(const Delivery &delivery)
{
    const QStringView who = delivery.frame.who();
    if (delivery.Tipo != "MON"_L1 || delivery.RemoteHost != ServerIp()
        || (who != u"6" && who != u"7"))
        return;
    const QString what = delivery.frame.what().toString();
    if (what == "0"_L1) {
        m_isOn = true;
        // Its pictures come here too, whoever has chosen it.
        const auto shown = std::ranges::find_if(m_cameras, [&](const CameraLNK *camera) {
            return camera && placeOf(*camera) == delivery.frame.where();
        });
        if (m_isPlaying && shown != m_cameras.end())
            m_current = *shown;
    } else if (what == "9"_L1) {
        m_isOn = false;
        streamEnded();
    } else {
        m_steering.follow(what);
        if (isVisible() && screen()) // A click means something else now.
            point(screen()->mapFromGlobal(QCursor::pos()));
    }
}

void frmCamera::refresh()
{
    face().setCaption(
        Title, GetLangString(329) + u'-' + (m_current ? m_current->shownAddress() : QString()));
    face().setPressed(Play, m_isPlaying);
    face().setUsable(Record, m_isOn && !m_recording);
    face().setUsable(EndRecording, bool(m_recording));
    face().setUsable(Snapshot, m_isOn && !m_picture.isNull());
    if (SkinnedImage *const image = screen(); image && m_picture.isNull())
        image->setPicture({});
    showList();
    m_snapshots->refresh();
}

void frmCamera::showList()
{
    frmListTLC.showList(Cameras, m_cameras, m_isPlaying ? m_current : nullptr,
        [](const auto &camera) { return camera ? nameOf(*camera) : QString(); });
}

void frmCamera::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked == &frmComandiVideo) {
        const int setting = code - FirstSetting;
        if (m_isOn && setting >= 0 && setting < int(std::size(settings)))
            send(u"*7*%1##"_s.arg(settings[setting]));
        return;
    }
    if (&clicked != &face())
        return m_snapshots->click(code);
    if (code == Play)
        m_isPlaying ? stop() : play();
    else if (code == Record)
        record();
    else if (code == EndRecording)
        m_recording.reset();
    else if (code == Snapshot && m_isOn && !m_picture.isNull())
        m_snapshots->add(m_picture);
    refresh();
}

bool frmCamera::eventFilter(QObject *watched, QEvent *event)
{
    const auto place = [event] { return static_cast<QMouseEvent *>(event)->position().toPoint(); };
    const auto isLeft = [event] {
        return static_cast<QMouseEvent *>(event)->button() == Qt::LeftButton;
    };
    switch (event->type()) {
    case QEvent::MouseMove:
        point(place());
        return true;
    case QEvent::MouseButtonPress: // Else the window would be dragged by the picture.
        return true;
    case QEvent::MouseButtonRelease:
        if (isLeft())
            steer(place());
        return true;
    default:
        return ConsoleWindow::eventFilter(watched, event);
    }
}

void frmCamera::point(const QPoint &place)
{
    const QRect picture = screen()->pictureArea();
    if (!m_isOn || !picture.contains(place))
        return screen()->unsetCursor();
    const int pointer = m_steering.zoneAt(place - picture.topLeft(), picture.size()).pointer;
    QPixmap look = face().picture(u"image%1"_s.arg(pointer));
    look.setDevicePixelRatio(1); // Else Qt 6.4 misses its middle.
    if (!look.isNull())
        screen()->setCursor(QCursor(look));
}

void frmCamera::steer(const QPoint &place)
{
    const QRect picture = screen()->pictureArea();
    if (!m_isOn || !picture.contains(place))
        return;
    for (const int code : m_steering.zoneAt(place - picture.topLeft(), picture.size()).codes) {
        if (code != 0)
            send(u"*7*%1##"_s.arg(code));
    }
}
