#include "toolkit/ChoiceBox.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QListView>
#include <QRegularExpression>
#include <QScrollBar>
#include <QStyledItemDelegate>

using namespace Qt::StringLiterals;

namespace {
/// Gives entries the height of cells. Spacing between them would take clicks for nothing.
class EntryPainter : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &entry) const override
    {
        return QStyledItemDelegate::sizeHint(option, entry).grownBy({0, 2, 0, 2});
    }

protected:
    /// The marked entry is the one that Enter takes; a click takes the one below the mouse.
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &entry) const override
    {
        QStyledItemDelegate::initStyleOption(option, entry);
        if (option->state & QStyle::State_MouseOver)
            option->backgroundBrush = option->palette.button();
    }
};
} // namespace

ChoiceBox::ChoiceBox(QWidget *parent) : QComboBox(parent), m_entries(new QListView(this))
{
    setEditable(true);
    setCompleter(nullptr);
    setInsertPolicy(NoInsert);
    lineEdit()->installEventFilter(this);
    m_entries->hide();
    m_entries->setModel(model());
    m_entries->setItemDelegate(new EntryPainter(m_entries));
    m_entries->viewport()->setAttribute(Qt::WA_Hover);
    m_entries->setFocusProxy(this);
    m_entries->setEditTriggers(QListView::NoEditTriggers);
    connect(this, &QComboBox::editTextChanged, this, &ChoiceBox::markEntry);
    connect(lineEdit(), &QLineEdit::textEdited, this, [this](const QString &typed) {
        // Who types a number or a whole entry seeks nothing, and the list would take the click that
        // is meant for what lies below it.
        const bool isNumber = !typed.isEmpty() && typed.back().isDigit();
        if (isNumber || findText(typed, Qt::MatchFixedString) >= 0)
            hidePopup();
        else
            showPopup();
    });
    connect(m_entries, &QListView::clicked, this, [this](const QModelIndex &entry) {
        setCurrentIndex(entry.row());
        hidePopup();
        emit activated(entry.row());
        markText();
        emit picked(*this);
    });
}

ChoiceBox::~ChoiceBox()
{
    delete m_entries; // It lies in the window.
}

QVariant ChoiceBox::value() const
{
    const int entry = typedEntry();
    return entry >= 0 ? itemData(entry) : QVariant();
}

void ChoiceBox::setValue(const QVariant &value)
{
    setCurrentIndex(findData(value));
    markText();
}

/// From its end, so that a long text is seen from its beginning.
void ChoiceBox::markText()
{
    const auto length = int(currentText().size());
    lineEdit()->setSelection(length, -length);
}

int ChoiceBox::typedEntry() const
{
    const QString typed = currentText().trimmed();
    if (typed.isEmpty() || currentText() == itemText(currentIndex()))
        return currentIndex();
    if (const int same = findText(typed, Qt::MatchFixedString); same >= 0)
        return same;
    // Where the entries are numbers, 0 is called "None".
    if (typed == u"0" && findText(u"1"_s, Qt::MatchFixedString) >= 0)
        return findData(0);
    // 5 is 05, and 05 is 5, but neither is part of 50, 0.5, 1-5 or -5.
    static const QRegularExpression zeros(u"^0+(?=\\d)"_s);
    QString part = QRegularExpression::escape(QString(typed).remove(zeros));
    if (typed.front().isDigit())
        part.prepend("(?<![\\d.,-])0*"_L1);
    if (typed.back().isDigit()) {
        part += "(?![.,-]*\\d)"_L1;
        // Nobody sees which one of several it would choose: 5 may be seconds or minutes.
        const QModelIndexList found = model()->match(
            model()->index(0, modelColumn()), Qt::DisplayRole, part, 2, Qt::MatchRegularExpression);
        return found.size() == 1 ? found.first().row() : -1;
    }
    const int beginning = findText(u'^' + part, Qt::MatchRegularExpression);
    return beginning >= 0 ? beginning : findText(part, Qt::MatchRegularExpression);
}

void ChoiceBox::take()
{
    hidePopup();
    if (!lineEdit()->isModified())
        return markText();
    const int entry = typedEntry();
    const bool isRefused = entry < 0 && !currentText().isEmpty();
    choose(entry >= 0 ? entry : currentIndex());
    if (isRefused)
        emit refused();
}

void ChoiceBox::choose(int entry)
{
    const bool isOther = entry != currentIndex();
    setCurrentIndex(entry);
    setEditText(itemText(entry)); // It isn't half typed any more.
    if (isOther)
        emit activated(entry);
    markText(); // He may go on with another one.
}

