#pragma once

#include <QComboBox>
#include <QPointer>

class QListView;

/// A list of entries that is typed into like any other field. What is typed counts as a whole: "7"
/// and "07" find "Zone 07", and nothing finds the next best, nor one of several with that number.
/// The entries lie below it and take neither keyboard nor mouse, so each key and click gets where
/// it is meant to. What is typed is activated() when the user confirms it or goes on elsewhere; a
/// cell asks for the value itself.
class ChoiceBox : public QComboBox
{
    Q_OBJECT
    Q_PROPERTY(QVariant value READ value WRITE setValue USER true)

public:
    explicit ChoiceBox(QWidget *parent = nullptr);
    ~ChoiceBox() override;

    /// That of the entry which reads as typed, or invalid.
    QVariant value() const;
    void setValue(const QVariant &value);

    void showPopup() override;
    void hidePopup() override;

signals:
    /// The user has clicked an entry.
    void picked(QWidget &list);
    /// No entry reads as typed, and the former one stays.
    void refused();

protected:
    bool eventFilter(QObject *field, QEvent *event) override;
    bool focusNextPrevChild(bool isNext) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void moveEvent(QMoveEvent *event) override;

private:
    int typedEntry() const;
    void markText();
    void take();
    /// For the user: whoever stores it gets to know.
    void choose(int entry);
    /// Where an arrow leads from what is typed, or from the former entry if none reads so.
    int neighbour(int step) const;
    void markEntry();
    void placeEntries();

    const QPointer<QListView> m_entries;
};
