#include "sheets/frmPrj.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/Program.h"
#include "objects/Limits.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"

#include <QApplication>
#include <QKeyEvent>
#include <QMenu>
#include <QSignalBlocker>
#include <QStyle>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmPrj::frmPrj(SheetWindows &sheets, QWidget *parent)
    : QWidget(parent), m_sheets(sheets), TWPrj(new QTreeWidget), mnuFogli(new QMenu(this))
{
    setObjectName(u"frmPrj"_s);
    TWPrj->setObjectName(u"TWPrj"_s);
    TWPrj->setHeaderHidden(true);
    TWPrj->setRootIsDecorated(false);
    TWPrj->setItemsExpandable(false);
    TWPrj->setEditTriggers(QTreeWidget::NoEditTriggers);
    TWPrj->setContextMenuPolicy(Qt::CustomContextMenu);
    TWPrj->installEventFilter(this);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(TWPrj);

    addCommand("mnuUP", 1223, u"Alt+Up"_s, &frmPrj::MoveSheetUp);
    addCommand("mnuDown", 1224, u"Alt+Down"_s, &frmPrj::MoveSheetDown);
    mnuFogli->addSeparator();
    addCommand("mnuAddF", 1225, Qt::Key_Insert, &frmPrj::AddSheet);
    addCommand("mnuDelF", 1226, Qt::Key_Delete, &frmPrj::DeleteSheet);
    addCommand("mnuRenameF", 1227, Qt::Key_F2, &frmPrj::StartSheetRename);

    const auto show = [this](const QTreeWidgetItem *node) { m_sheets.showSheet(sheetOf(node)); };
    connect(TWPrj, &QTreeWidget::itemClicked, this, show);
    connect(TWPrj, &QTreeWidget::itemActivated, this, show);
    connect(TWPrj, &QTreeWidget::itemChanged, this, &frmPrj::ApplySheetRename);
    connect(TWPrj, &QTreeWidget::customContextMenuRequested, this, &frmPrj::openMenu);
    connect(&sheets, &SheetWindows::sheetShown, this, &frmPrj::select);
}

void frmPrj::addCommand(
    const char *name, int text, const QKeySequence &shortcut, void (frmPrj::*run)())
{
    QAction *command = mnuFogli->addAction(GetLangString(text));
    command->setObjectName(name);
    command->setShortcut(shortcut);
    connect(command, &QAction::triggered, this, [=, this] {
        if (mayChange())
            (this->*run)();
    });
}

bool frmPrj::mayChange() const
{
    return Program::mode().isDesign() && !m_project->settings()->isReadOnly();
}

// While the tree has the focus, its keys come before those of the main menu.
bool frmPrj::eventFilter(QObject *watched, QEvent *event)
{
    const bool isKey =
        event->type() == QEvent::ShortcutOverride || event->type() == QEvent::KeyPress;
    // A name that is being typed passes on the keys that it doesn't need.
    if (!isKey || !TWPrj->hasFocus())
        return QWidget::eventFilter(watched, event);
    const QKeySequence pressed(static_cast<QKeyEvent *>(event)->keyCombination());
    for (QAction *command : mnuFogli->actions()) {
        if (command->shortcut() != pressed)
            continue;
        event->accept();
        if (event->type() == QEvent::KeyPress)
            command->trigger();
        return true;
    }
    return QWidget::eventFilter(watched, event);
}

void frmPrj::setProject(Project *project)
{
    if (m_project) {
        m_project->disconnect(this);
        m_project->settings()->disconnect(this);
    }
    m_project = project;
    const auto followSheets = [this] {
        fill();
        select(m_sheets.current());
    };
    connect(project, &Project::sheetAdded, this, followSheets);
    connect(project, &Project::sheetRemoved, this, followSheets);
    connect(project, &Project::sheetsMoved, this, followSheets);
    connect(project, &Project::sheetRenamed, this, &frmPrj::fill);
    connect(project->settings(), &ProjectSettings::edited, this, &frmPrj::fill);
    followSheets();
}

