#include "app/run/frmStatus.h"

#include "app/project/frmPWD.h"
#include "app/run/RequestCycle.h"
#include "app/run/StatusRequests.h"
#include "common/Language.h"
#include "common/WindowPos.h"
#include "connection/ClassQBL.h"
#include "connection/DriverHost.h"
#include "connection/WebServer.h"
#include "toolkit/ListRoom.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QLabel>
#include <QPainter>
#include <QPushButton>
#include <QShortcut>
#include <QSignalBlocker>
#include <QStyleOptionButton>
#include <QTreeWidget>

using namespace Qt::StringLiterals;

namespace {
enum Column { Plant, Step, Progress, Tick };
enum Role {
    Key = Qt::UserRole, ///< Of the gateway's record.
    IsChosen,           ///< The operator has changed the tick.
    State,
};
enum GatewayState { Disabled, Missing, Updating, Updated };

constexpr int TextDisabled = 1975;
constexpr int TextConnecting = 1858;
constexpr int TextUpdated = 1857;

const QColor red(255, 0, 0);
const QColor green(0, 140, 0);

GatewayState stateOf(const WebServer &gateway, UpdateProgress::Phase phase)
{
    if (!gateway.IsOnLine)
        return gateway.Disattivo ? Disabled : Missing;
    if (phase == UpdateProgress::Updated)
        return Updated;
    return phase == UpdateProgress::Asking ? Updating : Missing;
}

QString fraction(int done, int all)
{
    return u"%1/%2"_s.arg(done).arg(all);
}

QString nameOf(const WebServer &gateway)
{
    QString name = GetLangString(1852);
    if (!gateway.Etichetta.isEmpty() && gateway.Etichetta != gateway.IP)
        name += u' ' + gateway.Etichetta;
    return gateway.AddressMode != 0
        ? u"%1 %2:%3"_s.arg(name, GetLangString(1936)).arg(gateway.SystemAddress)
        : name + " IP:"_L1 + gateway.IP;
}

/// Of a column that may show any of these, in its boldest look.
int widthOf(const QStringList &texts, QFont font)
{
    font.setBold(true);
    font.setItalic(true);
    const QFontMetrics metrics(font);
    int width = 0;
    for (const QString &text : texts)
        width = std::max(width, metrics.horizontalAdvance(text));
    return width + 3 * metrics.averageCharWidth();
}

/// The tick over all ticks, as the style draws it.
QIcon tickIcon(const QWidget &widget, Qt::CheckState state)
{
    QStyleOptionButton option;
    option.initFrom(&widget);
    const int size = widget.style()->pixelMetric(QStyle::PM_IndicatorWidth, &option, &widget);
    option.rect = QRect(0, 0, size, size);
    option.state.setFlag(QStyle::State_On, state == Qt::Checked);
    option.state.setFlag(QStyle::State_Off, state == Qt::Unchecked);
    option.state.setFlag(QStyle::State_NoChange, state == Qt::PartiallyChecked);
    QPixmap picture(QSize(size, size) * widget.devicePixelRatio());
    picture.setDevicePixelRatio(widget.devicePixelRatio());
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    widget.style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &option, &painter, &widget);
    return picture;
}
} // namespace

frmStatus::frmStatus(RequestCycle &cycle, QWidget *mainWindow)
    : QDialog(mainWindow, Qt::Tool), m_cycle(cycle), flex(new QTreeWidget), lblServerKO(new QLabel),
      lblServerWait(new QLabel), lblServerOK(new QLabel)
{
    setObjectName(u"frmStatus"_s);
    setWindowTitle(GetLangString(1856));
    setAttribute(Qt::WA_DeleteOnClose);
    makeTable();

    auto *const counts = new QVBoxLayout;
    for (QLabel *count : {lblServerKO, lblServerWait, lblServerOK})
        counts->addWidget(count);
    auto *const panel = new QHBoxLayout;
    panel->addLayout(counts, 1);
    auto *const layout = new QVBoxLayout(this);
    layout->addWidget(flex);
    layout->addLayout(panel);
    addButtons(*panel);

    refresh();
    setWidths();
    // At first where it hides the least of the sheet, its frame included.
    QRect place = rect();
    place.moveBottomRight(mainWindow->geometry().bottomRight() - QPoint(20, 50));
    move(ReadWindowPos(place, u"frmStatus"_s));
    connect(&m_timer, &Timer::timeout, this, &frmStatus::refresh);
    m_timer.start(500);
}

