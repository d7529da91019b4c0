#pragma once

#include <QDialog>

/// Shows one picture at its own size, if the screen has room for it. A click or a key closes it.
class frmPreview : public QDialog
{
    Q_OBJECT

public:
    explicit frmPreview(const QPixmap &picture, QWidget *owner = nullptr);

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
};
