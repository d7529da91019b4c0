#include "app/start/frmFirstOpen.h"

#include "app/project/ProjectCommands.h"
#include "app/project/RecentFiles.h"
#include "common/Folders.h"
#include "common/Language.h"

#include <QDialogButtonBox>
#include <QListWidget>
#include <QRadioButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmFirstOpen::frmFirstOpen(QWidget *owner)
    : QDialog(owner), optNew(new QRadioButton(GetLangString(1215))),
      optOpen(new QRadioButton(GetLangString(1216))), lstPRJ(new QListWidget)
{
    setObjectName(u"frmFirstOpen"_s);
    setWindowTitle(GetLangString(1214));
    optNew->setObjectName(u"optAction0"_s);
    optOpen->setObjectName(u"optAction1"_s);
    lstPRJ->setObjectName(u"lstPRJ"_s);

    lstPRJ->addItem(GetLangString(1217));
    for (const QString &path : RecentFiles::LoadRecentFiles()) {
        auto *item = new QListWidgetItem(CompactPath(path, 39), lstPRJ);
        item->setData(Qt::UserRole, path);
        item->setToolTip(path);
    }
    lstPRJ->setCurrentRow(0);
    lstPRJ->setEnabled(false);
    lstPRJ->setStyleSheet(u"QListWidget::item { padding: 3px }"_s);
    lstPRJ->setMinimumWidth(fontMetrics().averageCharWidth() * 50);
    lstPRJ->setFixedHeight(
        lstPRJ->sizeHintForRow(0) * (RecentFiles::Most + 1) + 2 * lstPRJ->frameWidth());
    optNew->setChecked(true);

    auto *buttons = new QDialogButtonBox;
    buttons->addButton(GetLangString(929), QDialogButtonBox::AcceptRole);
    connect(buttons, &QDialogButtonBox::accepted, this, &frmFirstOpen::accept);
    connect(optOpen, &QRadioButton::toggled, lstPRJ, &QWidget::setEnabled);
    connect(lstPRJ, &QListWidget::itemDoubleClicked, this, &frmFirstOpen::accept);

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(optNew);
    layout->addWidget(optOpen);
    layout->addWidget(lstPRJ);
    layout->addWidget(buttons);
}

bool frmFirstOpen::isRecent() const
{
    return optOpen->isChecked() && lstPRJ->currentRow() > 0;
}

void frmFirstOpen::accept()
{
    QString path;
    if (optOpen->isChecked()) {
        path = lstPRJ->currentItem()->data(Qt::UserRole).toString();
        if (path.isEmpty())
            path = ProjectCommands::chooseFile();
        if (path.isEmpty() || !ProjectCommands::isThere(path))
            return;
    }
    m_path = path;
    QDialog::accept();
}
