#pragma once

#include "toolkit/FilePicture.h"

#include <QWidget>

/// The picture that the objects of a sheet lie upon. It lets the mouse through.
class SheetBackground : public QWidget
{
    Q_OBJECT

public:
    explicit SheetBackground(QWidget *parent);

    void setPicture(const QString &path, bool isStretched);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    FilePicture m_picture;
};