frmStatus::~frmStatus()
{
    hide(); // Qt's own end would not keep its place.
}

void frmStatus::setVisible(bool visible)
{
    if (!visible && isVisible())
        SaveWindowPos(pos(), u"frmStatus"_s);
    QDialog::setVisible(visible);
}

void frmStatus::makeTable()
{
    flex->setObjectName(u"flex"_s);
    flex->setHeaderLabels({GetLangString(1853), GetLangString(1854), GetLangString(1855), {}});
    flex->setRootIsDecorated(false);
    giveRoom(*flex);
    flex->header()->setSectionsClickable(true);
    connect(flex->header(), &QHeaderView::sectionClicked, this, &frmStatus::tickAll);
    // The list itself ticks with it only where the keyboard is at the tick.
    auto *const space = new QShortcut(Qt::Key_Space, flex);
    space->setContext(Qt::WidgetShortcut);
    space->setAutoRepeat(false);
    connect(space, &QShortcut::activated, this, [this] {
        if (QTreeWidgetItem *row = flex->currentItem()) {
            const bool isTicked = row->checkState(Tick) == Qt::Checked;
            row->setCheckState(Tick, isTicked ? Qt::Unchecked : Qt::Checked);
        }
    });
    connect(flex, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem *row, int column) {
        if (column != Tick)
            return;
        row->setData(Tick, IsChosen, true);
        showTicked();
    });
}

/// What stands there changes all the time, the widths don't.
void frmStatus::setWidths()
{
    flex->header()->setStretchLastSection(false);
    flex->header()->setSectionResizeMode(Step, QHeaderView::Stretch); // Else the names go first.
    QStringList steps{flex->headerItem()->text(Step)};
    for (int system = int(BusSystem::SS); system <= int(BusSystem::PP); ++system)
        steps.append(fraction(8, 8) + u' ' + NameOfSystem(BusSystem(system)));
    QStringList states{flex->headerItem()->text(Progress), fraction(999, 999)};
    for (const int text : {TextDisabled, TextConnecting, TextUpdated, frmPWD::WrongPassword})
        states.append(GetLangString(text));
    QStringList plants{flex->headerItem()->text(Plant)};
    for (const auto &gateway : m_connector->WebServers())
        plants.append(nameOf(*gateway));
    int width = 80; // For the ticks and a scroll bar.
    for (const auto &[column, texts] :
        {std::pair(Plant, plants), std::pair(Step, steps), std::pair(Progress, states)}) {
        const int wide = std::min(widthOf(texts, font()), 60 * fontMetrics().averageCharWidth());
        flex->header()->resizeSection(column, wide);
        width += wide;
        if (column != Plant)
            flex->headerItem()->setTextAlignment(column, Qt::AlignCenter);
    }
    flex->header()->setMinimumSectionSize(1);
    flex->header()->resizeSection(Tick, 30);
    resize(WithinScreen(*this, {std::max(640, width), sizeHint().height()}));
}

void frmStatus::addButtons(QBoxLayout &layout)
{
    const auto add = [&](const QString &name, int text, auto action) {
        auto *const button = new QPushButton(GetLangString(text));
        button->setObjectName(name);
        connect(button, &QPushButton::clicked, this, action);
        layout.addWidget(button, 0, Qt::AlignBottom);
        return button;
    };
    const auto applyAndClose = [this] {
        apply();
        accept();
    };
    add(u"cmdOk"_s, 2243, applyAndClose)->setDefault(true);
    add(u"cmdCancel"_s, 2244, &QDialog::reject);
    add(u"cmdApply"_s, 2242, &frmStatus::apply);
}

void frmStatus::refresh()
{
    const QSignalBlocker blocker(flex);
    const auto gateways = m_connector->WebServers();
    int counts[4] = {};
    for (int i = 0; i < gateways.size(); ++i) {
        QTreeWidgetItem *row = flex->topLevelItem(i);
        if (!row) {
            row = new QTreeWidgetItem(flex, {nameOf(*gateways[i])});
            row->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable);
            row->setData(Tick, Key, gateways[i]->Key);
            row->setSizeHint(Plant, QSize(0, fontMetrics().height() + 8));
            row->setCheckState(Tick, Qt::Checked);
        }
        showGateway(*row, *gateways[i]);
        ++counts[stateOf(*gateways[i], m_cycle.progress(*gateways[i]).phase)];
    }
    const auto show = [&](QLabel &label, int text, GatewayState state) {
        label.setText(GetLangString(text)
                          .replace("%1"_L1, QString::number(counts[state]))
                          .replace("%2"_L1, QString::number(gateways.size())));
    };
    show(*lblServerKO, 1884, Missing);
    show(*lblServerWait, 1885, Updating);
    show(*lblServerOK, 1886, Updated);
    showTicked();
}

