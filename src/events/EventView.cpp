#include "events/EventView.h"

#include "common/IniFile.h"
#include "toolkit/MarkingClick.h"

#include <QHeaderView>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

using namespace Qt::StringLiterals;

namespace {

/// Each row has two lines, so that long texts are read whole. One with a note is higher.
class RowDelegate : public QStyledItemDelegate
{
public:
    explicit RowDelegate(EventView *view) : QStyledItemDelegate(view), m_view(*view) { }

    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        int height = std::max(28, 2 * option.fontMetrics.lineSpacing() + 2);
        if (index.column() == m_view.columnAt(0)) // One is enough to make the row higher.
            height += m_view.noteHeight(index);
        // A click far down asks all rows before it for their heights alone, with this width. Their
        // texts would have to be read first.
        const bool isHeightAsked = option.rect.width() < 0;
        return {isHeightAsked ? 0 : QStyledItemDelegate::sizeHint(option, index).width(), height};
    }
    /// The colour tells the state of an alarm, also of the chosen one.
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override
    {
        QStyledItemDelegate::initStyleOption(option, index);
        option->palette.setBrush(QPalette::HighlightedText, option->palette.text());
    }

private:
    const EventView &m_view;
};

/// Lets a column be lifted out of the list.
class ListHeader : public QHeaderView
{
public:
    ListHeader(EventView *view) : QHeaderView(Qt::Horizontal, view), m_view(view)
    {
        setSectionsMovable(true);
        setHighlightSections(false);
        setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter | Qt::Alignment(Qt::TextWordWrap));
        // Not at a border between two columns.
        connect(
            this, &QHeaderView::sectionPressed, this, [this](int section) { m_held = section; });
    }
    QSize sizeHint() const override
    {
        return {QHeaderView::sizeHint().width(), 2 * fontMetrics().lineSpacing() + 6};
    }

protected:
    void mouseReleaseEvent(QMouseEvent *event) override
    {
        const int lifted = std::exchange(m_held, -1);
        const int place = visualIndex(lifted);
        QHeaderView::mouseReleaseEvent(event);
        if (event->pos().y() >= 0 || lifted < 0)
            return;
        moveSection(visualIndex(lifted), place); // Qt has moved it sideways.
        emit m_view->columnLifted(m_view->events().columns()[lifted]);
    }

private:
    EventView *m_view;
    int m_held = -1;
};

} // namespace

EventView::EventView(EventDatabase &database, const EventList &list, QWidget *parent)
    : QTreeView(parent), m_model(new EventModel(database, list, this))
{
    setObjectName(list.name);
    setModel(m_model);
    new MarkingClick(this);
    setHeader(new ListHeader(this));
    header()->setSectionsClickable(true); // The view has just forbidden it.
    setItemDelegate(new RowDelegate(this));
    setRootIsDecorated(false);
    setIndentation(16);
    setItemsExpandable(true);
    setAlternatingRowColors(true);
    setAllColumnsShowFocus(true);
    setWordWrap(true);
    // Else a long list reads each row on the way to its end. Only treatments have notes.
    setUniformRowHeights(!list.isOfTreatments);
    setMouseTracking(true);
    setIconSize({20, 20});
    QPalette colours(QColor(0xEFEFEF)); // Light with dark headings also on a dark desktop.
    colours.setColor(QPalette::Base, Qt::white);
    colours.setColor(QPalette::AlternateBase, QColor(0xF1F4F7));
    colours.setColor(QPalette::Highlight, QColor(0xCFE3F8));
    colours.setColor(QPalette::HighlightedText, Qt::black);
    setPalette(colours);
    connect(header(), &QHeaderView::sectionClicked, this, &EventView::sortBySection);
    // Notes and titles of groups don't move with the columns.
    connect(horizontalScrollBar(), &QScrollBar::valueChanged, viewport(),
        qOverload<>(&QWidget::update));
    connect(m_model, &QAbstractItemModel::rowsInserted, this,
        [this](const QModelIndex &parent, int from, int to) {
            for (int group = from; !parent.isValid() && group <= to; ++group)
                expand(m_model->index(group, 0));
            if (m_model->list().isOfTreatments)
                expand(parent); // Somebody may have closed it before the new alarm.
        });
    showColumns(list.columns);
    fitColumns();
    showSorting();
}

void EventView::load()
{
    m_model->load();
    setRootIsDecorated(m_model->groupedBy() != 0);
    openGroups();
    scrollToTop();
}

