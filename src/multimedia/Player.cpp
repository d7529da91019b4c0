#include "multimedia/Player.h"

#include "common/Folders.h"
#include "multimedia/frmMain.h"

void Player::Play(const QString &FileIn, const QPoint &place, QWidget *owner)
{
    if (!IsFile(FileIn))
        return;
    auto *const window = new frmMain(FileIn, owner);
    window->setAttribute(Qt::WA_DeleteOnClose);
    if (!place.isNull()) // Else the desktop finds one; its title must stay within reach.
        window->move(place);
    window->show();
}