void frmStatus::showGateway(QTreeWidgetItem &row, const WebServer &gateway)
{
    const UpdateProgress progress = m_cycle.progress(gateway);
    const GatewayState state = stateOf(gateway, progress.phase);
    const bool isUpdating = state == Updating;
    row.setText(Step,
        isUpdating ? fraction(progress.system, progress.systems) + u' ' + progress.systemName
                   : u"-"_s);
    const bool isRefused = state == Missing && m_connector->host().isPasswordRefused(gateway);
    const int texts[] = {
        TextDisabled, isRefused ? frmPWD::WrongPassword : TextConnecting, 0, TextUpdated};
    row.setText(Progress,
        isUpdating ? fraction(progress.answered, progress.objects) : GetLangString(texts[state]));
    row.setForeground(Progress,
        state == Updated ? QBrush(green)
            : isUpdating ? palette().windowText()
                         : QBrush(red));
    QFont font = flex->font();
    font.setBold(true);
    font.setItalic(state == Missing);
    row.setFont(Progress, font);
    for (const int column : {Step, Progress})
        row.setTextAlignment(column, Qt::AlignCenter);
    if (!row.data(Tick, IsChosen).toBool())
        row.setCheckState(Tick, gateway.Disattivo ? Qt::Unchecked : Qt::Checked);
}

Qt::CheckState frmStatus::ticked() const
{
    int count = 0;
    for (int i = 0; i < flex->topLevelItemCount(); ++i)
        count += flex->topLevelItem(i)->checkState(Tick) == Qt::Checked;
    if (count > 0)
        return count == flex->topLevelItemCount() ? Qt::Checked : Qt::PartiallyChecked;
    return flex->topLevelItemCount() > 0 ? Qt::Unchecked : Qt::PartiallyChecked;
}

void frmStatus::showTicked()
{
    QTreeWidgetItem &header = *flex->headerItem();
    const QVariant state = int(ticked());
    if (header.data(Tick, State) == state)
        return; // Each new icon would stay in the cache of pictures for hours.
    header.setData(Tick, State, state);
    header.setIcon(Tick, tickIcon(*flex, Qt::CheckState(state.toInt())));
}

void frmStatus::tickAll()
{
    const Qt::CheckState before = ticked();
    const auto rows = flex->findItems(u"*"_s, Qt::MatchWildcard);
    if (before == Qt::PartiallyChecked) {
        m_mixed.clear();
        for (const QTreeWidgetItem *row : rows) {
            if (row->checkState(Tick) == Qt::Checked)
                m_mixed.append(row->data(Tick, Key).toString());
        }
    }
    for (QTreeWidgetItem *row : rows) {
        const bool wasTicked =
            m_mixed.isEmpty() || m_mixed.contains(row->data(Tick, Key).toString());
        const bool isTicked =
            before == Qt::PartiallyChecked || (before == Qt::Unchecked && wasTicked);
        row->setCheckState(Tick, isTicked ? Qt::Checked : Qt::Unchecked);
    }
}

void frmStatus::apply()
{
    for (const auto &gateway : m_connector->WebServers()) {
        for (int i = 0; i < flex->topLevelItemCount(); ++i) {
            const QTreeWidgetItem &row = *flex->topLevelItem(i);
            if (row.data(Tick, Key) != gateway->Key)
                continue;
            const bool isOn = row.checkState(Tick) == Qt::Checked;
            if (isOn == gateway->Disattivo)
                isOn ? m_cycle.switchOn(*gateway) : m_cycle.switchOff(*gateway);
        }
    }
    const QSignalBlocker blocker(flex);
    for (int i = 0; i < flex->topLevelItemCount(); ++i)
        flex->topLevelItem(i)->setData(Tick, IsChosen, false);
    refresh();
}