void EventView::openGroups()
{
    constexpr int surveyed = 1000; // Of more, the operator opens those that he wants.
    if (m_model->groupedBy() != 0 && m_model->rowCount() <= surveyed)
        expandAll();
}

void EventView::refresh()
{
    if (!m_model->isLoaded())
        return load();
    // Rows that come or go above the visible ones mustn't move these.
    const QPersistentModelIndex first = indexAt({0, 0});
    const int left = horizontalScrollBar()->value();
    if (m_model->refresh())
        scheduleDelayedItemsLayout();
    // Only if something has come or gone: each layout takes from screen readers what they read.
    executeDelayedItemsLayout();
    if (first.isValid() && verticalScrollBar()->value() > 0)
        scrollTo(first, PositionAtTop);
    horizontalScrollBar()->setValue(left);
    viewport()->update();
}

void EventView::groupBy(int column)
{
    m_model->groupBy(column);
    setRootIsDecorated(column != 0);
    openGroups();
}

QList<int> EventView::shownColumns() const
{
    QList<int> shown;
    for (int place = 0; place < header()->count(); ++place) {
        const int section = header()->logicalIndex(place);
        if (!isColumnHidden(section))
            shown.append(m_model->columns()[section]);
    }
    return shown;
}

void EventView::showColumns(const QList<int> &columns)
{
    const bool wasFitted = isFitted();
    int place = 0;
    for (const int column : columns) {
        const int section = int(m_model->columns().indexOf(column));
        if (section >= 0)
            header()->moveSection(header()->visualIndex(section), place++);
    }
    for (int section = 0; section < header()->count(); ++section)
        setColumnHidden(section, !columns.contains(m_model->columns()[section]));
    if (wasFitted)
        fitColumns();
}

QList<int> EventView::widths() const
{
    QList<int> widths;
    for (int section = 0; section < header()->count(); ++section)
        widths.append(columnWidth(section));
    return widths;
}

void EventView::fitColumns()
{
    constexpr int leastWidth = 95; // For a date and the time below it.
    QList<int> texts;
    int left = viewport()->width();
    for (const int column : shownColumns()) {
        const int section = int(m_model->columns().indexOf(column));
        if (EventColumn::of(column).kind != EventColumn::Icon) {
            texts.append(section);
            continue;
        }
        setColumnWidth(section, std::max(60, header()->sectionSizeHint(section)));
        left -= columnWidth(section);
    }
    for (; !texts.isEmpty(); texts.removeFirst()) {
        setColumnWidth(texts.first(), std::max(leastWidth, left / int(texts.size())));
        left -= columnWidth(texts.first());
    }
    m_fitted = widths();
}

void EventView::resizeEvent(QResizeEvent *event)
{
    const bool wasFitted = isFitted();
    QTreeView::resizeEvent(event);
    if (wasFitted)
        fitColumns();
    scheduleDelayedItemsLayout(); // Notes may need more lines or fewer.
}

void EventView::readLayout(const QString &file)
{
    const auto value = [&file](const QString &key) { return ReadIni(file, u"Layout"_s, key); };
    readColumns(value(u"Columns"_s), !value(u"Chosen"_s).isEmpty());
    const auto known = [&](const QString &key) {
        const int column = value(key).section(u' ', 0, 0).toInt();
        return m_model->columns().contains(column) ? column : 0;
    };
    if (const int sort = known(u"Sort"_s)) {
        m_model->sortBy(
            sort, value(u"Sort"_s).endsWith("down"_L1) ? Qt::DescendingOrder : Qt::AscendingOrder);
        showSorting();
    }
    if (!value(u"Group"_s).isEmpty())
        m_model->groupBy(known(u"Group"_s));
}

void EventView::readColumns(const QString &stored, bool isChosen)
{
    QList<int> columns;
    QList<int> widths;
    for (const QString &entry : stored.split(u' ', Qt::SkipEmptyParts)) {
        const int column = entry.section(u':', 0, 0).toInt();
        if (!m_model->columns().contains(column) || columns.contains(column))
            continue;
        columns.append(column);
        widths.append(entry.section(u':', 1).toInt());
    }
    // Earlier versions also stored what nobody had chosen, and their lists of alarms had no places.
    QList<int> former = m_model->list().columns;
    if (m_model->list().isOfTreatments)
        former.removeOne(EventColumn::Place);
    if (columns.isEmpty() || (!isChosen && columns == former))
        return;
    for (const int column : m_model->list().fixed) {
        if (!columns.contains(column))
            columns.append(column);
    }
    showColumns(columns);
    for (qsizetype i = 0; i < widths.size(); ++i) {
        if (widths[i] > 0)
            setColumnWidth(
                int(m_model->columns().indexOf(columns[i])), std::clamp(widths[i], 20, 2000));
    }
}

