#include "events/frmSelCols.h"

#include "common/ConfirmButtons.h"
#include "events/EventLists.h"
#include "events/EventTexts.h"
#include "toolkit/ListRoom.h"

#include <QGridLayout>
#include <QLabel>
#include <QListWidget>
#include <QPushButton>

using namespace Qt::StringLiterals;

frmSelCols::frmSelCols(const EventList &list, const QList<int> &shown, QWidget *owner)
    : QDialog(owner), m_list(list), lstAvailable(new QListWidget), lstShown(new QListWidget)
{
    setObjectName(u"frmSelCols"_s);
    setWindowTitle(EventText(145));
    lstAvailable->setObjectName(u"lstAvailable"_s);
    lstShown->setObjectName(u"lstShown"_s);

    auto *buttons = new QVBoxLayout;
    const auto add = [this, buttons](const QString &name, int text, auto action) {
        auto *button = new QPushButton(EventText(text));
        button->setObjectName(name);
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, action);
        buttons->addWidget(button);
        return button;
    };
    cmdAdd = add(u"cmdAdd"_s, 148, [this] { move(*lstAvailable, *lstShown); });
    cmdRemove = add(u"cmdRemove"_s, 149, [this] { move(*lstShown, *lstAvailable); });
    buttons->addSpacing(16);
    cmdUp = add(u"cmdUp"_s, 151, [this] { shift(-1); });
    cmdDown = add(u"cmdDown"_s, 150, [this] { shift(1); });
    buttons->addStretch();
    add(u"cmdDefault"_s, 179, [this] { fill(m_list.columns); });

    auto *order = new QLabel(EventText(147));
    order->setWordWrap(true); // In some languages it is longer than upright panels have room for.
    order->setMinimumWidth(190);
    auto *layout = new QGridLayout(this);
    layout->addWidget(new QLabel(EventText(146)), 0, 0);
    layout->addWidget(order, 0, 2);
    layout->addWidget(lstAvailable, 1, 0);
    layout->addLayout(buttons, 1, 1);
    layout->addWidget(lstShown, 1, 2);
    layout->addWidget(new ConfirmButtons(*this, 929, 928), 2, 0, 1, 3);

    for (QListWidget *each : {lstAvailable, lstShown}) {
        giveRoom(*each);
        each->setSizeAdjustPolicy(QListWidget::AdjustToContents);
        connect(each, &QListWidget::currentRowChanged, this, &frmSelCols::enableButtons);
    }
    connect(lstAvailable, &QListWidget::itemDoubleClicked, cmdAdd, &QPushButton::click);
    connect(lstShown, &QListWidget::itemDoubleClicked, cmdRemove, &QPushButton::click);
    fill(shown);
}

void frmSelCols::fill(const QList<int> &shown)
{
    const auto add = [](QListWidget &list, int column) {
        auto *item = new QListWidgetItem(EventText(column), &list);
        item->setData(Qt::UserRole, column);
    };
    lstAvailable->clear();
    lstShown->clear();
    for (const int column : shown)
        add(*lstShown, column);
    for (const int column : m_list.columns + m_list.offered) {
        if (!shown.contains(column))
            add(*lstAvailable, column);
    }
    lstAvailable->setCurrentRow(0);
    lstShown->setCurrentRow(0);
    enableButtons();
}

QList<int> frmSelCols::columns() const
{
    QList<int> columns;
    for (int row = 0; row < lstShown->count(); ++row)
        columns.append(lstShown->item(row)->data(Qt::UserRole).toInt());
    return columns;
}

void frmSelCols::move(QListWidget &from, QListWidget &to)
{
    if (QListWidgetItem *item = from.takeItem(from.currentRow())) {
        to.addItem(item);
        to.setCurrentItem(item);
    }
    enableButtons();
}

void frmSelCols::shift(int by)
{
    const int row = lstShown->currentRow();
    lstShown->insertItem(row + by, lstShown->takeItem(row));
    lstShown->setCurrentRow(row + by);
}

void frmSelCols::enableButtons()
{
    const int row = lstShown->currentRow();
    const bool isFixed = row >= 0 && m_list.fixed.contains(columns()[row]);
    cmdAdd->setEnabled(lstAvailable->currentRow() >= 0);
    cmdRemove->setEnabled(row >= 0 && !isFixed);
    cmdUp->setEnabled(row > 0);
    cmdDown->setEnabled(row >= 0 && row < lstShown->count() - 1);
}
