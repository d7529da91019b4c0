#include "app/toolbar/Tool.h"

QString Tool::key() const
{
    return first() ? first()->objectName() : QString();
}

QString Tool::Caption() const
{
    return first() ? first()->text() : QString();
}

void Tool::setCaption(const QString &caption) const
{
    for (QAction *copy : copies)
        copy->setText(caption);
}

QIcon Tool::picture() const
{
    return first() ? first()->icon() : QIcon();
}

void Tool::setPicture(const QIcon &picture) const
{
    for (QAction *copy : copies)
        copy->setIcon(picture);
}

bool Tool::isPressed() const
{
    return first() && first()->isChecked();
}

void Tool::setPressed(bool pressed) const
{
    for (QAction *copy : copies) {
        copy->setCheckable(pressed);
        copy->setChecked(pressed);
    }
}

bool Tool::isEnabled() const
{
    return first() && first()->isEnabled();
}

void Tool::setEnabled(bool enabled) const
{
    for (QAction *copy : copies)
        copy->setEnabled(enabled);
}

bool Tool::isVisible() const
{
    return first() && first()->isVisible();
}

void Tool::setVisible(bool visible) const
{
    for (QAction *copy : copies)
        copy->setVisible(visible);
}

QVariant Tool::TagVariant() const
{
    return first() ? first()->data() : QVariant();
}

void Tool::setTagVariant(const QVariant &value) const
{
    for (QAction *copy : copies)
        copy->setData(value);
}
