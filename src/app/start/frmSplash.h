#pragma once

#include <QDialog>

/// What the program is. Seen while it starts, until any other window comes. Later the same window
/// tells it on request, and a click or a key closes it.
class frmSplash : public QDialog
{
    Q_OBJECT

public:
    enum Use { Start, Information };

    explicit frmSplash(Use use, QWidget *owner = nullptr);

    bool eventFilter(QObject *object, QEvent *event) override;

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    bool isInformation;
};
