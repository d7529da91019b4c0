#include "consoles/camera/SnapshotPane.h"

#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/WindowPos.h"
#include "common/frmNewName.h"
#include "consoles/ConsoleWindow.h"
#include "consoles/camera/ClipFolder.h"
#include "consoles/camera/frmPreview.h"
#include "multimedia/Player.h"
#include "toolkit/SkinnedImage.h"

#include <QApplication>
#include <QBuffer>
#include <QFileInfo>
#include <QShortcut>
#include <QTableWidget>

using namespace Qt::StringLiterals;

namespace {
enum Code {
    View = 17,
    ShowPictures = 18,
    ShowClips = 19,
    Rename = 20,
    Save = 21,
    Remove = 22,
    Pictures = 400,
    Clips = 401,
};

constexpr QSize playerSize(330, 300);
constexpr int longestName = 15;

/// The row to mark when one has gone.
int neighbour(int row, const SkinnedGrid &list)
{
    return std::min(std::max(row - 1, 0), list.Rows() - 1);
}
} // namespace

SnapshotPane::SnapshotPane(ConsoleWindow &console, ConsolePane &pane, ClipFolder &clips)
    : QObject(&console), m_console(console), m_pane(pane), m_clips(clips)
{
    m_removed.setSingleShot(true);
    connect(&clips, &ClipFolder::changed, this, &SnapshotPane::refresh);
    connect(&clips, &ClipFolder::replaced, this, &SnapshotPane::followClip);
}

void SnapshotPane::skinLoaded()
{
    for (const int code : {Pictures, Clips}) {
        auto *const grid = m_pane.control<SkinnedGrid>(code);
        if (!grid)
            continue;
        grid->makeList(SkinnedGrid::OnlyMark);
        grid->setRows(0); // The rows of the skin would be taken for pictures.
        connect(&grid->table(), &QTableWidget::cellDoubleClicked, this, &SnapshotPane::view);
        connect(&grid->table(), &QTableWidget::currentCellChanged, this, &SnapshotPane::refresh,
            Qt::QueuedConnection);
        const auto onKey = [&](QKeySequence key, void (SnapshotPane::*action)()) {
            auto *const shortcut = new QShortcut(key, &grid->table());
            shortcut->setContext(Qt::WidgetShortcut);
            shortcut->setAutoRepeat(false);
            connect(shortcut, &QShortcut::activated, this, action);
        };
        onKey(Qt::Key_Return, &SnapshotPane::view);
        onKey(Qt::Key_Enter, &SnapshotPane::view);
        onKey(Qt::Key_Delete, &SnapshotPane::remove);
    }
}

void SnapshotPane::add(const QImage &picture)
{
    m_pictures.append(picture);
    refresh();
    if (auto *const pictures = m_pane.control<SkinnedGrid>(Pictures))
        pictures->setCurrentRow(pictures->Rows() - 1); // So that it can be saved at once.
}

SkinnedGrid *SnapshotPane::grid() const
{
    return m_pane.control<SkinnedGrid>(m_showsClips ? Clips : Pictures);
}

void SnapshotPane::refresh()
{
    m_pane.showList(Clips, m_clips.clips(), {}, &ClipFolder::nameOf);
    m_pane.setShown(Clips, m_showsClips);
    if (auto *const pictures = m_pane.control<SkinnedGrid>(Pictures)) {
        const int known = pictures->Rows();
        pictures->setRows(int(m_pictures.size()));
        const QSize cell(pictures->width(), toPixels(pictures->RowHeightMin()));
        for (int row = known; row < pictures->Rows(); ++row)
            pictures->setPicture(row, 0,
                QPixmap::fromImage(m_pictures[row].scaled(
                    cell.shrunkBy({6, 3, 6, 3}), Qt::KeepAspectRatio, Qt::SmoothTransformation)));
        pictures->setVisible(!m_showsClips);
    }
    for (const int code : {ShowPictures, ShowClips})
        m_pane.setPressed(code, (code == ShowClips) == m_showsClips);
    const bool isChosen = grid() && grid()->currentRow() >= 0;
    m_pane.setUsable(View, isChosen);
    m_pane.setUsable(Remove, isChosen);
    m_pane.setUsable(Save, isChosen && !m_showsClips);
    m_pane.setUsable(Rename, isChosen && m_showsClips);
}

