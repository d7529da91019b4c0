#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/camera/Steering.h"
#include "multimedia/Camera.h"
#include "objects/household/CameraLNK.h"

#include <QPointer>

class Recording;
class RunConsoles;
class SkinnedImage;
class SnapshotPane;

/// The cameras of one gateway: shows the one that is chosen, steers it, and keeps pictures and
/// clips. A click only sends. What the camera does follows from what the gateway reports, also for
/// the clicks of others.
class frmCamera : public ConsoleWindow
{
    Q_OBJECT

public:
    frmCamera(RunConsoles &run, const QString &gateway);
    ~frmCamera() override;

    static void openFor(RunConsoles &run, CameraLNK &camera);

    void select(CameraLNK &camera);
    void open() override;
    void CloseMe() override;
    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    QString ServerIp() const override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void play();
    void stop();
    void record();
    /// Without a stream, after a frame or because the connection is gone.
    void streamEnded();
    void send(const QString &frame);
    void frameReceived(const Delivery &delivery);
    void showPicture(const QImage &picture, const QString &date);
    void gatewayChanged(bool isOnline);
    bool isWatched() const { return isVisible() || m_recording; }
    /// The camera's pictures are asked for only while somebody wants them and the gateway is there.
    void followStream();
    void showList();
    void point(const QPoint &place);
    void steer(const QPoint &place);
    SkinnedImage *screen() const;

    Connector m_connector;
    RunConsoles &m_run;
    const QString m_gateway;
    ConsolePane &frmListTLC;
    ConsolePane &frmComandiVideo;
    SnapshotPane *m_snapshots;

    QList<QPointer<CameraLNK>> m_cameras;
    QPointer<CameraLNK> m_current;
    Camera m_camera{this};
    QImage m_picture; ///< The last one, with its date; null while there is none.
    std::unique_ptr<Recording> m_recording;
    Steering m_steering;
    bool m_isPlaying = false;
    bool m_isOn = false; ///< As the gateway reports.
};
