#pragma once

#include <QRegularExpression>
#include <QValidator>

/// Drops what a field can't take, also from a text that is pasted: that often brings the end of its
/// line along, which QLineEdit keeps where nobody sees it.
class CharacterFilter : public QValidator
{
public:
    /// `forbidden` finds one character.
    CharacterFilter(const QString &forbidden, QObject *parent)
        : QValidator(parent), m_forbidden(forbidden)
    {
    }

    State validate(QString &text, int &cursor) const override
    {
        const bool isEmpty = text.isEmpty();
        cursor -= int(text.first(cursor).count(m_forbidden));
        text.remove(m_forbidden);
        // What is marked would be gone, and nothing in its place.
        return text.isEmpty() == isEmpty ? Acceptable : Invalid;
    }

private:
    const QRegularExpression m_forbidden;
};
