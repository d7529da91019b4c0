#pragma once

#include <QObject>

class QScreen;

/// Brings windows back that lie beyond the screens: all that are open when the screens change, and
/// each that is shown again, which doesn't stay minimised either. One for the whole program.
class WindowKeeper : public QObject
{
    Q_OBJECT

public:
    explicit WindowKeeper(QObject *parent = nullptr);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void follow(QScreen *screen);
    void bringAll() const;
};
