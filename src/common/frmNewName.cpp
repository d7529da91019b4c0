#include "common/frmNewName.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "toolkit/CharacterFilter.h"

#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmNewName::frmNewName(const Question &question, QWidget *owner)
    : QDialog(owner), txtNewName(new QLineEdit(question.present))
{
    setObjectName(u"frmNewName"_s);
    setWindowTitle(question.caption);
    txtNewName->setObjectName(u"txtNewName"_s);
    // A longer name that is there already stays whole.
    txtNewName->setMaxLength(std::max(question.maxLength, int(question.present.size())));
    txtNewName->setMinimumWidth(fontMetrics().averageCharWidth() * 50); // The title needs it.
    txtNewName->selectAll();
    txtNewName->setValidator(new CharacterFilter(
        txtNewName, {}, question.kind == FileName ? uR"(["*/:<>?\\|\p{Cc}])"_s : u"\\p{Cc}"_s));
    auto *const lblLabel = new QLabel(question.prompt);
    lblLabel->setObjectName(u"lblLabel"_s);
    lblLabel->setBuddy(txtNewName);

    auto *const layout = new QVBoxLayout(this);
    layout->addWidget(lblLabel);
    layout->addWidget(txtNewName);
    layout->addWidget(new ConfirmButtons(*this, 946, 945));
}

std::optional<QString> frmNewName::ask(const Question &question)
{
    if (DialogAnswers::name)
        return DialogAnswers::name(question.present);
    frmNewName dialog(question, DialogOwner());
    return ExecAbove(dialog) == Accepted ? std::optional(dialog.txtNewName->text()) : std::nullopt;
}