void SnapshotPane::click(int code)
{
    switch (code) {
    case View:
        return view();
    case ShowPictures:
    case ShowClips:
        m_showsClips = code == ShowClips;
        return refresh();
    case Rename:
        return rename();
    case Save:
        return save();
    case Remove:
        if (m_removed.isActive())
            return;
        m_removed.start(QApplication::doubleClickInterval());
        return remove();
    }
}

QString SnapshotPane::clip() const
{
    return m_showsClips && grid() ? grid()->currentKey().toString() : QString();
}

void SnapshotPane::view()
{
    if (m_showsClips)
        return play();
    const int row = grid() ? grid()->currentRow() : -1;
    if (row >= 0 && row < m_pictures.size())
        frmPreview(QPixmap::fromImage(m_pictures[row]), &m_console).exec();
}

void SnapshotPane::play() const
{
    if (!clip().isEmpty()) // The player outlives the console.
        Player::Play(ClipFolder::pathOf(clip()), playerPlace(), m_console.parentWidget());
}

/// Beside the console and its panes where the screen has room, else over them. As little as
/// possible of the live picture is covered.
QPoint SnapshotPane::playerPlace() const
{
    const QRect console = m_console.frameGeometry();
    const auto *const live = m_console.face().findChild<SkinnedImage *>();
    const QRect picture = live ? QRect(live->mapToGlobal(QPoint()), live->size()) : console;
    const int top = m_pane.mapToGlobal(QPoint()).y();
    QList<QRect> places;
    for (const QRect &taken : {console, picture}) {
        for (const QPoint &corner : {QPoint(taken.left() - playerSize.width(), top),
                 QPoint(taken.left(), taken.top() - playerSize.height()),
                 QPoint(taken.left(), taken.bottom() + 1), QPoint(taken.right() + 1, top)})
            places.append(OntoScreen(QRect(corner, playerSize)));
    }
    const auto covered = [&](const QRect &place) {
        const auto area = [](const QRect &part) { return part.width() * part.height(); };
        return std::pair(area(place & picture), area(place & console));
    };
    return std::ranges::min(places, {}, covered).topLeft();
}

void SnapshotPane::save()
{
    const int row = grid() ? grid()->currentRow() : -1;
    if (m_showsClips || row < 0 || row >= m_pictures.size())
        return;
    static QString folder;
    FileDialog dialog;
    dialog.title = GetLangString(224);
    dialog.fileName = u"Immagine_%1"_s.arg(m_saved, 4, 10, QChar(u'0'));
    dialog.folder = folder.isEmpty() ? QFileInfo(Program::ProjectFilePath).path() : folder;
    dialog.filter = GetLangString(225) + " (*.bmp)|*.bmp"_L1;
    dialog.extension = u"bmp"_s;
    dialog.flags = FileDialog::OverwritePrompt | FileDialog::PathMustExist;
    const QImage picture = m_pictures[row];
    if (!dialog.ShowSave())
        return;
    folder = QFileInfo(dialog.fileName).path();
    const auto write = [picture, file = dialog.fileName] {
        QBuffer bytes;
        if (!picture.save(&bytes, "BMP") || !ReplaceFile(file, bytes.data()))
            return false;
        SyncFolderOf(file); // It may be on a stick.
        return true;
    };
    ++m_saved;
    FileWork().run(write, this, [this](bool isSaved) {
        if (isSaved)
            return;
        --m_saved;
        tell(GetLangString(CannotSave));
    });
}

void SnapshotPane::rename()
{
    const QString file = clip();
    if (file.isEmpty())
        return;
    const auto name = frmNewName::ask({.caption = GetLangString(226),
        .prompt = GetLangString(227),
        .maxLength = longestName,
        .present = ClipFolder::nameOf(file)});
    if (name)
        m_clips.rename(file, *name);
}

void SnapshotPane::followClip(const QString &clip, const QString &by)
{
    auto *const list = m_pane.control<SkinnedGrid>(Clips);
    const int row = list ? list->currentRow() : -1;
    const bool isMarked = row >= 0 && list->currentKey() == clip;
    refresh();
    if (isMarked)
        list->setCurrentRow(by.isEmpty() ? neighbour(row, *list) : list->rowOfKey(by));
}

void SnapshotPane::remove()
{
    SkinnedGrid *const list = grid();
    const int row = list ? list->currentRow() : -1;
    if (row < 0)
        return;
    if (m_showsClips)
        return m_clips.erase(clip());
    if (row >= m_pictures.size())
        return;
    m_pictures.removeAt(row);
    list->setRows(row); // Those behind move up.
    refresh();
    list->setCurrentRow(neighbour(row, *list));
}