int ChoiceBox::neighbour(int step) const
{
    const int typed = typedEntry();
    const int start = typed >= 0 ? typed : currentIndex();
    for (int entry = start + step; entry >= 0 && entry < count(); entry += step) {
        if (model()->flags(model()->index(entry, modelColumn())) & Qt::ItemIsEnabled)
            return entry;
    }
    return start;
}

void ChoiceBox::markEntry()
{
    m_entries->setCurrentIndex(model()->index(typedEntry(), modelColumn()));
}

void ChoiceBox::placeEntries()
{
    // A window of its own may reach beyond the screen.
    const QRect screen = this->screen()->availableGeometry();
    const QRect room = window()->rect() & screen.translated(window()->mapFromGlobal(QPoint()));
    const QRect field(mapTo(window(), QPoint()), size());
    const int lines = std::min(count(), maxVisibleItems());
    const int frame = 2 * m_entries->frameWidth();
    const int wanted = lines * m_entries->sizeHintForRow(0) + frame;
    const int below = room.bottom() - field.bottom();
    const int above = field.top() - room.top();
    const bool isBelow = wanted <= below || below >= above;
    const int height = std::min(wanted, isBelow ? below : above);
    const int text = m_entries->sizeHintForColumn(0) + frame
        + (lines < count() ? m_entries->verticalScrollBar()->sizeHint().width() : 0);
    const int width = std::min(std::max(text, field.width()), room.width());
    m_entries->setGeometry(std::min(field.left(), room.right() + 1 - width),
        isBelow ? field.bottom() + 1 : field.top() - height, width, height);
}

void ChoiceBox::showPopup()
{
    if (m_entries->isVisible())
        return;
    m_entries->setParent(window());
    window()->installEventFilter(this);
    placeEntries();
    m_entries->raise();
    m_entries->show();
    markEntry();
}

void ChoiceBox::hidePopup()
{
    if (m_entries)
        m_entries->hide();
}

/// A click marks the whole entry, for another one to take its place. One that nothing in the window
/// takes closes the entries.
bool ChoiceBox::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != lineEdit()) {
        if (event->type() == QEvent::MouseButtonPress)
            hidePopup();
    } else if (event->type() == QEvent::MouseButtonRelease && !lineEdit()->isModified()) {
        markText();
        showPopup();
    }
    return false;
}

/// What is chosen here may enable the next field.
bool ChoiceBox::focusNextPrevChild(bool isNext)
{
    take();
    return QComboBox::focusNextPrevChild(isNext);
}

void ChoiceBox::focusInEvent(QFocusEvent *event)
{
    QComboBox::focusInEvent(event);
    if (!lineEdit()->isModified()) // Else he comes back from another program.
        markText();
}

void ChoiceBox::focusOutEvent(QFocusEvent *event)
{
    // He comes back from another program, and from the menu that pastes into what he has typed.
    if (event->reason() == Qt::ActiveWindowFocusReason || event->reason() == Qt::PopupFocusReason)
        hidePopup();
    else
        take();
    QComboBox::focusOutEvent(event);
}

void ChoiceBox::keyPressEvent(QKeyEvent *event)
{
    const auto isAny = [event](const QList<int> &keys) { return keys.contains(event->key()); };
    const bool isBegun = m_entries->isVisible() || lineEdit()->isModified();
    if (isBegun && isAny({Qt::Key_Return, Qt::Key_Enter, Qt::Key_Escape})) {
        if (event->key() == Qt::Key_Escape)
            setEditText(itemText(currentIndex()));
        return take();
    }
    const bool isBack = isAny({Qt::Key_Up, Qt::Key_PageUp});
    const bool isMove = isBack || isAny({Qt::Key_Down, Qt::Key_PageDown});
    if (isMove && !(event->modifiers() & (Qt::ControlModifier | Qt::AltModifier)))
        choose(neighbour(isBack ? -1 : 1));
    else
        QComboBox::keyPressEvent(event);
}

void ChoiceBox::mousePressEvent(QMouseEvent *)
{
    if (m_entries->isVisible())
        hidePopup();
    else
        showPopup();
}

void ChoiceBox::moveEvent(QMoveEvent *event)
{
    QComboBox::moveEvent(event);
    if (visibleRegion().isEmpty())
        hidePopup(); // The cell was scrolled away.
    else if (m_entries->isVisible())
        placeEntries();
}
