#include "consoles/ScrollButtons.h"

#include "common/Language.h"
#include "consoles/ConsoleFace.h"
#include "toolkit/MyButton.h"

#include <QEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int PageBack = 13;
constexpr int PageOn = 14;
constexpr int Page = 131;

int rowsPerPage(const SkinnedGrid &grid)
{
    const double room = toTwips(grid.height() - grid.headingHeight());
    return std::max(1, int(room / std::max(1.0, grid.RowHeightMin())));
}

int pages(const SkinnedGrid &grid)
{
    const int rows = grid.Rows() - grid.FixedRows();
    return std::max(1, (rows + rowsPerPage(grid) - 1) / rowsPerPage(grid));
}

/// From 1. The last one hardly ever begins at the top of the grid.
int pageOf(const SkinnedGrid &grid)
{
    return grid.isRowInView(grid.Rows() - 1) ? pages(grid) : grid.topRow() / rowsPerPage(grid) + 1;
}

} // namespace

ScrollButtons::ScrollButtons(ConsoleFace &face) : QObject(&face), m_face(face)
{
    connect(&face, &ConsoleFace::clicked, this, &ScrollButtons::click);
}

void ScrollButtons::setRowButtons(int up, int down)
{
    m_up = up;
    m_down = down;
}

void ScrollButtons::follow()
{
    for (SkinnedGrid *grid : m_face.findChildren<SkinnedGrid *>()) {
        connect(grid, &SkinnedGrid::scrolled, this, &ScrollButtons::update);
        grid->installEventFilter(this);
    }
    const std::pair<int, int> toolTips[] = {
        {m_up, 872}, {m_down, 873}, {PageBack, 2211}, {PageOn, 2210}};
    for (const auto &[code, text] : toolTips) {
        if (auto *const button = m_face.has(code) ? m_face.control<MyButton>(code) : nullptr;
            button && button->toolTip().isEmpty())
            button->setToolTip(GetLangString(text));
    }
    update();
}

bool ScrollButtons::eventFilter(QObject *, QEvent *event)
{
    if (event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent)
        update();
    return false;
}

SkinnedGrid *ScrollButtons::grid() const
{
    const QList<SkinnedGrid *> grids = m_face.findChildren<SkinnedGrid *>();
    const auto seen = std::ranges::find_if(grids, &SkinnedGrid::isShown);
    return seen == grids.end() ? nullptr : *seen;
}

void ScrollButtons::click(int code)
{
    SkinnedGrid *grid = this->grid();
    if (!grid)
        return;
    if (code == m_up)
        grid->scroll(-1);
    else if (code == m_down)
        grid->scroll(1);
    else if (code == PageBack)
        grid->setTopRow((pageOf(*grid) - 2) * rowsPerPage(*grid));
    else if (code == PageOn)
        grid->setTopRow(pageOf(*grid) * rowsPerPage(*grid));
}

void ScrollButtons::update()
{
    const SkinnedGrid *grid = this->grid();
    if (!grid)
        return;
    for (const int code : {m_up, m_down, PageBack, PageOn}) {
        if (m_face.has(code))
            m_face.setShown(code, !grid->isAllInView());
    }
    if (m_face.has(Page))
        m_face.setCaption(Page, u"%1/%2"_s.arg(pageOf(*grid)).arg(pages(*grid)));
}
