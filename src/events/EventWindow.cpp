#include "events/EventWindow.h"

#include "common/Dialogs.h"
#include "common/IniFile.h"
#include "common/WindowKeeper.h"
#include "common/WindowPos.h"
#include "events/EventDatabase.h"
#include "events/EventTexts.h"
#include "events/EventView.h"
#include "events/frmChangeStato.h"
#include "events/frmLegend.h"
#include "events/frmSelCols.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

#include <QAccessible>
#include <QActionGroup>
#include <QApplication>
#include <QDir>
#include <QKeyEvent>
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <QScreen>
#include <QStackedWidget>
#include <QToolBar>
#include <QToolButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int MayReset = 197; // A text for the user.
constexpr auto placeFile = "/Pastrel.ini"_L1;
}

EventWindow::EventWindow(EventDatabase &database, const QString &folder, QWidget *owner)
    : QWidget(owner, Qt::Dialog), m_database(database), m_folder(folder), m_tools(new QToolBar),
      m_views(new QActionGroup(this)), m_group(new QLabel), m_lists(new QStackedWidget)
{
    setObjectName(u"frmMain"_s);
    m_tools->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    m_group->setObjectName(u"lblGroup"_s);
    m_group->setContentsMargins(8, 4, 8, 4);
    m_group->setTextFormat(Qt::RichText);
    m_group->setWordWrap(true);
    connect(m_group, &QLabel::linkActivated, this, [this] {
        current().groupBy(0);
        showGroup();
    });

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(0);
    layout->addWidget(m_tools);
    layout->addWidget(m_group);
    layout->addWidget(m_lists, 1);
    layout->addWidget(makeFoot());
    addViews();
    addTools();
    resize(std::max(1150, sizeHint().width()), 520);

    tmrRefresh.setSingleShot(true);
    connect(&tmrRefresh, &Timer::timeout, this, &EventWindow::refresh);
    connect(&m_database, &EventDatabase::changed, this, [this] {
        const qint64 soon = current().events().list().isOfTreatments ? 500 : 1000;
        if (!tmrRefresh.isActive())
            tmrRefresh.start(int(std::max(soon, m_restsUntil - Clock::monotonic())));
    });
    QDir().mkpath(folder);
    readPlace();
}

QAction *EventWindow::addTool(const QString &key, int text, const std::function<void()> &action)
{
    QAction *tool = m_tools->addAction(EventText(text));
    tool->setObjectName(key);
    connect(tool, &QAction::triggered, this, action);
    return tool;
}

void EventWindow::addViews()
{
    const bool isHome = m_database.mode() == EventDatabase::ModeHome;
    for (EventList list : EventList::all()) {
        if (list.isForOperators && isHome)
            continue;
        if (isHome)
            list.fixed.removeOne(155); // Nobody treats alarms there.
        auto *view = new EventView(m_database, list, m_lists);
        view->readLayout(layoutFile(*view));
        m_lists->addWidget(view);
        QAction *tool = addTool(list.tool, list.title, [this, view] { showList(view); });
        tool->setCheckable(true);
        m_views->addAction(tool);
        // Assistive programs mark it without a click.
        connect(
            tool, &QAction::toggled, this,
            [this, tool, view] {
                if (tool->isChecked() && &current() != view)
                    showList(view);
            },
            Qt::QueuedConnection);
        connect(view, &EventView::columnLifted, this, [this, view](int column) {
            view->groupBy(column);
            showGroup();
        });
        if (list.isForOperators && list.isLive)
            connect(view, &QAbstractItemView::activated, this, &EventWindow::openTreatment);
        view->installEventFilter(this);
    }
    m_tools->addSeparator();
}

void EventWindow::addTools()
{
    m_forceReset = addTool(u"forceresetallarm"_s, 106, [this] { forceReset(); });
    addTool(u"colonne"_s, 145, [this] { chooseColumns(); });
    addTool(u"legenda"_s, 195, [this] {
        auto *legend = findChild<frmLegend *>();
        if (!legend)
            legend = new frmLegend(m_database.mode() == EventDatabase::ModeResidential, this);
        ShowWithKeyboard(*legend);
    });
    addTabStops();
}

