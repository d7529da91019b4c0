#pragma once

#include <QHash>
#include <QScrollArea>

class ObjectView;
class QLabel;
class Sheet;
class SheetObject;

/// The window of one sheet: shows its objects in their stacking order on a surface that scrolls,
/// and follows them as they come, go and change.
class frmWork : public QScrollArea
{
    Q_OBJECT

public:
    explicit frmWork(Sheet &sheet, QWidget *parent = nullptr);

    Sheet &sheet() const { return m_sheet; }
    /// The surface that the objects lie on, as large as the sheet.
    QWidget &pctWork() const { return *widget(); }
    void setSheetSize(const QSize &pixels);
    ObjectView *view(const SheetObject *object) const { return m_views.value(object); }

    /// Called in turns with both values, it lets the objects in alarm flash: with a red frame, or
    /// as they do themselves.
    void FlashAlarms(bool phase);

signals:
    /// The operator uses the sheet: the presentation of sheets waits.
    void NoteRunActivity();
    /// In run mode only; the object has sent its frames by then.
    void objectClicked(SheetObject *object);

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    /// Shows the sheet's colour and picture. A running or paused sheet goes on beyond its edges;
    /// while it is edited they can be seen.
    void showBackground();
    void addView(SheetObject *object);
    void stackViews();
    void noteRunActivity();

    Sheet &m_sheet;
    QLabel *m_imgBack;
    QString m_picture; ///< The file that it shows.
    QHash<const SheetObject *, ObjectView *> m_views;
    QWidgetList m_alarmFrames;
};
