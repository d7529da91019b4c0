#include "editor/command/frmConfigVelk.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/Program.h"
#include "editor/command/FieldControls.h"
#include "objects/buttons/CommandFunction.h"
#include "objects/buttons/SendVelk.h"
#include "toolkit/TextField.h"

#include <QButtonGroup>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>
#include <QSignalBlocker>
#include <QTabBar>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;
using enum CommandForm::Field;

/// Columns of one width, but for the last: where that is shown, it takes the place of the others.
static QWidget *row(const QList<QWidget *> &columns)
{
    auto *row = new QWidget;
    auto *layout = new QHBoxLayout(row);
    layout->setContentsMargins({});
    for (QWidget *column : columns)
        layout->addWidget(column, column == columns.last() ? 100 : 1);
    return row;
}

static QWidget *column(const QList<QWidget *> &frames)
{
    auto *column = new QWidget;
    auto *layout = new QVBoxLayout(column);
    layout->setContentsMargins({});
    for (QWidget *frame : frames)
        layout->addWidget(frame);
    layout->addStretch();
    return column;
}

frmConfigVelk::frmConfigVelk(SendVelk &button, QWidget *owner)
    : QDialog(owner), lcVELKCMD(button), m_opened(read(StoredCommand(button))), m_fields(m_opened),
      tbsTipo(new QTabBar), optTipoPuls(new QButtonGroup(this)), txtVELK(new TextField)
{
    setObjectName(u"frmConfigVelk"_s);
    setWindowTitle(GetLangString(1432));
    tbsTipo->setObjectName(u"tbsTipo"_s);
    tbsTipo->setFocusPolicy(Qt::StrongFocus); // What is typed in a list belongs to the tab before.
    for (const CommandFunction &function : CommandFunction::all()) {
        if (function.isOffered()) {
            const int tab = tbsTipo->addTab(GetLangString(function.caption));
            tbsTipo->setTabData(tab, QString(function.key));
        }
    }

    // Made in the order of the tab key.
    QWidget *choices = row({makeKinds(), makeCommands(), makeReceiver(), makeText()});
    QGroupBox *fraSlider = addFrame(u"fraSlider"_s, 1405,
        {{Show, new CheckControl(u"chkViewSlider"_s, 1406)},
            {Follow, new CheckControl(u"chkSegui"_s, 1407)},
            {Below, new OptionControl(u"optPosSlider"_s, {1408, 1409})}});
    static_cast<QBoxLayout *>(fraSlider->layout())->setDirection(QBoxLayout::LeftToRight);

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(tbsTipo);
    layout->addWidget(choices);
    layout->addWidget(fraSlider);
    layout->addStretch();
    layout->addWidget(makeButtons());
    keepOneSize();
    if (!m_opened.kind)
        txtVELK->setFocus();

    connect(tbsTipo, &QTabBar::currentChanged, this, &frmConfigVelk::chooseFunction);
    connect(optTipoPuls, &QButtonGroup::idClicked, this, &frmConfigVelk::chooseKind);
    connect(txtVELK, &QPlainTextEdit::textChanged, this,
        [this] { m_fields.text = txtVELK->toPlainText(); });
}

// What the window holds

QGroupBox *frmConfigVelk::addFrame(const QString &name, int text, const Fields &fields)
{
    auto *frame = new QGroupBox(GetLangString(text));
    frame->setObjectName(name);
    auto *layout = new QVBoxLayout(frame);
    for (const auto &[field, control] : fields) {
        layout->addWidget(control);
        m_controls.append({field, control, frame});
        connect(control, &FieldControl::chosen, this, [this, field = field](int value) {
            m_fields.choose(field, value);
            showFields();
        });
    }
    return frame;
}

