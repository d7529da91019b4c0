/*
 * Declares the widget that extends StatePictureView with a stop button, reading the shutter
 * through a pointer to const.
 */
#pragma once

#include "objects/StatePictureView.h"

class MovimentatoreQBL30;

/// A shutter and its stop button.
class ShutterView : public StatePictureView
{
    Q_OBJECT

public:
    explicit ShutterView(MovimentatoreQBL30 *shutter, QWidget *parent = nullptr);

protected:
    void paintMore(QPainter &painter) override;

private:
    const MovimentatoreQBL30 *m_shutter;
};
