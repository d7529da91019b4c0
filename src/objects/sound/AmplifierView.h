#pragma once

#include "objects/StatePictureView.h"
#include "objects/sound/Ampli.h"

class MyButton;

/// The picture of an amplifier between its volume buttons, above the volume.
class AmplifierView : public StatePictureView
{
    Q_OBJECT

public:
    AmplifierView(Ampli *amplifier, QWidget *parent);

protected:
    void refresh() override;
    void paintMore(QPainter &painter) override;

private:
    MyButton *addButton(const char *name, int direction);

    Ampli &m_amplifier;
    MyButton *m_minus;
    MyButton *m_plus;
};
