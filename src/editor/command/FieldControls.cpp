/*
 * Provides the widgets through which the fields of a command are shown and chosen, each with its
 * value as a single int. A constructor builds the inner widgets and connects them to chosen();
 * show() then sets them from a value. The controls must not emit chosen() from within show(), or
 * displaying a command would count as editing it. Lists, check boxes and option buttons therefore
 * listen to signals that only a user's action sends, while the spin boxes, whose valueChanged also
 * follows setValue(), are blocked during show().
 */
#include "editor/command/FieldControls.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "editor/command/CommandForm.h"
#include "toolkit/ChoiceBox.h"
#include "toolkit/HeldPress.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QRadioButton>
#include <QSignalBlocker>
#include <QSpinBox>

using namespace Qt::StringLiterals;

FieldControl::FieldControl(Qt::Orientation orientation)
    : m_layout(new QBoxLayout(
        orientation == Qt::Vertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight, this))
{
    m_layout->setContentsMargins({});
}

// Subclasses call this from their initializer lists, which works because the base, and m_layout
// with it, is built first. A text of 0 gives a number without a label. The range starts at 0, the
// default of QSpinBox.
QSpinBox *FieldControl::addNumber(const QString &name, int text, int maximum)
{
    auto *number = new QSpinBox;
    number->setObjectName(name);
    number->setMaximum(maximum);
    number->setCorrectionMode(QSpinBox::CorrectToNearestValue); // Emptied, it is 0.
    if (text != 0) {
        auto *label = new QLabel(GetLangString(text));
        label->setBuddy(number);
        m_layout->addWidget(label);
    }
    m_layout->addWidget(number);
    return number;
}

ListControl::ListControl(const QString &name) : m_list(new ChoiceBox)
{
    m_list->setObjectName(name);
    m_list->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    // Together with the policy above, this fixes the width at about 18 characters, so a long
    // caption doesn't widen the editor.
    m_list->setMinimumContentsLength(18);
    m_layout->addWidget(m_list);
    setFocusProxy(m_list);
    connect(m_list, &QComboBox::activated, this,
        [this](int index) { emit chosen(m_list->itemData(index).toInt()); });
    // The queued call has m_list as its context, so it is dropped if the list is destroyed before
    // the call is due.
    connect(m_list, &ChoiceBox::refused, this, [this] {
        const HeldPress press;
        tell(GetLangString(WrongEntry));
        press.drop();
        // After the click or key that led elsewhere.
        QMetaObject::invokeMethod(
            m_list, [this] { m_list->setFocus(); }, Qt::QueuedConnection);
    });
}

void ListControl::show(const ChoiceList &choices, int value)
{
    m_list->clear();
    for (const Choices &entries : choices) {
        for (int code = entries.first; code <= entries.last; ++code)
            m_list->addItem(entries.caption(code), code);
    }
    // A value that isn't among the choices gives -1 here, which leaves no entry selected.
    m_list->setCurrentIndex(m_list->findData(value));
}

CheckControl::CheckControl(const QString &name, int text)
    : m_box(new QCheckBox(GetLangString(text)))
{
    m_box->setObjectName(name);
    m_layout->addWidget(m_box);
    setFocusProxy(m_box);
    connect(m_box, &QCheckBox::clicked, this, [this](bool isOn) { emit chosen(isOn); });
}

void CheckControl::show(const ChoiceList &, int value)
{
    m_box->setChecked(value != 0);
}

// Each button's id is the number of buttons before it, so the order of the texts defines the
// values: the third text stands for 2.
OptionControl::OptionControl(const QString &name, const QList<int> &texts)
    : m_options(new QButtonGroup(this))
{
    for (const int text : texts) {
        const auto index = int(m_options->buttons().size());
        auto *option = new QRadioButton(GetLangString(text));
        option->setObjectName(name + QString::number(index));
        m_options->addButton(option, index);
        m_layout->addWidget(option);
    }
    connect(m_options, &QButtonGroup::idClicked, this, &OptionControl::chosen);
}

// A value without a button changes nothing, and the option that was on stays on.
void OptionControl::show(const ChoiceList &, int value)
{
    if (QAbstractButton *option = m_options->button(value))
        option->setChecked(true);
}

BitsControl::BitsControl(const QString &name, const QList<int> &texts)
    : m_boxes(new QButtonGroup(this))
{
    m_boxes->setExclusive(false);
    for (const int text : texts) {
        const auto index = int(m_boxes->buttons().size());
        auto *box = new QCheckBox(GetLangString(text));
        box->setObjectName(name + QString::number(index));
        m_boxes->addButton(box, index);
        m_layout->addWidget(box);
    }
    setFocusProxy(m_boxes->button(0));
    // The value is put together anew from all boxes at each click: with boxes 0 and 2 checked it
    // is 1 | 4 = 5.
    connect(m_boxes, &QButtonGroup::idClicked, this, [this] {
        int bits = 0;
        for (QAbstractButton *box : m_boxes->buttons())
            bits |= int(box->isChecked()) << m_boxes->id(box);
        emit chosen(bits);
    });
}

