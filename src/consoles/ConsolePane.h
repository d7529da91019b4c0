#pragma once

#include "consoles/ConsoleFace.h"

#include <QPointer>

/// Slides out from behind its console by a button of its own. A pane without such a button comes
/// and goes instead: it is shown and hidden.
class ConsolePane : public ConsoleFace
{
    Q_OBJECT

public:
    /// How the skin gives its two places: their left edges are added to the console's or taken from
    /// it.
    enum Side { Right, Left, LeftWhenExposed };

    ConsolePane(
        const QString &name, const QString &skinKey, Side side, int slideButton, QWidget *parent);

    /// Tucks it in, or away.
    void reset();
    bool comesAndGoes() const { return m_slideButton == 0; }
    bool isExposed() const { return m_exposed; }
    /// Whether more of it is seen than its slide button.
    bool isOut() const { return comesAndGoes() ? !isHidden() : m_exposed; }
    void setExposed(bool exposed);

    /// Its corner, seen from the console's.
    QPoint offset() const;
    /// A place of its own instead of the skin's.
    void setOffset(const QPoint &offset);

signals:
    /// It lies elsewhere now, or is shown or hidden.
    void moved();

protected:
    bool event(QEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    QWidget *holderOf(int code) override;

private:
    void click(int code);
    void takeFocus();

    const Side m_side;
    const int m_slideButton;
    QWidget *const m_inside; ///< All but the slide button; hidden while it is tucked in.
    bool m_exposed = false;
    std::optional<QPoint> m_offset;
    QPointer<QWidget> m_opener; ///< Had the keyboard before a pane that comes and goes.
};
