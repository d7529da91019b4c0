#pragma once

#include <QAction>
#include <QMenu>

/// A tool of the toolbar control, or all its copies at once. It may stand for nothing, as the
/// layout may lack any tool: then it answers with empty values, and what is set on it has no
/// effect.
class Tool
{
public:
    Tool() = default;
    Tool(const QList<QAction *> &copies) : copies(copies) { }

    explicit operator bool() const { return !copies.isEmpty(); }
    QString key() const;
    bool hasPopup() const { return first() && first()->menu(); }

    QString Caption() const;
    void setCaption(const QString &caption) const;
    QIcon picture() const;
    void setPicture(const QIcon &picture) const;

    /// Only the program presses and releases tools: a click alone changes nothing.
    bool isPressed() const;
    void setPressed(bool pressed) const;
    bool isEnabled() const;
    void setEnabled(bool enabled) const;
    bool isVisible() const;
    void setVisible(bool visible) const;

    /// What the program keeps with the tool. A button with a popup holds the key of the entry that
    /// a click on it repeats.
    QVariant TagVariant() const;
    void setTagVariant(const QVariant &value) const;

private:
    QAction *first() const { return copies.value(0); }

    QList<QAction *> copies;
};
