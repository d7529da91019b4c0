#pragma once

#include <QLineEdit>
#include <QRegularExpressionValidator>

/// Drops the end of a line that a pasted text brings along: QLineEdit keeps it where nobody sees
/// it. What doesn't match the pattern then is refused whole, since half a password is none.
class CharacterFilter : public QRegularExpressionValidator
{
public:
    /// `dropped` finds one character. An empty pattern takes all others.
    explicit CharacterFilter(QLineEdit *field, const QString &pattern = {},
        const QString &dropped = QStringLiteral("\\p{Cc}"))
        : QRegularExpressionValidator(QRegularExpression(pattern), field), m_dropped(dropped)
    {
        // Qt 6.4 forgets that somebody has typed there when something of it is dropped.
        connect(field, &QLineEdit::textEdited, field, [field] { field->setModified(true); });
    }

    State validate(QString &text, int &cursor) const override
    {
        cursor -= int(text.first(cursor).count(m_dropped));
        text.remove(m_dropped);
        return QRegularExpressionValidator::validate(text, cursor);
    }

private:
    const QRegularExpression m_dropped;
};
