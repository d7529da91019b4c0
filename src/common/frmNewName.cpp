#include "common/frmNewName.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"

#include <QLabel>
#include <QLineEdit>
#include <QRegularExpression>
#include <QVBoxLayout>
#include <QValidator>

using namespace Qt::StringLiterals;

namespace {
/// Drops what a file can't have in its name, also from a text that is pasted.
class FileNameFilter : public QValidator
{
public:
    using QValidator::QValidator;

    State validate(QString &name, int &cursor) const override
    {
        static const QRegularExpression forbidden(uR"(["*/:<>?\\|])"_s);
        cursor -= int(name.first(cursor).count(forbidden));
        name.remove(forbidden);
        return Acceptable;
    }
};
} // namespace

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
    if (question.kind == FileName)
        txtNewName->setValidator(new FileNameFilter(txtNewName));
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
