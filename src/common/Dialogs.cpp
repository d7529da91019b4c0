#include "common/Dialogs.h"

#include "common/AppConfig.h"
#include "common/Language.h"
#include "common/ToolIcon.h"
#include "toolkit/Clock.h"
#include "toolkit/KeyboardReturn.h"
#include "toolkit/TextField.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QKeyEvent>
#include <QLabel>
#include <QLayout>
#include <QMainWindow>
#include <QMessageBox>
#include <QPointer>
#include <QPushButton>
#include <QScreen>

using namespace Qt::StringLiterals;

QWidget *DialogOwner()
{
    QWidget *active = QApplication::activeWindow();
    // A console may be gone before the dialog is answered, the splash window will be.
    while (active && (active->windowType() == Qt::Tool || active->windowType() == Qt::SplashScreen))
        active = active->parentWidget() ? active->parentWidget()->window() : nullptr;
    // When a dialog has just closed, the window that it belonged to isn't active yet.
    static QPointer<QWidget> last;
    if (active)
        last = active;
    if (last && last->isVisible())
        return last;
    const QWidgetList windows = QApplication::topLevelWidgets();
    const auto main = std::find_if(windows.begin(), windows.end(), [](const QWidget *window) {
        return window->isVisible() && qobject_cast<const QMainWindow *>(window);
    });
    return main == windows.end() ? nullptr : *main;
}

int ExecAbove(QDialog &dialog)
{
    const QPointer<QWidget> used = QApplication::activeWindow();
    const int result = dialog.exec();
    if (used && used != dialog.parentWidget() && used->isVisible())
        returnKeyboard(*used);
    return result;
}

namespace {

QMessageBox::StandardButtons buttonsOf(int style)
{
    switch (style & 0xF) {
    case MsgOkCancel:
        return QMessageBox::Ok | QMessageBox::Cancel;
    case MsgYesNoCancel:
        return QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel;
    case MsgYesNo:
        return QMessageBox::Yes | QMessageBox::No;
    default:
        return QMessageBox::Ok;
    }
}

constexpr int IconMask = 0x70;

QString iconOf(int style)
{
    switch (style & IconMask) {
    case MsgError:
        return u"messageError"_s;
    case MsgQuestion:
        return u"messageQuestion"_s;
    case MsgExclamation:
        return u"messageWarning"_s;
    case MsgInformation:
        return u"messageInformation"_s;
    default:
        return {};
    }
}

int answerOf(int button)
{
    switch (button) {
    case QMessageBox::Yes:
        return AnswerYes;
    case QMessageBox::No:
        return AnswerNo;
    case QMessageBox::Cancel:
        return AnswerCancel;
    default:
        return AnswerOk;
    }
}

/// A text higher than half of the screen scrolls, since the buttons below it would be out of sight.
void keepOnScreen(QMessageBox &box)
{
    auto *const text = box.findChild<QLabel *>(u"qt_msgbox_label"_s);
    constexpr int widest = 500; // What Qt gives to a text that it breaks into lines.
    const QSize half = box.screen()->availableSize() / 2;
    const QSize room(std::min(half.width(), widest), half.height());
    const QRect needed = box.fontMetrics().boundingRect(
        QRect({}, room), Qt::TextWordWrap | Qt::TextWrapAnywhere, box.text());
    if (!text || needed.height() <= room.height())
        return;
    auto *const view = new TextField(box.text());
    view->setReadOnly(true);
    view->setFixedSize(room);
    delete box.layout()->replaceWidget(text, view);
    text->hide();
}

/// Keeps a message from being answered by what its reader was typing. It takes an answer when he
/// has stopped for a second.
class AnswerHold : public QObject
{
public:
    explicit AnswerHold(QMessageBox &box) : QObject(&box)
    {
        auto *const buttons = box.findChild<QDialogButtonBox *>();
        buttons->setEnabled(false);
        box.installEventFilter(this);
        connect(&m_pause, &Timer::timeout, &box, [&box, buttons] {
            buttons->setEnabled(true);
            box.defaultButton()->setFocus();
        });
        m_pause.setSingleShot(true);
        m_pause.start(1000);
    }

protected:
    bool eventFilter(QObject *, QEvent *event) override
    {
        // Not for Enter: who is impatient would never close it.
        if (event->type() == QEvent::KeyPress && m_pause.isActive()
            && std::ranges::any_of(static_cast<QKeyEvent *>(event)->text(),
                [](QChar typed) { return typed.isLetterOrNumber(); }))
            m_pause.start();
        return false;
    }

private:
    Timer m_pause;
};

void prepare(QMessageBox &box, const QString &prompt, int buttons, const QString &title)
{
    QString text = prompt;
    text.replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
    box.setTextFormat(Qt::PlainText);
    box.setText(text);
    box.setIconPixmap(toolIcon(iconOf(buttons)).pixmap(40)); // The same on every desktop.
    box.setWindowTitle(title);
    box.setStandardButtons(buttonsOf(buttons));
    constexpr std::pair<QMessageBox::StandardButton, int> texts[] = {{QMessageBox::Ok, 929},
        {QMessageBox::Cancel, 928}, {QMessageBox::Yes, 641}, {QMessageBox::No, 640}};
    for (const auto &[button, id] : texts) {
        // That the texts are missing has to be told too. And a letter of a script without capitals
        // may be joined to the next: it gets no line below it.
        const QString caption = GetLangString(id);
        QAbstractButton *const shown = box.button(button);
        if (!shown)
            continue;
        shown->setIcon({}); // The program's other dialogs have none.
        if (caption != u"NOSTRING")
            shown->setText(caption.front().isUpper() ? u'&' + caption : caption);
    }
    // Closing the box answers with the mildest button.
    for (const auto button : {QMessageBox::Ok, QMessageBox::No, QMessageBox::Cancel}) {
        if (box.button(button))
            box.setEscapeButton(button);
    }
    // Enter gives the same answer on every desktop, in whatever order it has the buttons.
    if (buttons & MsgDefaultNo)
        box.setDefaultButton(QMessageBox::No);
    else
        box.setDefaultButton(box.button(QMessageBox::Yes) ? QMessageBox::Yes : QMessageBox::Ok);
    keepOnScreen(box);
    if (buttons & MsgUnexpected || (buttons & IconMask) == MsgError)
        new AnswerHold(box);
}
}

