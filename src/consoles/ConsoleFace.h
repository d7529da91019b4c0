#pragma once

#include "skin/WindowSkin.h"
#include "toolkit/SkinnedGrid.h"

class ScrollButtons;

/// One skinned surface of a run: a console or one of its panes. The skin makes its controls; the
/// console knows them by their codes and an index where several share one.
class ConsoleFace : public QWidget
{
    Q_OBJECT

public:
    static constexpr int CloseButton = 1; ///< On nearly every console.

    ConsoleFace(const QString &name, const QString &skinKey, QWidget *parent);

    /// Makes the controls anew, with their texts.
    void LoadSkin();

    /// Null when the skin doesn't have it.
    template<typename Control> Control *control(int code, int index = 0) const
    {
        return qobject_cast<Control *>(find(&Control::staticMetaObject, code, index));
    }
    /// For a control that only some skins or windows have.
    bool has(int code) const { return match(&SkinnedControl::staticMetaObject, code, 0); }
    // Shorthands for what consoles do most. A control that the skin doesn't have is passed over.
    void setCaption(int code, const QString &text) { setCaption(code, 0, text); }
    void setCaption(int code, int index, const QString &text);
    void setShown(int code, bool shown, int index = 0);
    void setUsable(int code, bool usable, int index = 0);
    /// Of a button that stays pressed.
    void setPressed(int code, bool pressed);

    /// A grid becomes a list, see SkinnedGrid::makeList(). The column of its ticks is known by its
    /// code.
    void makeList(int code, SkinnedGrid::Arrows arrows, int ticks = 0);
    /// Writes a list: a row for each thing, with its name. `chosen` is what the console shows; the
    /// operator may have marked another one, see SkinnedGrid::setChosen().
    template<typename Thing, typename Name>
    void showList(
        int code, const QList<Thing> &things, const std::type_identity_t<Thing> &chosen, Name name)
    {
        QVariantList keys;
        QStringList names;
        for (const Thing &thing : things) {
            keys.append(QVariant::fromValue(thing));
            names.append(std::invoke(name, thing));
        }
        writeList(code, keys, names, QVariant::fromValue(chosen));
    }
    /// Ticks the things of a list, or not.
    template<typename Thing, typename Ticked>
    void showTicks(int code, const QList<Thing> &things, Ticked isTicked)
    {
        for (const Thing &thing : things)
            writeTick(code, QVariant::fromValue(thing), std::invoke(isTicked, thing));
    }

    /// Asks before that button erases something.
    bool confirm(int code, const QString &what = {}) const;

    /// A picture that the skin gives to cells and pointers, such as "imgchecked".
    QPixmap picture(const QString &name) const;
    /// Gives cells the look of a group of the skin in one state.
    void applyLook(SkinnedGrid &grid, int group, int state, int row1, int column1, int row2,
        int column2) const;
    /// Gives a control the look of its group in one state.
    void applyLook(QObject &control, int group, int state) const;

    /// What isn't transparent, for the outline of the window.
    const QRegion &outline() const { return m_outline; }
    const WindowSkin &skin() const { return m_skin; }
    ScrollButtons &scrollButtons() const { return *m_scrollButtons; }

signals:
    /// A button, or a text that wasn't dragged.
    void clicked(int code, int index);
    void pressed(int code, int index);
    /// Follows each pressed().
    void released(int code, int index);
    void cellClicked(int code, int row, int column);
    /// In a list. The key is the thing that showList() was given.
    void chosen(int code, const QVariant &key);
    void ticked(int code, const QVariant &key);
    /// The operator has set another value.
    void slid(int code, double value);

protected:
    /// What has the control with this code, at the same place as the face.
    virtual QWidget *holderOf(int /*code*/) { return this; }
    /// Before a part is hidden or disabled. Else the next control would get the keyboard, and do
    /// another thing at the same key.
    static void leave(const QWidget &part);

    void paintEvent(QPaintEvent *event) override;

private:
    SkinnedControl *match(const QMetaObject *kind, int code, int index) const;
    /// The same, and tells whoever draws a skin what it lacks.
    SkinnedControl *find(const QMetaObject *kind, int code, int index) const;
    void writeList(
        int code, const QVariantList &keys, const QStringList &names, const QVariant &chosen);
    void writeTick(int code, const QVariant &key, bool isTicked);
    void make(const WindowSkin::Control &control);
    void connectControl(SkinnedControl *control, int code, int index);

    const QString m_skinKey;
    WindowSkin m_skin;
    QPixmap m_background;
    QRegion m_outline;
    QList<SkinnedControl *> m_controls; ///< In the order of the skin.
    ScrollButtons *m_scrollButtons;
};
