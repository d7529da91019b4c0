#pragma once

#include <QGuiApplication>
#include <QInputMethod>
#include <QInputMethodEvent>

/// Lets the input method forget a word that the user has given up while he composed it. Qt 6.4
/// keeps it for IBus, and writes it after all when he leaves the field.
class GivenUpWordFilter : public QObject
{
public:
    using QObject::QObject;

    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() == QEvent::InputMethod) {
            const auto &word = *static_cast<QInputMethodEvent *>(event);
            const bool wasComposed = std::exchange(m_isComposed, !word.preeditString().isEmpty());
            if (wasComposed && !m_isComposed && word.commitString().isEmpty())
                QGuiApplication::inputMethod()->reset();
        }
        return false;
    }

private:
    bool m_isComposed = false;
};
