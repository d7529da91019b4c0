#include "toolkit/ChoiceView.h"

#include "toolkit/Clock.h"

void ChoiceView::keyboardSearch(const QString &text)
{
    constexpr int pause = 1500; // After it another entry is meant.
    const qint64 now = Clock::monotonic();
    const bool goesOn = now - std::exchange(m_lastKey, now) < pause;
    const QString whole = goesOn ? m_typed + text : text;
    // A closed list always shows an entry, so it begins anew with what it can find.
    for (const QString &typed : isVisible() ? QStringList{whole} : QStringList{whole, text}) {
        for (const auto how : {Qt::MatchFixedString, Qt::MatchStartsWith, Qt::MatchContains}) {
            const QModelIndexList found =
                model()->match(model()->index(0, 0), Qt::DisplayRole, typed, 1, how);
            if (found.isEmpty())
                continue;
            m_typed = typed;
            return setCurrentIndex(found.first());
        }
    }
    m_typed = whole;
    if (isVisible()) // 12 isn't 2 where the entries end at 10.
        selectionModel()->clear();
}
