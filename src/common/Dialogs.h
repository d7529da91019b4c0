#pragma once

#include <QString>

#include <functional>
#include <optional>

class QDialog;
class QWidget;

// Questions to the user. Tests answer them through the functions in DialogAnswers.

/// Buttons and icon of a message box, added together.
enum MsgBoxStyle {
    MsgOk = 0,
    MsgOkCancel = 1,
    MsgYesNoCancel = 3,
    MsgYesNo = 4,
    MsgError = 16,
    MsgQuestion = 32,
    MsgExclamation = 48,
    MsgInformation = 64,
    MsgDefaultNo = 256, ///< Enter answers "No".
    /// Comes while the user may be typing. Like an error, it takes no answer before he can have
    /// read it.
    MsgUnexpected = 512,
};

enum MsgBoxAnswer { AnswerOk = 1, AnswerCancel = 2, AnswerYes = 6, AnswerNo = 7 };

// Texts for the user that many places show.
constexpr int Attention = 102; ///< The title of nearly every message.
constexpr int Continue = 119;
constexpr int InvalidFile = 423;
constexpr int CannotSave = 812;
constexpr int WrongEntry = 2344;

/// The window above which a dialog opens: the active one, else the main window; may be null.
QWidget *DialogOwner();
/// Shows such a dialog until it is answered. A console that was used before has the keyboard again.
int ExecAbove(QDialog &dialog);

/// Shows a text, which is never taken for markup, and waits for the answer. Without a title the box
/// has the program's name.
int MsgBoxX(const QString &prompt, int buttons = MsgOk, const QString &title = {});

/// Tells the user something, under the title "Attention".
void tell(const QString &text, int icon = MsgExclamation);
/// The same without waiting: the text stays on the screen while the program goes on.
void tellAside(const QString &text, int icon = MsgExclamation);
/// Says that a file or what the user put into one can't be saved, and why.
QString CannotSaveText(const QString &what, const QString &reason);
/// Asks under the same title; true when the answer is "Yes", or when nobody is there and this is
/// the answer then.
bool ask(const QString &question, int icon = MsgQuestion, bool unattended = false);

/// A project that runs by itself may do so after a power cut, when nobody is there to answer. While
/// that is so, questions answer themselves, errors are shown without waiting, and whatever else
/// there is to tell is kept for the event log.
namespace Unattended {
struct Warning
{
    QString text;
    QString detail; ///< Such as the objects that it is about.
};
inline bool isOn = false;
inline QList<Warning> warnings;
/// What a question is about is to be known also when nobody is asked.
void keep(const QString &text, const QString &detail = {});
}

namespace DialogAnswers {
inline std::function<int(const QString &prompt, int buttons, const QString &title)> message;
/// Gets the present name.
inline std::function<std::optional<QString>(const QString &present)> name;
}
