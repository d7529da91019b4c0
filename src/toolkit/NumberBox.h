#pragma once

#include <QSpinBox>

/// A whole number or nothing, in a cell. Only the arrows keep to the limits: what is typed stands
/// as it is, and is refused as a whole.
class NumberBox : public QSpinBox
{
    Q_OBJECT
    Q_PROPERTY(QVariant number READ number WRITE setNumber USER true)

public:
    NumberBox(int least, int greatest, int step, QWidget *parent);

    /// Invalid where the box is empty.
    QVariant number() const { return value() == nothing ? QVariant() : value(); }
    void setNumber(const QVariant &number)
    {
        setValue(number.isValid() ? number.toInt() : nothing);
    }

    void stepBy(int steps) override;

protected:
    QString textFromValue(int value) const override;
    int valueFromText(const QString &text) const override;
    QValidator::State validate(QString &text, int &place) const override;

private:
    static constexpr int nothing = std::numeric_limits<int>::min();

    const int m_least;
    const int m_greatest;
};
