#pragma once

#include <QPointer>
#include <QWidget>

/// Makes a double click of two taps at one place, as of two clicks of a mouse. Qt 6.4 does so only
/// if a finger hits the same pixel twice, Qt 6.8 wherever the second one falls. Installed on the
/// application.
class DoubleTapFilter : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPointer<QWidget> m_first; ///< What a first tap has hit, or hits.
    QPointF m_place;
    quint64 m_time = 0;      ///< Of the last press.
    bool m_isSecond = false; ///< The finger is down for the second time.
};
