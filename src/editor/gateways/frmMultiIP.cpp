#include "editor/gateways/frmMultiIP.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/ToolIcon.h"
#include "editor/gateways/frmNewServer.h"
#include "objects/buttons/SendVelk.h"
#include "project/Project.h"
#include "project/RunDevices.h"
#include "toolkit/Members.h"
#include "toolkit/TakeOverTree.h"

#include <QGroupBox>
#include <QMenu>
#include <QShortcut>
#include <QStyle>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int AlreadyThere = 2549;
constexpr int OtherPassword = 2591;

class GatewayItem : public QTreeWidgetItem
{
public:
    GatewayItem(QTreeWidgetItem *root, const GatewayId &gateway) : QTreeWidgetItem(root)
    {
        setIcon(0, toolIcon(u"btOrologio"_s));
        setGateway(gateway);
    }

    const GatewayId &gateway() const { return m_gateway; }
    void setGateway(const GatewayId &gateway)
    {
        m_gateway = gateway;
        const QString address =
            gateway.AddressMode == 0 ? gateway.IP : QString::number(gateway.SystemAddress);
        const QString hidden(gateway.PwdVelk.size(), u'*');
        setText(0,
            GetLangString(180) + u' ' + address
                + (hidden.isEmpty() ? QString() : u" (%1)"_s.arg(hidden)));
    }

private:
    GatewayId m_gateway;
};

const GatewayId &gatewayOf(const QTreeWidgetItem *item)
{
    return static_cast<const GatewayItem *>(item)->gateway();
}

QTreeWidgetItem *addRoot(QTreeWidget &tree, int text, const QIcon &icon)
{
    tree.setHeaderHidden(true);
    auto *const root = new QTreeWidgetItem(&tree, {GetLangString(text)});
    root->setIcon(0, icon);
    root->setFlags(Qt::ItemIsEnabled);
    root->setExpanded(true);
    return root;
}

/// What an object is set to, whatever it uses it for.
std::optional<GatewayId> gatewayOf(const DeviceObject &device)
{
    const auto *const button = qobject_cast<const SendVelk *>(&device);
    if (button && !button->SingleIP)
        return {};
    return device.ownGateway();
}

QGroupBox *framed(QTreeWidget *tree, const QString &name, int text)
{
    auto *const frame = new QGroupBox(GetLangString(text));
    frame->setObjectName(name);
    auto *const layout = new QVBoxLayout(frame);
    layout->addWidget(tree);
    return frame;
}
} // namespace

frmMultiIP::frmMultiIP(const ServerDataList &targets, const Project &project, QWidget *owner)
    : QDialog(owner), TWPrj(new TakeOverTree), TWPrjImport(new TakeOverTree)
{
    setObjectName(u"frmMultiIP"_s);
    setWindowTitle(GetLangString(2546));
    TWPrj->setObjectName(u"TWPrj"_s);
    TWPrjImport->setObjectName(u"TWPrjImport"_s);
    fill(targets, project);

    auto *const lists = new QHBoxLayout;
    lists->addWidget(framed(TWPrj, u"Frame1"_s, 2548));
    lists->addWidget(framed(TWPrjImport, u"Frame2"_s, 2547));
    auto *const layout = new QVBoxLayout(this);
    layout->addLayout(lists);
    layout->addWidget(new ConfirmButtons(*this, 2348, 2349));
    resize(640, 400);

    TWPrj->setAcceptDrops(true);
    TWPrjImport->setDragEnabled(true);
    connect(TWPrj, &TakeOverTree::itemDropped, this, &frmMultiIP::takeOver);
    connect(TWPrjImport, &QTreeWidget::itemActivated, this, &frmMultiIP::takeOver);
    connect(TWPrj, &QTreeWidget::itemActivated, this, [this](QTreeWidgetItem *item) {
        if (item->parent())
            ask(item);
    });
    auto *const remove = new QShortcut(QKeySequence::Delete, TWPrj);
    remove->setContext(Qt::WidgetShortcut);
    connect(remove, &QShortcut::activated, this, &frmMultiIP::removeChosen);
    TWPrj->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(TWPrj, &QWidget::customContextMenuRequested, this, &frmMultiIP::showMenu);
}