void EventWindow::addTabStops()
{
    QList<QToolButton *> buttons = m_tools->findChildren<QToolButton *>();
    buttons.append(buttons.takeFirst()); // Behind Qt's own one lie those that have no room.
    for (qsizetype i = 0; i < buttons.size(); ++i) {
        buttons[i]->setFocusPolicy(Qt::TabFocus);
        if (i > 0)
            setTabOrder(buttons[i - 1], buttons[i]);
    }
}

QWidget *EventWindow::makeFoot()
{
    auto *foot = new QWidget;
    auto *layout = new QHBoxLayout(foot);
    auto *stop = new QPushButton(EventText(117));
    stop->setObjectName(u"cmdStop"_s);
    connect(stop, &QPushButton::clicked, this, &EventWindow::ACTStopAllarm);
    layout->addWidget(stop);
    layout->addStretch(1);
    if (m_database.mode() == EventDatabase::ModeHome)
        return foot;
    for (const StateColour &state : stateColours) {
        QPixmap colour(12, 12);
        colour.fill(QColor(state.colour));
        auto *square = new QLabel;
        square->setPixmap(colour);
        layout->addSpacing(12);
        layout->addWidget(square);
        auto *meaning = new QLabel(EventText(state.text));
        // Upright panels have no room for one line.
        const int width = meaning->sizeHint().width();
        meaning->setMaximumWidth(width);
        meaning->setWordWrap(true);
        layout->addWidget(meaning, width);
    }
    return foot;
}

EventView &EventWindow::current() const
{
    return *static_cast<EventView *>(m_lists->currentWidget());
}

void EventWindow::showList(EventView *view)
{
    const EventList &list = view->events().list();
    // Who asks for it once more keeps his row in a list that is up to date by itself. That of all
    // events keeps it also after a look at the alarms, which begin at their top.
    if (isVisible() && list.isLive && (&current() == view || !list.isOfTreatments))
        view->refresh();
    else
        view->load();
    m_lists->setCurrentWidget(view);
    setWindowTitle(EventText(list.title));
    m_forceReset->setEnabled(list.tool == "allarmi"_L1);
    showGroup();
    view->setFocus();
    // Shows which row the tools would act on.
    const QModelIndex row = view->currentIndex();
    view->setCurrentIndex(row.isValid() ? row : view->events().index(0, 0));
}

void EventWindow::showGroup()
{
    const int column = current().events().groupedBy();
    m_group->setText(column == 0
            ? EventText(154).toHtmlEscaped()
            : u"<a href=\"#\" style=\"text-decoration:none\">%1&nbsp;✕</a>"_s.arg(
                EventText(column).toHtmlEscaped()));
}

void EventWindow::ShowDisplay(View view)
{
    static const QString tools[] = {u"eventi"_s, u"allarmi"_s, u"trattamento"_s};
    for (QAction *tool : m_views->actions()) {
        if (tool->objectName() == tools[view])
            tool->trigger();
    }
    current().scrollToTop(); // It may be open already, but the bell has rung since.
    ShowWithKeyboard(*this);
}

void EventWindow::HideDisplay()
{
    for (int i = 0; i < m_lists->count(); ++i) {
        const auto &view = *static_cast<EventView *>(m_lists->widget(i));
        view.saveLayout(layoutFile(view));
    }
    hide();
}

QString EventWindow::layoutFile(const EventView &view) const
{
    const bool isHome = m_database.mode() == EventDatabase::ModeHome;
    return m_folder + (isHome ? "/HOM"_L1 : "/RES"_L1) + view.objectName() + ".lyt"_L1;
}

