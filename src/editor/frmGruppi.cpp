#include "editor/frmGruppi.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "objects/BusAddress.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QSpinBox>

using namespace Qt::StringLiterals;

namespace {
constexpr int SameGroupTwice = 1851; // A text for the user.
}

frmGruppi::frmGruppi(const QString &groups, QWidget *owner) : QDialog(owner)
{
    setObjectName(u"frmGruppi"_s);
    setWindowTitle(GetLangString(1839));
    auto *const layout = new QGridLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    auto *const explanation = new QLabel(GetLangString(1850));
    explanation->setObjectName(u"Label2"_s);
    layout->addWidget(explanation, 0, 0, 1, 4);

    const QStringList chosen = groups.split(u'|', Qt::SkipEmptyParts);
    for (int i = 0; i < int(txtGruppo.size()); ++i) {
        auto *const number = txtGruppo[i] = new QSpinBox;
        number->setObjectName(u"txtGruppo%1"_s.arg(i));
        number->setRange(0, 999); // So that 300 becomes 255, and not 30.
        number->setCorrectionMode(QSpinBox::CorrectToNearestValue); // Emptied, it is none.
        connect(number, &QSpinBox::valueChanged, number,
            [number](int value) { number->setValue(std::min(value, 255)); });
        number->setValue(chosen.value(i).toInt());
        auto *const label = new QLabel(GetLangString(1840 + i));
        label->setBuddy(number);
        layout->addWidget(label, i % 5 + 1, i / 5 * 2);
        layout->addWidget(number, i % 5 + 1, i / 5 * 2 + 1);
    }
    layout->addWidget(new ConfirmButtons(*this, 1433, 1451), 6, 0, 1, 4);
    txtGruppo.front()->selectAll(); // What is typed at once takes the number's place.
}

/// Those chosen; 0 is none.
QStringList frmGruppi::numbers() const
{
    QStringList result;
    for (const QSpinBox *number : txtGruppo) {
        if (number->value() != 0)
            result.append(QString::number(number->value()));
    }
    return result;
}

QString frmGruppi::groups() const
{
    return CommaListToBar(numbers().join(u','));
}

void frmGruppi::accept()
{
    QStringList different = numbers();
    if (different.removeDuplicates() > 0)
        tell(GetLangString(SameGroupTwice));
    else
        QDialog::accept();
}

void frmGruppi::keyPressEvent(QKeyEvent *event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const auto current = std::find(txtGruppo.begin(), txtGruppo.end(), focusWidget());
    if (!isEnter || current == txtGruppo.end())
        return QDialog::keyPressEvent(event);
    QSpinBox *const next = current + 1 == txtGruppo.end() ? txtGruppo.front() : *(current + 1);
    next->setFocus();
    next->selectAll();
}
