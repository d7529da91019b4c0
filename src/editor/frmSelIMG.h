#pragma once

#include <QDialog>

class ConfirmButtons;
class QFileSystemModel;
class QLabel;
class QListView;
class QTreeView;

/// Chooses a picture file for one state of an object, beside the picture that it has now.
class frmSelIMG : public QDialog
{
    Q_OBJECT

public:
    /// A larger picture is only taken when the installer says so.
    frmSelIMG(const QPixmap &current, const QSize &largest, QWidget *owner = nullptr);
    ~frmSelIMG() override;

    /// The chosen file; empty after "None".
    QString FileSel() const { return m_file; }

    void accept() override;

private:
    void makeLists();
    bool isFolderInView() const;
    void showFolder(const QModelIndex &folder);
    void showFile();

    const QSize m_largest;
    QString m_file;
    QSize m_size; ///< Of its picture.
    QFileSystemModel *m_folders;
    QFileSystemModel *m_files = nullptr; ///< Of the chosen folder.
    QTreeView *Dir1;
    QListView *File1;
    QLabel *ingAnte;
    ConfirmButtons *m_buttons;
    bool m_isFolderInView = false;
};
