#include "app/toolbar/ToolbarControl.h"

#include "app/toolbar/CustomizeDialog.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/ToolIcon.h"

#include <QDockWidget>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLabel>
#include <QMainWindow>
#include <QMenu>
#include <QMenuBar>
#include <QPainter>
#include <QStatusBar>
#include <QStyle>
#include <QToolBar>
#include <QToolButton>
#include <QWindow>

using namespace Qt::StringLiterals;

namespace {
constexpr int SmallIcon = 24;
constexpr int LargeIcon = 32;

QJsonObject readObject(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()).object()
                                          : QJsonObject();
}

QString textOf(const QJsonObject &description, QLatin1StringView member)
{
    const QJsonValue text = description[member];
    return text.isDouble() ? GetLangString(text.toInt()) : text.toString();
}

/// Shortens a text that is too long in its middle, so that the name of a file can still be read.
class StatusLabel : public QLabel
{
public:
    using QLabel::QLabel;

protected:
    void paintEvent(QPaintEvent *) override
    {
        const QRect place = contentsRect();
        const QString shown = fontMetrics().elidedText(text(), Qt::ElideMiddle, place.width());
        QPainter painter(this);
        style()->drawItemText(
            &painter, place, int(alignment()), palette(), isEnabled(), shown, foregroundRole());
    }
};

/// A tool of the status bar is a label that shows the tool's caption.
void addStatusLabel(QStatusBar &bar, QAction &tool, int stretch)
{
    auto *label = new StatusLabel(&bar);
    label->setObjectName(tool.objectName());
    label->setContentsMargins(6, 0, 6, 0);
    bar.addWidget(label, stretch);
    const auto update = [label, &tool] {
        label->setText(tool.text());
        label->setVisible(tool.isVisible());
    };
    QObject::connect(&tool, &QAction::changed, label, update);
    update();
}
} // namespace

ToolbarControl::ToolbarControl(QMainWindow &window) : QObject(&window), window(window) { }

Tool ToolbarControl::Tools(const QString &key) const
{
    QList<QAction *> copies;
    for (const QString &name : order)
        copies += bands[name]->findChildren<QAction *>(key, Qt::FindDirectChildrenOnly);
    return copies;
}

QList<Band> ToolbarControl::allBands() const
{
    QList<Band> all;
    for (const QString &name : order)
        all.append(Bands(name));
    return all;
}

QList<QToolBar *> ToolbarControl::toolbars() const
{
    QList<QToolBar *> toolbars;
    for (const QString &name : order) {
        auto *bar = qobject_cast<QToolBar *>(bands[name]);
        if (bar && !bar->windowTitle().isEmpty())
            toolbars.append(bar);
    }
    return toolbars;
}

bool ToolbarControl::loadLayout(const QString &path)
{
    const QJsonArray descriptions = readObject(path)["bands"_L1].toArray();
    if (descriptions.isEmpty() || !bands.isEmpty())
        return false;
    // All bands come first: a tool may open a popup that stands further down.
    for (const QJsonValue &value : descriptions) {
        const QString name = value["band"_L1].toString();
        if (QWidget *band = createBand(value.toObject())) {
            band->setObjectName(name);
            bands.insert(name, band);
            order.append(name);
        }
    }
    for (const QJsonValue &value : descriptions) {
        if (QWidget *band = bands.value(value["band"_L1].toString())) {
            for (const QJsonValue &tool : value["tools"_L1].toArray())
                addTool(*band, tool.toObject());
            const int width = value["width"_L1].toInt();
            if (auto *pane = qobject_cast<QDockWidget *>(band); pane && width > 0)
                window.resizeDocks({pane}, {width}, Qt::Horizontal);
        }
    }
    return true;
}

QWidget *ToolbarControl::createBand(const QJsonObject &band)
{
    const QString kind = band["kind"_L1].toString();
    if (kind == "menubar"_L1)
        return window.menuBar();
    if (kind == "statusbar"_L1)
        return window.statusBar();
    if (kind == "popup"_L1)
        return new QMenu(&window);
    if (kind == "toolbar"_L1)
        return createToolbar(band);
    if (kind == "pane"_L1)
        return createPane(band);
    return nullptr;
}