void BitsControl::show(const ChoiceList &, int value)
{
    for (QAbstractButton *box : m_boxes->buttons())
        box->setChecked(value & (1 << m_boxes->id(box)));
}

NumberControl::NumberControl(const QString &name, int text, int maximum)
    : FieldControl(Qt::Horizontal), m_number(addNumber(name, text, maximum))
{
    setFocusProxy(m_number);
    connect(m_number, &QSpinBox::valueChanged, this, &NumberControl::chosen);
}

// The spin box clamps a value outside its range. As signals are blocked, nobody is told, and the
// number shown then differs from the one passed in.
void NumberControl::show(const ChoiceList &, int value)
{
    const QSignalBlocker blocker(m_number);
    m_number->setValue(value);
}

// The limits allow 5 minutes and 59 seconds, 359 in all. A change of either box emits the whole
// delay: 2 and 5 give 125.
DelayControl::DelayControl(const QString &name)
    : FieldControl(Qt::Horizontal), m_minutes(addNumber(name + "Min"_L1, 1654, 5)),
      m_seconds(addNumber(name + "Sec"_L1, 1655, 59))
{
    setFocusProxy(m_minutes);
    for (const QSpinBox *number : {m_minutes, m_seconds}) {
        connect(number, &QSpinBox::valueChanged, this,
            [this] { emit chosen(m_minutes->value() * 60 + m_seconds->value()); });
    }
}

void DelayControl::show(const ChoiceList &, int value)
{
    // Both boxes are blocked before either is set. Otherwise going from 0 to 125 would emit 120 in
    // between, from the new minutes and the old seconds.
    const QSignalBlocker minutes(m_minutes);
    const QSignalBlocker seconds(m_seconds);
    m_minutes->setValue(value / 60);
    m_seconds->setValue(value % 60);
}

// Button 0 is the time, 1 is LastSpeed and 2 is DefaultSpeed; choose() and show() rely on this
// order. The entries of the two lists start at 0 without gaps, so that an index is also its number
// of minutes or seconds.
SpeedControl::SpeedControl()
    : optVel(new QButtonGroup(this)), cmbMin(new QComboBox), cmbSec(new QComboBox)
{
    for (const int text : {1650, 1957, 1958}) {
        const auto index = int(optVel->buttons().size());
        auto *option = new QRadioButton(GetLangString(text));
        option->setObjectName(u"optVel%1"_s.arg(index));
        optVel->addButton(option, index);
    }
    cmbMin->setObjectName(u"cmbMin"_s);
    cmbSec->setObjectName(u"cmbSec"_s);
    for (int minute = 0; minute <= 4; ++minute)
        cmbMin->addItem(QString::number(minute));
    for (int second = 0; second <= 59; ++second)
        cmbSec->addItem(u"%1"_s.arg(second, 2, 10, '0'_L1));

    auto *time = new QHBoxLayout;
    time->addWidget(optVel->button(0));
    time->addWidget(cmbMin);
    time->addWidget(new QLabel(GetLangString(1651)));
    time->addWidget(cmbSec, 1);
    m_layout->addLayout(time);
    m_layout->addWidget(optVel->button(1));
    m_layout->addWidget(optVel->button(2));

    setFocusProxy(cmbMin);
    connect(optVel, &QButtonGroup::idClicked, this, &SpeedControl::choose);
    connect(cmbMin, &QComboBox::activated, this, &SpeedControl::choose);
    connect(cmbSec, &QComboBox::activated, this, &SpeedControl::choose);
}

// The longest time is 4 * 60 + 59 = 299, well below LastSpeed at 1000, so a time can't be mistaken
// for one of the two special speeds.
void SpeedControl::choose()
{
    constexpr int own[] = {CommandForm::LastSpeed, CommandForm::DefaultSpeed};
    const int option = optVel->checkedId();
    emit chosen(
        option > 0 ? own[option - 1] : cmbMin->currentIndex() * 60 + cmbSec->currentIndex());
}

// 125 selects the time and shows 2 and 05. For a special speed both lists are disabled and go back
// to 0, so a click on the time button right after it emits 0.
void SpeedControl::show(const ChoiceList &, int value)
{
    const bool isTime = value < CommandForm::LastSpeed;
    optVel->button(isTime ? 0 : value == CommandForm::LastSpeed ? 1 : 2)->setChecked(true);
    cmbMin->setEnabled(isTime);
    cmbSec->setEnabled(isTime);
    cmbMin->setCurrentIndex(isTime ? value / 60 : 0);
    cmbSec->setCurrentIndex(isTime ? value % 60 : 0);
}
