#pragma once

#include "toolkit/Clock.h"

#include <QWidget>

class EventDatabase;
class EventView;
class QActionGroup;
class QLabel;
class QStackedWidget;
class QToolBar;

/// The event window: what happened in the installation, which alarms go on, what is to be done
/// about them. It stays above its owner; closed, it only hides.
class EventWindow : public QWidget
{
    Q_OBJECT

public:
    enum View { Events, Alarms, Treatments };

    /// The folder keeps the layouts of its lists.
    EventWindow(EventDatabase &database, const QString &folder, QWidget *owner);

    void ShowDisplay(View view);
    /// Hides it for good, and keeps the layouts of its lists.
    void HideDisplay();
    /// Brings the list that is shown up to date.
    void refresh();

    /// Stores its place, see common/WindowPos.h.
    void setVisible(bool visible) override;

signals:
    /// The operator has heard enough.
    void ACTStopAllarm();

protected:
    /// Whether a screen reader follows the lists.
    virtual bool isReadAloud() const;
    void keyPressEvent(QKeyEvent *event) override;
    bool eventFilter(QObject *list, QEvent *event) override;

private:
    QAction *addTool(const QString &key, int text, const std::function<void()> &action);
    void addViews();
    void addTools();
    void addTabStops();
    QWidget *makeFoot();
    void showList(EventView *view);
    EventView &current() const;
    void showGroup();
    void openTreatment(const QModelIndex &index);
    void forceReset();
    void chooseColumns();
    QString layoutFile(const EventView &view) const;
    void readPlace();
    void savePlace() const;

    EventDatabase &m_database;
    const QString m_folder;
    QToolBar *m_tools;
    QActionGroup *m_views;
    QAction *m_forceReset = nullptr;
    QLabel *m_group;
    QStackedWidget *m_lists;
    Timer tmrRefresh; ///< Many changes at once are shown once.
    qint64 m_restsUntil = 0;
};
