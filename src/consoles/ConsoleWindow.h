#pragma once

#include "connection/Connector.h"
#include "consoles/ConsolePane.h"
#include "toolkit/Clock.h"

/// A console with its panes, floating above the main window in a run. What all consoles do alike is
/// here: skin, outline, place, panes, keys, and showing what the devices report.
///
/// A console gives its name, its window of the skin and its panes to the constructor, writes what
/// it shows in refresh() and does in click() what its buttons mean.
class ConsoleWindow : public QWidget
{
    Q_OBJECT

public:
    /// `section` is where its place is kept, see common/WindowPos.h.
    ConsoleWindow(
        const QString &name, const QString &skinKey, const QString &section, QWidget *mainWindow);
    ~ConsoleWindow() override;

    ConsoleFace &face() const { return *m_face; }
    const QList<ConsolePane *> &panes() const { return m_panes; }

    /// Shows it in front of the others, with its panes tucked in.
    virtual void open();
    /// Puts it away until it is opened again. A console may refuse.
    virtual void CloseMe();
    /// Sends settings that wait for their last step, before it closes or the connection does.
    virtual void sendWaiting() { }
    /// Writes what the devices have reported, and only what differs.
    virtual void refresh() { }

    /// Where the console itself is on the screen, without its panes.
    QRect place() const { return m_face->geometry().translated(pos()); }

    /// Stores its place, see common/WindowPos.h.
    void setVisible(bool visible) override;

protected:
    /// A pane slides by its button with this code. One without a button comes and goes instead.
    ConsolePane *addPane(
        const QString &name, const QString &skinKey, ConsolePane::Side side, int slideButton = 23);

    /// A button or a text was clicked, on the console or on one of its panes. Closing, sliding and
    /// scrolling are done already.
    virtual void click(ConsoleFace & /*face*/, int /*code*/, int /*index*/) { }
    /// The controls were made anew: lists become lists, fixed captions are set.
    virtual void skinLoaded() { }
    /// Each second while it is shown, before refresh().
    virtual void tick() { }
    /// Frames of this gateway lead to a refresh at once; empty for those of all gateways.
    virtual QString ServerIp() const { return {}; }
    /// Its corner when it was never opened before.
    virtual QPoint firstCorner() const;

    void closeEvent(QCloseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    bool focusNextPrevChild(bool next) override;

private:
    void LoadSkin();
    void follow(ConsoleFace *face);
    /// Its corner when it makes room for no pane.
    QPoint home() const { return place().topLeft() - m_aside; }
    /// Fits the window round the console and its panes, on the screen. The console itself lies at
    /// this corner if it can.
    void arrange(const QPoint &corner);
    /// A pane has come, gone or slid. The console lies aside only as long as one is out.
    void makeRoom(const ConsolePane &pane);
    /// Where the screen has no room for the console with its panes.
    void bringIntoView(const ConsolePane &pane);
    bool isCovered(const QWidget *control) const;

    Connector m_connector;
    const QString m_section;
    ConsoleFace *m_face;
    QList<ConsolePane *> m_panes;
    Timer m_second;
    Timer m_soon; ///< Gathers frames that arrive together.
    bool m_isLoaded = false;
    QPoint m_aside;               ///< How far panes have pushed it.
    std::optional<QPoint> m_grip; ///< Where the mouse holds the window.
    bool m_isDragged = false;
};
