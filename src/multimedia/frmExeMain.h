#pragma once

#include <QWidget>

class QLabel;

/// Shows how far a clip has come. It never waits for the user.
class frmExeMain : public QWidget
{
    Q_OBJECT

public:
    explicit frmExeMain(QWidget *owner);

    void show(const QImage &frame, int number);

private:
    QLabel *m_picture;
    QLabel *m_text;
};
