#include "common/FileDialogs.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Program.h"
#include "toolkit/FileIcons.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDir>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QHeaderView>
#include <QLineEdit>
#include <QSettings>
#include <QTreeView>
#include <QUrl>

#include <future>

using namespace Qt::StringLiterals;

namespace {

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

/// Before it opens, the dialog of Qt 6.4 looks at the folder of the last one and at all in its
/// sidebar, and later at the recent ones in "Look in". It would wait for those on a network share
/// that doesn't answer. They stay out, and those of the sidebar come back when they answer again.
void leaveOutLostFolders()
{
    const QString shown = u"FileDialog/shortcuts"_s;
    const QString lost = u"FileDialog/lost"_s;
    const QString recent = u"FileDialog/history"_s;
    QSettings settings = dialogSettings();
    if (!settings.contains(shown))
        return; // Before the first dialog. With settings Qt 6.4 would leave out the dates of files.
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
        // Of a text with quotes Qt 6.4 would take what stands between them.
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

    /// The dialog outlives its end. Qt notices no other active window while its suggestions are
    /// open.
    void done(int result) override
    {
        if (QWidget *const list = QApplication::activePopupWidget())
            list->close();
        QFileDialog::done(result);
    }
};

/// Of two projects the newer one is wanted, and the columns of Qt 6.4 cut the years out of the
/// dates. The names leave them room; what the user makes wider stays so.
void widenColumns(QHeaderView &columns)
{
    const QDateTime date({2028, 12, 28}, {22, 58, 58});
    const std::pair<int, QString> widest[] = {
        {1, u"888.88 KiB"_s}, {3, QLocale::system().toString(date, QLocale::ShortFormat)}};
    for (const auto &[column, text] : widest) {
        const int missing =
            columns.fontMetrics().horizontalAdvance(text + "   "_L1) - columns.sectionSize(column);
        if (missing <= 0 || columns.isSectionHidden(column))
            continue;
        columns.resizeSection(column, columns.sectionSize(column) + missing);
        columns.resizeSection(0, columns.sectionSize(0) - missing);
    }
}

CompletingDialog *makeDialog(QWidget *owner, const QString &title, const QString &folder)
{
    leaveOutLostFolders();
    auto *const dialog = new CompletingDialog(owner, title, startFolder(folder));
    // Patterns of the desktop's own dialogs may heed the letter case.
    dialog->setOption(QFileDialog::DontUseNativeDialog);
    dialog->setIconProvider(FileIcons::instance());
    // It would lead to where the last one ended, which nobody has seen.
    dialog->findChild<QAbstractButton *>(u"backButton"_s)->setEnabled(false);
    widenColumns(*dialog->findChild<QTreeView *>(u"treeView"_s)->header());
    // A hand that slips would move a folder into the next one. The sidebar still takes folders.
    for (const QString &list : {u"listView"_s, u"treeView"_s})
        dialog->findChild<QAbstractItemView *>(list)->setDragDropMode(QAbstractItemView::DragOnly);
    // In a run guests may stand there, who would rename or delete the project.
    dialog->setOption(QFileDialog::ReadOnly, !Program::mode().isDesign());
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

} // namespace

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
