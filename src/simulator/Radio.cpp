#include "simulator/Radio.h"

#include <QStringList>

using namespace Qt::StringLiterals;

namespace {
constexpr int lowest = 8750;
constexpr int highest = 10800;
constexpr int stations = 15;
}

QString Radio::text() const
{
    QStringList codes;
    for (const char character : "Radio " + QByteArray::number(m_station))
        codes += QString::number(character);
    return codes.join(u'*');
}

void Radio::setStation(int station)
{
    m_station = (station - 1 + stations) % stations + 1;
    m_frequency = m_stored.value(m_station, 8810 + m_station * 330 % (highest - 8810));
}

void Radio::tuneTo(int frequency)
{
    m_frequency = frequency > highest ? lowest : frequency < lowest ? highest : frequency;
}
