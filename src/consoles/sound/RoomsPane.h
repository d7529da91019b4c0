#pragma once

#include "consoles/RefreshHold.h"
#include "consoles/sound/SoundSource.h"

class ConsolePane;

/// The rooms of a matrix, to choose those in which a source shall play. A room is never taken away
/// from a source; it gets another one.
class RoomsPane : public QObject
{
    Q_OBJECT

public:
    explicit RoomsPane(ConsolePane &pane);

    /// Shows the rooms of another source at once.
    void setSource(const SoundSource &source);
    void skinLoaded();
    void refresh();
    void click(int code);
    /// Leaves the ticks alone until the matrix has reported what was changed.
    void hold();

private:
    void tickRoom(int room);

    ConsolePane &m_pane;
    SoundSource m_source;
    int m_ticked = 0; ///< Bit 0 is room 1.
    RefreshHold m_hold;
};
