#pragma once

#include "project/SheetGeometry.h"

#include <QHash>
#include <QScrollArea>

class DesignSurface;
class GridDots;
class ObjectView;
class Sheet;
class SheetBackground;
class SheetDesign;
class SheetObject;

/// The window of one sheet: shows its objects in their stacking order on a surface that scrolls,
/// and follows them as they come, go and change. In design mode another surface lies above them.
class frmWork : public QScrollArea
{
    Q_OBJECT

public:
    frmWork(Sheet &sheet, SheetDesign &design, QWidget *parent = nullptr);

    Sheet &sheet() const { return m_sheet; }
    /// The surface that the objects lie on, as large as the sheet.
    QWidget &pctWork() const { return *m_pctWork; }
    void setSheetSize(const QSize &pixels);
    /// Draws the grid as the program's settings say by now.
    void MakeGrid();
    /// What is seen of the sheet, in twips.
    QRectF visiblePart() const;
    SheetGeometry geometry() const { return SheetGeometry(widget()->size()); }
    ObjectView *view(const SheetObject *object) const { return m_views.value(object); }

    /// Called in turns with both values, it lets the objects in alarm flash: with a red frame, or
    /// as they do themselves.
    void FlashAlarms(bool phase);

signals:
    /// The operator uses the sheet: the presentation of sheets waits.
    void NoteRunActivity();
    /// In run mode only; the object has sent its frames by then.
    void objectClicked(SheetObject *object);
    // In run mode: the mouse on an object, at a place in twips from its upper left corner.
    void objectPressed(ObjectView *view, const QPointF &at);
    void objectReleased();
    void objectHovered(ObjectView *view, const QPointF &at);

protected:
    void paintEvent(QPaintEvent *event) override;
    bool focusNextPrevChild(bool next) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void showBackground();
    /// While a sheet is designed its edges can be seen; else it goes on beyond them.
    void followMode();
    void addView(SheetObject *object);
    void stackViews();
    /// The keyboard reaches what lies on the sheet only during a run.
    void guardFocus(QWidget &part);
    void noteRunActivity();
    void scrollWithDrag(const QPoint &place, const QPoint &way);
    void passToSurface(const QMouseEvent &event);

    Sheet &m_sheet;
    QWidget *m_pctWork;
    SheetBackground *m_imgBack;
    GridDots *m_grid;
    DesignSurface *m_surface;
    QHash<const SheetObject *, ObjectView *> m_views;
    QWidgetList m_alarmFrames;
};
