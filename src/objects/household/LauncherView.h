#pragma once

#include "objects/StatePictureView.h"

class Launcher;

/// A picture with a hand over it while a click opens its address.
class LauncherView : public StatePictureView
{
    Q_OBJECT

public:
    LauncherView(Launcher *launcher, QWidget *parent);

protected:
    void refresh() override;

private:
    const Launcher &m_launcher;
};