int MsgBoxX(const QString &prompt, int buttons, const QString &title)
{
    const QString shownTitle = title.isEmpty() ? APPConfig.AppName : title;
    if (DialogAnswers::message)
        return DialogAnswers::message(prompt, buttons, shownTitle);
    QMessageBox box(DialogOwner());
    prepare(box, prompt, buttons, shownTitle);
    return answerOf(ExecAbove(box));
}

QString CannotSaveText(const QString &what, const QString &reason)
{
    return GetLangString(CannotSave) + u'\n' + what + ": "_L1 + reason;
}

void tell(const QString &text, int icon)
{
    if (!Unattended::isOn)
        MsgBoxX(text, icon, GetLangString(Attention));
    else if (icon == MsgError)
        tellAside(text, icon);
    else
        Unattended::keep(text);
}

void Unattended::keep(const QString &text, const QString &detail)
{
    if (isOn)
        warnings.append({text, detail});
}

void tellAside(const QString &text, int icon)
{
    if (DialogAnswers::message) {
        DialogAnswers::message(text, icon, GetLangString(Attention));
        return;
    }
    QWidget *owner = DialogOwner();
    while (owner && owner->parentWidget()) // A dialog would take it along when it ends.
        owner = owner->parentWidget()->window();
    auto *box = new QMessageBox(owner);
    box->setAttribute(Qt::WA_DeleteOnClose);
    prepare(*box, text, icon, GetLangString(Attention));
    box->setWindowModality(Qt::NonModal);
    box->show();
}

bool ask(const QString &question, int icon, bool unattended)
{
    if (Unattended::isOn)
        return unattended;
    return MsgBoxX(question, MsgYesNo | icon, GetLangString(Attention)) == AnswerYes;
}
