#include "editor/frmOBJs.h"

#include "common/Addresses.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/ToolIcon.h"
#include "common/WindowPos.h"
#include "editor/GatewayChange.h"
#include "editor/ObjectGrid.h"
#include "objects/DeviceObject.h"
#include "project/Project.h"
#include "toolkit/CellDelegate.h"
#include "toolkit/PlainToolTip.h"
#include "toolkit/TabPages.h"

#include <QPushButton>
#include <QScrollBar>
#include <QSignalBlocker>
#include <QSplitter>
#include <QStackedWidget>
#include <QStyle>
#include <QTreeWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int AlreadyThere = 2549; // A text for the user.

/// Data of a node. The key tells it from its neighbours.
enum { Key = Qt::UserRole, Object };

QString pathOf(const QTreeWidgetItem *node)
{
    return node ? pathOf(node->parent()) + u'/' + node->data(0, Key).toString() : QString();
}
} // namespace

frmOBJs::frmOBJs(Project &project, SheetWindows &sheets, QWidget *owner)
    : QDialog(owner), m_project(project), m_tree(project)
{
    setObjectName(u"frmOBJs"_s);
    setWindowTitle(GetLangString(952));
    auto *const tabs = new TabPages;
    tabs->setObjectName(u"TabStrip1"_s);
    tabs->addTab(makeTree(sheets), GetLangString(2254));
    tabs->addTab(makeCounts(), GetLangString(2255));
    auto *const cmdEsc = new QPushButton(GetLangString(953));
    cmdEsc->setObjectName(u"cmdEsc"_s);
    cmdEsc->setAutoDefault(false);
    connect(cmdEsc, &QPushButton::clicked, this, &QDialog::reject);

    auto *const layout = new QVBoxLayout(this);
    layout->addWidget(tabs);
    layout->addWidget(cmdEsc, 0, Qt::AlignRight);
    resize(WithinScreen(*this, {900, 620}));
    LoadData();
}

void frmOBJs::done(int result)
{
    // While the window is there: what is typed may lead to a question.
    LwProp->finishEditing();
    m_gatewayRows->finishEditing();
    QDialog::done(result);
}

QWidget *frmOBJs::makeTree(SheetWindows &sheets)
{
    TW1 = new QTreeWidget;
    TW1->setObjectName(u"TW1"_s);
    TW1->setHeaderHidden(true);
    LwProp = new ObjectGrid(sheets);
    LwProp->setProject(&m_project);
    m_gatewayRows = new PropertyGrid;
    m_gatewayRows->setObjectName(u"gatewayRows"_s);
    m_rows = new QStackedWidget;
    m_rows->addWidget(LwProp);
    m_rows->addWidget(m_gatewayRows);

    connect(TW1, &QTreeWidget::currentItemChanged, this, &frmOBJs::showNode);
    connect(m_gatewayRows, &PropertyGrid::edited, this, &frmOBJs::editGateway);
    connect(m_gatewayRows, &PropertyGrid::refused, this, [] { tell(GetLangString(WrongEntry)); });
    // The objects may belong elsewhere now, or be called otherwise. Only this can wait.
    connect(LwProp, &ObjectGrid::applied, this, &frmOBJs::LoadData, Qt::QueuedConnection);
    connect(m_gatewayRows, &PropertyGrid::edited, this, &frmOBJs::LoadData, Qt::QueuedConnection);

    auto *const splitter = new QSplitter;
    splitter->setChildrenCollapsible(false);
    splitter->addWidget(TW1);
    splitter->addWidget(m_rows);
    splitter->setStretchFactor(1, 1);
    splitter->setSizes({390, 463});
    return splitter;
}

QWidget *frmOBJs::makeCounts()
{
    prpCounter = new QTreeWidget;
    prpCounter->setObjectName(u"prpCounter"_s);
    prpCounter->setColumnCount(2);
    prpCounter->setHeaderHidden(true);
    prpCounter->setRootIsDecorated(false);
    return prpCounter;
}

QTreeWidgetItem *frmOBJs::addNode(QTreeWidgetItem *parent, const QString &text, const QIcon &icon,
    const QString &key, QObject *object)
{
    auto *const node = new QTreeWidgetItem(parent, {text});
    node->setIcon(0, icon);
    node->setData(0, Key, key);
    node->setData(0, Object, QVariant::fromValue(object));
    node->setExpanded(!m_closed.contains(pathOf(node)));
    return node;
}

void frmOBJs::readClosed()
{
    m_closed.clear();
    for (QTreeWidgetItemIterator node(TW1, QTreeWidgetItemIterator::HasChildren); *node; ++node) {
        if (!(*node)->isExpanded())
            m_closed.insert(pathOf(*node));
    }
}

