#pragma once

#include "objects/ObjectView.h"
#include "toolkit/FilePicture.h"

class SheetPicture;

/// A picture in its own size or that of the object.
class PictureView : public ObjectView
{
    Q_OBJECT

public:
    PictureView(SheetPicture *object, QWidget *parent);

protected:
    void paintEvent(QPaintEvent *event) override;
    void refresh() override;

private:
    const SheetPicture &m_picture;
    FilePicture m_file;
};
