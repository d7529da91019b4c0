#pragma once

#include <QIcon>
#include <QList>

/// A column of the event window's lists, known by the text that is its caption.
struct EventColumn
{
    enum Kind { Text, Number, Date, Icon };
    /// Columns that are more than a line of the tables. Each list has the first one.
    enum { Beginning = 156, Place = 168, AlarmBeginning = 178 };

    int text;
    const char *event;     ///< Field in the lists of events; null: they don't have the column.
    const char *treatment; ///< Field in the lists of treatments.
    Kind kind = Text;

    static const EventColumn &of(int text);
};

/// One of the lists of the event window.
struct EventList
{
    const char *name; ///< That of its layout file.
    const char *tool; ///< Key of the tool that shows it.
    int title;        ///< Text.
    bool isOfTreatments = false;
    bool isForOperators = false;              ///< Homes don't have it.
    bool isLive = false;                      ///< It follows while it is looked at.
    Qt::SortOrder order = Qt::AscendingOrder; ///< Of the beginnings.
    const char *condition = "";
    QList<int> columns; ///< Shown at first, in their order.
    QList<int> offered; ///< More that can be chosen.
    QList<int> fixed;   ///< Those that can't be taken away.
    int group = 0;      ///< The column that it is grouped by; 0 for none.

    static const QList<EventList> &all();

    const char *field(int column) const
    {
        const EventColumn &found = EventColumn::of(column);
        return isOfTreatments ? found.treatment : found.event;
    }
};

/// What a picture in a list stands for: the text that explains it, and its look.
struct EventIcon
{
    int text;
    char16_t sign;
    unsigned colour;

    static const EventIcon &of(int text);
    /// Those of an icon column, by the values 1, 2 and 3; null for another value.
    static const EventIcon *of(int column, int value);
    QIcon picture() const;

private:
    QPixmap draw() const;
};

/// The colour of a row by what the operators have done about its alarm, and the text of the legend.
struct StateColour
{
    int text;
    unsigned colour;
};
inline constexpr StateColour stateColours[] = {
    {113, 0xC9281C}, {114, 0x1F5FBF}, {115, 0x6B7885}}; ///< By state, from 1.
