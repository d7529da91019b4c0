#pragma once

#include "editor/command/Choices.h"

#include <QWidget>

class ChoiceBox;
class QBoxLayout;
class QButtonGroup;
class QCheckBox;
class QComboBox;
class QSpinBox;

/// Shows one field of a command and lets the user choose its value.
class FieldControl : public QWidget
{
    Q_OBJECT

public:
    /// Doesn't count as a choice of the user.
    virtual void show(const ChoiceList &choices, int value) = 0;

signals:
    void chosen(int value);

protected:
    explicit FieldControl(Qt::Orientation orientation = Qt::Vertical);
    /// A number with its label in front.
    QSpinBox *addNumber(const QString &name, int text, int maximum);

    QBoxLayout *const m_layout;
};

class ListControl : public FieldControl
{
public:
    explicit ListControl(const QString &name);
    void show(const ChoiceList &choices, int value) override;

private:
    ChoiceBox *m_list;
};

class CheckControl : public FieldControl
{
public:
    CheckControl(const QString &name, int text);
    void show(const ChoiceList &choices, int value) override;

private:
    QCheckBox *m_box;
};

/// Values from 0 as buttons of which one is on.
class OptionControl : public FieldControl
{
public:
    OptionControl(const QString &name, const QList<int> &texts);
    void show(const ChoiceList &choices, int value) override;

private:
    QButtonGroup *m_options;
};

/// One bit of the value for each check box.
class BitsControl : public FieldControl
{
public:
    BitsControl(const QString &name, const QList<int> &texts);
    void show(const ChoiceList &choices, int value) override;

private:
    QButtonGroup *m_boxes;
};

class NumberControl : public FieldControl
{
public:
    NumberControl(const QString &name, int text, int maximum);
    void show(const ChoiceList &choices, int value) override;

private:
    QSpinBox *m_number;
};

/// Seconds, typed as minutes and seconds.
class DelayControl : public FieldControl
{
public:
    explicit DelayControl(const QString &name);
    void show(const ChoiceList &choices, int value) override;

private:
    QSpinBox *m_minutes;
    QSpinBox *m_seconds;
};

/// How fast a dimmer reaches its level: in a time, or one of two speeds of its own.
class SpeedControl : public FieldControl
{
public:
    SpeedControl();
    void show(const ChoiceList &choices, int value) override;

private:
    void choose();

    QButtonGroup *optVel;
    QComboBox *cmbMin;
    QComboBox *cmbSec;
};
