#include "common/Language.h"

#include <QAbstractButton>
#include <QAction>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QTabBar>

namespace {
/// The text whose number a value is; nothing for a value that is no such number.
std::optional<QString> textOf(const QVariant &id)
{
    const QString digits = id.toString();
    const bool isNumber = !digits.isEmpty()
        && std::all_of(
            digits.begin(), digits.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
    const int number = isNumber ? digits.toInt() : 0;
    return number > 0 ? std::optional(GetLangString(number)) : std::nullopt;
}

void setCaption(QWidget *control, const QString &text)
{
    if (auto *label = qobject_cast<QLabel *>(control))
        label->setText(text);
    else if (auto *button = qobject_cast<QAbstractButton *>(control))
        button->setText(text);
    else if (auto *group = qobject_cast<QGroupBox *>(control))
        group->setTitle(text);
    else if (control->isWindow() || control->inherits("QDockWidget"))
        control->setWindowTitle(text);
    else if (control->metaObject()->indexOfProperty("Caption") >= 0)
        control->setProperty("Caption", text);
}

void localizeAction(QAction *action)
{
    // An action without a tooltip of its own answers with its text: read both before setting one.
    const auto text = textOf(action->text());
    const auto toolTip = textOf(action->property("Tag"));
    if (text)
        action->setText(*text);
    if (toolTip)
        action->setToolTip(*toolTip);
}

void localizeTabs(QTabBar *tabs)
{
    for (int i = 0; i < tabs->count(); ++i) {
        if (const auto text = textOf(tabs->tabData(i)))
            tabs->setTabText(i, *text);
        if (const auto text = textOf(tabs->tabToolTip(i)))
            tabs->setTabToolTip(i, *text);
    }
}

void localizeHeader(QHeaderView *header)
{
    QAbstractItemModel *model = header->model();
    for (int i = 0; model && i < header->count(); ++i) {
        if (const auto text = textOf(model->headerData(i, header->orientation(), Qt::UserRole)))
            model->setHeaderData(i, header->orientation(), *text);
    }
}

void localizeControl(QWidget *control)
{
    if (const auto text = textOf(control->property("Tag")))
        setCaption(control, *text);
    if (const auto text = textOf(control->toolTip()))
        control->setToolTip(*text);
    if (auto *tabs = qobject_cast<QTabBar *>(control))
        localizeTabs(tabs);
    else if (auto *header = qobject_cast<QHeaderView *>(control))
        localizeHeader(header);
}
} // namespace

void LocalizeForm(QWidget *window)
{
    localizeControl(window);
    for (QWidget *control : window->findChildren<QWidget *>())
        localizeControl(control);
    for (QAction *action : window->findChildren<QAction *>())
        localizeAction(action);
}
