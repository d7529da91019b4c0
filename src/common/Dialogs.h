#pragma once

#include <QString>

#include <functional>
#include <optional>

class QDialog;
class QFileSystemModel;
class QObject;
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

/// The dialog that asks for a file to open or to save.
class FileDialog
{
public:
    enum Flag { OverwritePrompt = 2, PathMustExist = 2048, FileMustExist = 4096 };

    QString title;
    QString folder;   ///< Where it starts.
    QString filter;   ///< Descriptions and patterns in turn: "Pictures|*.png;*.jpg|All files|*.*"
    QString fileName; ///< Suggested before, chosen after; empty when cancelled.
    int flags = 0;
    /// Without the point. A name to save under gets it when it ends otherwise, before the user is
    /// asked whether to replace that file.
    QString extension;

    /// False when cancelled.
    bool ShowOpen() { return show(false); }
    bool ShowSave() { return show(true); }

private:
    bool show(bool save);
};

/// The folder that the user chooses, empty when cancelled. Starts at the root, else at home.
QString BrowseForFolder(QWidget *owner, const QString &title, const QString &root = {});

/// Deletes a list of files, or the dialog that shows it, once its thread is free. Deleting waits
/// for that thread, and a network share that has stopped answering may hold it: then it is left
/// alone.
void EndFileList(QFileSystemModel *files, QObject *whole);

/// From then on the dialogs of Qt have settings of their own here, with what the user's other
/// programs have given them so far.
void KeepDialogSettings();

namespace DialogAnswers {
inline std::function<int(const QString &prompt, int buttons, const QString &title)> message;
/// Gives the path, or an empty text to cancel.
inline std::function<QString(const FileDialog &dialog, bool save)> file;
inline std::function<QString(const QString &title, const QString &root)> folder;
/// Gets the present name.
inline std::function<std::optional<QString>(const QString &present)> name;
}
