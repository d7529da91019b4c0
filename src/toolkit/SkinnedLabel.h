#pragma once

#include "toolkit/SkinnedControl.h"

/// A text of a console, never taken for markup. A long one is written smaller. What is still too
/// long ends in "…" and is whole in the tooltip. It leaves the mouse to the window, which can be
/// dragged by it.
class SkinnedLabel : public SkinnedControl
{
    Q_OBJECT
    Q_PROPERTY(QString Caption READ Caption WRITE setCaption)
    Q_PROPERTY(int Alignment MEMBER Alignment)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)
    Q_PROPERTY(int BackColor MEMBER BackColor)
    Q_PROPERTY(int BackStyle MEMBER BackStyle)
    Q_PROPERTY(bool WordWrap MEMBER WordWrap)
    Q_PROPERTY(QFont Font READ font WRITE setFont)

public:
    using SkinnedControl::SkinnedControl;

    QString Caption() const { return m_caption; }
    void setCaption(const QString &caption);
    /// The whole text can be read.
    bool captionFits() const;
    /// In points, as it is written; the least there is when even that is too large.
    double captionSize() const;

    int Alignment = 0; ///< 0 left, 1 right, 2 centre.
    int ForeColor = 0x46382B;
    int BackColor = 0xFFFFFF;
    int BackStyle = 0; ///< 0 transparent, 1 opaque.
    bool WordWrap = false;

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    /// Makes the font small enough for the text, if that is possible.
    bool fit(QFont &font) const;

    QString m_caption;
};