QWidget *ToolbarControl::createToolbar(const QJsonObject &band)
{
    auto *bar = new QToolBar(textOf(band, "caption"_L1), &window);
    bar->setIconSize({SmallIcon, SmallIcon});
    if (band["newline"_L1].toBool())
        window.addToolBarBreak();
    window.addToolBar(bar);
    bar->setVisible(band["visible"_L1].toBool(true));
    return bar;
}

QWidget *ToolbarControl::createPane(const QJsonObject &band)
{
    auto *pane = new QDockWidget(textOf(band, "caption"_L1), &window);
    const QString side = band["side"_L1].toString();
    window.addDockWidget(side == "left"_L1 ? Qt::LeftDockWidgetArea
            : side == "bottom"_L1          ? Qt::BottomDockWidgetArea
                                           : Qt::RightDockWidgetArea,
        pane);
    pane->setVisible(band["visible"_L1].toBool(true));
    // The action follows the pane's own state. Being covered or minimised doesn't count.
    connect(pane->toggleViewAction(), &QAction::toggled, this,
        [this, pane](bool visible) { emit paneToggled(pane->objectName(), visible); });
    return pane;
}

Tool ToolbarControl::addTool(const QString &band, const QString &key)
{
    QWidget *widget = bands.value(band);
    return widget ? Tool({addTool(*widget, {{u"tool"_s, key}})}) : Tool();
}

QAction *ToolbarControl::addTool(QWidget &band, const QJsonObject &description)
{
    auto *tool = new QAction(&band);
    tool->setSeparator(description.isEmpty());
    band.addAction(tool);
    if (tool->isSeparator())
        return tool;
    const QString key = description["tool"_L1].toString();
    tool->setObjectName(key);
    tool->setText(textOf(description, "caption"_L1));
    tool->setToolTip(textOf(description, "tip"_L1));
    tool->setIcon(toolIcon(description["icon"_L1].toString(key)));
    tool->setShortcut(QKeySequence(description["shortcut"_L1].toString()));
    tool->setVisible(description["visible"_L1].toBool(true));
    if (auto *bar = qobject_cast<QStatusBar *>(&band))
        addStatusLabel(*bar, *tool, description["stretch"_L1].toInt());
    addPopup(band, *tool, description["popup"_L1].toString());
    connect(tool, &QAction::triggered, this, [this, tool] { click(*tool); });
    return tool;
}

void ToolbarControl::addPopup(QWidget &band, QAction &tool, const QString &popup)
{
    auto *menu = qobject_cast<QMenu *>(bands.value(popup));
    if (!menu)
        return;
    tool.setMenu(menu);
    if (auto *bar = qobject_cast<QToolBar *>(&band)) {
        if (auto *button = qobject_cast<QToolButton *>(bar->widgetForAction(&tool))) {
            button->setPopupMode(QToolButton::MenuButtonPopup);
            // Qt 6.4 doesn't tell it that the mouse has left it meanwhile.
            QObject::connect(menu, &QMenu::aboutToHide, button, [button] {
                button->setAttribute(Qt::WA_UnderMouse, false);
                button->update();
            });
        }
    }
}

void ToolbarControl::click(QAction &tool)
{
    // Qt has released a pressed tool by itself; whether it stays so is for the command to say.
    if (tool.isCheckable())
        tool.setChecked(!tool.isChecked());
    emit ToolClick(Tool({&tool}));
}

void ToolbarControl::setOnToolbar(QToolBar &bar, QAction &tool, bool on)
{
    bar.removeAction(&tool);
    if (!on)
        return;
    // Back in front of the nearest later tool that is still on the bar.
    const auto tools = bar.findChildren<QAction *>(Qt::FindDirectChildrenOnly);
    const auto next = std::find_if(tools.begin() + tools.indexOf(&tool) + 1, tools.end(),
        [&bar](QAction *later) { return bar.actions().contains(later); });
    bar.insertAction(next == tools.end() ? nullptr : *next, &tool);
    addPopup(bar, tool, tool.menu() ? tool.menu()->objectName() : QString());
}

