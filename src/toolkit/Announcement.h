#pragma once

#include <QObject>

/// A text that screen readers say at once, whatever has the keyboard. It is nowhere to be seen.
/// Qt 6.4 has no event for that.
class Announcement : public QObject
{
    Q_OBJECT

public:
    static void make(const QString &text, QWidget &window);

    const QString text;

private:
    Announcement(const QString &text, QWidget &window);
};
