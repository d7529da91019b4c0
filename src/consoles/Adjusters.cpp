#include "consoles/Adjusters.h"

#include "common/Language.h"
#include "consoles/ConsoleFace.h"
#include "toolkit/MyButton.h"

using namespace Qt::StringLiterals;

Adjusters::Adjusters(ConsoleFace &face, const QList<Row> &rows, int pace)
    : QObject(&face), m_face(face), m_rows(rows), m_held(400, pace)
{
    for (const Row &row : rows)
        m_values.insert(row.label, row.least);
    connect(&face, &ConsoleFace::pressed, this, &Adjusters::press);
    connect(&face, &ConsoleFace::released, this, &Adjusters::release);
    connect(&m_held, &HeldButton::repeated, this, &Adjusters::step);
}

Adjusters::Row Adjusters::part(Part part, int label, int up, int down)
{
    constexpr struct
    {
        double least;
        double greatest;
        int name;
    } parts[] = {{1, 31, 2232}, {1, 12, 2235}, {0, 99, 2610}, {0, 23, 1659}, {0, 59, 2611}};
    const auto twoDigits = [](double value) {
        return QString::number(int(value)).rightJustified(2, u'0');
    };
    return {.label = label,
        .up = up,
        .down = down,
        .least = parts[part].least,
        .greatest = parts[part].greatest,
        .name = parts[part].name,
        .text = twoDigits};
}

Adjusters::Row *Adjusters::rowOf(int label)
{
    const auto found = std::ranges::find(m_rows, label, &Row::label);
    return found == m_rows.end() ? nullptr : &*found;
}

void Adjusters::setValue(int label, double value)
{
    const Row *row = rowOf(label);
    if (!row)
        return;
    m_values[label] = std::clamp(value, row->least, row->greatest);
    show(*row);
}

void Adjusters::setRange(int label, double least, double greatest)
{
    Row *row = rowOf(label);
    if (!row)
        return;
    row->least = least;
    row->greatest = std::max(least, greatest);
    setValue(label, value(label));
}

void Adjusters::show(const Row &row) const
{
    const double value = this->value(row.label);
    m_face.setCaption(row.label, row.text ? row.text(value) : QString::number(value));
    for (const int code : {row.up, row.down}) {
        if (auto *const button = m_face.control<MyButton>(code))
            button->setToolTip(GetLangString(row.name) + (code == row.up ? " +"_L1 : " −"_L1));
    }
}

void Adjusters::show() const
{
    for (const Row &row : m_rows)
        show(row);
}

void Adjusters::press(int code)
{
    const auto row = std::ranges::find_if(
        m_rows, [code](const Row &each) { return each.up == code || each.down == code; });
    if (row == m_rows.end())
        return;
    m_button = code;
    if (row->repeats)
        m_held.press();
    m_isTap = row->atRelease;
    if (!m_isTap)
        step();
}

void Adjusters::release()
{
    m_held.release();
    if (m_isTap)
        step();
}

void Adjusters::step()
{
    const auto row = std::ranges::find_if(
        m_rows, [this](const Row &each) { return each.up == m_button || each.down == m_button; });
    m_isTap = false;
    const double before = value(row->label);
    double next = before + (m_button == row->up ? row->step : -row->step);
    if (row->wraps && next > row->greatest)
        next = row->least;
    else if (row->wraps && next < row->least)
        next = row->greatest;
    setValue(row->label, next);
    if (value(row->label) != before)
        emit changed(row->label, value(row->label));
}