void EventView::saveLayout(const QString &file) const
{
    QStringList columns;
    if (!isFitted() || shownColumns() != m_model->list().columns) {
        for (const int column : shownColumns()) {
            const int width = columnWidth(int(m_model->columns().indexOf(column)));
            columns.append(
                QString::number(column) + (isFitted() ? QString() : u":%1"_s.arg(width)));
        }
    }
    const QString direction = m_model->sortOrder() == Qt::DescendingOrder ? u" down"_s : QString();
    WriteIni(file, u"Layout"_s, u"Columns"_s, columns.join(u' '));
    WriteIni(file, u"Layout"_s, u"Chosen"_s, columns.isEmpty() ? u"0"_s : u"1"_s);
    WriteIni(file, u"Layout"_s, u"Sort"_s, QString::number(m_model->sortedBy()) + direction);
    WriteIni(file, u"Layout"_s, u"Group"_s, QString::number(m_model->groupedBy()));
}

void EventView::sortBySection(int section)
{
    const int column = m_model->columns()[section];
    const bool turns = m_model->sortedBy() == column && m_model->sortOrder() == Qt::AscendingOrder;
    const qint64 current = m_model->id(currentIndex());
    // In a list at its top the marked row may be one that nobody has chosen.
    const bool isFollowed = verticalScrollBar()->value() > 0
        && visualRect(currentIndex()).intersects(viewport()->rect());
    m_model->sortBy(column, turns ? Qt::DescendingOrder : Qt::AscendingOrder);
    showSorting();
    openGroups();
    setCurrentIndex(m_model->find(current));
    if (!isFollowed)
        scrollToTop();
}

void EventView::showSorting()
{
    const int section = int(m_model->columns().indexOf(m_model->sortedBy()));
    header()->setSortIndicatorShown(section >= 0);
    header()->setSortIndicator(section, m_model->sortOrder());
}

QRect EventView::noteRect(int top) const
{
    constexpr int mostLines = 4;
    const int left = indentation() + 8;
    return {left, top, viewport()->width() - left - 8, mostLines * fontMetrics().lineSpacing()};
}

int EventView::noteHeight(const QModelIndex &index) const
{
    const QString note = index.data(EventModel::Note).toString();
    if (note.isEmpty())
        return 0;
    const QRect room = noteRect(0);
    return fontMetrics().boundingRect(room, Qt::TextWordWrap, note).intersected(room).height() + 6;
}

void EventView::drawRow(
    QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const
{
    if (m_model->id(index) == 0) {
        painter->save(); // The notes of other rows are written with the same one.
        painter->fillRect(option.rect, palette().button());
        QTreeView::drawRow(painter, option, index);
        QFont bold = font();
        bold.setBold(true);
        painter->setFont(bold);
        painter->setPen(palette().color(QPalette::ButtonText));
        painter->fillRect(option.rect.adjusted(indentation(), 0, 0, 0), palette().button());
        painter->drawText(option.rect.adjusted(indentation() + 4, 0, 0, 0), Qt::AlignVCenter,
            index.siblingAtColumn(0).data().toString());
        painter->restore();
        return;
    }
    QStyleOptionViewItem line = option;
    line.rect.adjust(0, 0, 0, -noteHeight(index));
    QTreeView::drawRow(painter, line, index);
    painter->setPen(QColor(0x1F5FBF));
    painter->drawText(noteRect(line.rect.bottom() + 1), Qt::TextWordWrap,
        index.data(EventModel::Note).toString());
}

bool EventView::viewportEvent(QEvent *event)
{
    if (event->type() == QEvent::MouseMove || event->type() == QEvent::Leave) {
        const auto *mouse =
            event->type() == QEvent::MouseMove ? static_cast<QMouseEvent *>(event) : nullptr;
        if (m_model->highlight(mouse ? indexAt(mouse->pos()) : QModelIndex()))
            viewport()->update();
    }
    return QTreeView::viewportEvent(event);
}
