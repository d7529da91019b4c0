#include "toolkit/PropertyDelegate.h"

#include "toolkit/CharacterFilter.h"
#include "toolkit/ChoiceBox.h"
#include "toolkit/FittingFont.h"
#include "toolkit/NumberBox.h"
#include "toolkit/PasswordField.h"
#include "toolkit/PlainToolTip.h"
#include "toolkit/PropertyModel.h"
#include "toolkit/TextShade.h"

#include <QAbstractItemView>
#include <QHelpEvent>
#include <QLineEdit>
#include <QPainter>
#include <QToolTip>

using namespace Qt::StringLiterals;
using Editor = PropertyModel::Editor;

namespace {
/// White is seen on white too, and a colour stays what it is in the chosen row.
QIcon patch(const QColor &colour, const QStyleOptionViewItem &option)
{
    QPixmap patch(option.decorationSize);
    patch.fill(colour);
    QPainter painter(&patch);
    painter.setPen(textShade(option.palette, 0.3F));
    painter.drawRect(patch.rect().adjusted(0, 0, -1, -1));
    QIcon icon(patch);
    icon.addPixmap(patch, QIcon::Selected);
    return icon;
}

QWidget *makeLineEdit(const PropertyModel::Row &row, QWidget *parent)
{
    auto *edit = row.masked ? new PasswordField(parent) : new QLineEdit(parent);
    edit->setFrame(false);
    // A longer text of the project isn't cut by being looked at.
    edit->setMaxLength(std::max(row.greatest, int(row.value.toString().size())));
    if (!row.characters.isEmpty()) {
        // Nobody could leave a cell that doesn't accept what it shows.
        const QString shown = QRegularExpression::escape(row.value.toString());
        edit->setValidator(new CharacterFilter(edit, u'[' + row.characters + shown + "]*"_L1));
    }
    return edit;
}

} // namespace

PropertyDelegate::PropertyDelegate(const PropertyModel &model, QObject *parent)
    : CellDelegate(parent), m_model(model)
{
}

QWidget *PropertyDelegate::createEditor(
    QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &index) const
{
    const PropertyModel::Row *const row = m_model.row(index);
    if (!row)
        return nullptr;
    if (row->editor == Editor::Text)
        return makeLineEdit(*row, parent);
    if (row->editor == Editor::Number)
        return new NumberBox(row->least, row->greatest, row->step, parent);
    if (row->editor != Editor::List)
        return nullptr;
    ChoiceBox *const list = makeList(parent);
    for (const PropertyModel::Choice &choice : row->choices) {
        list->addItem(choice.caption, choice.value);
        if (!choice.selectable)
            list->setItemData(list->count() - 1, 0, Qt::UserRole - 1); // The item's flags.
    }
    return list;
}

namespace {
/// Beside the sheet there is little room for captions.
void fitText(QStyleOptionViewItem &option)
{
    constexpr int margins = 8;
    QFont font = option.font;
    const bool fits = FitFont(font, [&option](const QFont &tried) {
        return QFontMetrics(tried).horizontalAdvance(option.text) + margins <= option.rect.width();
    });
    if (fits)
        option.font = font;
}
} // namespace

void PropertyDelegate::initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const
{
    QStyledItemDelegate::initStyleOption(option, index);
    // Some desktops fade a list without the keyboard more than what can't be changed.
    option->palette.setColor(QPalette::Inactive, QPalette::Text, textShade(option->palette, 1));
    // It can still be read.
    option->palette.setColor(QPalette::Disabled, QPalette::Text, textShade(option->palette, 0.5F));
    if (const PropertyModel::Row *const row = m_model.row(index)) {
        if (const QVariant colour = index.data(Qt::DecorationRole); colour.isValid())
            option->icon = patch(colour.value<QColor>(), *option);
        option->rect.setLeft(option->rect.left() + (index.column() == 0 ? row->indent : 0));
        option->rect.setRight(option->rect.right() - buttonArea(*option, index).width());
        if (option->rect.isValid() && index.column() == 0)
            fitText(*option);
    } else {
        option->font.setBold(true);
        option->backgroundBrush = option->palette.button();
    }
}

QRect PropertyDelegate::buttonArea(
    const QStyleOptionViewItem &option, const QModelIndex &index) const
{
    const PropertyModel::Row *const row = m_model.row(index);
    const bool hasButton = row && index.column() == 1 && row->hasWindow();
    QRect area = option.rect;
    area.setLeft(hasButton ? area.right() - area.height() - 1 : area.right() + 1);
    return area;
}

void PropertyDelegate::paint(
    QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const
{
    QStyledItemDelegate::paint(painter, option, index);
    QStyleOptionButton button;
    button.rect = buttonArea(option, index);
    if (!button.rect.isEmpty()) {
        button.text = u"…"_s;
        button.palette = option.palette;
        const bool isEditable = m_model.flags(index) & Qt::ItemIsEditable;
        button.state = QStyle::State_Raised
            | (isEditable ? QStyle::State_Enabled | QStyle::State_Active : QStyle::State());
        option.widget->style()->drawControl(QStyle::CE_PushButton, &button, painter, option.widget);
    }
    // Lines between the cells guide the eye from a caption to its value.
    painter->setPen(textShade(option.palette, 0.16F));
    painter->drawLine(option.rect.bottomLeft(), option.rect.bottomRight());
    if (index.column() == 0 && m_model.row(index))
        painter->drawLine(option.rect.topRight(), option.rect.bottomRight() - QPoint(0, 1));
}

QSize PropertyDelegate::sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const
{
    return QStyledItemDelegate::sizeHint(option, index).grownBy({0, 2, 0, 3});
}

bool PropertyDelegate::editorEvent(QEvent *event, QAbstractItemModel *model,
    const QStyleOptionViewItem &option, const QModelIndex &index)
{
    if (event->type() != QEvent::MouseButtonRelease)
        return CellDelegate::editorEvent(event, model, option, index);
    if (!(m_model.flags(index) & Qt::ItemIsEditable))
        return false;
    const QPoint place = static_cast<QMouseEvent *>(event)->position().toPoint();
    if (!buttonArea(option, index).contains(place))
        return false;
    emit buttonPressed(index);
    return true;
}

bool PropertyDelegate::helpEvent(QHelpEvent *event, QAbstractItemView *view,
    const QStyleOptionViewItem &option, const QModelIndex &index)
{
    if (event->type() != QEvent::ToolTip)
        return QStyledItemDelegate::helpEvent(event, view, option, index);
    // A text that is cut off can be read whole.
    const int width = QStyledItemDelegate::sizeHint(option, index).width();
    const bool isCut = width > option.rect.width() - buttonArea(option, index).width();
    QToolTip::showText(
        event->globalPos(), isCut ? plainToolTip(index.data().toString()) : QString(), view);
    return true;
}