QWidget *frmConfigVelk::makeKinds()
{
    QGroupBox *frame = addFrame(u"fraTipoPuls"_s, 1372, {});
    for (int i = 0; i < 5; ++i) {
        auto *option = new QRadioButton;
        option->setObjectName(u"optTipoPuls%1"_s.arg(i));
        optTipoPuls->addButton(option, i);
        frame->layout()->addWidget(option);
    }
    return column({frame});
}

QWidget *frmConfigVelk::makeCommands()
{
    QGroupBox *upper = addFrame(u"fraCmdDwn"_s, 1379,
        {{Upper, new ListControl(u"cmbCmdDWN"_s)}, {Reg, new CheckControl(u"chkRegDWN"_s, 1955)},
            {Cycle, new CheckControl(u"chkCycle"_s, 1956)},
            {Types, new BitsControl(u"chkTypeDevice"_s, {1902, 1903, 1904})},
            {Parameter, new ListControl(u"cmbCmdDWNPar"_s)}});
    QGroupBox *lower = addFrame(u"fraCmdUp"_s, 1396,
        {{Lower, new ListControl(u"cmbCmdUP"_s)}, {LowReg, new CheckControl(u"chkRegUP"_s, 1955)}});
    upper->layout()->addWidget(addFrame(
        u"fraDelayInActionDWN"_s, 1890, {{Delay, new DelayControl(u"lblDelayinActionDWN"_s)}}));
    lower->layout()->addWidget(addFrame(
        u"fraDelayInActionUP"_s, 1890, {{LowDelay, new DelayControl(u"lblDelayinActionUP"_s)}}));
    QGroupBox *speed = addFrame(u"pctVelocita"_s, 1649, {{Speed, new SpeedControl}});
    QGroupBox *period = addFrame(u"pctTempo"_s, 1652,
        {{Hours, new NumberControl(u"lblOra"_s, 1653, 255)},
            {Minutes, new NumberControl(u"lblMin"_s, 1654, 59)},
            {Seconds, new NumberControl(u"lblSec"_s, 1655, 59)}});
    QGroupBox *climate = addFrame(u"fraModIRSplit"_s, 2390,
        {{Upper, new ListControl(u"cmbIrSplitMode"_s)},
            {Temp, new ListControl(u"cmbIrSplitTemp"_s)},
            {Fan, new ListControl(u"cmbIrSplitSpeed"_s)},
            {Swing, new ListControl(u"cmbIrSplitswing"_s)}});
    return column({upper, lower, speed, period, climate});
}

QWidget *frmConfigVelk::makeReceiver()
{
    return column({addFrame(u"fraDest"_s, 1378,
        {{Whom, new ListControl(u"cmbDest"_s)}, {Number, new ListControl(u"cmbDestPar"_s)},
            {Device, new NumberControl(u"lblDest"_s, 0, 2047)},
            {Level, new ListControl(u"cmbLev"_s)}, {Interface, new ListControl(u"cmbInterf"_s)}})});
}

QWidget *frmConfigVelk::makeText()
{
    txtVELK->setObjectName(u"txtVELK"_s);
    txtVELK->setTabChangesFocus(true);
    QGroupBox *frame = addFrame(u"fraVELKCustom"_s, 1428, {});
    auto *Label1 = new QLabel(GetLangString(1429));
    auto *Label2 = new QLabel(GetLangString(lcVELKCMD.SingleIP ? 1430 : 2587));
    Label2->setObjectName(u"Label2"_s);
    Label2->setTextFormat(Qt::PlainText);
    Label2->setWordWrap(true);
    for (QWidget *widget : std::initializer_list<QWidget *>{Label1, txtVELK, Label2})
        frame->layout()->addWidget(widget);
    return frame;
}

QWidget *frmConfigVelk::makeButtons()
{
    auto *buttons = new ConfirmButtons(*this, 1433, 1451);
    buttons->cmdCancel->setObjectName(u"cmaCancel"_s);
    if (Program::LogEnabled) {
        QPushButton *Command1 = buttons->addButton(u"MakeVelk"_s, QDialogButtonBox::ActionRole);
        Command1->setObjectName(u"Command1"_s);
        connect(Command1, &QPushButton::clicked, this, &frmConfigVelk::showFrames);
    }
    return buttons;
}

