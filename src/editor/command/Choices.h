#pragma once

#include <QList>
#include <QString>

#include <optional>

/// Entries that follow one another in a list, each with a code.
struct Choices
{
    enum Numbering {
        Named,     ///< Each entry has its own text.
        Numbered,  ///< One text for all, with a number.
        TwoDigits, ///< The same, "05".
        Points,    ///< Light points, "1-5" for code 21.
    };

    int first = 0;
    int last = 0;
    int text = 0; ///< The first entry's; 0 for a plain number.
    Numbering numbering = Named;
    int number = 0;    ///< Of the first entry.
    int pressMode = 0; ///< How the button acts when it is held.
    int sent = -1;     ///< What frames say for it, where that isn't the code.

    bool contains(int code) const { return code >= first && code <= last; }
    QString caption(int code) const;
};

/// A list, and the entry that is selected in it at first.
struct ChoiceList : QList<Choices>
{
    ChoiceList() = default;
    ChoiceList(std::initializer_list<Choices> entries, int preselected = -1)
        : QList<Choices>(entries), m_preselected(preselected)
    {
    }

    /// The entries of another list behind these, with its selection if it names one.
    void add(const ChoiceList &others);
    std::optional<Choices> find(int code) const;
    /// The code of the entry that a frame and a press mode stand for.
    std::optional<int> codeOf(int sent, int pressMode) const;
    int preselected() const
    {
        return m_preselected >= 0 || isEmpty() ? m_preselected : first().first;
    }

private:
    int m_preselected = -1;
};
