#include "editor/MeterQuestion.h"

#include "common/Dialogs.h"
#include "common/Language.h"

#include <QMessageBox>
#include <QPushButton>

using namespace Qt::StringLiterals;

namespace {
constexpr int OthersDiffer = 2245; // A text for the user.
}

MeterChoice askAboutMeters()
{
    QMessageBox box(DialogOwner());
    box.setObjectName(u"frmSelectPulse"_s);
    box.setIcon(QMessageBox::Question);
    box.setWindowTitle(GetLangString(Attention));
    box.setTextFormat(Qt::PlainText);
    box.setText(GetLangString(OthersDiffer));
    QList<QAbstractButton *> buttons;
    for (int text = 2250; text <= 2253; ++text)
        buttons.append(box.addButton(GetLangString(text), QMessageBox::ActionRole));
    // One Enter too many replaces nobody's list.
    box.setDefaultButton(qobject_cast<QPushButton *>(buttons.last()));
    box.setEscapeButton(buttons.last());
    box.exec();
    const qsizetype choice = buttons.indexOf(box.clickedButton());
    return choice < 0 ? MeterChoice::Cancel : MeterChoice(choice);
}
