#include "events/frmChangeStato.h"

#include "common/Dialogs.h"
#include "common/Formats.h"
#include "common/WindowPos.h"
#include "events/EventLists.h"
#include "events/EventTexts.h"
#include "toolkit/TextField.h"

#include <QApplication>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QSqlRecord>
#include <QToolButton>

using namespace Qt::StringLiterals;

namespace {

constexpr int OnlyAfterReset = 2012; // A text for the user.
constexpr int LongestNote = 800;

struct Value
{
    int text;
    const char *name;
    const char *field;
};
constexpr Value values[] = {
    {118, "lblPrj", "DESCRI_PROGETTO"},
    {119, "lblInter", "DESCRI_INTERFACCIA"},
    {120, "lblID", "ADDR_INTERFACCIA"},
    {121, "lblEvento", "DESCRI_EVENTO"},
    {198, "lblProvenienza", "DESCRI_PROVENIENZA"},
    {122, "lblTipologia", "PROVENIENZA_EVENTO"},
    {123, "lblDataReset", "DATA_FINE_EVENTO"},
};

/// A state of the treatment: what it is called, when it began, what explains it.
struct Lamp
{
    int text;
    const char *field;
    int help;
};
constexpr Lamp lamps[] = {
    {187, "DATA_INIZIO_EVENTO", 134}, {188, "DATA_INCARICO", 135}, {189, "DATA_CHIUSURA", 136}};

QString shown(const QVariant &value)
{
    const QDateTime time = value.toDateTime();
    return time.isValid() ? screenMoment(time) : value.toString();
}

QLabel *plainLabel(const QString &text)
{
    auto *label = new QLabel(text);
    label->setTextFormat(Qt::PlainText);
    label->setWordWrap(true);
    return label;
}

QWidget *makeHelp()
{
    auto *help = new QGroupBox(EventText(132));
    help->setObjectName(u"frmHelp"_s);
    auto *layout = new QFormLayout(help);
    layout->addRow(plainLabel(EventText(133)));
    for (const Lamp &lamp : lamps) {
        auto *picture = new QLabel;
        picture->setPixmap(EventIcon::of(lamp.text).picture().pixmap(20));
        layout->addRow(picture, plainLabel(EventText(lamp.help)));
    }
    layout->addRow(plainLabel(EventText(137)));
    help->hide();
    return help;
}

QLayout *makeFacts(const QSqlRecord &alarm)
{
    auto *form = new QFormLayout;
    for (const Value &value : values) {
        QLabel *label = plainLabel(shown(alarm.value(QString(value.field))));
        label->setObjectName(value.name);
        label->setTextInteractionFlags(Qt::TextSelectableByMouse);
        label->setAlignment(Qt::AlignLeft | Qt::AlignAbsolute); // Beside its caption.
        form->addRow(EventText(value.text), label);
    }
    return form;
}

} // namespace

frmChangeStato::frmChangeStato(EventDatabase &database, qint64 treatment, QWidget *owner)
    : QDialog(owner), m_database(database), m_treatment(treatment), lblStato(plainLabel({})),
      txtNota(new TextField), btnChangeStato(new QPushButton(EventText(126))),
      cmdOK(new QPushButton(EventText(127)))
{
    setObjectName(u"frmChangeStato"_s);
    QSqlQuery query = m_database.run(u"SELECT * FROM TRATTAMENTO_EVENTI T JOIN LISTA_EVENTI L "
                                     "USING (ID_LISTA_EVENTI) WHERE T.rowid=?"_s,
        {treatment});
    const QSqlRecord alarm = query.next() ? query.record() : QSqlRecord();
    m_stored = alarm.value(u"ID_STATO_TRATTAMENTO"_s).toInt();
    txtNota->setObjectName(u"txtNota"_s);
    txtNota->setTabChangesFocus(true);
    txtNota->setMinimumSize(fontMetrics().averageCharWidth() * 75, fontMetrics().lineSpacing() * 5);
    txtNota->setPlainText(alarm.value(u"NOTA"_s).toString());
    txtNota->moveCursor(QTextCursor::End);

    QWidget *help = makeHelp();
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(makeHead(*help));
    layout->addLayout(makeFacts(alarm));
    layout->addSpacing(8);
    layout->addLayout(makeSteps(alarm));
    auto *const notes = new QLabel(EventText(124));
    notes->setBuddy(txtNota);
    layout->addWidget(notes);
    layout->addWidget(txtNota);
    layout->addLayout(makeButtons());
    cmdOK->setDefault(true); // Before it is in the dialog, that lasts until another has the focus.
    layout->addWidget(help);
    showState(m_stored);
    connect(txtNota, &QPlainTextEdit::textChanged, this, &frmChangeStato::limitNote);
    txtNota->setFocus();
}

