#pragma once

#include "consoles/details/frmBalloon.h"
#include "toolkit/Clock.h"

#include <QPointer>

class ObjectView;
class ProjectSettings;

/// Opens the details of an object when the mouse rests on it in a run, keeps them fresh and closes
/// them when nobody reads them any longer, or when the object moves away.
class BalloonTimer : public QObject
{
    Q_OBJECT

public:
    explicit BalloonTimer(QWidget &mainWindow);

    /// The mouse moves on the view, at this place in pixels.
    void SetBalloon(ObjectView *view, const QPoint &at, const ProjectSettings &settings);
    void Reset();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void follow(ObjectView *view, bool on);
    void keepAway();
    void tick();
    void open();
    void ask() const;
    ObjectDetails details() const;

    frmBalloon *m_balloon;
    Timer m_tick;
    QPointer<ObjectView> m_view;
    QPoint m_at;
    ObjectDetails::Parts m_parts;
    int m_unread = 0; ///< Seconds.
};