/// The window doesn't jump from tab to tab.
void frmConfigVelk::keepOneSize()
{
    QSize size;
    for (const CommandKind &kind : CommandKind::all()) {
        m_fields = CommandFields::start(&kind);
        showFields();
        for (QWidget *widget : findChildren<QWidget *>())
            widget->updateGeometry();
        size = size.expandedTo(sizeHint());
    }
    m_fields = m_opened;
    showFields();
    resize(size);
}

// Choosing

void frmConfigVelk::chooseFunction(int tab)
{
    QList<const CommandKind *> kinds =
        CommandKind::of(CommandFunction::find(tbsTipo->tabData(tab).toString()));
    if (kinds.isEmpty())
        kinds.append(nullptr); // A text.
    turnTo(kinds);
}

void frmConfigVelk::chooseKind(int index)
{
    if (!m_fields.kind)
        return;
    const CommandKind *kind = CommandKind::of(m_fields.kind->function).value(index);
    if (kind->forms.first().receiver != CommandForm::Video)
        return turnTo({kind});
    m_fields.kind = kind; // A door has all of them at one address.
    showFields();
}

void frmConfigVelk::turnTo(const QList<const CommandKind *> &kinds)
{
    m_left.prepend(m_fields);
    const auto last = std::ranges::find_if(
        m_left, [&](const CommandFields &fields) { return kinds.contains(fields.kind); });
    m_fields = last == m_left.end() ? CommandFields::start(kinds.first()) : *last;
    showFields();
}

void frmConfigVelk::showFields()
{
    // The window would grow for what is shown before the rest is hidden.
    layout()->setEnabled(false);
    showKinds();
    QSet<QWidget *> shown;
    for (const Control &control : m_controls) {
        if (showControl(control))
            shown.insert(control.frame);
    }
    for (const Control &control : m_controls)
        control.frame->setVisible(shown.contains(control.frame));

    txtVELK->parentWidget()->setVisible(!m_fields.kind);
    if (txtVELK->toPlainText() != m_fields.text)
        txtVELK->setPlainText(m_fields.text);
    layout()->setEnabled(true);
}

void frmConfigVelk::showKinds()
{
    const CommandFunction *function =
        m_fields.kind ? m_fields.kind->function : &CommandFunction::all().last();
    const QSignalBlocker blocker(tbsTipo);
    for (int tab = 0; tab < tbsTipo->count(); ++tab) {
        if (tbsTipo->tabData(tab).toString() == function->key)
            tbsTipo->setCurrentIndex(tab);
    }

    const QList<const CommandKind *> kinds = CommandKind::of(function);
    for (QAbstractButton *option : optTipoPuls->buttons()) {
        const CommandKind *kind = kinds.value(optTipoPuls->id(option));
        option->setText(GetLangString(kind ? kind->caption : 1431));
        const bool isOffered = kind || (kinds.isEmpty() && optTipoPuls->id(option) == 0);
        option->setVisible(isOffered);
        if (isOffered && kind == m_fields.kind)
            option->setChecked(true);
    }
    const auto setTitle = [this](const char *frame, int text) {
        findChild<QGroupBox *>(QLatin1StringView(frame))->setTitle(GetLangString(text));
    };
    setTitle("fraTipoPuls", function->kinds);
    setTitle("fraCmdDwn", m_fields.choices(Lower).isEmpty() ? 1379 : 1377);
    setTitle("fraDest", m_fields.kind ? m_fields.kind->receiverCaption : 1378);
}