void frmMultiIP::fill(const ServerDataList &targets, const Project &project)
{
    QTreeWidgetItem *const all =
        addRoot(*TWPrjImport, 171, style()->standardIcon(QStyle::SP_DirHomeIcon));
    QSet<QString> known;
    for (const DeviceObject *device : RunDevices(project).all()) {
        const auto gateway = gatewayOf(*device);
        if (!gateway || known.contains(gateway->identity()))
            continue;
        known.insert(gateway->identity());
        new GatewayItem(all, *gateway);
    }
    QTreeWidgetItem *const chosen = addRoot(*TWPrj, 1237, toolIcon(u"btCommandQBL"_s));
    for (const auto &target : targets) {
        const GatewayId gateway = target->gateway();
        // Those of a script are made from its text.
        if (target->FromScript == 0 && refusal(gateway, nullptr) != AlreadyThere)
            new GatewayItem(chosen, gateway);
    }
}

int frmMultiIP::refusal(const GatewayId &gateway, const QTreeWidgetItem *changed) const
{
    const QTreeWidgetItem *const root = TWPrj->topLevelItem(0);
    int result = 0;
    for (int i = 0; i < root->childCount(); ++i) {
        const GatewayId &other = gatewayOf(root->child(i));
        if (root->child(i) == changed || other.place() != gateway.place())
            continue;
        if (other.PwdVelk == gateway.PwdVelk)
            return AlreadyThere;
        result = OtherPassword;
    }
    return result;
}

void frmMultiIP::takeOver(QTreeWidgetItem *item)
{
    if (!item || !item->parent())
        return;
    const GatewayId gateway = gatewayOf(item);
    if (const int reason = refusal(gateway, nullptr))
        tell(GetLangString(reason));
    else
        TWPrj->setCurrentItem(new GatewayItem(TWPrj->topLevelItem(0), gateway));
}

void frmMultiIP::ask(QTreeWidgetItem *changed)
{
    frmNewServer dialog(
        changed ? gatewayOf(changed) : GatewayId(),
        [&](const GatewayId &gateway) { return refusal(gateway, changed); }, this);
    if (dialog.exec() != Accepted)
        return;
    if (changed)
        static_cast<GatewayItem *>(changed)->setGateway(dialog.gateway());
    else
        TWPrj->setCurrentItem(new GatewayItem(TWPrj->topLevelItem(0), dialog.gateway()));
}

void frmMultiIP::removeChosen()
{
    QTreeWidgetItem *const item = TWPrj->currentItem();
    if (item && item->parent())
        delete item;
}

void frmMultiIP::showMenu(const QPoint &place)
{
    QTreeWidgetItem *const item = TWPrj->itemAt(place);
    QMenu menu;
    if (item && item->parent()) {
        TWPrj->setCurrentItem(item);
        menu.addAction(GetLangString(2592), this, [this, item] { ask(item); });
    }
    menu.addAction(GetLangString(2550), this, [this] { ask(nullptr); });
    if (item && item->parent())
        menu.addAction(GetLangString(2551), this, &frmMultiIP::removeChosen);
    menu.exec(TWPrj->viewport()->mapToGlobal(place));
}

QStringList frmMultiIP::identities() const
{
    QStringList result;
    for (const auto &target : targets())
        result.append(target->gateway().identity());
    return result;
}

ServerDataList frmMultiIP::targets() const
{
    ServerDataList result;
    const QTreeWidgetItem *const root = TWPrj->topLevelItem(0);
    for (int i = 0; i < root->childCount(); ++i) {
        const GatewayId &gateway = gatewayOf(root->child(i));
        auto target = std::make_shared<cServerData>();
        target->AddressMode = gateway.AddressMode;
        target->RemoteIP = gateway.IP;
        target->setSystemAddress(QString::number(gateway.SystemAddress));
        target->RemotePWD = gateway.PwdVelk;
        result.append(target);
    }
    return result;
}

bool frmMultiIP::edit(const QList<SendVelk *> &buttons, const Project &project)
{
    const auto readScript = [](SendVelk &button) {
        if (button.CmdMultiIP() != 0)
            button.ValidateCMDMultiIP(button.VELKCMDdwn(), false);
    };
    readScript(*buttons.first());
    frmMultiIP dialog(buttons.first()->ServerDataGetAll(), project, DialogOwner());
    const QStringList shown = dialog.identities();
    if (dialog.exec() != Accepted)
        return false;
    const bool isChanged = dialog.identities() != shown;
    for (SendVelk *button : buttons) {
        if (!isChanged && !button->ServerDataGetAll().isEmpty())
            continue; // They were only looked at.
        button->ServerDataSetAll(dialog.targets());
        readScript(*button);
        if (button->ServerDataGetAll().isEmpty()) // It would send to nobody.
            LetProp(button, u"SingleIP", true);
    }
    return true;
}