/// Brings the nodes in line with the project. They stay the same ones, since one of them may be
/// open for a new name.
void frmPrj::fill()
{
    const QSignalBlocker blocker(TWPrj);
    const QList<Sheet *> &sheets = m_project->sheets();
    if (!root())
        TWPrj->addTopLevelItem(new QTreeWidgetItem);
    while (root()->childCount() > sheets.size())
        delete root()->takeChild(root()->childCount() - 1);
    while (root()->childCount() < sheets.size())
        new QTreeWidgetItem(root());

    const auto show = [this](
                          QTreeWidgetItem *node, const QString &name, QStyle::StandardPixmap icon) {
        node->setText(0, name);
        node->setIcon(0, style()->standardIcon(icon));
        node->setFlags(node->flags() | Qt::ItemIsEditable);
    };
    show(root(), m_project->settings()->nomeprj, QStyle::SP_DirHomeIcon);
    for (int i = 0; i < sheets.size(); ++i)
        show(root()->child(i), sheets[i]->Caption(), QStyle::SP_FileIcon);
    TWPrj->expandAll();
}

Sheet *frmPrj::sheetOf(const QTreeWidgetItem *node) const
{
    return m_project->sheets().value(root()->indexOfChild(const_cast<QTreeWidgetItem *>(node)));
}

void frmPrj::select(const Sheet *sheet)
{
    if (root())
        TWPrj->setCurrentItem(root()->child(int(m_project->sheets().indexOf(sheet))));
}

void frmPrj::openMenu(const QPoint &place)
{
    const QTreeWidgetItem *node = TWPrj->itemAt(place);
    if (!node || !mayChange())
        return;
    const QStringList forAll{u"mnuAddF"_s, u"mnuRenameF"_s};
    for (QAction *command : mnuFogli->actions())
        command->setVisible(sheetOf(node) || forAll.contains(command->objectName()));
    mnuFogli->popup(TWPrj->viewport()->mapToGlobal(place));
}

void frmPrj::AddSheet()
{
    if (m_project->sheets().size() >= Limits::sheets()) {
        const QString limit = QString::number(Limits::sheets());
        tell(GetLangString(197).replace("%1"_L1, limit));
        return;
    }
    int number = 1;
    while (m_project->sheetNamed(GetLangString(196) + QString::number(number)))
        ++number;
    m_sheets.showSheet(m_project->addSheet(GetLangString(196) + QString::number(number)));
}

void frmPrj::DeleteSheet()
{
    Sheet *sheet = sheetOf(TWPrj->currentItem());
    if (!sheet)
        return;
    m_sheets.showSheet(sheet); // The question is about the current one.
    if (m_project->sheets().size() == 1)
        tell(GetLangString(194), MsgInformation);
    else if (ask(GetLangString(195)))
        m_project->removeSheet(sheet);
}

void frmPrj::StartSheetRename()
{
    if (QTreeWidgetItem *node = TWPrj->currentItem())
        TWPrj->editItem(node);
}

void frmPrj::ApplySheetRename(const QTreeWidgetItem *node)
{
    const QString name = node->text(0);
    Sheet *sheet = sheetOf(node);
    if (!sheet && !name.isEmpty())
        m_project->settings()->setProperty("nomeprj", name.left(20));
    else if (sheet && !name.isEmpty() && !(name[0] >= u'0' && name[0] <= u'9'))
        m_project->renameSheet(sheet, QString(name).replace(u'|', u' '));
    fill(); // The old name comes back where the new one was refused.
}

void frmPrj::moveSheet(int positions)
{
    Sheet *sheet = sheetOf(TWPrj->currentItem());
    if (!sheet)
        return;
    const qsizetype position = m_project->sheets().indexOf(sheet) + positions;
    if (position < 0 || position >= m_project->sheets().size())
        return QApplication::beep();
    m_project->moveSheet(sheet, int(position));
    select(sheet);
}