void ToolbarControl::resetBand(const QString &name)
{
    auto *bar = qobject_cast<QToolBar *>(bands.value(name));
    if (!bar)
        return;
    for (QAction *tool : bar->findChildren<QAction *>(Qt::FindDirectChildrenOnly)) {
        if (!tool->objectName().isEmpty() && !bar->actions().contains(tool))
            setOnToolbar(*bar, *tool, true);
    }
    const QList<QToolBar *> all = toolbars();
    if (QToolBar *next = all.value(all.indexOf(bar) + 1))
        window.insertToolBar(next, bar);
    else
        window.addToolBar(bar);
    bar->show();
}

void ToolbarControl::showFloating()
{
    for (QWidget *band : std::exchange(floating, {})) {
        band->windowHandle()->setTransientParent(window.windowHandle());
        QMetaObject::invokeMethod(band, &QWidget::show, Qt::QueuedConnection);
    }
}

bool ToolbarControl::loadUserLayout(const QString &path)
{
    const QJsonObject changes = readObject(path);
    if (changes.isEmpty())
        return false;
    const QJsonObject removed = changes["removed"_L1].toObject();
    for (QToolBar *bar : toolbars()) {
        for (const QJsonValue &key : removed[bar->objectName()].toArray()) {
            if (auto *tool = bar->findChild<QAction *>(key.toString(), Qt::FindDirectChildrenOnly))
                setOnToolbar(*bar, *tool, false);
        }
    }
    setLargeIcons(changes["largeIcons"_L1].toBool());
    const auto places = QByteArray::fromBase64(changes["places"_L1].toString().toLatin1());
    // Qt 6.4 trusts what it reads here: damaged places would end the program at every start.
    return changes["check"_L1].toInt(-1) == qChecksum(places) && restorePlaces(places);
}

bool ToolbarControl::restorePlaces(const QByteArray &places)
{
    // Qt 6.4 shows at once what floats.
    for (QWidget *band : std::as_const(bands))
        band->setAttribute(Qt::WA_DontShowOnScreen);
    const bool areRestored = window.restoreState(places);
    for (QWidget *band : std::as_const(bands)) {
        if (band->isWindow() && !band->isHidden()) {
            band->hide();
            floating.append(band);
        }
        band->setAttribute(Qt::WA_DontShowOnScreen, false);
    }
    return areRestored;
}

bool ToolbarControl::saveUserLayout(const QString &path) const
{
    QJsonObject removed;
    for (const QToolBar *bar : toolbars()) {
        QJsonArray keys;
        for (QAction *tool : bar->findChildren<QAction *>(Qt::FindDirectChildrenOnly)) {
            if (!tool->objectName().isEmpty() && !bar->actions().contains(tool))
                keys.append(tool->objectName());
        }
        if (!keys.isEmpty())
            removed.insert(bar->objectName(), keys);
    }
    const QByteArray places = window.saveState();
    const QJsonObject changes{{u"places"_s, QString::fromLatin1(places.toBase64())},
        {u"check"_s, qChecksum(places)}, {u"removed"_s, removed},
        {u"largeIcons"_s, hasLargeIcons()}};
    return ReplaceFile(path, QJsonDocument(changes).toJson());
}

bool ToolbarControl::hasLargeIcons() const
{
    return !toolbars().isEmpty() && toolbars().first()->iconSize().width() == LargeIcon;
}

void ToolbarControl::setLargeIcons(bool large)
{
    const int size = large ? LargeIcon : SmallIcon;
    for (QToolBar *bar : toolbars())
        bar->setIconSize({size, size});
}

void ToolbarControl::Customize()
{
    CustomizeDialog(*this, &window).exec();
}
