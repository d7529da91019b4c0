#pragma once

#include <QObject>

class ConsoleFace;
class SkinnedGrid;

/// The buttons beside a grid: 15 and 16 move it by a row, 13 and 14 by a page; label 131 shows the
/// page. They serve the grid that is seen, and are there only when it is longer than its room.
class ScrollButtons : public QObject
{
    Q_OBJECT

public:
    explicit ScrollButtons(ConsoleFace &face);

    /// Some consoles have them the other way round.
    void setRowButtons(int up, int down);
    /// The face has new grids.
    void follow();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    SkinnedGrid *grid() const;
    void click(int code);
    void update();

    ConsoleFace &m_face;
    int m_up = 15;
    int m_down = 16;
};
