#pragma once

#include "editor/command/CommandFields.h"

#include <QDialog>

class FieldControl;
class QButtonGroup;
class QGroupBox;
class QPlainTextEdit;
class QTabBar;
class SendVelk;

/// The command editor: an installer says in words and lists what a button sends. Confirmed, the
/// button is what the window shows.
class frmConfigVelk : public QDialog
{
    Q_OBJECT

public:
    explicit frmConfigVelk(SendVelk &button, QWidget *owner = nullptr);

private:
    struct Control
    {
        CommandForm::Field field;
        FieldControl *widget;
        QGroupBox *frame; ///< Shown when something in it is.
    };

    using Fields = std::initializer_list<std::pair<CommandForm::Field, FieldControl *>>;
    QGroupBox *addFrame(const QString &name, int text, const Fields &fields);
    QWidget *makeKinds();
    QWidget *makeCommands();
    QWidget *makeReceiver();
    QWidget *makeText();
    QWidget *makeButtons();
    void keepOneSize();

    void chooseFunction(int tab);
    void chooseKind(int index);
    /// Shows the one of these kinds that was left last, as it was then: a look at another costs
    /// nothing.
    void turnTo(const QList<const CommandKind *> &kinds);
    void showFields();
    void showKinds();
    /// False when the kind of button hasn't got the field.
    bool showControl(const Control &control);

    void accept() override;
    bool isFitForGateways(const StoredCommand &command) const;
    void showFrames();

    SendVelk &lcVELKCMD;
    const CommandFields m_opened;
    CommandFields m_fields; ///< The controls show it and change it; they keep nothing themselves.
    QList<CommandFields> m_left; ///< What was chosen for other kinds, the last one first.

    QTabBar *tbsTipo;
    QButtonGroup *optTipoPuls;
    QPlainTextEdit *txtVELK;
    QList<Control> m_controls;
};
