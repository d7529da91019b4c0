#include "common/Dialogs.h"

#include "common/AppConfig.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "toolkit/FileIcons.h"
#include "toolkit/TextField.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDir>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QMainWindow>
#include <QMessageBox>
#include <QPointer>
#include <QScreen>
#include <QSettings>
#include <QUrl>

#include <future>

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
        used->activateWindow();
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

QMessageBox::Icon iconOf(int style)
{
    switch (style & 0x70) {
    case MsgError:
        return QMessageBox::Critical;
    case MsgQuestion:
        return QMessageBox::Question;
    case MsgExclamation:
        return QMessageBox::Warning;
    case MsgInformation:
        return QMessageBox::Information;
    default:
        return QMessageBox::NoIcon;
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

/// "Pictures|*.png;*.jpg" becomes "Pictures (*.png *.jpg)".
QStringList nameFilters(const QString &filter)
{
    const QStringList parts = filter.split(u'|');
    QStringList filters;
    for (qsizetype i = 0; i + 1 < parts.size(); i += 2) {
        // The dialog takes its patterns from the last brackets, so the description keeps none.
        const QString description = parts.at(i).section(u'(', 0, 0).trimmed();
        QString patterns = parts.at(i + 1);
        patterns.replace(u';', u' ').replace("*.*"_L1, "*"_L1);
        filters.append(description + " ("_L1 + patterns + u')');
    }
    return filters;
}

/// Where a dialog for files begins: not on a network share that doesn't answer, nor in the hidden
/// folder that the program uses while the user's documents are away.
QString startFolder(const QString &wanted)
{
    const bool isHidden = wanted == DocsFolder() && wanted.startsWith(DataFolder());
    const std::optional<QFileInfo> found = LookAt(wanted);
    return !isHidden && found && found->isDir() ? wanted : QDir::homePath();
}

QString withEnding(const QString &file, const QString &ending)
{
    const bool isComplete = file.isEmpty() || ending.isEmpty() || QFileInfo(file).isDir()
        || file.endsWith(u'.' + ending, Qt::CaseInsensitive);
    return isComplete ? file : file + u'.' + ending.toLower();
}

/// Of all programs that use Qt's dialogs. See KeepDialogSettings().
QSettings dialogSettings()
{
    return QSettings(QSettings::UserScope, u"QtProject"_s);
}

/// Those folders that answer, asked all at once.
QStringList answering(const QStringList &urls)
{
    std::vector<std::future<std::optional<QFileInfo>>> answers;
    for (const QString &url : urls)
        answers.push_back(std::async(std::launch::async, LookAt, QUrl(url).toLocalFile()));
    QStringList found;
    for (qsizetype i = 0; i < urls.size(); ++i) {
        if (answers[i].get())
            found.append(urls.at(i));
    }
    return found;
}

/// Before it opens, Qt's dialog looks at the folder of the last one and at all in its sidebar, and
/// later at the recent ones in "Look in". It would wait for those on a network share that doesn't
/// answer. They stay out, and those of the sidebar come back when they answer again.
void leaveOutLostFolders()
{
    const QString shown = u"FileDialog/shortcuts"_s;
    const QString lost = u"FileDialog/lost"_s;
    const QString recent = u"FileDialog/history"_s;
    QSettings settings = dialogSettings();
    if (!settings.contains(shown))
        return; // Before the first dialog. With settings Qt would leave out the dates of files.
    QStringList urls = settings.value(shown).toStringList() + settings.value(lost).toStringList();
    const QStringList found = answering(urls);
    urls.removeIf([&found](const QString &url) { return found.contains(url); });
    settings.setValue(shown, found);
    settings.setValue(lost, urls);
    settings.setValue(recent, answering(settings.value(recent).toStringList()));
    settings.remove(u"FileDialog/lastVisited"_s);
}

class CompletingDialog : public QFileDialog
{
public:
    using QFileDialog::QFileDialog;
    QString ending;
    QString quoted; ///< A chosen file with quotes in its name.

protected:
    void accept() override
    {
        auto *const name = findChild<QLineEdit *>(u"fileNameEdit"_s);
        // Of a text with quotes Qt would take what stands between them.
        const QString typed = directory().absoluteFilePath(name->text());
        if (acceptMode() == AcceptSave) {
            name->setText(name->text().remove(u'"'));
            // selectFile() would leave a name alone that is being typed.
            const QString file = selectedFiles().value(0);
            name->setText(name->text() + withEnding(file, ending).sliced(file.size()));
        } else if (name->text().contains(u'"') && IsFile(typed)) {
            quoted = typed;
            return QDialog::accept();
        }
        QFileDialog::accept();
    }
};

CompletingDialog *makeDialog(QWidget *owner, const QString &title, const QString &folder)
{
    leaveOutLostFolders();
    auto *const dialog = new CompletingDialog(owner, title, startFolder(folder));
    // Patterns of the desktop's own dialogs may heed the letter case.
    dialog->setOption(QFileDialog::DontUseNativeDialog);
    dialog->setIconProvider(FileIcons::instance());
    // It would lead to where the last one ended, which nobody has seen.
    dialog->findChild<QAbstractButton *>(u"backButton"_s)->setEnabled(false);
    return dialog;
}

/// What the user chooses there; empty when he chooses nothing.
QString choose(CompletingDialog *dialog)
{
    QString file;
    if (ExecAbove(*dialog) == QDialog::Accepted)
        file = dialog->quoted.isEmpty() ? dialog->selectedFiles().value(0) : dialog->quoted;
    dialog->setParent(nullptr);
    EndFileList(dialog->findChild<QFileSystemModel *>(), dialog);
    dialog->setDirectory(DataFolder()); // The next one looks first at where this one has been.
    return file;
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

void prepare(QMessageBox &box, const QString &prompt, int buttons, const QString &title)
{
    QString text = prompt;
    text.replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
    box.setTextFormat(Qt::PlainText);
    box.setText(text);
    box.setIcon(iconOf(buttons));
    box.setWindowTitle(title);
    box.setStandardButtons(buttonsOf(buttons));
    constexpr std::pair<QMessageBox::StandardButton, int> texts[] = {{QMessageBox::Ok, 929},
        {QMessageBox::Cancel, 928}, {QMessageBox::Yes, 641}, {QMessageBox::No, 640}};
    for (const auto &[button, id] : texts) {
        // That the texts are missing has to be told too. And a letter of a script without capitals
        // may be joined to the next: it gets no line below it.
        const QString caption = GetLangString(id);
        QAbstractButton *const shown = box.button(button);
        if (shown && caption != u"NOSTRING")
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

bool FileDialog::show(bool save)
{
    const QString ending = save ? extension : QString();
    if (DialogAnswers::file) {
        fileName = withEnding(DialogAnswers::file(*this, save), ending);
        return !fileName.isEmpty();
    }
    CompletingDialog *const dialog = makeDialog(DialogOwner(), title, folder);
    dialog->ending = ending;
    dialog->setOption(QFileDialog::DontConfirmOverwrite, !(flags & OverwritePrompt));
    dialog->setAcceptMode(save ? QFileDialog::AcceptSave : QFileDialog::AcceptOpen);
    dialog->setFileMode(
        !save && flags & FileMustExist ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    dialog->setNameFilters(nameFilters(filter));
    dialog->selectFile(fileName);
    fileName = choose(dialog);
    return !fileName.isEmpty();
}

QString BrowseForFolder(QWidget *owner, const QString &title, const QString &root)
{
    if (DialogAnswers::folder)
        return DialogAnswers::folder(title, root);
    CompletingDialog *const dialog = makeDialog(owner, title, root);
    dialog->setFileMode(QFileDialog::Directory);
    dialog->setOption(QFileDialog::ShowDirsOnly);
    return choose(dialog);
}

void EndFileList(QFileSystemModel *files, QObject *whole)
{
    // It lists one folder after the other, so its thread is free once it has listed this one.
    // "Back" in the next dialog may still lead there, so what is saved there must stay.
    const QString last = DataFolder();
    QObject::connect(
        files, &QFileSystemModel::directoryLoaded, whole, [last, whole](const QString &folder) {
            if (folder == last)
                whole->deleteLater();
        });
    files->setRootPath(last);
}

void KeepDialogSettings()
{
    const QString shared = dialogSettings().fileName();
    QSettings::setPath(QSettings::NativeFormat, QSettings::UserScope, DataFolder());
    QFile::copy(shared, dialogSettings().fileName()); // Only the first time: none is replaced.
}
