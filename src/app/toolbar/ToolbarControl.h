#pragma once

#include "app/toolbar/Band.h"

#include <QHash>
#include <QJsonArray>
#include <QObject>

class QMainWindow;
class QToolBar;

/// All menus, toolbars, docked panes and the status bar of a main window, as bands of tools that
/// the program finds by key. The layout file describes them; what the user changed is kept apart.
class ToolbarControl : public QObject
{
    Q_OBJECT

public:
    explicit ToolbarControl(QMainWindow &window);

    Band Bands(const QString &name) const { return Band(bands.value(name)); }
    /// Every copy of the tool, whatever band it stands in.
    Tool Tools(const QString &key) const;
    QList<Band> allBands() const;
    /// Adds a tool at the end of a band.
    Tool addTool(const QString &band, const QString &key);
    /// The toolbars that the user may change, in the order of the layout.
    QList<QToolBar *> toolbars() const;

    /// Builds the bands once. Without a usable file it changes nothing and gives false.
    bool loadLayout(const QString &path);
    /// Gives a toolbar back its tools and its place of the layout.
    void resetBand(const QString &name);

    bool loadUserLayout(const QString &path);
    /// Toolbars and panes that float come with the window: one that was there before would stay
    /// behind it.
    void showFloating();
    bool saveUserLayout(const QString &path) const;

    /// Takes a tool off its toolbar or puts it back. The program still reaches it.
    void setOnToolbar(QToolBar &bar, QAction &tool, bool on);
    bool hasLargeIcons() const;
    void setLargeIcons(bool large);

    /// Lets the user change the toolbars.
    void Customize();

signals:
    void ToolClick(const Tool &tool);
    void paneToggled(const QString &band, bool visible);

private:
    QWidget *createBand(const QJsonObject &band);
    QWidget *createToolbar(const QJsonObject &band);
    QWidget *createPane(const QJsonObject &band);
    QAction *addTool(QWidget &band, const QJsonObject &description);
    void addPopup(QWidget &band, QAction &tool, const QString &popup);
    void click(QAction &tool);
    bool restorePlaces(const QByteArray &places);

    QMainWindow &window;
    QHash<QString, QWidget *> bands;
    QStringList order;
    QList<QWidget *> floating; ///< They wait for the window.
};