bool frmConfigVelk::showControl(const Control &control)
{
    const CommandForm::Field field = control.field;
    const bool isClimate = m_fields.kind && m_fields.kind->has(Fan);
    const bool isClimateFrame = control.frame->objectName() == "fraModIRSplit"_L1;
    ChoiceList choices = m_fields.choices(field);
    const bool isFree = !choices.isEmpty();
    const bool isMissing = !m_fields.kind || !m_fields.kind->has(field)
        || (field == Upper && isClimate != isClimateFrame)
        || (control.frame->objectName() == "pctTempo"_L1 && !isFree);
    control.widget->setVisible(!isMissing);
    if (isMissing)
        return false;

    // What only other commands need is shown greyed.
    for (const CommandForm &form : m_fields.kind->forms) {
        if (choices.isEmpty())
            choices = form.choices(field, m_fields.values);
    }
    control.widget->setEnabled(isFree && !m_fields.isLocked(field));
    control.widget->show(choices, m_fields.values.value(field, choices.preselected()));
    return true;
}

// Storing

void frmConfigVelk::accept()
{
    if (const auto refused = refusal(m_fields)) {
        tell(GetLangString(refused->text));
        if (!m_fields.kind)
            txtVELK->setFocus();
        for (const Control &control : m_controls) {
            if (m_fields.kind && control.field == refused->field)
                control.widget->setFocus();
        }
        return;
    }
    const StoredCommand command = compose(m_fields);
    if (!isFitForGateways(command))
        return;
    // A look costs nothing of what the window can't show.
    const bool isWhole = m_fields.kind && command.upper() == StoredCommand(lcVELKCMD).upper();
    if (isWhole || m_fields != m_opened)
        command.storeIn(lcVELKCMD);
    QDialog::accept();
}

/// The user may keep a script that isn't right yet.
bool frmConfigVelk::isFitForGateways(const StoredCommand &command) const
{
    if (!command.isFitFor(lcVELKCMD)) {
        tell(GetLangString(StoredCommand::Unfit));
        return false;
    }
    if (command[StoredCommand::CmdMultiIP] == 0)
        return true;
    const int result = lcVELKCMD.ValidateCMDMultiIP(command.VELKCMDdwn, true);
    const int question = result == GatewayScript::WrongFrame ? 2563
        : result == GatewayScript::PasswordConflict          ? 2584
                                                             : 0;
    return question == 0 || ask(GetLangString(question));
}

/// For engineers, with "/LOG": what the choices make.
void frmConfigVelk::showFrames()
{
    if (const auto refused = refusal(m_fields)) {
        MsgBoxX(GetLangString(refused->text));
        return;
    }
    static constexpr std::pair<const char *, StoredCommand::Option> options[] = {
        {"ISPULDWN:", StoredCommand::ISPULLDWN}, {"ISPULUP:", StoredCommand::ISPULLUP},
        {"DelayInActionDWN:", StoredCommand::DelayActionDWN},
        {"DelayInActionUP:", StoredCommand::DelayActionUP}, {"Param1:", StoredCommand::Param1},
        {"Param2:", StoredCommand::Param2}, {"EnableRegDWN:", StoredCommand::EnableRegDWN},
        {"EnableRegUP:", StoredCommand::EnableRegUP}, {"IsDimmer100:", StoredCommand::IsDimmer100},
        {"IsCiclicoDWN:", StoredCommand::IsCiclicoDWN},
        {"IsCiclicoUP:", StoredCommand::IsCiclicoUP}, {"CMD_Doppio:", StoredCommand::CMD_Doppio}};
    const StoredCommand command = compose(m_fields);
    QStringList lines = {"VELKDWN:"_L1 + command.VELKCMDdwn, "VELKUP:"_L1 + command.VELKCMDUp};
    for (const auto &[label, option] : options) {
        const bool isFlag = option <= StoredCommand::IsCiclicoUP;
        const int value = command[option];
        lines.append(QLatin1StringView(label)
            + (isFlag ? QVariant(value != 0).toString() : QString::number(value)));
    }
    MsgBoxX(lines.join(u'\n'));
}
