#include "toolkit/NumberBox.h"

NumberBox::NumberBox(int least, int greatest, int step, QWidget *parent)
    : QSpinBox(parent), m_least(least), m_greatest(greatest)
{
    setRange(nothing, std::numeric_limits<int>::max());
    setSingleStep(step);
    setFrame(false);
}

void NumberBox::stepBy(int steps)
{
    const qint64 start = value() == nothing ? 0 : value();
    const qint64 wanted = start + qint64(steps) * singleStep();
    setValue(int(std::clamp<qint64>(wanted, m_least, m_greatest)));
    selectAll();
}

QString NumberBox::textFromValue(int value) const
{
    return value == nothing ? QString() : QSpinBox::textFromValue(value);
}

int NumberBox::valueFromText(const QString &text) const
{
    return text.isEmpty() ? nothing : QSpinBox::valueFromText(text);
}

QValidator::State NumberBox::validate(QString &text, int &place) const
{
    return text.isEmpty() ? QValidator::Acceptable : QSpinBox::validate(text, place);
}
