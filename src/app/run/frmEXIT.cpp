#include "app/run/frmEXIT.h"

#include "common/Language.h"
#include "common/ToolIcon.h"

#include <QDialogButtonBox>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmEXIT::frmEXIT(const QString &text, bool canCancel, QWidget *owner)
    : QDialog(owner), m_canCancel(canCancel)
{
    setObjectName(u"frmEXIT"_s);
    setWindowTitle(GetLangString(938));
    auto *Image2 = new QLabel;
    Image2->setPixmap(toolIcon(u"messageQuestion"_s).pixmap(40));
    auto *lblDesc = new QLabel(text);
    lblDesc->setWordWrap(true);
    lblDesc->setMinimumWidth(fontMetrics().averageCharWidth() * 50);

    auto *buttons = new QDialogButtonBox;
    const auto add = [&](const QString &name, int text, QDialogButtonBox::ButtonRole role,
                         Answer answer) {
        QPushButton *button = buttons->addButton(GetLangString(text), role);
        button->setObjectName(name);
        connect(button, &QPushButton::clicked, this, [this, answer] { done(answer); });
        return button;
    };
    QPushButton *const cmdOK = add(u"cmdOK"_s, 936, QDialogButtonBox::AcceptRole, Pause);
    add(u"cmdDesign"_s, 935, QDialogButtonBox::ActionRole, Design);
    add(u"cmdCancel"_s, 937, QDialogButtonBox::RejectRole, Cancel)->setEnabled(canCancel);

    auto *question = new QHBoxLayout;
    question->addWidget(Image2, 0, Qt::AlignTop);
    question->addWidget(lblDesc, 1);
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(question);
    layout->addWidget(buttons);
    cmdOK->setFocus(); // Enter presses it, also where the desktop has another button first.
}

frmEXIT::Answer frmEXIT::ask(const QString &text, bool canCancel, QWidget *owner)
{
    return Answer(frmEXIT(text, canCancel, owner).exec());
}

void frmEXIT::reject()
{
    if (m_canCancel)
        QDialog::reject();
}
