#pragma once

#include <QListView>

/// The entries of a QComboBox for the keyboard. All that is typed counts: 1 is 1 and not the next
/// entry after 13 that begins so, and 3-4 finds the light point.
class ChoiceView : public QListView
{
    Q_OBJECT

public:
    ChoiceView() { setSpacing(1); }

    void keyboardSearch(const QString &text) override;

private:
    QModelIndex find(const QString &typed) const;

    QString m_typed;
    qint64 m_lastKey = 0;
};
