#include "toolkit/ChoiceView.h"

#include "toolkit/Clock.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

QModelIndex ChoiceView::find(const QString &typed) const
{
    const auto match = [this](int role, const QVariant &value, Qt::MatchFlag how) {
        return model()->match(model()->index(0, 0), role, value, 1, how).value(0);
    };
    for (const auto how : {Qt::MatchFixedString, Qt::MatchStartsWith}) {
        if (const QModelIndex found = match(Qt::DisplayRole, typed, how); found.isValid())
            return found;
    }
    // Where the entries are numbers, 0 is called "None".
    if (typed == u"0" && match(Qt::DisplayRole, u"1"_s, Qt::MatchFixedString).isValid())
        return match(Qt::UserRole, 0, Qt::MatchExactly);
    // A number counts from its first digit on: 0 isn't part of 10, but 5 is 05.
    const QString part = "(?<!\\d)0*"_L1 + QRegularExpression::escape(typed);
    return match(Qt::DisplayRole, part, Qt::MatchRegularExpression);
}

void ChoiceView::keyboardSearch(const QString &text)
{
    constexpr int pause = 1500; // After it another entry is meant.
    const qint64 now = Clock::monotonic();
    const bool goesOn = now - std::exchange(m_lastKey, now) < pause;
    const QString whole = goesOn ? m_typed + text : text;
    // A closed list always shows an entry, so it begins anew with what it can find.
    for (const QString &typed : isVisible() ? QStringList{whole} : QStringList{whole, text}) {
        const QModelIndex found = find(typed);
        if (!found.isValid())
            continue;
        m_typed = typed;
        return setCurrentIndex(found);
    }
    m_typed = whole;
    if (isVisible()) // 12 isn't 2 where the entries end at 10.
        selectionModel()->clear();
}
