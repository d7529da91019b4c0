#include "editor/frmSelIMG.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "toolkit/FileIcons.h"
#include "toolkit/PictureFile.h"

#include <QApplication>
#include <QFileSystemModel>
#include <QGridLayout>
#include <QImageReader>
#include <QLabel>
#include <QListView>
#include <QPushButton>
#include <QTreeView>

using namespace Qt::StringLiterals;

namespace {
constexpr int MayBeTooLarge = 2588; // A text for the user.

constexpr QSize previewSize(160, 120);

/// Where the installer looked last.
QString &lastFolder()
{
    static QString folder;
    return folder;
}

/// Where to begin: the folder may be gone since, or its network share may not answer any more.
QString firstFolder()
{
    const bool isKnown = !lastFolder().isEmpty() && LookAt(lastFolder());
    QString folder = isKnown ? lastFolder() : QDir::homePath();
    while (!QDir(folder).exists())
        folder = QFileInfo(folder).path();
    return folder;
}

QStringList pictureNames()
{
    QStringList names;
    for (const QByteArray &format : QImageReader::supportedImageFormats()) {
        if (format != "svgz") // A compressed drawing isn't read: nobody knows what is in it.
            names.append("*."_L1 + QString(format));
    }
    return names;
}

QLabel *makePreview(const QString &name)
{
    auto *preview = new QLabel;
    preview->setObjectName(name);
    preview->setFixedSize(previewSize);
    preview->setFrameShape(QFrame::StyledPanel);
    preview->setAlignment(Qt::AlignCenter);
    preview->setWordWrap(true);
    return preview;
}

void showPicture(QLabel &preview, const QPixmap &picture)
{
    preview.setPixmap(FitPicture(picture, previewSize, preview.devicePixelRatio()));
}
} // namespace

frmSelIMG::frmSelIMG(const QPixmap &current, const QSize &largest, QWidget *owner)
    : QDialog(owner), m_largest(largest), m_folders(new QFileSystemModel), Dir1(new QTreeView),
      File1(new QListView), ingAnte(makePreview(u"ingAnte"_s)),
      m_buttons(new ConfirmButtons(*this, 981, 982))
{
    setObjectName(u"frmSelIMG"_s);
    setWindowTitle(GetLangString(980));
    makeLists();
    auto *const imgAttuale = makePreview(u"imgAttuale"_s);
    showPicture(*imgAttuale, current);
    m_buttons->cmdOk->setEnabled(false);
    QPushButton *const cmdDel =
        m_buttons->addButton(GetLangString(983), QDialogButtonBox::ResetRole);
    cmdDel->setObjectName(u"cmdDel"_s);
    connect(cmdDel, &QPushButton::clicked, this, [this] {
        m_file.clear();
        QDialog::accept();
    });

    auto *const layout = new QGridLayout(this);
    layout->addWidget(Dir1, 0, 0, 5, 1);
    layout->addWidget(File1, 0, 1, 5, 1);
    layout->addWidget(new QLabel(GetLangString(984)), 0, 2);
    layout->addWidget(ingAnte, 1, 2);
    layout->addWidget(new QLabel(GetLangString(985)), 2, 2);
    layout->addWidget(imgAttuale, 3, 2);
    layout->setRowStretch(4, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->addWidget(m_buttons, 5, 0, 1, 3);
    resize(fontMetrics().averageCharWidth() * 110, fontMetrics().height() * 26);
}

void frmSelIMG::makeLists()
{
    m_folders->setIconProvider(FileIcons::instance());
    m_folders->setFilter(QDir::Dirs | QDir::Drives | QDir::NoDotAndDotDot);
    m_folders->setRootPath(u"/"_s);
    Dir1->setObjectName(u"Dir1"_s);
    Dir1->setModel(m_folders);
    Dir1->setHeaderHidden(true);
    for (int column = 1; column < m_folders->columnCount(); ++column)
        Dir1->hideColumn(column);
    File1->setObjectName(u"File1"_s);
    connect(
        Dir1->selectionModel(), &QItemSelectionModel::currentChanged, this, &frmSelIMG::showFolder);
    connect(File1, &QListView::doubleClicked, this, &frmSelIMG::accept);

    Dir1->setCurrentIndex(m_folders->index(firstFolder()));
    // Sorted anew, since something came or went, the list moves only to keep the folder in view.
    connect(m_folders, &QFileSystemModel::layoutAboutToBeChanged, this,
        [this] { m_isFolderInView = isFolderInView(); });
    connect(m_folders, &QFileSystemModel::layoutChanged, this, [this] {
        if (m_isFolderInView && !isFolderInView())
            Dir1->scrollTo(Dir1->currentIndex(), QTreeView::PositionAtCenter);
    });
}

bool frmSelIMG::isFolderInView() const
{
    return Dir1->viewport()->rect().intersects(Dir1->visualRect(Dir1->currentIndex()));
}

frmSelIMG::~frmSelIMG()
{
    lastFolder() = m_folders->filePath(Dir1->currentIndex());
    EndFileList(m_folders, m_folders);
    EndFileList(m_files, m_files);
}

void frmSelIMG::showFolder(const QModelIndex &folder)
{
    // A model goes on to list each folder that it was asked for, among the files beside that one.
    if (m_files)
        EndFileList(m_files, m_files);
    m_files = new QFileSystemModel;
    m_files->setIconProvider(FileIcons::instance());
    m_files->setFilter(QDir::Files);
    m_files->setNameFilters(pictureNames());
    m_files->setNameFilterDisables(false);
    File1->setModel(m_files);
    File1->setRootIndex(m_files->setRootPath(m_folders->filePath(folder)));
    connect(File1->selectionModel(), &QItemSelectionModel::selectionChanged, this,
        &frmSelIMG::showFile);
    showFile();
}

void frmSelIMG::showFile()
{
    const QModelIndex chosen = File1->selectionModel()->selectedIndexes().value(0);
    m_file = chosen.data(QFileSystemModel::FilePathRole).toString();
    const QPixmap picture = ReadPicture(m_file);
    m_size = picture.size();
    showPicture(*ingAnte, picture);
    if (!m_file.isEmpty() && picture.isNull())
        ingAnte->setText(GetLangString(InvalidFile));
    m_buttons->cmdOk->setEnabled(!picture.isNull());
}

void frmSelIMG::accept()
{
    if (m_size.isEmpty())
        return QApplication::beep();
    const bool isTooLarge = m_size.boundedTo(m_largest) != m_size;
    if (!isTooLarge || ask(GetLangString(MayBeTooLarge)))
        QDialog::accept();
}
