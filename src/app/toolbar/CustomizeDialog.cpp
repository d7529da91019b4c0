#include "app/toolbar/CustomizeDialog.h"

#include "app/toolbar/ToolbarControl.h"
#include "common/Language.h"
#include "toolkit/ListRoom.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QPushButton>
#include <QSignalBlocker>
#include <QToolBar>
#include <QTreeWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

CustomizeDialog::CustomizeDialog(ToolbarControl &control, QWidget *parent)
    : QDialog(parent), control(control), list(new QTreeWidget)
{
    setWindowTitle(GetLangString(332)); // Customize
    list->setObjectName(u"toolbars"_s);
    list->setHeaderHidden(true);
    giveRoom(*list);
    fillList();
    connect(list, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem *item) { apply(*item); });

    auto *largeIcons = new QCheckBox(GetLangString(345));
    largeIcons->setObjectName(u"largeIcons"_s);
    largeIcons->setChecked(control.hasLargeIcons());
    connect(largeIcons, &QCheckBox::toggled, &control, &ToolbarControl::setLargeIcons);

    auto *buttons = new QDialogButtonBox;
    auto *reset = buttons->addButton(GetLangString(342), QDialogButtonBox::ResetRole);
    reset->setObjectName(u"reset"_s);
    reset->setAutoDefault(false);
    connect(reset, &QPushButton::clicked, this, &CustomizeDialog::resetCurrent);
    buttons->addButton(GetLangString(354), QDialogButtonBox::RejectRole); // Close
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(list);
    layout->addWidget(largeIcons);
    layout->addWidget(buttons);
    resize(420, 480);
}

void CustomizeDialog::fillList()
{
    const QSignalBlocker quiet(list);
    list->clear();
    for (QToolBar *bar : control.toolbars()) {
        auto *item = new QTreeWidgetItem(list, {bar->windowTitle()});
        item->setData(0, Qt::UserRole, QVariant::fromValue(bar));
        item->setCheckState(0, bar->isHidden() ? Qt::Unchecked : Qt::Checked);
        for (QAction *tool : bar->findChildren<QAction *>(Qt::FindDirectChildrenOnly)) {
            if (tool->objectName().isEmpty() || !tool->isVisible())
                continue;
            auto *child = new QTreeWidgetItem(item, {tool->text()});
            child->setIcon(0, tool->icon());
            child->setData(0, Qt::UserRole, QVariant::fromValue(tool));
            child->setCheckState(0, bar->actions().contains(tool) ? Qt::Checked : Qt::Unchecked);
        }
    }
    list->setCurrentItem(list->topLevelItem(0));
}

void CustomizeDialog::apply(QTreeWidgetItem &item)
{
    const bool on = item.checkState(0) == Qt::Checked;
    const QVariant subject = item.data(0, Qt::UserRole);
    if (auto *bar = subject.value<QToolBar *>())
        bar->setVisible(on);
    else
        control.setOnToolbar(*item.parent()->data(0, Qt::UserRole).value<QToolBar *>(),
            *subject.value<QAction *>(), on);
}

void CustomizeDialog::resetCurrent()
{
    QTreeWidgetItem *item = list->currentItem();
    if (!item)
        return;
    if (item->parent())
        item = item->parent();
    const int row = list->indexOfTopLevelItem(item);
    control.resetBand(item->data(0, Qt::UserRole).value<QToolBar *>()->objectName());
    fillList();
    list->setCurrentItem(list->topLevelItem(row));
}
