#pragma once

#include <QWidget>

/// Draws the window of a run with its banner and a sheet, and writes their sizes beside them.
class SheetSizePicture : public QWidget
{
    Q_OBJECT

public:
    SheetSizePicture();

    void show(const QSize &sheet, const QSize &window);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QSize m_sheet;
    QSize m_window;
};