void frmOBJs::LoadData()
{
    const QTreeWidgetItem *const before = TW1->currentItem();
    const QString path = pathOf(before);
    const QVariant object = before ? before->data(0, Object) : QVariant();
    const int place = TW1->verticalScrollBar()->value();
    readClosed();
    m_tree = ObjectTree(m_project);
    // The rows beside it stay, and the installer's place in them.
    QSignalBlocker silence(TW1);
    fillTree();
    fillCounts();

    QTreeWidgetItem *same = nullptr;
    QTreeWidgetItem *moved = nullptr; // An object whose gateway was changed stands elsewhere now.
    for (QTreeWidgetItemIterator node(TW1); *node && !same; ++node) {
        if (pathOf(*node) == path)
            same = *node;
        else if (!moved && object.value<QObject *>() && (*node)->data(0, Object) == object)
            moved = *node;
    }
    QTreeWidgetItem *const selected = same ? same : moved ? moved : TW1->topLevelItem(0);
    TW1->setAutoScroll(false); // It would open what is closed.
    TW1->setCurrentItem(selected);
    TW1->setAutoScroll(true);
    TW1->doItemsLayout();
    TW1->verticalScrollBar()->setValue(place);
    if (!same)
        TW1->scrollToItem(selected);
    silence.unblock();
    showNode(selected);
}

void frmOBJs::fillTree()
{
    TW1->clear();
    const QIcon folder = style()->standardIcon(QStyle::SP_FileIcon);
    auto *const root = addNode(TW1->invisibleRootItem(), GetLangString(171),
        style()->standardIcon(QStyle::SP_DirHomeIcon), u"root"_s);
    for (const ObjectTree::Gateway &gateway : std::as_const(m_tree.gateways)) {
        const GatewayId &id = gateway.id;
        const QString place = id.AddressMode == 0 ? id.IP : QString::number(id.SystemAddress);
        auto *const server = addNode(
            root, GetLangString(180) + u' ' + place, toolIcon(u"btOrologio"_s), id.identity());
        for (const ObjectTree::Group &group : gateway.sheets) {
            const QString number = QString::number(group.sheet->number());
            auto *const sheet = addNode(server, group.sheet->Caption(), folder, number);
            for (const ObjectTree::Node &node : group.objects) {
                const DeviceObject &object = *node.object;
                const QString key = u"%1|%2"_s.arg(object.Name()).arg(object.Index);
                // Tells apart what has the same text here.
                const QString name =
                    u"%1 -%2- %3"_s.arg(node.text, QString::number(object.Index), object.toolTip());
                addNode(sheet, node.text, toolIcon(node.icon), key, node.object)
                    ->setToolTip(0, plainToolTip(name));
            }
        }
    }
}

void frmOBJs::fillCounts()
{
    prpCounter->clear();
    for (const ObjectTree::Count &count : std::as_const(m_tree.counts)) {
        auto *const row = new QTreeWidgetItem(prpCounter, {count.caption, count.text()});
        row->setIcon(0, toolIcon(count.icon));
    }
    prpCounter->resizeColumnToContents(0);
}

void frmOBJs::showNode(const QTreeWidgetItem *node)
{
    const QTreeWidgetItem *const root = TW1->topLevelItem(0);
    const bool isGateway = node && node->parent() == root;
    m_rows->setCurrentWidget(isGateway ? m_gatewayRows : LwProp);
    auto *const object = node ? node->data(0, Object).value<QObject *>() : nullptr;
    LwProp->setTargets(object ? Targets{object} : Targets());
    if (isGateway)
        showGateway(m_tree.gateways[root->indexOfChild(const_cast<QTreeWidgetItem *>(node))].id);
}

void frmOBJs::showGateway(const GatewayId &gateway)
{
    using enum PropertyModel::Editor;
    if (gateway.identity() != m_gateway.identity())
        m_gatewayRows->finishEditing();
    m_gateway = gateway;
    const PropertyModel::Row place = gateway.AddressMode == 0
        ? PropertyModel::Row{u"ServerIp"_s, GetLangString(186), Text, gateway.IP}
        : PropertyModel::Row{
            u"SystemAddress"_s, GetLangString(1934), Number, gateway.SystemAddress, {}, 1, 100000};
    m_gatewayRows->setRows({{GetLangString(520),
        {place,
            {u"PwdVelk"_s, GetLangString(187), Text, gateway.PwdVelk, {}, 0, 9, 1, u"0-9"_s, true,
                true}}}});
}

bool frmOBJs::mayTakePlace(const GatewayId &changed) const
{
    const bool isOthers = changed.place() != m_gateway.place()
        && std::ranges::any_of(m_tree.gateways,
            [&](const ObjectTree::Gateway &other) { return other.id.place() == changed.place(); });
    return !isOthers
        || ask(GetLangString(AlreadyThere) + u'\n' + GetLangString(Continue),
            MsgQuestion | MsgDefaultNo);
}

void frmOBJs::editGateway(const QString &key, const QVariant &value)
{
    GatewayId changed = m_gateway;
    if (key == "PwdVelk"_L1)
        changed.PwdVelk = value.toString();
    else if (changed.AddressMode == 0)
        changed.IP = typedAddress(value.toString());
    else
        changed.SystemAddress = value.toInt();
    const bool isValid = isValidPlace(changed);
    if (!isValid)
        tell(GetLangString(WrongEntry));
    if (!isValid || !mayTakePlace(changed))
        return CellDelegate::refuse();
    changeGateway(m_project, m_gateway, changed);
    // It is the same node for the installer: closed or chosen as before.
    const QTreeWidgetItem *const root = TW1->topLevelItem(0);
    for (int i = 0; i < root->childCount(); ++i) {
        if (root->child(i)->data(0, Key) == m_gateway.identity())
            root->child(i)->setData(0, Key, changed.identity());
    }
    m_gateway = changed;
}