QLayout *frmChangeStato::makeHead(QWidget &help)
{
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.2);
    large.setBold(true);
    lblStato->setFont(large);

    auto *imgInfo = new QToolButton;
    imgInfo->setObjectName(u"imgInfo"_s);
    imgInfo->setIcon(EventIcon::of(190).picture());
    imgInfo->setToolTip(EventText(132));
    imgInfo->setAccessibleName(imgInfo->toolTip());
    imgInfo->setCheckable(true);
    connect(imgInfo, &QToolButton::toggled, this, [this, &help](bool isWanted) {
        help.setVisible(isWanted);
        resize(width(), std::max(height(), layout()->totalMinimumHeightForWidth(width())));
        move(OntoScreen(frameGeometry()).topLeft());
    });
    auto *head = new QHBoxLayout;
    head->addWidget(lblStato, 1);
    head->addWidget(imgInfo);
    return head;
}

QLayout *frmChangeStato::makeSteps(const QSqlRecord &alarm)
{
    auto *steps = new QGridLayout;
    const auto addBelow = [steps](int row, int column, const QString &text) {
        QLabel *label = plainLabel(text);
        label->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
        steps->addWidget(label, row, column);
    };
    for (int i = 0; i < 3; ++i) {
        steps->setColumnStretch(2 * i, 1);
        btStato[i] = new QLabel;
        btStato[i]->setObjectName(u"btStato%1"_s.arg(i));
        btStato[i]->setToolTip(EventText(lamps[i].text));
        steps->addWidget(btStato[i], 0, 2 * i, Qt::AlignCenter);
        addBelow(1, 2 * i, EventText(lamps[i].text));
        addBelow(2, 2 * i, shown(alarm.value(QString(lamps[i].field))));
        if (i > 0)
            steps->addWidget(new QLabel(u"→"_s), 0, 2 * i - 1, Qt::AlignCenter);
    }
    return steps;
}

QLayout *frmChangeStato::makeButtons()
{
    btnChangeStato->setObjectName(u"btnChangeStato"_s);
    btnChangeStato->setEnabled(m_stored == ToBeHandled || m_stored == InCharge);
    cmdOK->setObjectName(u"cmdOK"_s);
    cmdOK->setEnabled(false); // There is nothing to confirm yet.
    auto *cmdCancel = new QPushButton(EventText(125));
    cmdCancel->setObjectName(u"cmdCancel"_s);
    connect(btnChangeStato, &QPushButton::clicked, this, [this] {
        showState(m_stored + 1);
        // This comes first, so that the keyboard goes there and Enter confirms.
        cmdOK->setEnabled(true);
        btnChangeStato->setEnabled(false);
    });
    connect(cmdOK, &QPushButton::clicked, this, &QDialog::accept);
    connect(cmdCancel, &QPushButton::clicked, this, &QDialog::reject);

    auto *buttons = new QHBoxLayout;
    buttons->addWidget(btnChangeStato);
    buttons->addStretch();
    buttons->addWidget(cmdOK);
    buttons->addWidget(cmdCancel);
    return buttons;
}

void frmChangeStato::showState(int state)
{
    m_state = state;
    for (int i = 0; i < 3; ++i) {
        const QIcon picture = EventIcon::of(lamps[i].text).picture();
        const bool isLit = i == state - 1;
        btStato[i]->setPixmap(picture.pixmap(40, isLit ? QIcon::Normal : QIcon::Disabled));
    }
    if (state >= ToBeHandled && state <= Closed)
        lblStato->setText(EventText(131) + u" - "_s + EventText(lamps[state - 1].text));
    setWindowTitle(lblStato->text());
}

void frmChangeStato::limitNote()
{
    cmdOK->setEnabled(true);
    const int excess = int(txtNota->toPlainText().size()) - LongestNote;
    if (excess <= 0)
        return;
    QApplication::beep();
    QTextCursor end = txtNota->textCursor(); // Of what is new.
    end.setPosition(std::max(0, end.position() - excess), QTextCursor::KeepAnchor);
    end.removeSelectedText();
    txtNota->document()->clearUndoRedoStacks(); // Undoing the cut would leave too long a note.
}

void frmChangeStato::accept()
{
    using enum EventDatabase::Result;
    const QString note = txtNota->toPlainText().trimmed();
    const auto result = m_state == m_stored
        ? (m_database.setNote(m_treatment, note) ? Done : Failed)
        : m_database.setState(m_treatment, TreatmentState(m_state), note);
    if (result == Done) {
        QDialog::accept();
        return;
    }
    tell(EventText(result == AlarmGoesOn ? OnlyAfterReset : DatabaseNotOpen));
    if (result == AlarmGoesOn) {
        showState(m_stored); // The note can still be confirmed.
        btnChangeStato->setEnabled(true);
    }
}
