#include "app/project/frmPWD.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/RunningProgram.h"
#include "toolkit/CharacterFilter.h"

#include <QApplication>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmPWD::frmPWD(QWidget *owner) : QDialog(owner), txtPWD(new QLineEdit)
{
    setObjectName(u"frmPWD"_s);
    setWindowTitle(GetLangString(971));
    txtPWD->setObjectName(u"txtPWD"_s);
    txtPWD->setMaxLength(8);
    txtPWD->setEchoMode(QLineEdit::Password);
    txtPWD->setValidator(new CharacterFilter(txtPWD));
    txtPWD->setStyleSheet(u"lineedit-password-character: %1"_s.arg(int('X')));

    auto *entry = new QHBoxLayout;
    entry->addWidget(txtPWD);
    const QString keyboard = FindFile(QApplication::applicationDirPath(), u"keyboard.exe"_s);
    if (!keyboard.isEmpty()) {
        auto *button = new QPushButton(QIcon::fromTheme(u"input-keyboard"_s), u"…"_s);
        button->setObjectName(u"MyButton1"_s);
        button->setToolTip(GetLangString(353));
        button->setAccessibleName(button->toolTip());
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, [this, keyboard] {
            StartCommand(keyboard, {});
            txtPWD->setFocus(); // For what is typed there.
        });
        entry->addWidget(button);
    }

    auto *layout = new QVBoxLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(new QLabel(GetLangString(972)));
    layout->addLayout(entry);
    layout->addWidget(new ConfirmButtons(*this, 973, 974));
}

std::optional<QString> frmPWD::ask(bool again)
{
    if (again)
        tell(GetLangString(WrongPassword));
    frmPWD prompt(DialogOwner());
    QApplication::setOverrideCursor(Qt::ArrowCursor);
    const bool isTyped = prompt.exec() == Accepted;
    QApplication::restoreOverrideCursor();
    return isTyped ? std::optional(prompt.txtPWD->text()) : std::nullopt;
}