void EventWindow::readPlace()
{
    const auto value = [this](const QString &key, int present) {
        const QString stored = ReadIni(m_folder + placeFile, u"FRMMAIN"_s, key);
        return stored.isEmpty() ? present : toPixels(std::clamp(LeadingNumber(stored), 0.0, 1e6));
    };
    const QSize size(value(u"WIDTH"_s, width()), value(u"HEIGHT"_s, height()));
    resize(WithinScreen(*this, size).expandedTo(minimumSizeHint()));
    // At first in the middle, where the banner stays in view.
    QRect place = rect();
    place.moveCenter(screen()->availableGeometry().center());
    place.moveTo(value(u"LEFT"_s, place.x()), value(u"TOP"_s, place.y()));
    move(OntoScreen(place).topLeft());
}

void EventWindow::savePlace() const
{
    if (isMinimized() || isMaximized())
        return;
    for (const auto &[key, pixels] : {std::pair(u"TOP"_s, y()), std::pair(u"LEFT"_s, x()),
             std::pair(u"HEIGHT"_s, height()), std::pair(u"WIDTH"_s, width())})
        WriteIni(m_folder + placeFile, u"FRMMAIN"_s, key, QString::number(toTwips(pixels)));
}

void EventWindow::setVisible(bool visible)
{
    if (!visible && isVisible())
        savePlace();
    QWidget::setVisible(visible);
}

void EventWindow::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Escape)
        close();
    else
        QWidget::keyPressEvent(event);
}

bool EventWindow::isReadAloud() const
{
    return QAccessible::isActive();
}

/// Screen readers read the row that a key marks. If rows come or go meanwhile, Orca 48 says nothing
/// for seconds. Everybody else sees new alarms at once.
bool EventWindow::eventFilter(QObject *, QEvent *event)
{
    constexpr int timeToRead = 2000;
    if (event->type() == QEvent::KeyPress && isReadAloud()) {
        m_restsUntil = std::max(m_restsUntil, Clock::monotonic() + timeToRead);
        if (tmrRefresh.isActive())
            tmrRefresh.start(int(m_restsUntil - Clock::monotonic()));
    }
    return false;
}

void EventWindow::refresh()
{
    if (!isVisible() || !current().events().list().isLive)
        return;
    if (QApplication::activeModalWidget()) {
        tmrRefresh.start(500); // Not behind a dialog about one of the rows.
        return;
    }
    const qint64 begin = Clock::monotonic();
    current().refresh();
    const qint64 end = Clock::monotonic();
    m_restsUntil = end + 10 * (end - begin); // A very long list would take all the time.
}

void EventWindow::openTreatment(const QModelIndex &index)
{
    const EventModel &events = current().events();
    if (events.id(index) == 0 || index.data(EventModel::State) == Closed)
        return;
    // The run may end while it is open.
    auto *dialog = new frmChangeStato(m_database, events.id(index), this);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    // At once, so that screen readers come back to a row that stays as it is.
    connect(dialog, &QDialog::finished, &current(), &EventView::refresh);
    dialog->open();
}

void EventWindow::forceReset()
{
    const QModelIndex row = current().currentIndex();
    const qint64 alarm = current().events().id(row);
    if (alarm == 0)
        return;
    // The alarm is the one that is current now, whatever happens while the question is shown.
    const QList<int> &columns = current().events().columns();
    const auto text = [&](int column) {
        return row.siblingAtColumn(int(columns.indexOf(column))).data().toString();
    };
    QStringList name{text(156), text(169), text(168), text(163), text(172)};
    name.removeAll(QString());
    const QPointer<EventWindow> isThere(this);
    if (!ask(EventText(MayReset) + u'\n' + name.join(u", "_s)) || !isThere)
        return;
    if (!m_database.ACT_FORCE_RESET(alarm))
        tell(EventText(DatabaseNotOpen));
}

void EventWindow::chooseColumns()
{
    auto *dialog = new frmSelCols(current().events().list(), current().shownColumns(), this);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    connect(dialog, &QDialog::accepted, this,
        [this, dialog] { current().showColumns(dialog->columns()); });
    dialog->open();
}
